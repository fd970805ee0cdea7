#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "game/InitializeServerSelector.h"

namespace Kas {

/// Asks at the start which title is to run, and how it is steered. The choice is kept for the next time.
class InitializeTitleSelector : public Component {
 public:
  FIELD(std::vector<Ref<Graphic>>, TitleButtons);  // what shows the choice: of the first title, then of the second
  FIELD(Ref<Toggle>, AutostartToggle);
  FIELD(Ref<Toggle>, UsePadToggle);
  FIELD(Ref<Selectable>, StartButton);  // where keys begin
  FIELD(Ref<InitializeServerSelector>, ServerSelector);
  FIELD(Ref<Object>, ServerButton);  // for developers
  FIELD(Ref<Object>, StayHint);      // while it is about to start by itself
  FIELD(Ref<Object>, PadHint);       // before whoever holds neither pad nor keys can't go on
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
  void FollowWay();

  double startAt_ = -1;  // none yet
  bool touched_ = false, autostartEnabled_ = false;
  bool followsPad_ = false;  // until the player says how it is to be steered
  bool hasPadCome_ = false, hasSteered_ = false;
  int title_ = 1;
  Ref<Object> selected_;  // by keys or pad
};

}  // namespace Kas
