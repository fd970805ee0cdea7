#include "screens/galleries/SqEventGallery.h"

#include "ui/FrameState.h"

namespace Kas {

REGISTER(SqEventGallery);

/// The back key leads where the gallery's own button does, unseen. The handbook's pages have a way back of their own.
void SqEventGallery::UpdateView(const Game::UpdateFrame& frame) {
  enum { Playing = 3, PlayingOn = 4 };
  SqGallery::UpdateView(frame);
  bool isPlaying = mode_ == Playing || mode_ == PlayingOn, isBookOpen = Ka1State::IsPocketbookOpen(frame);
  ButtonNext->SetActive(isPlaying && !isBookOpen);
  if (!isPlaying) return;
  if (wayOut_.IsWanted(frame)) OnClickNextButton();
  auto& wishes = GetWishes();
  wishes.ShowCurtain = true;
  if (isBookOpen) {
    wishes.ShowBackButton = Inherit;
  } else {
    wishes.ShowBackButton = BackAction([this] { OnClickNextButton(); });
    wishes.BackButtonAlpha = 0.f;
  }
}

void SqEventGallery::OnClickNextButton() {
  if (pause_.Take()) SendSelect(selectId_);
}

}  // namespace Kas
