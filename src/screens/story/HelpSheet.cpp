#include "screens/story/HelpSheet.h"

#include <algorithm>

#include "core/Marker.h"
#include "core/Sounds.h"
#include "engine/ui/EventSystem.h"
#include "input/Hid.h"

namespace Kas {

REGISTER(HelpSheet);

/// Selects the button that closes the help, so that the first key press closes it even if the player used touch before.
void HelpSheet::Enabled() {
  EventSystem::OfferFocus(GoOn);
  EventSystem::Select(GoOn);
}

void HelpSheet::Update() {
  if (isGeneral_ && device_ != Input::Now().LastDevice) MessageText->Text = GetGeneral();
  auto selected = EventSystem::GetSelected();
  int direction = Hid::RawArrow().Y();
  if (direction == 0 || !selected || !EventSystem::IsWithin(*selected, GetObject())) return;
  auto offset = ScrollRect->GetOffset();
  float newY = offset.Y - float(direction) * KeySpeed * float(Time::UnscaledStep);
  ScrollRect->SetOffset({offset.X, std::clamp(newY, 0.f, ScrollRect->GetRange().Y)});
}

void HelpSheet::SetMessage(const std::string& text) {
  message_ = text;
  ShowMessage();
}

void HelpSheet::Show(bool isGeneral) {
  isGeneral_ = isGeneral;
  MessageText->Text = isGeneral ? GetGeneral() : message_;
  ScrollRect->SetFraction({0, 1});
  Header->SetActive(isGeneral);
}

std::string HelpSheet::GetGeneral() {
  device_ = Input::Now().LastDevice;
  auto& extraId = device_ == InputDevice::Keys ? ForKeys : device_ == InputDevice::Pad ? ForPad : ForTouch;
  auto text = Marker::T(General).Text();
  return extraId.empty() ? text : Marker::T(extraId).Text() + Between + text;
}

void HelpSheet::SwitchView() {
  bool isBack = isGeneral_ && GameSetting::IsKa1;  // title 2 uses the same sound in both directions
  isBack ? AppUtil::PlayPagePrevSe() : AppUtil::PlayPageNextSe();
  Show(!isGeneral_);
}

}  // namespace Kas
