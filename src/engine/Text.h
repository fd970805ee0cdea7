#pragma once

#include <string_view>
#include <vector>

/// For reading texts that people and servers write.
namespace Kas {

/// Without the blanks and line ends around it.
inline std::string_view Trim(std::string_view text) {
  constexpr const char* blanks = " \t\r\n";
  auto first = text.find_first_not_of(blanks);
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

/// One part more than there are separators.
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

/// Trimmed parts; empty ones are left out.
inline std::vector<std::string_view> SplitList(std::string_view text, char separator = ',') {
  auto parts = Split(text, separator);
  for (auto& part : parts) part = Trim(part);
  std::erase(parts, "");
  return parts;
}

}  // namespace Kas
