#include "core/TextFormat.h"

#include <fmt/format.h>

#include <charconv>

#include "engine/Text.h"

namespace Kas {

/// Formats a number. "000", "0.00" or "D3" gives the least number of digits before the decimal point, and the exact
/// number after it.
static std::string FormatNumber(double value, std::string_view format) {
  size_t integerDigits = 0, decimals = 0;
  if (format[0] == 'D' || format[0] == 'd') {
    auto [end, error] = std::from_chars(format.data() + 1, format.data() + format.size(), integerDigits);
    if (end != format.data() + format.size() || integerDigits > 99)
      throw FormatError(fmt::format("unknown format '{}'", format));
  } else {
    auto point = std::min(format.find('.'), format.size());
    if (format.find_first_not_of("0.") != format.npos) throw FormatError(fmt::format("unknown format '{}'", format));
    integerDigits = point;
    decimals = format.size() - std::min(point + 1, format.size());
  }
  auto digits = fmt::format("{:.{}f}", std::abs(value), decimals);
  auto length = integerDigits + (decimals ? decimals + 1 : 0);
  if (digits.size() < length) digits.insert(0, length - digits.size(), '0');
  bool isZero = digits.find_first_not_of("0.") == digits.npos;
  return (value < 0 && !isZero ? "-" : "") + digits;
}

std::string FormatValue::Format(std::string_view format) const {
  return std::visit(
      [&](auto& value) {
        if constexpr (std::is_same_v<std::decay_t<decltype(value)>, std::string>) return value;
        else return format.empty() ? fmt::format("{}", value) : FormatNumber(double(value), format);
      },
      value_);
}

static int ReadNumber(std::string_view text) {
  if (auto number = ToNumber<int>(Trim(text))) return *number;
  throw FormatError(fmt::format("'{}' is not a number", text));
}

/// Formats the value that is named between two braces: index[,width][:format]
static std::string FormatPlaceholder(std::string_view placeholder, const std::vector<FormatValue>& values) {
  auto colon = std::min(placeholder.find(':'), placeholder.size());
  auto format = placeholder.substr(std::min(colon + 1, placeholder.size()));
  auto indexAndWidth = placeholder.substr(0, colon);
  auto comma = std::min(indexAndWidth.find(','), indexAndWidth.size());
  auto index = ReadNumber(indexAndWidth.substr(0, comma));
  int width = comma < indexAndWidth.size() ? ReadNumber(indexAndWidth.substr(comma + 1)) : 0;
  if (index < 0 || size_t(index) >= values.size()) throw FormatError(fmt::format("there is no value {}", index));
  auto text = values[index].Format(format);
  return width < 0 ? fmt::format("{:<{}}", text, -width) : fmt::format("{:>{}}", text, width);
}

std::string FormatText(std::string_view text, const std::vector<FormatValue>& values) {
  std::string result;
  for (size_t i = 0; i < text.size(); ++i) {
    char character = text[i];
    if (character != '{' && character != '}') {
      result += character;
    } else if (i + 1 < text.size() && text[i + 1] == character) {
      result += character;
      ++i;
    } else {
      auto end = text.find('}', i);
      if (character == '}' || end == text.npos)
        throw FormatError("a brace has no partner; to show one, write it twice");
      result += FormatPlaceholder(text.substr(i + 1, end - i - 1), values);
      i = end;
    }
  }
  return result;
}

}  // namespace Kas
