#include "screens/pocketbook/BookPage.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

void BookPage::Leave() {
  WriteMessage(Game::PbRequest{.Mode = Game::PbRequest::PbMode::Close});
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack);
}

bool BookPage::IsListWaiting(PbListMode mode) {
  return mode == PbListMode::PbListModeList || mode == PbListMode::PbListModeDetails;
}

void BookPage::OnBackClick() {
  Leave();
  Run(HideNextFrame());
}

}  // namespace Kas
