#include "screens/story/MoviePlayerView.h"

#include "core/Requests.h"
#include "media/VideoManager.h"
#include "protocol/game/Media.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(MoviePlayerView);

/// The core has no mode for movies: this screen is active while one plays.
int MoviePlayerView::GetMode(const Game::UpdateFrame&) {
  if (!VideoManager::IsPlaying()) return Idle;
  return mode_ == Idle ? Playing : mode_;
}

void MoviePlayerView::EnterMode(int mode, const Game::UpdateFrame&) {
  gameViewState_.AppBrowserState.ShowCurtain = mode != Idle;
  if (mode == Playing) WriteMessage(Game::MovieRequest{.Skip = false});
  if (mode == Idle && skip_.IsAsking()) Popup::SafeForceClose = true;
}

void MoviePlayerView::Process(int mode, const Game::UpdateFrame& frame) {
  if (mode != Playing) return;
  bool isInStory = frame.UpdateSequence.Mode != 0;
  if (SkipOpening && !isInStory) Skip();
  else WatchTaps(isInStory);
}

void MoviePlayerView::WatchTaps(bool isInStory) {
  bool wasPushing = std::exchange(pushing_, TouchArea->Pushed);
  if (!pushing_ || wasPushing || skip_.IsAsking()) return;
  if (isInStory) skip_.Ask(*this, [this] { mode_ = Skipped; });
  else Skip();
}

void MoviePlayerView::Skip() {
  mode_ = Skipped;
  WriteMessage(Game::MovieRequest{.Skip = true});
}

}  // namespace Kas
