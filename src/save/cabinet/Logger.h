#pragma once

#include <functional>

#include "engine/Log.h"

namespace Kas::QuillonCabinet {

/// Writes the store's log lines.
struct Logger {
  static inline bool LogEnabled = true;
  static inline std::function<void(const std::string&)> LogFunc = [](const std::string& text) {
    Kas::Log::Info("QuillonCabinet: {}", text);
  };

  template <class... Arguments>
  static void Log(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    if (LogEnabled) LogFunc(fmt::format(format, std::forward<Arguments>(arguments)...));
  }
};

}  // namespace Kas::QuillonCabinet
