#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "engine/assets/NativeFileSystem.h"

namespace Kas {

/// Whole numbers and texts by name, which outlast the program. Each change is added to their file as one more line, so
/// that it's there whole or not at all, and what another copy of the program has changed stays.
class ValueFile {
 public:
  /// Reads what is there. Without a path, nothing is kept.
  explicit ValueFile(std::string path, NativeFileSystem& files = NativeFileSystem::Get());
  ~ValueFile();
  const std::string& GetPath() const { return path_; }
  const std::string& GetProblem() const { return problem_; }  // why some values may be missing; empty if none are

  std::optional<int> GetInt(const std::string& name) const;
  const std::string* FindText(const std::string& name) const;
  void Set(const std::string& name, int value);
  void Set(const std::string& name, std::string value);
  void Delete(const std::string& name);

  /// Writes all that was changed since the last time, together. From then on no end of the program undoes it. The
  /// device has it a moment later: that can take long, and nobody waits for it. Throws std::system_error when the disk
  /// refuses; then it's tried again once more is set.
  void Write();

 private:
  using Json = nlohmann::json;
  struct Flusher;

  void Change(const std::string& name, const Json& value);
  void Read();
  void Append(const std::string& line);

  std::string path_, problem_;
  NativeFileSystem& files_;
  std::unique_ptr<Json> values_, changes_;  // a change to null takes a value away
  bool isDue_ = false;                      // there are changes that the disk hasn't refused yet
  bool needsRenewing_ = false;              // a line of the file is damaged, or they are too many
  std::unique_ptr<Flusher> flusher_;
};

}  // namespace Kas
