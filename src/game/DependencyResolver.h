#pragma once

#include "engine/scene/Component.h"
#include "protocol/master/Master.h"

namespace Kas {

/// Readies what the whole program rests on, once, when it starts.
struct DependencyResolver {
  /// Configuration, the screen's measures, and the player's languages.
  static void ResolveConfig();
  /// Settles which content is downloaded.
  static Task ResolveConfigTask();

  static Master::LangType GetSystemLanguage();
  /// What the back key does where no screen has an idea of its own.
  static void BackKeyHandler();
  /// Texture bundles that rooms with words in them need beyond those that their bundle names.
  static std::vector<std::string> GetAdditionalDependency(const std::string& bundle);

  /// The tag of this program in a list of lines "commit tag"; the first line counts. Empty when there is none. Throws
  /// when anything in it is no such line: then it may be another list, or a web page.
  static std::string FindFixedTag(std::string_view list, std::string_view commit);

 private:
  static Task UpdateCfsFixedTag();
};

}  // namespace Kas
