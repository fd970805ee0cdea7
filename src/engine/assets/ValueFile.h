#pragma once

#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>

#include "engine/assets/NativeFileSystem.h"

namespace Kas {

/// Named integers and strings, kept in a file. Changes are added as a line at its end. They are thus saved completely
/// or not at all, and don't undo what another running copy of the program has changed.
class ValueFile {
 public:
  /// Reads the file if it exists. Without a path, the values are kept only in memory.
  explicit ValueFile(std::string path, NativeFileSystem& files = NativeFileSystem::Get());
  ~ValueFile();
  const std::string& GetPath() const { return path_; }
  const std::string& GetProblem() const { return problem_; }  // why some values may be missing; empty if none are

  std::optional<int> GetInt(const std::string& name) const;
  const std::string* FindText(const std::string& name) const;
  void Set(const std::string& name, int value);
  void Set(const std::string& name, std::string value);
  void Delete(const std::string& name);

  /// Writes all changes since the last call, together. From then on, they survive a crash of the program. They reach
  /// the device a moment later, on another thread, since that can take long. Throws std::system_error if they can't be
  /// written. Write then does nothing until the next change, after which it tries again.
  void Write();

 private:
  using Json = nlohmann::json;
  struct Flusher;

  void Change(const std::string& name, const Json& value);
  void Read();
  void Append(const std::string& line);

  std::string path_, problem_;
  NativeFileSystem& files_;
  std::unique_ptr<Json> values_, changes_;  // a null in changes_ deletes a value
  bool isDue_ = false;                      // Write has something to do; false after a failure
  bool mustRewrite_ = false;                // the file must be rewritten: damaged, too long or in the old format
  std::unique_ptr<Flusher> flusher_;
};

}  // namespace Kas
