#pragma once

#include <string_view>

namespace Kas {

/// The windows and pages that every title has.
struct WindowTemplate {
  const char* Name;  // its name in the resource cache
  const char* Path;
  static const WindowTemplate All[];

  static bool IsForDevelopers(std::string_view name);

  /// Registers them with the resource cache, which can then create them without a delay.
  static void RegisterAll();
};

inline constexpr WindowTemplate WindowTemplate::All[] = {
    {"Popup", "system/Popup"},
    {"PopupNormal", "system/PopupNormal"},
    {"PopupLarge", "system/PopupLarge"},
    {"InputDialog", "system/InputDialog"},
    {"DownloadDialog", "system/DownloadDialog"},
    {"EmptyPage", "system/EmptyPage"},
    {"TitlePage", "system/TitlePage"},
    {"SaveDataSelectPage", "menus/SaveDataSelectPage"},
    {"SettingsPage", "menus/SettingsPage"},
    {"QuitPage", "menus/QuitPage"},
    {"SoundTestPage", "debug/SoundTestPage"},
    {"system/WaitForTap", "system/WaitForTap"},
    {"system/AskingServer", "system/AskingServer"},
    {"SurvivalConfirmDialog", "survival/SurvivalConfirmDialog"},
};

}  // namespace Kas
