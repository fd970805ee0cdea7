#include "screens/pocketbook/PbPresent.h"

#include <algorithm>

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Sounds.h"
#include "protocol/Handlers.h"
#include "screens/pocketbook/PocketbookView.h"
#include "ui/GameViews.h"

namespace Kas {

REGISTER(PbPresent);

using enum Game::KaCtrl;
using Request = Game::PresentViewRequest;

void PbPresent::Enabled() {
  pause_.Begin(0.6);
  if (std::exchange(isLeafOpen_, false)) List->ResetToList();
  List->ScrollToTop();
}

BackButtonHandler::Predicate PbPresent::GetCanClickBackButton() {
  return [](const Game::UpdateFrame& frame) { return IsListWaiting(frame.Ka1PbPresent.Mode); };
}

// ---- what the core sends

void PbPresent::Fill(const Game::PresentInfoList& list) {
  List->Clear();
  for (auto& gift : list.PresentList) List->Add(gift.Id, gift.Name).ShowCount(gift.Get ? gift.Count : 0);
  openId_ = list.PresentList.empty() ? 0 : list.PresentList[0].Id;
  List->ScrollToTop();
}

void PbPresent::SetDetailView(const Game::PresentDetail& detail) {
  openId_ = detail.Id;
  List->ShowEntry(detail.Id);
  PresentDetailText->Text = detail.Desc;
  PresentDetailView->SetPart({0, 1});
}

static const bool onList = Handlers::On<Game::PresentInfoList>([](const Game::PresentInfoList& list) {
  auto& book = GameViews::Get<PocketbookView>("PocketbookView");
  book.Present->Fill(list.IsSelectMode ? Game::PresentInfoList() : list);
  book.PresentSelect->Fill(list.IsSelectMode ? list : Game::PresentInfoList());
});
static const bool onDetail = Handlers::On<Game::PresentDetail>([](const Game::PresentDetail& detail) {
  auto& book = GameViews::Get<PocketbookView>("PocketbookView");
  for (auto& page : {book.PresentSelect, book.Present}) page->SetDetailView(detail);
});

// ---- from the list to a leaf and back

void PbPresent::OnClickListButton(Object& row) {
  if (!isLeafOpen_) Select(row.Get<BookRow>()->Id);
}

void PbPresent::Select(int id) {
  if (List->Select(id)) WriteMessage(Request{.Select = true, .SelectId = id});
}

void PbPresent::OnClickOkButton() {
  if (isLeafOpen_ || !List->Find(List->SelectId) || !pause_.Take()) return;
  isLeafOpen_ = true;
  WriteMessage(Request{.Enter = true, .SelectId = List->SelectId});
  List->Decide();
}

void PbPresent::OnAnimationEndBySelectCursorFlash() {
  pause_.Begin(BookList::FadeSeconds + 0.5);
  List->ShowDetail();
}

void PbPresent::OnBackClick() {
  if (!pause_.Take()) return;
  if (std::exchange(isLeafOpen_, false)) {
    CoreFrame::PushKeyControl(CtrlMenuBack);
    Run(GoBackToList());
  } else {
    Leave();
    Playable->Play("Close");
  }
}

Task PbPresent::GoBackToList() {
  pause_.Begin(BookList::FadeSeconds + 0.5);
  auto change = List->ShowList();
  co_await change;
  auto row = List->Find(openId_);
  if (!row) co_return;
  int count = int(List->GetRows().size());
  int ahead = openId_ > count / 2 ? 4 : -2;  // so that it doesn't stand at the edge
  List->ListView->SetPart({0, std::clamp(1 - float(openId_ + ahead) / float(count), 0.f, 1.f)});
  List->ListView->Show(row->GetRect());
  Select(openId_);
}

void PbPresent::Turn(Game::KaCtrl control) {
  if (!pause_.IsOver()) return;
  pause_.Begin(0.2);
  CoreFrame::PushKeyControl(control);
}
void PbPresent::OnClickLeftItemButton() { Turn(CtrlL); }
void PbPresent::OnClickRightItemButton() { Turn(CtrlR); }

// ---- giving it

void PbPresent::OnClickPosting() {
  auto gift = List->Find(List->SelectId);
  if (!gift || gift->Held == 0) return AppUtil::PlayNgSe();
  WriteMessage(Request{.SelectId = gift->Id, .Post = true});
  GameViews::Get<PocketbookView>("PocketbookView").SetBackButtonAction(Inherit);
  Playable->Play("Close");
}
void PbPresent::OnAnimationEndByClose() { GetObject().SetActive(false); }

}  // namespace Kas
