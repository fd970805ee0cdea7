#include "screens/galleries/SqEventGallery.h"

#include "ui/FrameState.h"

namespace Kas {

REGISTER(SqEventGallery);

void SqEventGallery::ShowMode(int mode) {
  enum { Playing = 3, PlayingOn = 4 };
  if (std::exchange(shownMode_, mode) != mode) pause_.Begin();
  bool isPlaying = mode == Playing || mode == PlayingOn;
  ShowList(mode == Opening || mode == Choosing, mode == Choosing);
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
