#include "screens/story/HelpView.h"

#include "core/CoreFrame.h"
#include "protocol/Handlers.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(HelpView);

static const bool onInfo =
    Handlers::On<Game::HelpInfo>([](auto& info) { GameViews::Get<HelpView>().SetMessage(info.Message); });

void HelpView::SetMessage(const std::string& text) {
  Help->SetMessage(text);
  Help->GetObject().SetActive(false);
}

/// Treats an inactive guide as closed: a core may close it without leaving its mode, and open it again there.
HelpView::Mode HelpView::GetMode(const Game::UpdateFrame& frame) {
  auto& guide = frame.Ka1HsSystemGuideFra;
  return guide.IsActive ? guide.Mode : Mode::SgModeClosed;
}

void HelpView::BeforeProcess(const Game::UpdateFrame& frame) {
  gameViewState_.Active = frame.Ka1HsSystemGuideFra.IsActive;
}

void HelpView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::SgModeClose || mode == Mode::SgModeClosed) ViewContents->Hide();
  if (mode != Mode::SgModeSystem) return;
  Help->GetObject().SetActive(true);
  HideMenuButton();
  HideBacklogButton();
  ShowBackButton();
  ViewContents->Show();
}

void HelpView::ShowBackButton() {
  gameViewState_.AppBrowserState.ShowBackButton = [this] { OnBackClick(); };
}

void HelpView::OnBackClick() { CoreFrame::PushKeyControl(Game::KaCtrl::CtrlPause); }

}  // namespace Kas
