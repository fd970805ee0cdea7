#include "screens/story/HelpView.h"

#include "core/CoreFrame.h"
#include "core/Marker.h"
#include "core/Sounds.h"
#include "protocol/Handlers.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(HelpView);

static const bool onInfo = Handlers::On<Game::HelpInfo>(
    [](const Game::HelpInfo& info) { GameViews::Get<HelpView>("HelpView").SetMessage(info.Message); });

void HelpView::SetMessage(const std::string& text) {
  PresentDetailText->Text = message_ = text;
  ScrollRect->SetPart({0, 1});
  Header->SetActive(false);
  Help->SetActive(false);
}

void HelpView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.Ka1HsSystemGuideFra.IsActive;
}

void HelpView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::SgModeClose) ViewContents->Hide();
  if (mode != Mode::SgModeSystem) return;
  Help->SetActive(true);
  HideMenuButton();
  ShowBackButton();
  ViewContents->Show();
}

void HelpView::ShowBackButton() {
  gameViewState_.AppBrowserState.ShowBackButton = [] { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlPause); };
}

void HelpView::SwitchView() {
  isGeneral_ = !isGeneral_;
  isGeneral_ ? AppUtil::PlayPageNextSe() : AppUtil::PlayPagePrevSe();
  PresentDetailText->Text = isGeneral_ ? Marker::T("ヘルプの文章").Text() : message_;
  ScrollRect->SetPart({0, 1});
  Header->SetActive(isGeneral_);
}

}  // namespace Kas
