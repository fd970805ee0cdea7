#include "screens/story/Ka2HelpView.h"

#include "core/CoreFrame.h"
#include "protocol/Handlers.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(Ka2HelpView);

static const bool onInfo =
    Handlers::On<GameKa2::Ka2HelpInfo>([](auto& info) { GameViews::Get<Ka2HelpView>().SetMessage(info.Message); });

void Ka2HelpView::SetMessage(const std::string& text) {
  Help->SetMessage(text);
  pause_.Begin();
}

void Ka2HelpView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  switch (mode) {
    case Mode::HelpFrameIn:
    case Mode::HelpFrameInWait:
    case Mode::HelpMain:
      if (mode == Mode::HelpFrameIn || !ViewContents->IsShow) Help->ShowMessage();
      HideMenuButton();
      HideBacklogButton();
      ViewContents->Show();
      return ShowBackButton();
    default:
      ViewContents->Hide();
      HideBackButton();
  }
}

void Ka2HelpView::ShowBackButton() {
  gameViewState_.AppBrowserState.ShowBackButton = [this] { OnBackClick(); };
}

void Ka2HelpView::OnBackClick() {
  if (pause_.IsOver()) CoreFrame::PushKeyControl(Game::KaCtrl::CtrlPause);
}

}  // namespace Kas
