#include "screens/pocketbook/PbPresent.h"

#include "core/Requests.h"
#include "engine/ui/CanvasGroup.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbPresent);

BackButtonHandler::Predicate PbPresent::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) { return BookPage::IsListWaiting(frame.Ka1PbPresent.Mode); };
}

void PbPresent::Fill(const Game::PresentInfoList& list) {
  List->Clear();
  for (auto& gift : list.PresentList) {
    bool isOwned = gift.Get && gift.Count != 0;
    List->Add(gift.Id, gift.Name).ShowCount(isOwned, isOwned ? gift.Count : -1);
  }
  List->ScrollToTop();
}

static const bool onList = Handlers::On<Game::PresentInfoList>([](auto& list) {
  auto& book = GameViews::Get<PocketbookView>();
  book.Present->Fill(list.IsSelectMode ? Game::PresentInfoList() : list);
  book.PresentSelect->Fill(list.IsSelectMode ? list : Game::PresentInfoList());
});
static const bool onDetail = Handlers::On<Game::PresentDetail>([](auto& detail) {
  auto& book = GameViews::Get<PocketbookView>();
  for (auto& page : {book.PresentSelect, book.Present}) page->SetDetailView(detail);
});

void PbPresent::Send(const Request& request) { WriteMessage(request); }

void PbPresent::Enabled() {
  GiftPage::Enabled();
  GetObject().Get<CanvasGroup>()->Interactable = true;
}

/// Closes the page. Nothing on it can be pressed meanwhile.
void PbPresent::Close() {
  GetObject().Get<CanvasGroup>()->Interactable = false;
  Playable->Play("Close");
}

void PbPresent::Leave() {
  BookPage::Leave();
  Close();
}

void PbPresent::OnGiven() {
  auto& book = GameViews::Get<PocketbookView>();
  book.SetBackButtonAction(Inherit);
  book.EndReading();
  Close();
}

void PbPresent::OnAnimationEndByClose() { GetObject().SetActive(false); }

}  // namespace Kas
