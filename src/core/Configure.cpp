#include "core/Configure.h"

#include <fmt/format.h>

#include "core/PlayerFile.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/Unicode.h"
#include "engine/assets/Files.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Class.h"

namespace Kas {

REGISTER(Configure);
REGISTER(CommandLineParser);

void Configure::Init() {
  static bool isDone = false;
  if (std::exchange(isDone, true)) return;
  for (std::string name : {"ConfigProduction", "ConfigAndroid", "ConfigRelease"}) {
    auto path = "config/" + name + ".txt";
    if (Files::Find(path)) Read(Files::Read(path), name);
  }
  auto playerConfig = Platform::Get().GetDataFolder() / "Config.txt";
  Read(ReadPlayerFile(playerConfig), playerConfig.string());
}

void Configure::Read(std::string_view text, std::string_view name) {
  int lineNumber = 0;
  for (auto line : Split(SkipByteOrderMark(text), '\n')) {
    auto location = fmt::format("{}:{}", name, ++lineNumber);
    auto setting = Trim(line.substr(0, line.find('#')));
    auto equals = setting.find('=');
    if (setting.empty()) continue;
    if (equals == setting.npos) Log::Warning("invalid config '{}' ({})", Trim(line), location);
    else SetValue(Trim(setting.substr(0, equals)), Trim(setting.substr(equals + 1)), location);
  }
  HasUpdated = true;
}

void Configure::SetValue(std::string_view key, std::string_view value, std::string_view location) {
  try {
    auto name = key.find('.') == key.npos ? fmt::format("Configure.{}", key) : std::string(key);
    bool isBool = FindSetting(name).Type == &TypeOf(static_cast<const bool*>(nullptr));
    if (!isBool) return SetSetting(name, value);
    bool isTrue = IsSameWord(value, "true");
    SetSetting(name, isTrue ? "true" : "false");
    if (isTrue || IsSameWord(value, "false")) return;
    Log::Warning("{} = {}: this is neither true nor false, and counts as false ({})", key, value, location);
  } catch (const std::exception& error) {
    Log::Error("Configure: property not found, {} ({}{}{})", key, location, location.empty() ? "" : ": ", error.what());
  }
}

}  // namespace Kas
