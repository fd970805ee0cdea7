#include "screens/trial/CriminalView.h"

#include <cmath>

#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(CriminalView);

using enum Game::KaCtrl;
using Trial = enum Game::HsTrial::Mode;

void CriminalView::Created() {
  BaseGameView::Created();
  for (auto& area : {TouchArea, TouchAreaEnter}) {
    area->FlickThresholdLength = float(FlickThresholdLength);
    area->FlickThresholdSecond = FlickThresholdSecond;
  }
}

int CriminalView::GetMode(const Game::UpdateFrame& frame) {
  constexpr int ready = 2;
  switch (frame.TrialData.Mode) {
    case Trial::ModeCriminalSelectIn:
      return int(frame.Criminal.Mode) == ready ? int(Normal) : mode_;
    case Trial::ModeCriminalSelectGame:
      return Normal;
    default:
      return Initializing;
  }
}

/// The core needs a request in each frame of the choice, even an empty one. The screen stays inactive, so that it
/// doesn't affect the buttons around it.
void CriminalView::BeforeProcess(const Game::UpdateFrame& frame) {
  auto trial = frame.TrialData.Mode;
  if (trial < Trial::ModeCriminalSelectIn || trial > Trial::ModeCriminalSelectOk) return;
  if (state_++ > 0 && mode_ == Normal) HandleInput();
  WriteMessage(Game::UpdateSaibanRequest{});
}

/// Turns touches into the core's controls. A held button counts again in every frame.
void CriminalView::HandleInput() {
  if (TouchAreaSelectLeft->Pushed) return CoreFrame::PushKeyControl(CtrlMenuLeft);
  if (TouchAreaSelectRight->Pushed) return CoreFrame::PushKeyControl(CtrlMenuRight);
  if (Swipe()) return;
  if (IsEnterTapped()) CoreFrame::PushKeyControl(CtrlMenuEnter);
  TouchArea->ClearFlickInfo();
  TouchAreaEnter->ClearFlickInfo();
}

/// Moves the selection by a swipe, in the other direction: the row of suspects follows the finger.
bool CriminalView::Swipe() {
  if (!TouchArea->Pushed) hasSwiped_ = false;
  auto offset = TouchArea->DragDelta;
  if (hasSwiped_ || !TouchArea->Pushed || std::hypot(offset.X, offset.Y) <= 20) return false;
  if (offset.X != 0) CoreFrame::PushKeyControl(offset.X > 0 ? CtrlMenuLeft : CtrlMenuRight);
  hasSwiped_ = true;
  return true;
}

bool CriminalView::IsEnterTapped() {
  enterFrames_ = TouchAreaEnter->Pushed ? enterFrames_ + 1 : 0;
  auto offset = TouchAreaEnter->DragDelta;
  return enterFrames_ > 1 && std::hypot(offset.X, offset.Y) < 10;
}

}  // namespace Kas
