#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/assets/Files.h"

namespace Kas {

/// Returns whether the program, an outside one or the build's own, had nothing to complain about.
bool Run(const std::vector<std::string>& command);

/// Leaves a file alone that already holds this, so that nothing is built again because of it.
void WriteFile(const std::filesystem::path& file, std::string_view content);

/// What a run makes for its folder. Nothing is written before all of it is there. A list of it is kept, so that the
/// next run can remove what no longer is made. Other files there stay, and so does what was written to other folders
/// with the same list.
class Output {
 public:
  Output(std::filesystem::path list, const std::filesystem::path& folder)
      : list_(std::move(list)), folder_(std::filesystem::weakly_canonical(folder) / "") {}
  void Add(const std::filesystem::path& file, std::string content) { files_.emplace_back(file, std::move(content)); }
  void Write() const;

 private:
  const std::filesystem::path list_;
  const std::string folder_;
  std::vector<std::pair<std::filesystem::path, std::string>> files_;
};

/// Keeps what outside programs made, under the hash of all that it was made from.
class Cache {
 public:
  explicit Cache(std::filesystem::path folder);
  ~Cache();  // removes what this run didn't use

  using Check = std::function<void(std::string_view content)>;  // throws what is wrong
  /// Runs a program that reads what input holds from the file "{in}" and writes the file "{out}"; gives what it wrote.
  /// What fails its check isn't kept.
  std::string Make(std::string_view input, std::vector<std::string> command, const Check& check = {});
  /// Calls for a content, unless it has passed before.
  void CheckOnce(std::string_view content, const Check& check);

 private:
  const std::filesystem::path folder_;
  std::mutex mutex_;
  std::set<std::string> used_;
  int count_ = 0;
};

}  // namespace Kas
