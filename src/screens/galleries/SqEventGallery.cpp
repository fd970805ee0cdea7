#include "screens/galleries/SqEventGallery.h"

#include "ui/FrameState.h"

namespace Kas {

REGISTER(SqEventGallery);

void SqEventGallery::ShowMode() {
  enum { Playing = 3, PlayingOn = 4 };
  bool isPlaying = mode_ == Playing || mode_ == PlayingOn;
  ShowList(mode_ == Opening || mode_ == Choosing, mode_ == Choosing);
  ButtonNext->SetActive(isPlaying);
  if (isPlaying) GetWishes().ShowCurtain = true;
}

/// The log's page has a way back of its own.
void SqEventGallery::UpdateView(const Game::UpdateFrame& frame) {
  SqGallery::UpdateView(frame);
  if (!Ka1State::IsPocketbookOpen(frame)) return;
  ButtonNext->SetActive(false);
  GetWishes().ShowBackButton = Inherit;
}

void SqEventGallery::OnClickNextButton() {
  if (pause_.Take()) SendSelect(selectId_);
}

}  // namespace Kas
