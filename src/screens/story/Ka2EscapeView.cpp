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

/// After one thing was used on another, the other one is shown large.
void Ka2EscapeView::EnterMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EscapeDefault) {
    SaveDataManager::AutoSaveEnabled = true;
    detailId_ = dropTargetId_ = -1;
    for (auto& icon : DragItemIcon) icon->Position = {};  // puts back a held thing: its release is ignored
  }
  if (mode == Mode::EscapeNumberInputWait) SelectDial(EventSystem::IsNavigating() ? -1 : 0);
  if (mode == Mode::EscapeItemDetail && dropTargetId_ >= 0) detailId_ = std::exchange(dropTargetId_, -1);
  if (mode != Mode::EscapePasswordInputWait) return;
  SetPassword("");
  EventSystem::OfferFocus(KeyboardUi->GetInChildren<Button>()->GetObject());
}

void Ka2EscapeView::ExitMode(Mode mode, const Game::UpdateFrame&) {
  if (mode == Mode::EscapeStartWait) ReleaseBacklogButton();
}

void Ka2EscapeView::Process(Mode mode, const Game::UpdateFrame& frame) {
  isSpeaking_ = Ka2State::IsMessage(frame);
  Shelf->BlocksPointers = !isSpeaking_;  // the message window covers it, and needs the touches
  ShowButtons(frame);
  ItemDetail->SetActive(mode == Mode::EscapeItemDetail);
  NumberUi->SetActive(mode == Mode::EscapeNumberInputWait);
  KeyboardUi->SetActive(mode == Mode::EscapePasswordInputWait || mode == Mode::EscapePasswordInputWait2);
  // While somebody speaks, keys and pad advance the text. Fingers can use both the text and the keyboard.
  KeyboardUi->Get<CanvasGroup>()->Interactable = !isSpeaking_ || !EventSystem::IsNavigating();

  bool isBusy = ItemDetail->IsActive() || NumberUi->IsActive() || KeyboardUi->IsActive();
  SaveDataManager::AutoSaveEnabled = !isSpeaking_ && !isBusy;

  if (IsDirectionPressed()) SelectDial(-1);  // from now on, the core decides which dial keys and pad select
}

void Ka2EscapeView::ShowButtons(const Game::UpdateFrame& frame) {
  HangMenuButton(!isSpeaking_);
  bool isMenuOpen = ProcessMenu(frame, true);
  bool isTextShown = frame.IsFontDrawing && !isMenuOpen;
  isTextShown || (frame.PbState.CanOpenPb && !isMenuOpen) ? ShowMenuButton() : HideMenuButton();
  isTextShown ? ShowBacklogButton() : HideBacklogButton();
}

void Ka2EscapeView::OnCloseButton() {
  CoreFrame::PushKeyControl(Game::KaCtrl::CtrlMenuBack);
  detailId_ = -1;
}

// ---- things

void Ka2EscapeView::OnClickItemButton(Object& item) {
  if (EventTrigger::GetEvent().IsDragging) return;  // releasing a dragged thing isn't a tap on it
  detailId_ = Util::GetId(item);
  dropTargetId_ = -1;
  WriteMessage(Request{.Open = true, .SelectId = detailId_});
}

void Ka2EscapeView::OnDragItemUseStartButton() { isUsePending_ = true; }

/// Sends the core the position of the held thing, so that the core can move its picture. Once the thing has clearly
/// left its place, the core is also asked to use it.
void Ka2EscapeView::OnDragItemUseDownButton(Object& item) {
  constexpr float moveMag = 20;
  auto icon = item.Get<Rect>();
  icon->SetWorldPosition(EventTrigger::GetEvent().GetWorldPosition());
  auto position = icon->GetWorldPosition();
  auto native = AppUtil::UiToNativePosition(position.X, position.Y);
  Request request{.PosX = int(native.X), .PosY = int(native.Y)};
  if (isUsePending_ && std::hypot(icon->Position.X, icon->Position.Y) > moveMag) {
    isUsePending_ = false;
    request.Useon = true;
    request.SelectId = Util::GetId(item);
  }
  WriteMessage(request);
}

