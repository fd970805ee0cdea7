#include "debug/DebugVirtualPad.h"

#include <algorithm>

#include "core/Util.h"
#include "debug/Overlay.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "input/Hid.h"

namespace Kas {

REGISTER(DebugVirtualPad);

void DebugVirtualPad::Toggle() {
  static Overlay overlay("debug/DebugVirtualPad");
  overlay.Toggle();
}

void DebugVirtualPad::Enabled() {
  Hid::AddPresses = [this](HidInputData& input) { Press(input); };
}
void DebugVirtualPad::Disabled() { Hid::AddPresses = nullptr; }

/// What each button presses, by its number.
static void PressButton(HidInputData& input, int id) {
  using enum PadNameEnum;
  static constexpr PadNameEnum buttons[] = {ButtonRight, ButtonUp, ButtonLeft,   ButtonDown, None,
                                            None,        None,     None,         ButtonL,    ButtonR,
                                            ButtonZl,    ButtonZr, ButtonSelect, ButtonStart};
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

static bool IsButton(const TouchArea& area) { return area.GetObject().Name.starts_with("Button"); }

bool DebugVirtualPad::IsTouched() const {
  return std::any_of(buttons_.begin(), buttons_.end(), [](auto& each) { return each->Pushed; });
}

void DebugVirtualPad::Press(HidInputData& input) {
  // A finger takes the selection away. A real pad's press doesn't.
  if (IsTouched() && !EventSystem::GetSelected()) EventSystem::GoOn();
  for (auto& button : buttons_)
    if (button->Pushed && IsButton(*button)) PressButton(input, Util::GetId(*button));
  constexpr float reach = 120;
  HidInputData::DataAxis* sticks[] = {&input.LeftStick, &input.RightStick};
  for (size_t i = 0; i < std::min(AnalogPads.size(), std::size(sticks)); ++i) {
    if (!AnalogPads[i]->Pushed) continue;
    auto at = AnalogPads[i]->CurrentPosition * (1 / reach);
    sticks[i]->SetAxes(std::clamp(at.X, -1.f, 1.f), std::clamp(at.Y, -1.f, 1.f));
  }
}

void DebugVirtualPad::Update() {
  for (auto& button : buttons_)
    if (IsButton(*button)) button->GetObject().Get<Image>()->Color = button->Pushed ? Color{1, 0, 0, 1} : White;
}

}  // namespace Kas
