#include "screens/trial/Ka2ClimaxInferView.h"

#include <cmath>

#include "core/AppUtil.h"
#include "core/CoreFrame.h"
#include "core/Requests.h"

namespace Kas {

REGISTER(Ka2ClimaxInferView);

using enum Game::KaCtrl;

static constexpr double dragThresholdSecond = 1;
static constexpr float dragThresholdLength = 40;

int Ka2ClimaxInferView::GetMode(const Game::UpdateFrame& frame) {
  return frame.Ka2ClimaxInfer.Active ? frame.Ka2ClimaxInfer.Mode : int(None);
}

void Ka2ClimaxInferView::EnterMode(int mode, const Game::UpdateFrame&) {
  HangMenuButton();
  auto& curtain = gameViewState_.AppBrowserState.ShowCurtain;
  if (mode <= Loading) curtain = Inherit;
  if (mode == WaitForFlash3) curtain = true;
}

void Ka2ClimaxInferView::Process(int mode, const Game::UpdateFrame& frame) {
  Request request;
  mode == SelectCell ? HandleTouch(request) : AdvanceText();
  bool isMenuOpen = ProcessMenu(frame, true);
  if (!isMenuOpen && mode == SelectCell) ShowMenuButton();
  if (!isMenuOpen && mode != SelectCell) {
    ViewContents->Hide();
    ReleaseMenuButton();
  }
  WriteMessage(request);
}

/// Lets a drawing follow the finger, once the finger has moved far enough or has been down for a while.
void Ka2ClimaxInferView::HandleTouch(Request& request) {
  TouchArea->AimByMouse();
  auto drag = TouchArea->CurrentPosition - TouchArea->StartPosition;
  bool isPushed = TouchArea->IsPushed();
  bool isDragging = isPushed && (TouchArea->GetPushDuration() >= dragThresholdSecond ||
                                 std::hypot(drag.X, drag.Y) >= dragThresholdLength);
  if (isPushed) {
    auto position = AppUtil::UiToNativePosition(TouchArea->CurrentPosition.X, TouchArea->CurrentPosition.Y);
    request.PosX = int(position.X);
    request.PosY = int(position.Y);
    request.Pushed = true;
  }
  request.Dragging = isDragging;
  request.StartDragging = isDragging && !prevDragging_;
  if (isDragging) {
    float step = AppUtil::UiToNativePosition(drag.X, 0).X - AppUtil::UiToNativePosition(prevDrag_.X, 0).X;
    request.DragDeltaX = int(std::nearbyint(step));
  }
  prevDragging_ = isDragging;
  prevDrag_ = isDragging ? drag : Vector2{};
}

void Ka2ClimaxInferView::AdvanceText() {
  if (!TouchArea->IsPushed()) return;
  CoreFrame::PushKeyControl(CtrlMessNext);
  CoreFrame::PushKeyControl(CtrlTrialSpeedUp);
  if (TouchArea->GetPushDuration() >= dragThresholdSecond) CoreFrame::PushKeyControl(CtrlMessSkip);
}

void Ka2ClimaxInferView::OnLeftPanelClick() { CoreFrame::PushKeyControl(CtrlClimaxPageLeft); }
void Ka2ClimaxInferView::OnRightPanelClick() { CoreFrame::PushKeyControl(CtrlClimaxPageRight); }

}  // namespace Kas
