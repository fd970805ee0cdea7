#include "screens/story/Ka2MoviePlayerView.h"

#include "core/Requests.h"
#include "media/VideoManager.h"
#include "protocol/game/Media.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(Ka2MoviePlayerView);

/// The core has no mode for movies: this screen is active while one plays.
Ka2MovieMode Ka2MoviePlayerView::GetMode(const Game::UpdateFrame&) {
  if (!VideoManager::Instance->IfPlaying()) return mode_ == Mode::Init ? Mode::Init : Mode::End;
  return mode_ == Mode::Skip ? Mode::Skip : Mode::Main;
}

void Ka2MoviePlayerView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::Main) {
    gameViewState_.AppBrowserState.ShowCurtain = true;
    gameViewState_.AppBrowserState.ShowBackButton = BackAction();
    WriteMessage(Game::MovieRequest{.Skip = false});
  }
  if (mode == Mode::End && skip_.IsAsking()) Popup::SafeForceClose = true;
}

void Ka2MoviePlayerView::BeforeProcess(const Game::UpdateFrame&) {
  gameViewState_.Active = VideoManager::Instance->IfPlaying();
}

void Ka2MoviePlayerView::Process(Mode mode, const Game::UpdateFrame&) {
  if (mode != Mode::Main || skip_.IsAsking() || !TouchAreaHandler->IsTaped) return;
  skip_.Ask(*this, [this] { mode_ = Mode::Skip; });
}

}  // namespace Kas
