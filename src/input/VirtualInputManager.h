#pragma once

#include "core/CoreFrame.h"
#include "protocol/game/FrameRequest.h"

namespace Kas {

/// Turns the pad, the keys and what screens press into the core's 81 controls.
///
/// Until it is released, each press belongs either to the core or to the program's own UI. The UI gets directions,
/// confirm and back where a list has asked for them (EventSystem::OfferFocus), and everything while a window or a page
/// is open.
struct VirtualInputManager {
  enum class UiButton { Confirm, Back };
  /// Whether it was pressed in this frame and belongs to the UI.
  static bool IsPressed(UiButton button);
  static bool AreDirectionsForUi();
  /// Whether the player tapped the back button while it belonged to the core. In dialogue, the core uses this button
  /// only for skipping, while it is held; so screens that offer a way back from there have to react to the tap.
  static inline CoreEdge HasTappedBack;

  /// Reads keys and pad, once a frame, so that no press is missed while the core is working.
  static void Update();
  /// Fills in a core frame's request.
  static void GameUpdate(Game::UpdateFrameRequest& request);
  /// Presses a control for the next two requests. Throws for an unknown one.
  static void PushKeyControl(int control);
  /// Drops presses that a core hadn't received when it ended, so that the next one doesn't get them.
  static void ForgetCore();
};

}  // namespace Kas
