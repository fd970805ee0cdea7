#pragma once

#include "core/CoreThread.h"
#include "engine/scene/Members.h"

namespace Kas {

/// The library with the game's native core.
class KasDll : public Listed {
 public:
  /// A name is looked for next to the program, then where the system keeps its libraries; a path is taken as it is.
  SETTING(std::string, Module, "libkas");

  /// Runs the core's entry of the same name. Throws if the library or the entry is missing.
  static CoreEntry DllTest;
  static std::function<CoreEntry> Find(const std::string& module, const char* entry);
};

}  // namespace Kas
