#include "standin/Kept.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace Kas::Standin {

/// "VALUE NAME" on each line, then an empty one, then the save as it is.
Kept::Kept(std::string file) : file_(std::move(file)) {
  std::ifstream stream(file_, std::ios::binary);
  for (std::string line; std::getline(stream, line) && !line.empty();)
    if (auto space = line.find(' '); space != line.npos) values_[line.substr(space + 1)] = std::atoi(line.c_str());
  newestSave_.assign(std::istreambuf_iterator<char>(stream), {});
}

int Kept::Get(const std::string& name) const {
  auto found = values_.find(name);
  return found == values_.end() ? 0 : found->second;
}

void Kept::Set(const std::string& name, int value) {
  auto& kept = values_[name];
  hasChanged_ |= kept != value;
  kept = value;
}

void Kept::SetNewestSave(std::string save) {
  newestSave_ = std::move(save);
  hasChanged_ = true;
}

/// Swaps the file in whole. Nobody has to know if that fails: it's tried again with the next change.
void Kept::Write() {
  if (!hasChanged_ || file_.empty()) return;
  auto next = file_ + ".new";
  std::ofstream stream(next, std::ios::binary);
  for (auto& [name, value] : values_) stream << value << ' ' << name << '\n';
  stream << '\n' << newestSave_;
  stream.close();
  std::error_code error;
  if (stream) std::filesystem::rename(next, file_, error);
  hasChanged_ = !stream || error;
}

}  // namespace Kas::Standin
