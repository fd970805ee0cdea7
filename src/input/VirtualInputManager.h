#pragma once

#include "protocol/game/FrameRequest.h"

namespace Kas {

/// Turns the pad, the keys and what screens press into the core's 81 controls.
struct VirtualInputManager {
  /// Fills in a core frame's request.
  static void GameUpdate(Game::UpdateFrameRequest& request);
  /// Presses a control for the next two requests. Throws for one that there isn't.
  static void PushKeyControl(int control);
};

}  // namespace Kas
