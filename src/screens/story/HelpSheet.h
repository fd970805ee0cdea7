#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"

namespace Kas {

/// A page of help with two sides: what the core explains now, and what holds always. Both titles use it. Keys and pad
/// stay the core's, which leaves the help with any of them.
class HelpSheet : public Component {
 public:
  FIELD(Ref<Label>, MessageText);
  FIELD(Ref<Kas::ScrollView>, ScrollRect);
  FIELD(Ref<Object>, Header);       // over what holds always
  FIELD(std::string, General, "");  // the text's id

  METHOD(SwitchView);
  void SetMessage(const std::string& text);
  void ShowMessage() { Show(false); }

 private:
  void Show(bool isGeneral);

  std::string message_;
  bool isGeneral_ = false;
};

}  // namespace Kas
