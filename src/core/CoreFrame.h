#pragma once

#include <memory>

#include "protocol/game/FrameRequest.h"

namespace Kas {

namespace Game {
struct UpdateFrame;
}

/// The current core frame for screens: its state, and the answer to the core that they help to fill in.
struct CoreFrame {
  static inline std::shared_ptr<const Game::UpdateFrame> LastUpdateFrame;  // none before the first
  static inline int64_t Number = 0;                                        // counts core frames; screens see each once
  /// Sent to the core with the next exchange; screens may change it until then. None before the first frame.
  static inline std::shared_ptr<Game::UpdateFrameRequest> UpdateFrameRequest;

  /// Reports a tap at a position in UI space. Returns false, and reports nothing, if it is outside the screen, unless
  /// `overflow` allows that.
  static bool SendClickPosition(float x, float y, bool overflow = false);
  /// Presses one of the core's controls for the next two frames.
  static void PushKeyControl(Game::KaCtrl control);
  /// Whether keys, the pad or a screen press the control in this frame.
  static bool IsPressed(Game::KaCtrl control);
};

/// Something that has just happened, such as a tap. It is true only in the next core frame, however slow or fast the
/// core is.
class CoreEdge {
 public:
  void Trigger() { frame_ = CoreFrame::Number + 1; }
  operator bool() const { return frame_ == CoreFrame::Number; }
  /// Sets it for the current core frame alone.
  CoreEdge& operator=(bool isNow) {
    frame_ = isNow ? CoreFrame::Number : -1;
    return *this;
  }

 private:
  int64_t frame_ = -1;
};

}  // namespace Kas
