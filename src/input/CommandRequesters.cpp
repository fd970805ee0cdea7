#include "input/CommandRequesters.h"

#include <utility>

#include "core/CoreFrame.h"
#include "core/Requests.h"
#include "core/Util.h"
#include "engine/platform/Input.h"
#include "engine/platform/Screen.h"
#include "engine/ui/EventTrigger.h"
#include "protocol/game/Adventure.h"

namespace Kas {

REGISTER(MessageCommandRequester);
REGISTER(CameraCommandRequester);
REGISTER(CursorToTouch);
REGISTER(Auto);

using Game::KaCtrl;

// ---- messages

static constexpr double longTapSeconds = 0.6;

void MessageCommandRequester::OnTouchStart() {
  needRequest_ = true;
  longTapStartTime_ = Time::Game;
}

void MessageCommandRequester::OnTouchEnd() {
  if (!std::exchange(needRequest_, false)) return;
  if (Time::Game < longTapStartTime_ + longTapSeconds) CoreFrame::PushKeyControl(KaCtrl::CtrlMessNext);
}

void MessageCommandRequester::Update() {
  if (!needRequest_) return;
  if (Time::Game > longTapStartTime_ + longTapSeconds) CoreFrame::PushKeyControl(KaCtrl::CtrlMessSkip);
  if (Input::Now().TouchCount == 0) needRequest_ = false;
}

void MessageCommandRequester::Forget() {
  if (Input::Now().TouchCount > 0) return;
  needRequest_ = false;
  longTapStartTime_ = Time::Game;
}

// ---- the camera

void CameraCommandRequester::OnTouchStart() {
  needRequest_ = true;
  checkCounter_ = 0;
}

void CameraCommandRequester::OnMove() {
  AccumulateDrag();
  SendDrag();
}

void CameraCommandRequester::AccumulateDrag() {
  if (!needRequest_) return;
  drag_ = drag_ + EventTrigger::GetEvent().Delta;
  checkCounter_ = 0;
}

void CameraCommandRequester::SendDrag() {
  if (!needRequest_) return;
  auto drag = std::exchange(drag_, {});
  WriteMessage(Game::CameraRequest{
      .NeedUpdate = true, .X = drag.X * Speed / float(Screen::Width), .Y = drag.Y * -Speed / float(Screen::Height)});
}

void CameraCommandRequester::OnTouchEnd() { Stop(); }

void CameraCommandRequester::Update() {
  if (!needRequest_) return;
  constexpr int maxFramesWithoutTouch = 3;
  if (Input::Now().TouchCount == 0) ++checkCounter_;
  if (checkCounter_ >= maxFramesWithoutTouch) Stop();
}

void CameraCommandRequester::Stop() {
  if (drag_ != Vector2()) SendDrag();
  if (std::exchange(needRequest_, false)) WriteMessage(Game::CameraRequest{});
}

// ---- buttons

void CursorToTouch::OnButtonClick(Object& button) { Select = Util::GetId(button); }
int CursorToTouch::Getvalue(bool once) { return once ? std::exchange(Select, 0) : Select; }

void Auto::Fire() { WriteMessage(Game::MessageAutoRequest{}); }

void CommonCommand::OpenMenu() { CoreFrame::PushKeyControl(KaCtrl::CtrlShowHandbook); }
void CommonCommand::OpenLog() { CoreFrame::PushKeyControl(KaCtrl::CtrlMenuBack); }

}  // namespace Kas
