#pragma once

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Small functions for parsing strings.
namespace Kas {

/// Returns the string without the blanks and line ends around it.
inline std::string_view Trim(std::string_view text) {
  constexpr const char* blanks = " \t\r\n";
  auto first = text.find_first_not_of(blanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

/// Splits a string at each separator. Empty parts are kept, so that there is always one part more than separators.
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

/// Splits a string at each separator, trims the parts, and leaves out empty ones.
inline std::vector<std::string_view> SplitList(std::string_view text, char separator = ',') {
  auto parts = Split(text, separator);
  for (auto& part : parts) part = Trim(part);
  std::erase(parts, "");
  return parts;
}

/// Reads a string as a number. Returns none if it contains anything else, or if the number doesn't fit the type.
template <class Number>
std::optional<Number> ToNumber(std::string_view text) {
  Number number{};
  auto* end = text.data() + text.size();
  auto [last, error] = std::from_chars(text.data(), end, number);
  return error == std::errc() && last == end ? std::optional(number) : std::nullopt;
}

/// Reads a colour: "#B5402B80" gives 0xB5402B80. Without an alpha, as in "#B5402B", it is opaque.
inline std::optional<uint32_t> ToColorBits(std::string_view text) {
  uint32_t bits = 0;
  auto* end = text.data() + text.size();
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
  if (std::from_chars(text.data() + 1, end, bits, 16).ptr != end) return std::nullopt;
  return text.size() == 7 ? bits << 8 | 255 : bits;
}

inline void ReplaceAll(std::string& text, std::string_view what, std::string_view with) {
  for (size_t at = 0; (at = text.find(what, at)) != text.npos; at += with.size()) text.replace(at, what.size(), with);
}

// ---- upper and lower case, of ASCII letters only

inline char ToLower(char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 'a' - 'A') : letter; }
inline std::string ToLower(std::string_view text) {
  std::string lower(text);
  for (auto& letter : lower) letter = ToLower(letter);
  return lower;
}
inline bool IsSameWord(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) { return ToLower(x) == ToLower(y); });
}

}  // namespace Kas
