#pragma once

#include "screens/story/RoomTouch.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Title 1's investigation: Nao looks around in a room, or walks along the landing. The core draws both.
class TansakuView : public BaseGameView<int> {
 public:
  FIELD(Ref<RoomTouch>, Touch);
  FIELD(Ref<Object>, Buttons);      // hidden while somebody speaks
  FIELD(Ref<Object>, Observation);  // the button for looking closely
  FIELD(Ref<ClipAnimation>, ObservationAnimation);
  FIELD(Ref<Object>, Map);
  FIELD(Ref<Object>, Exit);
  FIELD(Ref<Object>, MovePad);

  SETTING(bool, LogEnabled, false);

  METHOD(OnObservationClick);
  METHOD(OnMapClick);
  METHOD(OnExitClick);

  void Created() override;
  void DisableShootTime() { Touch->Block(); }
  /// Makes the buttons invisible, for the debug menu.
  void DebugHideAllUI();

 private:
  enum Mode { None, Room, Corridor };

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  void LookAround(const Game::UpdateFrame& frame);
  void Pick();

  bool isSpeaking_ = false;
};

}  // namespace Kas
