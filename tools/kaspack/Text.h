#pragma once

#include <fmt/format.h>

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

/// Small helpers for the tables that people write.
namespace Kas {

inline std::string_view Trim(std::string_view text) {
  auto start = text.find_first_not_of(" \t\r");
  return start == text.npos ? "" : text.substr(start, text.find_last_not_of(" \t\r") - start + 1);
}

inline std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> parts;
  for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
    parts.push_back(text.substr(0, end));
  parts.push_back(text);
  return parts;
}

/// Hands out the lines that aren't empty or a comment; an error gets the place.
template <class Call>
void ForEachLine(std::string_view file, std::string_view text, Call call) {
  int number = 0;
  for (auto line : Split(text, '\n')) {
    number++;
    line = Trim(line);
    if (line.empty() || line.starts_with('#')) continue;
    try {
      call(line);
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("{}:{}: {}", file, number, error.what()));
    }
  }
}

}  // namespace Kas
