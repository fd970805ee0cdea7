#include "screens/ka1/MoviePlayerView.h"

#include "core/Requests.h"
#include "media/VideoManager.h"
#include "protocol/game/Media.h"
#include "screens/MovieSkip.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(MoviePlayerView);

void MoviePlayerView::UpdateView(const Game::UpdateFrame& frame) {
  bool isPlaying = VideoManager::Instance->IfPlaying();
  bool isInStory = frame.UpdateSequence.Mode != 0;
  if (state_ == Idle) {
    if (isPlaying) Open();
  } else if (!isPlaying) {
    Close();
  } else if (state_ == Playing) {
    if (SkipOpening && !isInStory) Skip();
    else WatchTaps(isInStory);
  }
}

void MoviePlayerView::Open() {
  state_ = Playing;
  gameViewState_.Active = true;
  gameViewState_.AppBrowserState.ShowCurtain = true;
  Contents->SetActive(true);
  WriteMessage(Game::MovieRequest{.Skip = false});
}

void MoviePlayerView::Close() {
  state_ = Idle;
  gameViewState_.Active = false;
  gameViewState_.AppBrowserState.ShowCurtain = false;
  if (dialogOpening_) Popup::SafeForceClose = true;
  Contents->SetActive(false);
}

void MoviePlayerView::WatchTaps(bool isInStory) {
  bool wasPushing = std::exchange(pushing_, TouchArea->Pushed);
  if (!pushing_ || wasPushing || dialogOpening_) return;
  if (isInStory) Ask();
  else Skip();
}

void MoviePlayerView::Ask() {
  dialogOpening_ = true;
  auto answer = AskToSkipMovie();
  answer.Done([self = Ref(*this)](bool isSkipped) {
    if (!self) return;
    self->dialogOpening_ = false;
    if (isSkipped) self->state_ = Skipped;
  });
}

void MoviePlayerView::Skip() {
  state_ = Skipped;
  WriteMessage(Game::MovieRequest{.Skip = true});
}

}  // namespace Kas
