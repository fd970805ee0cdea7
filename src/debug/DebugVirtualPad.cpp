#include "debug/DebugVirtualPad.h"

#include <algorithm>

#include "core/Util.h"
#include "debug/Overlay.h"
#include "engine/ui/Image.h"
#include "input/Hid.h"

namespace Kas {

REGISTER(DebugVirtualPad);

void DebugVirtualPad::Toggle() {
  static Overlay overlay("debug/DebugVirtualPad");
  overlay.Toggle();
}

/// What each button presses, by its number.
static void Press(int id) {
  using enum PadNameEnum;
  static constexpr PadNameEnum buttons[] = {ButtonRight, ButtonUp, ButtonLeft,   ButtonDown, None,
                                            None,        None,     None,         ButtonL,    ButtonR,
                                            ButtonZl,    ButtonZr, ButtonSelect, ButtonStart};
  auto& input = Hid::GetInput();
  switch (id) {
    case 4:
      input.Pad.Down = true;
      return;
    case 5:
      input.Pad.Left = true;
      return;
    case 6:
      input.Pad.Right = true;
      return;
    case 7:
      input.Pad.Up = true;
      return;
    default:
      if (id >= 0 && id < int(std::size(buttons))) input.Button.Held |= Hid::GetBit(buttons[id]);
  }
}

void DebugVirtualPad::Update() {
  for (auto& button : buttons_) {
    if (!button->GetObject().Name.starts_with("Button")) continue;
    button->GetObject().Get<Image>()->Color = button->Pushed ? Color{1, 0, 0, 1} : White;
    if (button->Pushed) Press(Util::GetId(*button));
  }
  constexpr float reach = 120;
  HidInputData::DataAxis* sticks[] = {&Hid::GetInput().LeftStick, &Hid::GetInput().RightStick};
  for (size_t i = 0; i < std::min(AnalogPads.size(), std::size(sticks)); ++i) {
    if (!AnalogPads[i]->Pushed) continue;
    auto at = AnalogPads[i]->CurrentPosition * (1 / reach);
    sticks[i]->AxisX = std::clamp(at.X, -1.f, 1.f);
    sticks[i]->AxisY = std::clamp(at.Y, -1.f, 1.f);
  }
}

}  // namespace Kas
