#include "ui/ViewContents.h"

#include "engine/async/Tween.h"
#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(ViewContents);

void ViewContents::Created() {
  for (auto& button : GetObject().GetAllBelow<Button>()) {
    auto animator = button->GetObject().Get<Animator>();
    if (animator && animator->States && animator->States->Name.find("CommonButton") != std::string::npos)
      commonButtons_.push_back(button);
  }
}

void ViewContents::Show() {
  if (!IsShow && !commonButtons_.empty()) CallLater(*this, 0.35, [this] { ResetCommonButtons(); });
  IsShow = true;
}
void ViewContents::Hide() { IsShow = false; }

void ViewContents::DeActivateUi() {
  IsShow = false;
  Group->Alpha = 0;
  SetTouchable(false);
}

/// One that was left in a pressed look gets its normal one back.
void ViewContents::ResetCommonButtons() {
  for (auto& button : commonButtons_)
    if (button && button->GetObject().IsActive())
      button->GetObject().Get<Animator>()->SetTrigger(button->NormalTrigger);
}

void ViewContents::SetTouchable(bool isTouchable) { Group->BlocksPointers = Group->Interactable = isTouchable; }

void ViewContents::Update() {
  if (AppBrowser::ControlAlpha(IsShow, prevEnabled_, Group->Alpha, changedAt_, 1)) SetTouchable(Group->Alpha == 1);
}

}  // namespace Kas
