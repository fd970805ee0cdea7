#pragma once

#include <string_view>

namespace Kas {

/// Takes the first character off a UTF-8 text. What isn't UTF-8 gives the replacement character, byte by byte.
inline char32_t TakeCharacter(std::string_view& text) {
  auto first = uint8_t(text[0]);
  text.remove_prefix(1);
  if (first < 0x80) return first;
  int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4 || text.size() < size_t(more)) return U'\uFFFD';
  char32_t code = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    auto next = uint8_t(text[size_t(i)]);
    if ((next & 0xC0) != 0x80) return U'\uFFFD';
    code = code << 6 | (next & 0x3F);
  }
  text.remove_prefix(size_t(more));
  return code;
}

}  // namespace Kas
