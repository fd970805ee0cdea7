#pragma once

#include <string>

#include "engine/scene/Members.h"

namespace Kas {

/// Sets any setting of the program by its name, from the texts under config/:
///   GameSetting.FadeSpeed = 2  # a comment
class Configure : public Listed {
 public:
  SETTING(bool, HasUpdated, false);  // the first text has been read

  /// Reads "ConfigProduction", "ConfigAndroid" and "ConfigRelease", those that there are, and last the player's own
  /// "Config.txt" beside the saves. Works once.
  static void Init();
  static void Read(std::string_view text, std::string_view name);
  /// What can't be set is logged, with the place where it stands.
  static void SetValue(std::string_view key, std::string_view value, std::string_view place = "");
};

/// Settings of a test window. Nothing reads them: there is none, and the frame rate is always 60.
class CommandLineParser : public Listed {
 public:
  SETTING(int, WindowPos, -1);
  SETTING(int, TargetFps, 60);
};

}  // namespace Kas
