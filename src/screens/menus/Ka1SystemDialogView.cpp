#include "screens/menus/Ka1SystemDialogView.h"

#include "ui/Popup.h"

namespace Kas {

REGISTER(Ka1SystemDialogView);

void Ka1SystemDialogView::Created() {
  BaseGameView::Created();
  BackKeyHandler->BackButtonAction = [] { Popup::SafeForceClose = true; };
  BackKeyHandler->SetEnabled(false);
}

void Ka1SystemDialogView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  BackKeyHandler->SetEnabled(mode == Mode::ModeSystemDialogMain);
  if (mode == Mode::ModeSystemDialogFrameIn) gameViewState_.AppBrowserState.ShowBackButton = nullptr;
}

}  // namespace Kas
