#pragma once

#include "debug/DebugMenu.h"

namespace Kas {

/// The debug menu of a running game. Its entries come from the table DebugMenuInfo, which content may bring; each names
/// one of the actions that this class knows.
struct GameDebugMenuListener {
  static void Init();
  /// The number of stars before a row's name is its depth. Throws if a row lies more than one level below the previous
  /// row.
  static DebugMenu::Item MakeDebugMenuTree();
  static DebugMenu::Actions GetActions();

  static void JumpScene(int chapter, int scene, int subscene);
};

}  // namespace Kas
