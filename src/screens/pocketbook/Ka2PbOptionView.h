#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Button.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "screens/pocketbook/BookView.h"

namespace Kas {

/// An option's value as lamps. A finger on them chooses, also as it slides along.
class LampRow : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, Lamps);
  FIELD(bool, LightsUpTo, false);  // all lamps up to the value, not it alone
  FIELD(Event, Chosen);

  METHOD(OnTouch);
  void Show(int value);

  int Wanted = 0;  // when it tells that one was chosen
};

/// Title 2's options, over the handbook's system page. Each change is told and stored at once.
class Ka2PbOptionView : public BookView {
 public:
  FIELD(Ref<ClipAnimation>, Opening);
  FIELD(Ref<LampRow>, BgmIndicator);
  FIELD(Ref<LampRow>, SeIndicator);
  FIELD(Ref<LampRow>, VoiceIndicator);
  FIELD(Ref<LampRow>, SpeedIndicator);
  FIELD(Ref<LampRow>, FpsCameraIndicator);
  FIELD(Ref<Button>, SaveButton);               // the system page's, as locked as there
  FIELD(std::vector<Ref<Object>>, SystemPage);  // what isn't there when the main menu opens the options
  FIELD(Ref<Object>, Outlook);                  // what is there instead

  SETTING(bool, LogEnabled, false);

  // By so many steps
  METHOD(OnClickBgmButton, int step);
  METHOD(OnClickSeButton, int step);
  METHOD(OnClickVoiceButton, int step);
  METHOD(OnClickSpeedButton, int step);
  METHOD(OnClickYureButton, int isOn);
  METHOD(OnLampChosen, const Ref<LampRow>& row);
  METHOD(OnClickDefaultButton);
  METHOD(OnRowClick, Object& row);
  METHOD(OnBackClick);

 private:
  int GetMode(const Game::UpdateFrame& frame) override { return int(frame.Ka2PbOption.Mode); }
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void Change(const GameKa2::Ka2OptionRequest& request, int& option, int value, int most);
  void Store();
  void Show();
};

}  // namespace Kas
