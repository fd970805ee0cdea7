#pragma once

#include "engine/scene/Component.h"
#include "protocol/master/Master.h"

namespace Kas {

/// Prepares, once at the start, what the whole program depends on.
struct DependencyResolver {
  /// Configuration, the screen's measures, and the player's languages.
  static void ResolveConfig();
  /// Decides which version of the content is downloaded (GameSetting::CfsTag).
  static Task ResolveConfigTask();

  static Master::LangType GetSystemLanguage();
  /// Handles the back key, unless a screen does.
  static void BackKeyHandler();
  /// The bundles that a room needs in addition to the content's list: textures with words in the player's language.
  static std::vector<std::string> GetAdditionalDependency(const std::string& bundle);

  /// Finds the tag for a commit in a list of lines "commit tag"; the first match counts. Empty when there is none.
  /// Throws if any line has another form: the response may be a web page.
  static std::string FindFixedTag(std::string_view list, std::string_view commit);

 private:
  static Task UpdateCfsFixedTag();
};

}  // namespace Kas
