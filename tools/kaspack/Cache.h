#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <set>
#include <string>
#include <vector>

#include "engine/assets/Files.h"

namespace Kas {

/// Runs a program, an outside one or the build's own, and returns whether it succeeded.
bool Run(const std::vector<std::string>& command);

/// Writes a file, unless it already holds this, so that nothing is built again because of it.
void WriteFile(const std::filesystem::path& file, std::string_view content);

/// The files that a run makes for a folder. None is written before all are there. A list of them is kept, so that the
/// next run can remove files that are no longer made. Other files in the folder stay, and so do files that were written
/// to other folders with the same list.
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
  /// Returns what a program makes of the input. It reads the file "{in}" and writes the file "{out}", and only runs if
  /// it hasn't made the same before. A result that fails its check isn't kept.
  std::string Make(std::string_view input, std::vector<std::string> command, const Check& check = {});
  /// Checks this content, unless it has passed the check before.
  void CheckOnce(std::string_view content, const Check& check);

 private:
  const std::filesystem::path folder_;
  std::mutex mutex_;
  std::set<std::string> used_;
  int count_ = 0;
};

}  // namespace Kas
