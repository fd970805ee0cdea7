#include "ui/widgets/ViewContents.h"

#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(ViewContents);

void ViewContents::Show() { IsShow = true; }
void ViewContents::Hide() { IsShow = false; }

void ViewContents::DeActivateUi() {
  IsShow = false;
  Group->Alpha = 0;
  SetTouchable(false);
}

void ViewContents::SetTouchable(bool isTouchable) { Group->BlocksPointers = Group->Interactable = isTouchable; }

void ViewContents::Update() {
  if (AppBrowser::ControlAlpha(IsShow, prevEnabled_, Group->Alpha, changedAt_, 1)) SetTouchable(Group->Alpha == 1);
}

}  // namespace Kas
