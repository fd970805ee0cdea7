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

void PbKotodama::Created() {
  if (!ButtonPosting) return;
  ButtonPosting->GetObject().SetActive(false);
  SetPostingEnabled(false);
}

void PbKotodama::UpdateView(const Game::UpdateFrame& frame) {
  if (ButtonPosting) ButtonPosting->GetObject().SetActive(frame.PbState.IsSelectMode);
  UpdateGame(frame);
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
  openRow_ = toldId_ = 0;
  ShowText("");
}

void PbKotodama::SetDetailView(const Game::KotodamaDetail& detail) {
  openRow_ = detail.No;
  toldId_ = List->GetIdAt(detail.No);
  List->ShowEntry(toldId_);
  if (KotodamaNameText) KotodamaNameText->Text = detail.Name;
  ShowText(detail.Desc);
}

void PbKotodama::ShowText(const std::string& text) {
  for (auto& label : KotodamaDetailTexts) label->Text = text;
  KotodamaDetailView->SetPart({0, 1});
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
    case PbListMode::PbListModeList:
      ListInput->Interactable = true;
      SetPostingEnabled(true);
      GoBackToList();
      break;
    case PbListMode::PbListModeListOut:
      List->Decide();
      break;
    case PbListMode::PbListModeListDecideSel:
      SetPostingEnabled(false);
      break;
    case PbListMode::PbListModeDetails:
      DetailInput->Interactable = true;
      SetPostingEnabled(true);
      if (!List->IsLeafOpen()) List->ShowDetail();
      break;
    case PbListMode::PbListModeListBack:
      GoBackToList();
      break;
    default:
      break;
  }
}

void PbKotodama::ExitMode(PbListMode mode, const Game::UpdateFrame&) {
  if (mode == PbListMode::PbListModeList) ListInput->Interactable = false;
  else if (mode == PbListMode::PbListModeDetails) DetailInput->Interactable = false;
  else return;
  SetPostingEnabled(false);
}

/// Not every core says when it turns back.
void PbKotodama::GoBackToList() {
  if (!List->IsLeafOpen()) return;
  List->ShowList([this] {
    auto& rows = List->GetRows();
    if (openRow_ < 0 || size_t(openRow_) >= rows.size()) return;
    List->ListView->Show(rows[size_t(openRow_)]->GetRect());
    Select(*rows[size_t(openRow_)]);
  });
}

void PbKotodama::SetPostingEnabled(bool isEnabled) {
  if (ButtonPosting) ButtonPosting->Interactable = isEnabled;
}

/// A core may tell about an entry once it's chosen, or once it's opened, and only once.
void PbKotodama::Select(const BookRow& row) {
  if (!List->Select(row.Id)) return;
  if (row.Id != toldId_) ShowText("");
  WriteMessage(Request{.Select = true, .SelectId = row.Id});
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
