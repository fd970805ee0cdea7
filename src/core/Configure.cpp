#include "core/Configure.h"

#include <fmt/format.h>

#include "engine/Log.h"
#include "engine/assets/Files.h"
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
}

static std::string_view Trim(std::string_view text) {
  constexpr auto blanks = " \t\r";
  text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
  return text.substr(0, text.find_last_not_of(blanks) + 1);
}

void Configure::Read(std::string_view text, std::string_view name) {
  for (int number = 1; !text.empty(); ++number) {
    auto end = std::min(text.find('\n'), text.size());
    auto line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));

    auto setting = Trim(line.substr(0, line.find('#')));
    auto equals = setting.find('=');
    auto place = fmt::format("{}:{}", name, number);
    if (setting.empty()) continue;
    if (equals == setting.npos) Log::Warning("invalid config '{}' ({})", Trim(line), place);
    else SetValue(Trim(setting.substr(0, equals)), Trim(setting.substr(equals + 1)), place);
  }
  HasUpdated = true;
}

void Configure::SetValue(std::string_view key, std::string_view value, std::string_view place) {
  try {
    auto name = key.find('.') == key.npos ? fmt::format("Configure.{}", key) : std::string(key);
    bool isBool = FindSetting(name).Type == &TypeOf(static_cast<const bool*>(nullptr));
    bool isTrue = value.size() == 4 && strncasecmp(value.data(), "true", 4) == 0;
    SetSetting(name, isBool ? isTrue ? "true" : "false" : value);
  } catch (const std::exception& error) {
    Log::Error("Configure: property not found, {} ({}{}{})", key, place, place.empty() ? "" : ": ", error.what());
  }
}

}  // namespace Kas
