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
  constexpr int isReady = 2;
  switch (frame.TrialData.Mode) {
    case Trial::ModeCriminalSelectIn:
      return int(frame.Criminal.Mode) == isReady ? int(Normal) : mode_;
    case Trial::ModeCriminalSelectGame:
      return Normal;
    default:
      return Initializing;
  }
}

/// The core wants an answer in each frame of the choice, also without one to give. It never asks about the buttons
/// around the screen, so this one isn't active.
void CriminalView::BeforeProcess(const Game::UpdateFrame& frame) {
  auto trial = frame.TrialData.Mode;
  if (trial < Trial::ModeCriminalSelectIn || trial > Trial::ModeCriminalSelectOk) return;
  if (state_++ > 0 && mode_ == Normal) HandleInput();
  WriteMessage(Game::UpdateSaibanRequest{});
}

/// What is held counts in each frame.
void CriminalView::HandleInput() {
  if (TouchAreaSelectLeft->Pushed) return CoreFrame::PushKeyControl(CtrlMenuLeft);
  if (TouchAreaSelectRight->Pushed) return CoreFrame::PushKeyControl(CtrlMenuRight);
  if (Swipe()) return;
  if (IsEnterTapped()) CoreFrame::PushKeyControl(CtrlMenuEnter);
  TouchArea->ClearFlickInfo();
  TouchAreaEnter->ClearFlickInfo();
}

/// The row goes with the finger, so what is chosen goes the other way.
bool CriminalView::Swipe() {
  if (!TouchArea->Pushed) hasSwiped_ = false;
  auto way = TouchArea->DragDelta;
  if (hasSwiped_ || !TouchArea->Pushed || std::hypot(way.X, way.Y) <= 20) return false;
  if (way.X != 0) CoreFrame::PushKeyControl(way.X > 0 ? CtrlMenuLeft : CtrlMenuRight);
  hasSwiped_ = true;
  return true;
}

bool CriminalView::IsEnterTapped() {
  enterFrames_ = TouchAreaEnter->Pushed ? enterFrames_ + 1 : 0;
  auto way = TouchAreaEnter->DragDelta;
  return enterFrames_ > 1 && std::hypot(way.X, way.Y) < 10;
}

}  // namespace Kas
