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
  static inline int64_t Number = 0;                                        // counts them; screens are shown each once
  /// Leaves with the next exchange; until then all changes count. None before the first frame.
  static inline std::shared_ptr<Game::UpdateFrameRequest> UpdateFrameRequest;

  /// Reports a tap at a position in UI space. False when it isn't taken: outside the screen, unless that is allowed.
  static bool SendClickPosition(float x, float y, bool overflow = false);
  /// Presses one of the core's controls for the next two frames.
  static void PushKeyControl(Game::KaCtrl control);
  /// Whether this frame presses it: by keys, by the pad or from a screen.
  static bool IsPressed(Game::KaCtrl control);
};

/// Something that has just happened, such as a tap. It is true in the next core frame, and in that one alone, however
/// slow or fast the core is.
class CoreEdge {
 public:
  void Happen() { frame_ = CoreFrame::Number + 1; }
  operator bool() const { return frame_ == CoreFrame::Number; }
  /// Decides it for the core frame that runs.
  CoreEdge& operator=(bool isNow) {
    frame_ = isNow ? CoreFrame::Number : -1;
    return *this;
  }

 private:
  int64_t frame_ = -1;
};

}  // namespace Kas
