#pragma once

#include "debug/DebugMenu.h"

namespace Kas {

/// Brings the developers' menu to life while the program starts, if it is wanted at all.
class InitializeDebugMenu : public Component {
 public:
  METHOD(Init);          // with what helps before there is a game
  METHOD(OpenGameMenu);  // once there is one

  static DebugMenu::Actions GetActions();
};

}  // namespace Kas
