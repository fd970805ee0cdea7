#pragma once

#include "input/HidInputData.h"
#include "input/TouchArea.h"

namespace Kas {

/// A pad on the screen, for devices that have none: "Button:0" to "Button:13", and two sticks.
class DebugVirtualPad : public Component {
 public:
  FIELD(std::vector<Ref<TouchArea>>, AnalogPads);  // left and right

  static void Toggle();
  void Created() override { buttons_ = GetObject().GetAllInChildren<TouchArea>(); }
  void Enabled() override;
  void Disabled() override;
  void Update() override;

 private:
  bool IsTouched() const;
  void Press(HidInputData& input);

  std::vector<Ref<TouchArea>> buttons_;
};

}  // namespace Kas
