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

/// Converts names of an enumeration's members to values and back.
template <class Enum>
struct FastEnum {
  /// Parses a name, in any letter case, or a number. Several of them, separated by commas, are combined as bits. Throws
  /// if the string is anything else; the error lists the valid names.
  static Enum Parse(std::string_view text) { return Enum(GetNames().Parse(text)); }
  /// Returns the name of a value, or its number if it has no name.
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
