#pragma once

#include "engine/platform/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

namespace Kas {

/// A help page with two texts: the core's explanation of the current situation, and general help. Both titles use it.
/// With keys or pad, left and right move between its buttons, and up and down scroll the text.
class HelpSheet : public Component {
 public:
  FIELD(Ref<Label>, MessageText);
  FIELD(Ref<Kas::ScrollView>, ScrollRect);
  FIELD(Ref<Object>, Header);        // heading of the general help
  FIELD(Ref<Object>, GoOn);          // the focus starts here
  FIELD(std::string, General, "");   // id of the general help's text
  FIELD(std::string, ForTouch, "");  // ids of an extra text above the general one, one for each kind of input device
  FIELD(std::string, ForKeys, "");
  FIELD(std::string, ForPad, "");
  FIELD(std::string, Between, "\n");  // separates that text from the general one
  FIELD(float, KeySpeed, 720);        // speed of scrolling with keys or pad, in units a second

  METHOD(SwitchView);
  void SetMessage(const std::string& text);
  void ShowMessage() { Show(false); }

  void Enabled() override;
  void Update() override;

 private:
  void Show(bool isGeneral);
  std::string GetGeneral();

  std::string message_;
  bool isGeneral_ = false;
  InputDevice device_ = InputDevice::Finger;  // the device that the shown text is written for
};

}  // namespace Kas
