#include "screens/pocketbook/GiftPage.h"

#include "core/CoreFrame.h"
#include "core/Sounds.h"

namespace Kas {

using enum Game::KaCtrl;

void GiftPage::Update() {
  if (GiveButton) GiveButton->SetBool("Missing", !FindGift());
}

// ---- from the list to a detail page and back

void GiftPage::OnClickListButton(Object& row) {
  if (!List->IsDetailOpen()) Select(row.Get<BookRow>()->Id);
}

void GiftPage::Select(int id) {
  if (List->Select(id)) Send({.Select = true, .SelectId = id});
}

void GiftPage::OnClickOkButton() {
  if (List->IsDetailOpen() || !List->Find(List->SelectId) || !pause_.TryTap()) return;
  Send({.Enter = true, .SelectId = List->SelectId});
  List->Decide([this] { OnAnimationEndBySelectCursorFlash(); });
}

void GiftPage::OnAnimationEndBySelectCursorFlash() {
  pause_.Begin(BookList::FadeSeconds + 0.5);
  List->ShowDetail();
}

void GiftPage::OnBackClick() {
  if (!pause_.TryTap()) return;
  if (!List->IsDetailOpen()) return Leave();
  CoreFrame::PushKeyControl(CtrlMenuBack);
  pause_.Begin(BookList::FadeSeconds + 0.5);
  List->ShowList([this] { GoToOpenRow(); });
}

void GiftPage::GoToOpenRow() {
  auto row = List->Find(List->ShownId);
  if (!row) return;
  List->ScrollNear(row->Id);
  List->ListView->ScrollTo(row->GetRect());
  Select(row->Id);
}

void GiftPage::Turn(Game::KaCtrl control) {
  if (!pause_.IsOver()) return;
  pause_.Begin(0.2);
  CoreFrame::PushKeyControl(control);
}
void GiftPage::OnClickLeftItemButton() { Turn(CtrlL); }
void GiftPage::OnClickRightItemButton() { Turn(CtrlR); }

// ---- giving a gift

/// While a detail page is open, its own gift counts: the arrows may have led away from the chosen row.
Ref<BookRow> GiftPage::FindGift() const {
  auto gift = List->Find(List->IsDetailOpen() ? List->ShownId : List->SelectId);
  return gift && gift->IsOwned && gift->OwnedCount != 0 ? gift : None;
}

void GiftPage::OnClickPosting() {
  auto gift = FindGift();
  if (!gift) return AppUtil::PlayNgSe();
  Send({.SelectId = gift->Id, .Post = true});
  OnGiven();
}

}  // namespace Kas