void Ka2EscapeView::OnDragItemUseUpButton(Object& item) {
  bool wasUsed = !std::exchange(isUsePending_, false);
  int target = FindItemAt(item);
  item.Get<Rect>()->Position = {};
  if (isSpeaking_) return;
  dropTargetId_ = target;
  WriteMessage(Request{.Useoff = true, .SelectId = target});
  if (wasUsed && target < 0) UseInRoom();
}

/// Returns the id of the thing that another one was dropped on: the enlarged one, or the nearest other one on the
/// shelf; -1 for none.
int Ka2EscapeView::FindItemAt(const Object& dragged) const {
  constexpr float reach = 120;
  auto position = dragged.Get<Rect>()->GetWorldPosition();
  if (ItemDetail->IsActive() && detailId_ >= 0 && DetailPicture->Contains(position)) return detailId_;
  int found = -1;
  float nearest = reach;
  for (auto& icon : DragItemIcon) {
    auto offset = icon->GetWorldPosition() - position;
    float distance = std::max(std::abs(offset.X), std::abs(offset.Y));
    if (&icon->GetObject() == &dragged || distance >= nearest) continue;
    found = Util::GetId(*icon);
    nearest = distance;
  }
  return found;
}

/// Sends the core what is under the finger in the room, even if that is nothing: the core decides what happens.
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

bool Ka2EscapeView::IsDirectionPressed() {
  using enum Game::KaCtrl;
  auto directions = {CtrlMenuLeft, CtrlMenuRight, CtrlMenuUp, CtrlMenuDown};
  return std::any_of(directions.begin(), directions.end(), CoreFrame::IsPressed);
}

void Ka2EscapeView::SelectDial(int dial) {
  selectedDial_ = dial;
  for (size_t i = 0; i < DialArrows.size(); ++i) DialArrows[i]->SetActive(int(i) == dial);
}

void Ka2EscapeView::OnClickNumberSelectButton(Object& dial) {
  SelectDial(Util::GetId(dial));
  WriteMessage(Request{.SelectId = selectedDial_, .Select = true});
  lastTurnY_ = EventTrigger::GetEvent().GetWorldPosition().Y;
}

/// Turns the dial along with the finger: dragging down brings the next higher number, as the upper arrow does.
void Ka2EscapeView::OnDragNumber() {
  constexpr float numberHeight = 72;  // distance between two numbers, in units
  float offset = EventTrigger::GetEvent().GetWorldPosition().Y - lastTurnY_;
  if (std::abs(offset) < numberHeight) return;
  lastTurnY_ += std::copysign(numberHeight, offset);
  offset < 0 ? OnClickNumberUpButton() : OnClickNumberDownButton();
}

void Ka2EscapeView::OnClickNumberUpButton() { WriteMessage(Request{.SelectId = selectedDial_, .UpCursor = true}); }
void Ka2EscapeView::OnClickNumberDownButton() { WriteMessage(Request{.SelectId = selectedDial_, .DownCursor = true}); }
void Ka2EscapeView::OnClickNumberOKButton() { WriteMessage(Request{.Enter = true}); }

// ---- the password

void Ka2EscapeView::SetPassword(const std::string& password) {
  password_ = password;
  Typed->Text = password;
  WriteMessage(Request{.Password = password});
}

void Ka2EscapeView::OnClickKeyboardButton(Object& key) {
  constexpr int maxLength = 7;
  if (CountCharacters(password_) < maxLength) SetPassword(password_ + key.GetInChildren<Label>()->Text);
}
void Ka2EscapeView::OnClickKeyboardBSButton() {
  if (password_.empty()) return;
  DropLastCharacter(password_);
  SetPassword(password_);
}
void Ka2EscapeView::OnClickKeyboardOKButton() { WriteMessage(Request{.Enter = true, .Password = password_}); }

}  // namespace Kas
