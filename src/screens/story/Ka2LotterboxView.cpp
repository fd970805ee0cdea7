#include "screens/story/Ka2LotterboxView.h"

#include "core/CoreFrame.h"

namespace Kas {

REGISTER(Ka2LotterboxView);

using enum Game::KaCtrl;

void Ka2LotterboxView::EnterMode(int mode, const Game::UpdateFrame&) {
  HangMenuButton();
  switch (mode) {
    case Opening:
    case Betting:
      return ViewContents->Show();
    case Closed:
    case Loading:
    case Drawing:
    case Leaving:
      return ViewContents->Hide();
  }
}

void Ka2LotterboxView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = mode_ != Closed;
  betPress_.Update(TouchAreaBet->Pushed);
}

void Ka2LotterboxView::Process(int mode, const Game::UpdateFrame& frame) {
  if (mode == Betting) {
    IsMenuOpen(frame) ? ViewContents->Hide() : ViewContents->Show();
    if (betPress_.WasShort() || betPress_.IsLong()) CoreFrame::PushKeyControl(CtrlMenuUp);
  }
  if ((mode == Prize || mode == LastPrize) && Screen->IsLongTapping()) CoreFrame::PushKeyControl(CtrlMenuEnter);
}

void Ka2LotterboxView::OnButtonPlay() { CoreFrame::PushKeyControl(CtrlMenuEnter); }
void Ka2LotterboxView::OnButtonResetClick() { CoreFrame::PushKeyControl(CtrlMenuDown); }
void Ka2LotterboxView::OnButtonExitClick() { CoreFrame::PushKeyControl(CtrlMenuBack); }

}  // namespace Kas
