#pragma once

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <source_location>

#include "core/TextFormat.h"
#include "engine/scene/Members.h"

namespace Kas::Game {

/// The log with a minimum level. A message without values is written as it is, braces and all.
class Logger : public Listed {
 public:
  enum class LogLevel { Trace, Info, Warn, Error, Fatal };
  SETTING(LogLevel, Level, LogLevel::Info);

  static void Write(LogLevel level, std::string_view text, const std::vector<FormatValue>& values = {});
  static void Trace(std::string_view text, const std::vector<FormatValue>& values = {}) {
    Write(LogLevel::Trace, text, values);
  }
  static void Info(std::string_view text, const std::vector<FormatValue>& values = {}) {
    Write(LogLevel::Info, text, values);
  }
  static void Warn(std::string_view text, const std::vector<FormatValue>& values = {}) {
    Write(LogLevel::Warn, text, values);
  }
  static void Error(std::string_view text, const std::vector<FormatValue>& values = {}) {
    Write(LogLevel::Error, text, values);
  }

  /// Throws, naming the caller, when the condition doesn't hold.
  static void Assert(bool condition, std::source_location caller = std::source_location::current());

  template <class List>
  static std::string ArrayToString(const List& list) {
    return fmt::format("[{}]", fmt::join(list, ","));
  }
};

}  // namespace Kas::Game
