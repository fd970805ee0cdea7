#include "screens/pocketbook/PbKotodama.h"

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbKotodama);

using enum Game::KaCtrl;
using Request = Game::KotodamaViewRequest;

void PbKotodama::UpdateView(const Game::UpdateFrame& frame) {
  UpdateGame(frame);
  ListInput->Interactable = mode_ == PbListMode::PbListModeList;
  DetailInput->Interactable = mode_ == PbListMode::PbListModeDetails;
  if (!ButtonPosting) return;
  ButtonPosting->GetObject().SetActive(frame.PbState.IsSelectMode);
  ButtonPosting->Interactable = BookPage::IsListWaiting(mode_);
}

BackButtonHandler::Predicate PbKotodama::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) {
    return !frame.PbState.IsSelectMode && BookPage::IsListWaiting(frame.Ka1PbKotodama.Mode);
  };
}

// ---- what the core sends

void PbKotodama::Fill(const Game::KotodamaInfoList& list) {
  List->Clear();
  for (auto& entry : list.KotodamaList) List->Add(entry.Id, entry.Name);
}

void PbKotodama::SetDetailView(const Game::KotodamaDetail& detail) {
  List->SetText(List->GetIdAt(detail.No), detail.Desc);
}

static const bool onList = Handlers::On<Game::KotodamaInfoList>([](auto& list) {
  auto& book = GameViews::Get<PocketbookView>();
  book.Kotodama->Fill(list.IsSelectMode ? Game::KotodamaInfoList() : list);
  book.KotodamaSelect->Fill(list.IsSelectMode ? list : Game::KotodamaInfoList());
});
static const bool onDetail = Handlers::On<Game::KotodamaDetail>([](auto& detail) {
  auto& book = GameViews::Get<PocketbookView>();
  (detail.IsSelectMode ? book.KotodamaSelect : book.Kotodama)->SetDetailView(detail);
});

// ---- the core's modes

void PbKotodama::EnterMode(PbListMode mode, const Game::UpdateFrame&) {
  switch (mode) {
    case PbListMode::PbListModeListIn:
      List->ResetToList();
      List->ScrollToTop();
      break;
    case PbListMode::PbListModeListOut:
      List->Decide();
      break;
    case PbListMode::PbListModeDetails:
      if (!List->IsDetailOpen()) List->ShowDetail();
      break;
    case PbListMode::PbListModeList:  // some cores skip ListBack
    case PbListMode::PbListModeListBack:
      GoBackToList();
      break;
    default:
      break;
  }
}

void PbKotodama::GoBackToList() {
  if (!List->IsDetailOpen()) return;
  List->ShowList([this] {
    auto row = List->Find(List->ShownId);
    if (!row) return;
    List->ListView->ScrollTo(row->GetRect());
    Select(*row);
  });
}

void PbKotodama::Select(const BookRow& row) {
  if (List->Select(row.Id)) WriteMessage(Request{.Select = true, .SelectId = row.Id});
}

// ---- what the template calls

void PbKotodama::OnClickListButton(Object& row) { Select(*row.Get<BookRow>()); }
void PbKotodama::OnClickDetail() { WriteMessage(Request{.Enter = true, .SelectId = List->SelectId}); }
void PbKotodama::OnClickPosting() { WriteMessage(Request{.Post = true}); }
void PbKotodama::OnClickLeft() { CoreFrame::PushKeyControl(CtrlL); }
void PbKotodama::OnClickRight() { CoreFrame::PushKeyControl(CtrlR); }
void PbKotodama::OnDetailBackClick() { CoreFrame::PushKeyControl(CtrlMenuBack); }
void PbKotodama::OnAnimationEndByClose() { GetObject().SetActive(false); }

}  // namespace Kas
