#include "screens/story/HelpSheet.h"

#include <algorithm>

#include "core/Marker.h"
#include "core/Sounds.h"
#include "engine/ui/EventSystem.h"
#include "input/Hid.h"

namespace Kas {

REGISTER(HelpSheet);

/// The first press leaves, also when it follows a touch.
void HelpSheet::Enabled() {
  EventSystem::BeginAt(GoOn);
  EventSystem::Select(GoOn);
}

void HelpSheet::Update() {
  if (isGeneral_ && hand_ != Input::Now().InHand) MessageText->Text = GetGeneral();
  auto chosen = EventSystem::GetSelected();
  int way = Hid::RawArrow().Y();
  if (way == 0 || !chosen || !EventSystem::IsBelow(*chosen, GetObject())) return;
  auto offset = ScrollRect->GetOffset();
  float moved = offset.Y - float(way) * KeySpeed * float(Time::UnscaledStep);
  ScrollRect->SetOffset({offset.X, std::clamp(moved, 0.f, ScrollRect->GetRange().Y)});
}

void HelpSheet::SetMessage(const std::string& text) {
  message_ = text;
  ShowMessage();
}

void HelpSheet::Show(bool isGeneral) {
  isGeneral_ = isGeneral;
  MessageText->Text = isGeneral ? GetGeneral() : message_;
  ScrollRect->SetPart({0, 1});
  Header->SetActive(isGeneral);
}

std::string HelpSheet::GetGeneral() {
  hand_ = Input::Now().InHand;
  auto& words = hand_ == Hand::Keys ? ForKeys : hand_ == Hand::Pad ? ForPad : ForTouch;
  auto text = Marker::T(General).Text();
  return words.empty() ? text : Marker::T(words).Text() + Between + text;
}

void HelpSheet::SwitchView() {
  bool isBack = isGeneral_ && GameSetting::IsKa1;  // the second title has one sound for both ways
  isBack ? AppUtil::PlayPagePrevSe() : AppUtil::PlayPageNextSe();
  Show(!isGeneral_);
}

}  // namespace Kas
