#pragma once

#include "debug/DebugMenu.h"

namespace Kas {

/// Creates the debug menu while the program starts, if it is enabled.
class InitializeDebugMenu : public Component {
 public:
  METHOD(Init);          // fills the menu with what is useful before the game has started
  METHOD(OpenGameMenu);  // replaces it with the game's menu

  static DebugMenu::Actions GetActions();
};

}  // namespace Kas
