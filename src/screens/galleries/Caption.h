#pragma once

#include <string>

namespace Kas {

/// The first characters of a UTF-8 text, with dots where there are more.
inline std::string CutOff(const std::string& text, int length) {
  for (size_t i = 0; i < text.size(); ++i)
    if ((text[i] & 0xC0) != 0x80 && length-- == 0) return text.substr(0, i) + "...";
  return text;
}

}  // namespace Kas
