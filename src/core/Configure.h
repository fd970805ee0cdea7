#pragma once

#include <string>

#include "engine/scene/Members.h"

namespace Kas {

/// Sets any setting of the program by its name, from the files under config/:
///   GameSetting.FadeSpeed = 2  # a comment
class Configure : public Listed {
 public:
  SETTING(bool, HasUpdated, false);  // whether the first file has been read

  /// Reads those of "ConfigProduction", "ConfigAndroid" and "ConfigRelease" that exist, and last the player's own
  /// "Config.txt" next to the saves. Only the first call does anything.
  static void Init();
  static void Read(std::string_view text, std::string_view name);
  /// A setting that is unknown or has an invalid value is logged with its location: file and line.
  static void SetValue(std::string_view key, std::string_view value, std::string_view location = "");
};

/// Settings of a test window that this program doesn't have. Nothing reads them, and the frame rate is always 60.
class CommandLineParser : public Listed {
 public:
  SETTING(int, WindowPos, -1);
  SETTING(int, TargetFps, 60);
};

}  // namespace Kas
