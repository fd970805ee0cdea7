#pragma once

#include <string_view>

namespace Kas {

/// The windows and pages that every title has.
struct WindowTemplate {
  const char* Name;  // as the resource cache knows it
  const char* Path;
  static const WindowTemplate All[];

  static bool IsForDevelopers(std::string_view name);

  /// Hands them to the resource cache, which then serves them at once.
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
