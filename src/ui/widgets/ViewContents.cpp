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

/// Skips the rest of a fade-out, which would otherwise be seen when the screen comes back.
void ViewContents::Disabled() {
  if (!IsShow) DeActivateUi();
}

void ViewContents::Update() {
  fade_.Alpha = Group->Alpha;  // other code sets the group's alpha, too
  if (!AppBrowser::ControlAlpha(IsShow, fade_, 1)) return;
  Group->Alpha = fade_.Alpha;
  SetTouchable(fade_.Alpha == 1);
}

}  // namespace Kas
