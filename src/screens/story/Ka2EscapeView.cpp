#include "screens/story/Ka2EscapeView.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/Unicode.h"
#include "engine/platform/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/EventTrigger.h"
#include "protocol/game/Adventure.h"
#include "render/CameraManager.h"
#include "save/SaveDataManager.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(Ka2EscapeView);

using Request = GameKa2::Ka2EscapeRequest;

void Ka2EscapeView::Destroyed() { SaveDataManager::AutoSaveEnabled = true; }

/// What something was used on is shown large after that.
void Ka2EscapeView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EscapeDefault) {
    SaveDataManager::AutoSaveEnabled = true;
    detailId_ = usedOn_ = -1;
    for (auto& icon : DragItemIcon) icon->Position = {};  // who still holds one lets go of it unheard
  }
  if (mode == Mode::EscapeNumberInputWait) SetDigit(EventSystem::IsNavigating() ? -1 : 0);
  if (mode == Mode::EscapeItemDetail && usedOn_ >= 0) detailId_ = std::exchange(usedOn_, -1);
  if (mode != Mode::EscapePasswordInputWait) return;
  SetPassword("");
  EventSystem::BeginAt(KeyboardUi->GetBelow<Button>()->GetObject());
}

void Ka2EscapeView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EscapeStartWait) ReleaseBacklogButton();
}

void Ka2EscapeView::Process(Mode mode, const Game::UpdateFrame& frame) {
  isSpeaking_ = Ka2State::IsMessage(frame);
  Shelf->BlocksPointers = !isSpeaking_;  // the speech window lies over it
  ShowButtons(frame);
  ItemDetail->SetActive(mode == Mode::EscapeItemDetail);
  NumberUi->SetActive(mode == Mode::EscapeNumberInputWait);
  KeyboardUi->SetActive(mode == Mode::EscapePasswordInputWait || mode == Mode::EscapePasswordInputWait2);
  // Keys and pad read on while somebody speaks there. Fingers have both.
  KeyboardUi->Get<CanvasGroup>()->Interactable = !isSpeaking_ || !EventSystem::IsNavigating();

  bool isBusy = ItemDetail->IsActive() || NumberUi->IsActive() || KeyboardUi->IsActive();
  SaveDataManager::AutoSaveEnabled = !isSpeaking_ && !isBusy;

  if (IsSteered()) SetDigit(-1);  // the core knows which dial keys and pad have reached
}

void Ka2EscapeView::ShowButtons(const Game::UpdateFrame& frame) {
  HangMenuButton(!isSpeaking_);
  bool isMenuOpen = ProcessMenu(frame, true);
  bool isText = frame.IsFontDrawing && !isMenuOpen;
  isText || (frame.PbState.CanOpenPb && !isMenuOpen) ? ShowMenuButton() : HideMenuButton();
  isText ? ShowBacklogButton() : HideBacklogButton();
}

void Ka2EscapeView::OnCloseButton() {
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack);
  detailId_ = -1;
}

// ---- things

void Ka2EscapeView::OnClickItemButton(Object& item) {
  if (EventTrigger::GetEvent().IsDragging) return;  // it follows the finger, and so lies below it at the end
  detailId_ = Util::GetId(item);
  usedOn_ = -1;
  WriteMessage(Request{.Open = true, .SelectId = detailId_});
}

void Ka2EscapeView::OnDragItemUseStartButton() { useDragCheck_ = true; }

/// The core moves the picture along. A thing is used once it has clearly left its place.
void Ka2EscapeView::OnDragItemUseDownButton(Object& item) {
  constexpr float moveMag = 20;
  auto icon = item.Get<Rect>();
  icon->SetWorldPosition(EventTrigger::GetEvent().GetWorldPosition());
  auto place = icon->GetWorldPosition();
  auto point = AppUtil::UiToNativePosition(place.X, place.Y);
  Request request{.PosX = int(point.X), .PosY = int(point.Y)};
  if (useDragCheck_ && std::hypot(icon->Position.X, icon->Position.Y) > moveMag) {
    useDragCheck_ = false;
    request.Useon = true;
    request.SelectId = Util::GetId(item);
  }
  WriteMessage(request);
}

