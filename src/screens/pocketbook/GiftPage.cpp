#include "screens/pocketbook/GiftPage.h"

#include "core/CoreFrame.h"
#include "core/Sounds.h"

namespace Kas {

using enum Game::KaCtrl;

void GiftPage::Enabled() {
  pause_.Begin(0.6);
  CloseLeaf();
  List->ScrollToTop();
}

void GiftPage::Update() {
  if (Giver) Giver->SetBool("Missing", !FindGift());
}

bool GiftPage::CloseLeaf() {
  if (!List->IsLeafOpen()) return false;
  List->ResetToList();
  return true;
}

/// What isn't in the list is told about the chosen gift.
void GiftPage::ShowDetail(int id, const std::string& text) {
  openId_ = List->Find(id) ? id : List->SelectId;
  List->ShowEntry(openId_);
  ShowText(text);
}

void GiftPage::ShowText(const std::string& text) {
  for (auto& label : PresentDetailTexts) label->Text = text;
  PresentDetailView->SetPart({0, 1});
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
  openId_ = List->SelectId;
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
  auto row = List->Find(openId_);
  if (!row) return;
  List->ScrollNear(openId_);
  List->ListView->Show(row->GetRect());
  Select(openId_);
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
  auto gift = List->Find(List->IsLeafOpen() ? openId_ : List->SelectId);
  return gift && gift->IsOwned && gift->Held != 0 ? gift : None;
}

void GiftPage::OnClickPosting() {
  auto gift = FindGift();
  if (!gift) return AppUtil::PlayNgSe();
  Send({.SelectId = gift->Id, .Post = true});
  Hand();
}

}  // namespace Kas
