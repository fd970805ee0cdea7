#pragma once

#include "engine/ui/EventSystem.h"
#include "input/Hid.h"
#include "ui/AppUiManager.h"
#include "ui/MoveRepeater.h"

namespace Kas {

/// Lets keys and the pad, as the player has set it up, control pages, windows and lists.
class CustomStandaloneInputModule : public Component, public InputModule {
 public:
  enum class OptionArrowEnum { None, LeftStickAndPad, LeftStick, Pad, RightStick };
  enum class OptionButtonEnum { None, Enter, Cancel };

  FIELD(Ref<AppUiManager>, UiManager, None);  // is notified of each submit
  FIELD(OptionArrowEnum, Arrow, OptionArrowEnum::LeftStickAndPad);
  FIELD(OptionButtonEnum, Submit, OptionButtonEnum::Enter);
  FIELD(OptionButtonEnum, Cancel, OptionButtonEnum::Cancel);
  FIELD(bool, IfUseMouse, false);
  FIELD(float, InputActionsPerSecond, 10);  // how often a held direction is repeated in a second
  FIELD(float, RepeatDelay, 0.5f);          // seconds before the first repeat

  METHOD(SetIfUseMouse, bool use);

  void Process() override;
  bool UsesMouse() const override { return IfUseMouse; }
  void Enabled() override { EventSystem::Module = Ref<InputModule>(*this, *this); }
  void Disabled() override;

 private:
  const HidInputData::DataAxis* GetAxis() const;
  bool SendMove();
  static bool IsButtonDown(OptionButtonEnum button);

  MoveRepeater move_;
};

}  // namespace Kas