void Ka2EscapeView::OnDragItemUseUpButton(Object& item) {
  bool wasUsed = !std::exchange(useDragCheck_, false);
  int target = FindItemAt(item);
  item.Get<Rect>()->Position = {};
  if (isSpeaking_) return;
  usedOn_ = target;
  WriteMessage(Request{.Useoff = true, .SelectId = target});
  if (wasUsed && target < 0) UseInRoom();
}

/// On what a thing was dropped: the one that is shown large, or the nearest other one on the shelf; -1 for none.
int Ka2EscapeView::FindItemAt(const Object& dragged) const {
  constexpr float reach = 120;
  auto place = dragged.Get<Rect>()->GetWorldPosition();
  if (ItemDetail->IsActive() && detailId_ >= 0 && DetailPicture->Contains(place)) return detailId_;
  int found = -1;
  float nearest = reach;
  for (auto& icon : DragItemIcon) {
    auto way = icon->GetWorldPosition() - place;
    float distance = std::max(std::abs(way.X), std::abs(way.Y));
    if (&icon->GetObject() == &dragged || distance >= nearest) continue;
    found = Util::GetId(*icon);
    nearest = distance;
  }
  return found;
}

/// The core decides also about what was dropped on nothing.
void Ka2EscapeView::UseInRoom() {
  if (!CameraManager::HasInstance()) return;
  auto point = EventTrigger::GetEvent().Position;
  auto hit = CameraManager::Instance->HitCheck(point.X / float(Screen::Width), point.Y / float(Screen::Height));
  Log(fmt::format("hit check result type:{}, no:{}", hit.Type, hit.Number));
  constexpr int billboard = 2, firstBillboard = 20;
  WriteMessage(Game::SelectedModelRequest{.Id = hit.Number + (hit.Type == billboard ? firstBillboard : 0),
                                          .Color = AppUtil::ColorToIntAbgr(hit.Color)});
}

// ---- the lock

bool Ka2EscapeView::IsSteered() {
  using enum Game::KaCtrl;
  auto ways = {CtrlMenuLeft, CtrlMenuRight, CtrlMenuUp, CtrlMenuDown};
  return std::any_of(ways.begin(), ways.end(), CoreFrame::IsPressed);
}

void Ka2EscapeView::SetDigit(int digit) {
  nowDigit_ = digit;
  for (size_t i = 0; i < Turns.size(); ++i) Turns[i]->SetActive(int(i) == digit);
}

void Ka2EscapeView::OnClickNumberSelectButton(Object& dial) {
  SetDigit(Util::GetId(dial));
  WriteMessage(Request{.SelectId = nowDigit_, .Select = true});
  turnedFrom_ = EventTrigger::GetEvent().GetWorldPosition().Y;
}

/// Numbers go with the finger: downwards, the next higher one comes from above, as it does by the upper arrow.
void Ka2EscapeView::OnDragNumber() {
  constexpr float number = 72;  // units from one to the next
  float way = EventTrigger::GetEvent().GetWorldPosition().Y - turnedFrom_;
  if (std::abs(way) < number) return;
  turnedFrom_ += std::copysign(number, way);
  way < 0 ? OnClickNumberUpButton() : OnClickNumberDownButton();
}

void Ka2EscapeView::OnClickNumberUpButton() { WriteMessage(Request{.SelectId = nowDigit_, .UpCursor = true}); }
void Ka2EscapeView::OnClickNumberDownButton() { WriteMessage(Request{.SelectId = nowDigit_, .DownCursor = true}); }
void Ka2EscapeView::OnClickNumberOKButton() { WriteMessage(Request{.Enter = true}); }

// ---- the password

void Ka2EscapeView::SetPassword(const std::string& password) {
  password_ = password;
  Typed->Text = password;
  WriteMessage(Request{.Password = password});
}

void Ka2EscapeView::OnClickKeyboardButton(Object& key) {
  constexpr int longest = 7;
  if (CountCharacters(password_) < longest) SetPassword(password_ + key.GetBelow<Label>()->Text);
}
void Ka2EscapeView::OnClickKeyboardBSButton() {
  if (password_.empty()) return;
  DropLastCharacter(password_);
  SetPassword(password_);
}
void Ka2EscapeView::OnClickKeyboardOKButton() { WriteMessage(Request{.Enter = true, .Password = password_}); }

}  // namespace Kas
