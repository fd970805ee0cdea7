#include "core/Logger.h"

#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/scene/Class.h"

namespace Kas::Game {

static Registration<Logger> registration("Game.Logger");

void Logger::Write(LogLevel level, std::string_view text, const std::vector<FormatValue>& values) {
  if (level < Level) return;
  auto kind = level == LogLevel::Error  ? Kas::LogLevel::Error
              : level == LogLevel::Warn ? Kas::LogLevel::Warning
                                        : Kas::LogLevel::Info;
  Log::Write(kind, values.empty() ? std::string(text) : FormatText(text, values));
}

void Logger::Assert(bool condition, std::source_location caller) {
  if (condition) return;
  std::string_view name = caller.function_name();  // "void Kas::SelectView::Show(int)"
  name = name.substr(0, name.find('('));
  name = name.substr(name.rfind(' ') + 1);
  if (name.starts_with("Kas::")) name.remove_prefix(5);
  std::string dotted(name);
  ReplaceAll(dotted, "::", ".");
  throw std::runtime_error("Assert Failed in " + dotted);
}

}  // namespace Kas::Game
