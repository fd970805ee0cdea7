#include "standin/Kept.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <fstream>

namespace Kas::Standin {

static constexpr int mostLetters = 1 << 20;  // of a save

/// "VALUE NAME" on each line, then an empty one, then "LENGTH NAME" before each save.
Kept::Kept(std::string file) : file_(std::move(file)) {
  std::ifstream stream(file_, std::ios::binary);
  auto getName = [](const std::string& line) { return line.substr(std::min(line.find(' '), line.size() - 1) + 1); };
  std::string line;
  while (std::getline(stream, line) && !line.empty()) values_[getName(line)] = std::atoi(line.c_str());
  while (std::getline(stream, line) && !line.empty()) {
    std::string save(size_t(std::clamp(std::atoi(line.c_str()), 0, mostLetters)), 0);
    if (stream.read(save.data(), std::streamsize(save.size()))) saves_[getName(line)] = save;
  }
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

const std::string& Kept::GetSave(const std::string& name) const {
  static const std::string none;
  auto found = saves_.find(name);
  return found == saves_.end() ? none : found->second;
}

void Kept::SetSave(const std::string& name, std::string save) {
  saves_[name] = std::move(save);
  hasChanged_ = true;
}

/// Swaps the file in whole. Nobody has to know if that fails: it's tried again with the next change.
void Kept::Write() {
  if (!hasChanged_ || file_.empty()) return;
  auto next = file_ + ".new";
  std::ofstream stream(next, std::ios::binary);
  for (auto& [name, value] : values_) stream << value << ' ' << name << '\n';
  stream << '\n';
  for (auto& [name, save] : saves_) stream << save.size() << ' ' << name << '\n' << save;
  stream.close();
  std::error_code error;
  if (stream) std::filesystem::rename(next, file_, error);
  hasChanged_ = !stream || error;
}

}  // namespace Kas::Standin
