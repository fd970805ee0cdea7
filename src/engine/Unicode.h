#pragma once

#include <algorithm>
#include <string>
#include <string_view>

/// For UTF-8 strings.
namespace Kas {

/// Removes the byte-order mark that some editors write at the start of a file.
inline std::string_view SkipByteOrderMark(std::string_view text) {
  constexpr std::string_view mark = "\xEF\xBB\xBF";
  return text.substr(text.starts_with(mark) ? mark.size() : 0);
}

/// True for every byte of a character except its first.
inline bool IsContinuationByte(char byte) { return (byte & 0xC0) == 0x80; }

/// Takes the first character off a UTF-8 string. Each byte that isn't valid UTF-8 gives the replacement character.
inline char32_t TakeCharacter(std::string_view& text) {
  auto first = uint8_t(text[0]);
  text.remove_prefix(1);
  if (first < 0x80) return first;
  int extraBytes = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
  if (first < 0xC2 || first > 0xF4 || text.size() < size_t(extraBytes)) return U'\uFFFD';
  char32_t code = first & (0x3F >> extraBytes);
  for (int i = 0; i < extraBytes; ++i) {
    auto next = uint8_t(text[size_t(i)]);
    if (!IsContinuationByte(char(next))) return U'\uFFFD';
    code = code << 6 | (next & 0x3F);
  }
  text.remove_prefix(size_t(extraBytes));
  return code;
}

/// Appends a character as UTF-8. An invalid code becomes the replacement character.
inline void AppendCharacter(std::string& text, char32_t code) {
  if (code > 0x10FFFF || (code >= 0xD800 && code < 0xE000)) code = 0xFFFD;
  if (code < 0x80) {
    text += char(code);
    return;
  }
  int extraBytes = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
  text += char((0xFF00 >> (extraBytes + 1) & 0xFF) | code >> 6 * extraBytes);
  while (extraBytes-- > 0) text += char(0x80 | (code >> 6 * extraBytes & 0x3F));
}

inline int CountCharacters(std::string_view text) {
  return int(std::count_if(text.begin(), text.end(), [](char byte) { return !IsContinuationByte(byte); }));
}

inline void DropLastCharacter(std::string& text) {
  while (!text.empty() && IsContinuationByte(text.back())) text.pop_back();
  if (!text.empty()) text.pop_back();
}

/// Shortens a string to a number of characters, and adds "..." if it was longer.
inline std::string Truncate(const std::string& text, int length) {
  for (size_t i = 0; i < text.size(); ++i)
    if (!IsContinuationByte(text[i]) && length-- == 0) return text.substr(0, i) + "...";
  return text;
}

}  // namespace Kas
