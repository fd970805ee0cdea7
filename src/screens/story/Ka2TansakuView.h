#pragma once

#include "screens/story/RoomTouch.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 2's exploration: Marit looks around, walks, or is locked in. The core draws it.
class Ka2TansakuView : public BaseGameView<int> {
 public:
  FIELD(Ref<RoomTouch>, Touch);
  FIELD(Ref<Object>, Buttons);      // hidden while somebody speaks
  FIELD(Ref<Object>, Observation);  // the button for looking closely: Marit lifts her lamp
  FIELD(Ref<ClipAnimation>, ObservationAnimation);
  FIELD(Ref<Object>, Map);
  FIELD(Ref<Object>, Exit);
  FIELD(Ref<Object>, MovePad);
  FIELD(Ref<Object>, EscapeUi);  // shown while she is locked in

  SETTING(bool, LogEnabled, true);
  SETTING(float, Speed, 0.5f);      // of the camera
  SETTING(float, EdgeMargin, 400);  // see RoomTouch

  METHOD(OnObservationClick);
  METHOD(OnMapClick);
  METHOD(OnExitClick);

  void Created() override;
  bool IsInRoom() const { return mode_ == Room; }
  void DisableShootTime() { Touch->Block(); }
  /// Makes the buttons invisible, for the debug menu.
  void DebugHideAllUI();

 private:
  enum Mode { None, Room, Corridor };

  int GetMode(const Game::UpdateFrame& frame) override { return frame.Ka2Tansaku.IsCorridor ? Corridor : Room; }
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active && areContentsShown_; }

  void ShareTouches(const Game::UpdateFrame& frame);
  void ApplySync();
  void WalkAlong(const Game::UpdateFrame& frame);
  void LookAround(const Game::UpdateFrame& frame);
  void Pick();

  int sync_ = 0;  // whether the player looks around, leaves or concentrates, as the core numbers it
  bool escapeMode_ = false, isSpeaking_ = false, areContentsShown_ = false;
};

}  // namespace Kas
