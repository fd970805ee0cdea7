#pragma once

#include "engine/platform/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

namespace Kas {

/// A page of help with two sides: what the core explains now, and what holds always. Both titles use it. Keys and pad
/// choose between its buttons, which stand side by side; up and down move the text.
class HelpSheet : public Component {
 public:
  FIELD(Ref<Label>, MessageText);
  FIELD(Ref<Kas::ScrollView>, ScrollRect);
  FIELD(Ref<Object>, Header);        // over what holds always
  FIELD(Ref<Object>, GoOn);          // where keys and pad begin
  FIELD(std::string, General, "");   // the text's id
  FIELD(std::string, ForTouch, "");  // what stands above it, for whatever the player has in hand
  FIELD(std::string, ForKeys, "");
  FIELD(std::string, ForPad, "");
  FIELD(std::string, Between, "\n");  // both
  FIELD(float, KeySpeed, 720);        // of the text, in units a second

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
  Hand hand_ = Hand::Finger;  // for which it is written
};

}  // namespace Kas
