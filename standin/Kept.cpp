#include "standin/Kept.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>

namespace Kas::Standin {

Kept::Kept(std::string file) : values_(std::move(file)) {
  if (!values_.GetProblem().empty()) ReadOlderForm(values_.GetPath());
}

/// "VALUE NAME" on each line, then an empty one, then "LENGTH NAME" before each save.
void Kept::ReadOlderForm(const std::string& file) {
  constexpr int mostLetters = 1 << 20;  // of a save
  std::ifstream stream(file, std::ios::binary);
  if (stream.peek() == '{') return;  // it's of today's form, and damaged
  auto getName = [](const std::string& line) { return line.substr(line.find(' ') + 1); };
  std::string line;
  while (std::getline(stream, line) && !line.empty()) Set(getName(line), std::atoi(line.c_str()));
  while (std::getline(stream, line) && !line.empty()) {
    std::string save(size_t(std::clamp(std::atoi(line.c_str()), 0, mostLetters)), 0);
    if (stream.read(save.data(), std::streamsize(save.size()))) SetSave(getName(line), save);
  }
}

const std::string& Kept::GetSave(const std::string& name) const {
  static const std::string none;
  auto* save = values_.FindText(name);
  return save ? *save : none;
}

/// Nobody has to know if that fails: it's tried again with the next change.
void Kept::Write() try { values_.Write(); } catch (const std::system_error&) {
}

}  // namespace Kas::Standin
