#pragma once

#include <memory>

#include "protocol/game/FrameRequest.h"

namespace Kas {

namespace Game {
struct UpdateFrame;
}

/// The core frame that runs, for screens: its state, and the answer that is being built.
struct CoreFrame {
  static inline std::shared_ptr<const Game::UpdateFrame> LastUpdateFrame;  // none before the first
  /// Leaves with the next exchange; until then all changes count. None before the first frame.
  static inline std::shared_ptr<Game::UpdateFrameRequest> UpdateFrameRequest;

  /// Reports a tap at a position in UI space. False when it isn't taken: outside the screen, unless that is allowed.
  static bool SendClickPosition(float x, float y, bool overflow = false);
  /// Presses one of the core's controls for the next two frames.
  static void PushKeyControl(Game::KaCtrl control);
};

}  // namespace Kas
