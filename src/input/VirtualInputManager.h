#pragma once

#include "core/CoreFrame.h"
#include "protocol/game/FrameRequest.h"

namespace Kas {

/// Turns the pad, the keys and what screens press into the core's 81 controls.
///
/// Each press has one owner, the core or the program's own controls, which keeps it until it is let go. Directions,
/// confirm and back are the controls' where a list has asked for them (EventSystem::BeginAt); everything is, while a
/// window or a page is open.
struct VirtualInputManager {
  enum class Shared { Confirm, Back };
  /// Whether it went down in this frame, for the program's own controls.
  static bool IsPressed(Shared press);
  static bool AreDirectionsOwn();
  /// The core's back button was pressed shortly. Held, it skips what is said; but where the program itself offers a way
  /// back from that, a short press of it has to lead there, too.
  static inline CoreEdge HasTappedBack;

  /// Looks at keys and pad once a frame, so that the core doesn't miss what is pressed while it works.
  static void Update();
  /// Fills in a core frame's request.
  static void GameUpdate(Game::UpdateFrameRequest& request);
  /// Presses a control for the next two requests. Throws for one that there isn't.
  static void PushKeyControl(int control);
  /// Nothing that was meant for a core that has ended reaches the next one.
  static void Forget();
};

}  // namespace Kas
