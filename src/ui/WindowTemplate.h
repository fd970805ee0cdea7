#pragma once

namespace Kas {

/// The windows and pages that every title has.
struct WindowTemplate {
  /// As the resource cache knows them.
  static constexpr const char* Names[] = {"Popup",       "PopupNormal",        "PopupLarge",
                                          "InputDialog", "DownloadDialog",     "EmptyPage",
                                          "TitlePage",   "SaveDataSelectPage", "system/WaitForTap"};

  /// Hands them to the resource cache, which then serves them at once.
  static void RegisterAll();
};

}  // namespace Kas
