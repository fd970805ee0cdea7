#pragma once

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace Kas {

class FormatError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// A value that replaces a placeholder such as {0} in a text.
class FormatValue {
 public:
  template <class T>
  requires std::is_integral_v<T> FormatValue(T value) : value_(int64_t(value)) {}
  FormatValue(bool value) : value_(std::string(value ? "True" : "False")) {}
  FormatValue(float value) : value_(value) {}
  FormatValue(double value) : value_(value) {}
  FormatValue(std::string value) : value_(std::move(value)) {}
  FormatValue(std::string_view value) : value_(std::string(value)) {}
  FormatValue(const char* value) : value_(std::string(value)) {}

  std::string Format(std::string_view format) const;

 private:
  std::variant<int64_t, float, double, std::string> value_;
};

/// Fills in a text that was written for translators: "{0}" is the first value, "{0:000}" and "{0:D3}" a number with at
/// least three digits, "{0:0.00}" one with two decimals, "{0,5}" takes at least five places; "{{" is a brace. Throws
/// FormatError if the text is invalid or uses a value that isn't there.
std::string FormatText(std::string_view text, const std::vector<FormatValue>& values);

}  // namespace Kas
