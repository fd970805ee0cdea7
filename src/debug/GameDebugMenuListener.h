#pragma once

#include "debug/DebugMenu.h"

namespace Kas {

/// The menu of a running game. Its entries stand in the table DebugMenuInfo, which content may bring; an entry is one
/// of the actions that this knows by name.
struct GameDebugMenuListener {
  static void Init();
  /// Each row's leading stars say how deep it lies. Throws when one lies deeper than below the row before it.
  static DebugMenu::Item MakeDebugMenuTree();
  static DebugMenu::Actions GetActions();

  static void JumpScene(int chapter, int scene, int subscene);
};

}  // namespace Kas
