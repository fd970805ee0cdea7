#include "screens/galleries/Ka2EventGalleryView.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2EventGalleryView);

void Ka2EventGalleryView::SendSelection(int select) {
  WriteMessage(GameKa2::Ka2UpdateEventGalleryRequest{.Select = select});
}

void Ka2EventGalleryView::SetActiveAll(bool isActive) {
  Ka2PlayedGallery::SetActiveAll(isActive);
  TouchAreaHandler->GetObject().SetActive(!isActive);
}

/// As in the story, a tap leads to the next text, and a long touch skips.
void Ka2EventGalleryView::Process(Ka2GalleryMode mode, const Game::UpdateFrame& frame) {
  using enum Game::KaCtrl;
  Ka2PlayedGallery::Process(mode, frame);
  if (TouchAreaHandler->IsTaped)
    for (auto control : {CtrlMenuEnter, CtrlMessNext}) CoreFrame::PushKeyControl(control);
  if (TouchAreaHandler->IsLongTapping()) CoreFrame::PushKeyControl(CtrlMessSkip);
}

}  // namespace Kas
