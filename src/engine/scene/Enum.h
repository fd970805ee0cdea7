#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Kas {

/// The names of an enumeration's members from 0 to 127.
class EnumNames {
 public:
  explicit EnumNames(const char* members);
  int64_t Parse(std::string_view text) const;
  std::string ToString(int64_t value) const;

 private:
  std::vector<std::string_view> names_;  // by value, empty where there is no member
};

/// From names to members and back.
template <class Enum>
struct FastEnum {
  /// The case doesn't matter; several names with commas give their bits together, and a number gives its value.
  /// Throws, with the names there are, when the text is none of these.
  static Enum Parse(std::string_view text) { return Enum(GetNames().Parse(text)); }
  /// The name of a value, or its number where it has none.
  static std::string ToString(Enum value) { return GetNames().ToString(int64_t(value)); }

 private:
  template <Enum... Values>
  static const char* GetText() {
    return __PRETTY_FUNCTION__;
  }
  template <int... Values>
  static const char* GetTextFor(std::integer_sequence<int, Values...>) {
    return GetText<Enum(Values)...>();
  }
  static const EnumNames& GetNames() {
    static const EnumNames names(GetTextFor(std::make_integer_sequence<int, 128>()));
    return names;
  }
};

}  // namespace Kas
