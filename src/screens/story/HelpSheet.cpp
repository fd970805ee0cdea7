#include "screens/story/HelpSheet.h"

#include "core/Marker.h"
#include "core/Sounds.h"

namespace Kas {

REGISTER(HelpSheet);

void HelpSheet::SetMessage(const std::string& text) {
  message_ = text;
  ShowMessage();
}

void HelpSheet::Show(bool isGeneral) {
  isGeneral_ = isGeneral;
  MessageText->Text = isGeneral ? Marker::T(General).Text() : message_;
  ScrollRect->SetPart({0, 1});
  Header->SetActive(isGeneral);
}

void HelpSheet::SwitchView() {
  bool isBack = isGeneral_ && GameSetting::IsKa1;  // the second title has one sound for both ways
  isBack ? AppUtil::PlayPagePrevSe() : AppUtil::PlayPageNextSe();
  Show(!isGeneral_);
}

}  // namespace Kas
