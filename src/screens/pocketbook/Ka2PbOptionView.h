#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/ui/Button.h"
#include "protocol/game_ka2/Pocketbook.h"
#include "screens/pocketbook/BookView.h"

namespace Kas {

/// Shows the value of an option as a row of lamps. A touch or a drag on them chooses a value.
class LampRow : public Component {
 public:
  FIELD(std::vector<Ref<Object>>, Lamps);
  FIELD(bool, LightsUpTo, false);  // lights all lamps up to the value, not only the value's own
  FIELD(Event, Chosen);

  METHOD(OnTouch);
  void Show(int value);

  int ChosenValue = 0;  // the chosen value; only valid while Chosen fires
};

/// Title 2's page of options, which is in front of the handbook's system page. Each change is stored and sent to the
/// core.
class Ka2PbOptionView : public BookView {
 public:
  FIELD(Ref<ClipAnimation>, Opening);
  FIELD(Ref<LampRow>, BgmIndicator);
  FIELD(Ref<LampRow>, SeIndicator);
  FIELD(Ref<LampRow>, VoiceIndicator);
  FIELD(Ref<LampRow>, SpeedIndicator);
  FIELD(Ref<LampRow>, FpsCameraIndicator);
  FIELD(Ref<Button>, SaveButton);               // replaces the system page's button, and is disabled with it
  FIELD(std::vector<Ref<Object>>, SystemPage);  // hidden when the main menu opens the options
  FIELD(Ref<Object>, WindowView);               // a view out of the car, shown instead of SystemPage

  SETTING(bool, LogEnabled, false);

  // `step` is added to the option's value.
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

  void Change(const GameKa2::Ka2OptionRequest& request, int& option, int value, int maximum);
  void Store();
  void Show();
};

}  // namespace Kas
