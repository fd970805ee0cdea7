#include "standin/Profile.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>

namespace Kas::Standin {

Profile::Profile(std::string file) : values_(std::move(file)) {
  if (!values_.GetProblem().empty()) ReadOlderForm(values_.GetPath());
}

/// Reads the format of earlier versions: lines `VALUE NAME`, an empty one, and a line `LENGTH NAME` before each save.
void Profile::ReadOlderForm(const std::string& file) {
  constexpr int maxLetters = 1 << 20;  // of a save
  std::ifstream stream(file, std::ios::binary);
  if (stream.peek() == '{') return;  // it has the current format, but is damaged
  auto getName = [](const std::string& line) { return line.substr(line.find(' ') + 1); };
  std::string line;
  while (std::getline(stream, line) && !line.empty()) Set(getName(line), std::atoi(line.c_str()));
  while (std::getline(stream, line) && !line.empty()) {
    std::string save(size_t(std::clamp(std::atoi(line.c_str()), 0, maxLetters)), 0);
    if (stream.read(save.data(), std::streamsize(save.size()))) SetSave(getName(line), save);
  }
}

const std::string& Profile::GetSave(const std::string& name) const {
  static const std::string none;
  auto* save = values_.FindText(name);
  return save ? *save : none;
}

/// A failure isn't reported: the next change tries again.
void Profile::Write() try { values_.Write(); } catch (const std::system_error&) {
}

}  // namespace Kas::Standin
