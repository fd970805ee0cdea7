#include "screens/galleries/SqEventGallery.h"

#include "ui/FrameState.h"

namespace Kas {

REGISTER(SqEventGallery);

/// While an evening is played, an invisible back button lets the back key do the same as ButtonNext. The handbook's
/// pages have their own back buttons.
void SqEventGallery::UpdateView(const Game::UpdateFrame& frame) {
  enum { Playing = 3, StillPlaying = 4 };
  SqGallery::UpdateView(frame);
  bool isPlaying = mode_ == Playing || mode_ == StillPlaying, isBookOpen = Ka1State::IsPocketbookOpen(frame);
  ButtonNext->SetActive(isPlaying && !isBookOpen);
  if (!isPlaying) return;
  if (replayExit_.IsRequested(frame)) OnClickNextButton();
  auto& state = GetBrowserState();
  state.ShowCurtain = true;
  if (isBookOpen) {
    state.ShowBackButton = Inherit;
  } else {
    state.ShowBackButton = BackAction([this] { OnClickNextButton(); });
    state.BackButtonAlpha = 0.f;
  }
}

void SqEventGallery::OnClickNextButton() {
  if (pause_.TryTap()) SendSelect(selectId_);
}

}  // namespace Kas
