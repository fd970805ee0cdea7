#include "engine/Log.h"

#include <cstdio>
#include <mutex>
#include <utility>

#include "engine/Unicode.h"

namespace Kas {

static constexpr const char* levelNames[] = {"info", "warning", "error", "exception"};

static std::recursive_mutex mutex;  // a handler may log as well

static Log::Handler& CurrentHandler() {
  static Log::Handler handler = [](LogLevel level, std::string_view text) {
    auto line = fmt::format("{}: {}\n", levelNames[int(level)], text);
    std::fwrite(line.data(), 1, line.size(), stderr);  // fails silently if the disk is full or the terminal closed
  };
  return handler;
}

/// Replaces control characters, which a terminal would obey. They can come from servers and files that a line quotes.
static std::string ReplaceControlCharacters(std::string_view text) {
  std::string result;
  while (!text.empty()) {
    auto code = TakeCharacter(text);
    bool isControl = (code < 0x20 && code != '\n' && code != '\t') || (code >= 0x7F && code < 0xA0);
    AppendCharacter(result, isControl ? U'\uFFFD' : code);
  }
  return result;
}

void Log::Write(LogLevel level, std::string_view text) {
  std::lock_guard lock(mutex);
  if (auto& handler = CurrentHandler()) handler(level, ReplaceControlCharacters(text));
}

void Log::Exception(const std::exception& error) { Write(LogLevel::Exception, error.what()); }

Log::Handler Log::SetHandler(Handler handler) {
  std::lock_guard lock(mutex);
  return std::exchange(CurrentHandler(), std::move(handler));
}

void Log::CollectLines() {
  SetHandler([](LogLevel level, std::string_view text) {
    Lines.push_back(fmt::format("{}: {}", levelNames[int(level)], text));
  });
}

}  // namespace Kas
