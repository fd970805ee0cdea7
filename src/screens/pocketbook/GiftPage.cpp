#include "screens/pocketbook/GiftPage.h"

#include "core/CoreFrame.h"
#include "core/Sounds.h"

namespace Kas {

using enum Game::KaCtrl;

void GiftPage::Update() {
  if (Giver) Giver->SetBool("Missing", !FindGift());
}

// ---- from the list to a leaf and back

void GiftPage::OnClickListButton(Object& row) {
  if (!List->IsLeafOpen()) Select(row.Get<BookRow>()->Id);
}

void GiftPage::Select(int id) {
  if (List->Select(id)) Send({.Select = true, .SelectId = id});
}

void GiftPage::OnClickOkButton() {
  if (List->IsLeafOpen() || !List->Find(List->SelectId) || !pause_.Take()) return;
  Send({.Enter = true, .SelectId = List->SelectId});
  List->Decide([this] { OnAnimationEndBySelectCursorFlash(); });
}

void GiftPage::OnAnimationEndBySelectCursorFlash() {
  pause_.Begin(BookList::FadeSeconds + 0.5);
  List->ShowDetail();
}

void GiftPage::OnBackClick() {
  if (!pause_.Take()) return;
  if (!List->IsLeafOpen()) return Leave();
  CoreFrame::PushKeyControl(CtrlMenuBack);
  pause_.Begin(BookList::FadeSeconds + 0.5);
  List->ShowList([this] { GoToOpenRow(); });
}

void GiftPage::GoToOpenRow() {
  auto row = List->Find(List->ShownId);
  if (!row) return;
  List->ScrollNear(row->Id);
  List->ListView->Show(row->GetRect());
  Select(row->Id);
}

void GiftPage::Turn(Game::KaCtrl control) {
  if (!pause_.IsOver()) return;
  pause_.Begin(0.2);
  CoreFrame::PushKeyControl(control);
}
void GiftPage::OnClickLeftItemButton() { Turn(CtrlL); }
void GiftPage::OnClickRightItemButton() { Turn(CtrlR); }

// ---- giving it

/// While a leaf is open, its own gift counts: the arrows may have led away from the chosen row.
Ref<BookRow> GiftPage::FindGift() const {
  auto gift = List->Find(List->IsLeafOpen() ? List->ShownId : List->SelectId);
  return gift && gift->IsOwned && gift->Held != 0 ? gift : None;
}

void GiftPage::OnClickPosting() {
  auto gift = FindGift();
  if (!gift) return AppUtil::PlayNgSe();
  Send({.SelectId = gift->Id, .Post = true});
  Hand();
}

}  // namespace Kas
