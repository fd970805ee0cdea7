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

/// Presses the button or direction with this number on the virtual pad.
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
  // A finger on this pad clears the selection, which a real pad wouldn't do: restore it.
  if (IsTouched() && !EventSystem::GetSelected()) EventSystem::RestoreFocus();
  for (auto& button : buttons_)
    if (button->Pushed && IsButton(*button)) PressButton(input, Util::GetId(*button));
  constexpr float radius = 120;
  HidInputData::DataAxis* sticks[] = {&input.LeftStick, &input.RightStick};
  for (size_t i = 0; i < std::min(AnalogPads.size(), std::size(sticks)); ++i) {
    if (!AnalogPads[i]->Pushed) continue;
    auto deflection = AnalogPads[i]->CurrentPosition * (1 / radius);
    sticks[i]->SetAxes(std::clamp(deflection.X, -1.f, 1.f), std::clamp(deflection.Y, -1.f, 1.f));
  }
}

void DebugVirtualPad::Update() {
  for (auto& button : buttons_)
    if (IsButton(*button)) button->GetObject().Get<Image>()->Color = button->Pushed ? Color{1, 0, 0, 1} : White;
}

}  // namespace Kas
