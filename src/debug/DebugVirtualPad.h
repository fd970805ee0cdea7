#pragma once

#include "input/TouchArea.h"

namespace Kas {

/// A pad on the screen, for devices that have none: "Button:0" to "Button:13", and two sticks.
class DebugVirtualPad : public Component {
 public:
  static constexpr int UpdateOrder = 90;  // before the core is told

  FIELD(std::vector<Ref<TouchArea>>, AnalogPads);  // left and right

  static void Toggle();
  void Created() override { buttons_ = GetObject().GetAllBelow<TouchArea>(); }
  void Update() override;

 private:
  std::vector<Ref<TouchArea>> buttons_;
};

}  // namespace Kas
