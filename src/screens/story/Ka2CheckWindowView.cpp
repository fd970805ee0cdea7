#include "screens/story/Ka2CheckWindowView.h"

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "core/Util.h"

namespace Kas {

REGISTER(Ka2CheckWindowView);

using Kind = enum GameKa2::Ka2CheckWindow::Type;

void Ka2CheckWindowView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = GameSetting::TouchEnabled && mode_ != Mode::ECheckWindowStateInit;
}

bool Ka2CheckWindowView::AreContentsShown() const { return gameViewState_.Active || (dialog_ && dialog_->IsShown()); }

void Ka2CheckWindowView::EnterMode(Mode mode, const Game::UpdateFrame& frame) {
  if (mode == Mode::ECheckWindowStateFrameIn) select_ = 0;
  else if (mode == Mode::ECheckWindowStateFrameInWait) Open(frame.Ka2CheckWindow);
  else if (mode != Mode::ECheckWindowStateMain) Close();
}

/// Opens the dialog that suits the core's window. The core itself draws plain notices: a text and OK.
void Ka2CheckWindowView::Open(const Window& window) {
  Close();
  ShowMedals(window);
  if (window.Type == Kind::ECheckWindowTypeOk || !GameSetting::TouchEnabled) return;
  constexpr int maxLines = 4;
  bool isShortage = window.Type == Kind::ECheckWindowTypeOkMedal;
  dialog_ = isShortage ? LackOfMedals : window.Line <= maxLines ? YesNoLessThan4Lines : YesNoGreaterThan5Lines;
  dialog_->Activate(AppUtil::UnicodeToString(window.Codes), window.IsCenter, window.IsMiddle);
  if (isShortage) ShowBackButton();
  else gameViewState_.AppBrowserState.ShowBackButton = BackAction();
}

void Ka2CheckWindowView::ShowMedals(const Window& window) {
  bool isShortage = window.Type == Kind::ECheckWindowTypeOkMedal;
  MedalInfo->SetActive(isShortage || window.Type == Kind::ECheckWindowTypeYesAndNoMedal);
  ShortageMedalLabel->SetActive(isShortage);
  RequiredMedalLabel->SetActive(!isShortage);
  MedalNumber->SetImageNumberAll(window.DispMedal);
}

void Ka2CheckWindowView::Close() {
  HideBackButton();
  if (dialog_) dialog_->DeActivate();
  MedalInfo->SetActive(false);
}

/// Sends the player's answer to the core, but only while the core waits for one.
void Ka2CheckWindowView::Process(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::ECheckWindowStateMain) {
    if (state_++ == 0 && dialog_) dialog_->EnableAnswers();
    WriteMessage(GameKa2::Ka2UpdateCheckWindowRequest{.Select = AutoSelect > 0 ? AutoSelect : select_});
  }
  select_ = 0;
}

void Ka2CheckWindowView::OnSelectClick(Object& button) { select_ = Util::GetId(button); }
void Ka2CheckWindowView::OnEnterClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuEnter); }

}  // namespace Kas
