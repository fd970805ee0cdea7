#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "game/InitializeServerSelector.h"

namespace Kas {

/// Asks at the start which title to play, and whether by touch or with a controller. The choice is kept for the next
/// time.
class InitializeTitleSelector : public Component {
 public:
  FIELD(std::vector<Ref<Graphic>>, TitleButtons);  // marks for the choice: title 1's, then title 2's
  FIELD(Ref<Toggle>, AutostartToggle);
  FIELD(Ref<Toggle>, UsePadToggle);
  FIELD(Ref<Selectable>, StartButton);  // the button at which the focus starts
  FIELD(Ref<InitializeServerSelector>, ServerSelector);
  FIELD(Ref<Object>, ServerButton);  // for developers
  FIELD(Ref<Object>, StayHint);      // shown while the title is about to start by itself
  FIELD(Ref<Object>, PadHint);       // says that the switch is only for pad or keys, if neither is in use
  FIELD(Color, ChosenColor);
  FIELD(Color, PlainColor);

  SETTING(float, Timeout, 1);  // seconds without any input before it starts by itself, where that is wanted

  METHOD(OnTitleButtonClick, Object& button);
  METHOD(OnStartButtonClick);
  METHOD(OnSelectServerButtonClick);

  bool Locked = true;
  void Unlock();

  void Start() override { Run(Open()); }
  void Update() override;

 private:
  Task Open();
  void Redraw();
  void FollowPad();
  void BeginAtTitle();
  void FollowSelection();

  double startAt_ = -1;  // none yet
  bool touched_ = false, autostartEnabled_ = false;
  bool followsPad_ = false;  // the first press on a pad switches to it, until the player sets the switch
  bool hasUsedPad_ = false, hasNavigated_ = false;
  int title_ = 1;
  Ref<Object> selected_;  // the control that keys or pad have selected
};

}  // namespace Kas
