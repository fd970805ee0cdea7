#include "screens/ka1/MoviePlayerView.h"

#include "core/Marker.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "media/VideoManager.h"
#include "protocol/game/Media.h"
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

/// The movie waits for the answer.
void MoviePlayerView::Ask() {
  AppUtil::PlayMenuOpenSe();
  dialogOpening_ = true;
  VideoManager::Instance->SetPause(true, true);
  auto answer = Popup::Open(Marker::T("スキップしますか？"));
  answer.Done([self = Ref(*this)](bool isYes) {
    if (!self) return;
    self->dialogOpening_ = false;
    if (self->state_ != Playing) return;
    if (isYes) {
      AppUtil::PlayDialogOkSe();
      self->Skip();
    } else {
      VideoManager::Instance->SetPause(true, true);
      AppUtil::PlayDialogCancelSe();
    }
  });
}

void MoviePlayerView::Skip() {
  state_ = Skipped;
  WriteMessage(Game::MovieRequest{.Skip = true});
}

}  // namespace Kas
