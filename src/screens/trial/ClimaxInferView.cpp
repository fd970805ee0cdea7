#include "screens/trial/ClimaxInferView.h"

#include <algorithm>
#include <cmath>

#include "core/Requests.h"
#include "ui/FrameState.h"

namespace Kas {

REGISTER(ClimaxInferView);

void ClimaxInferView::Created() {
  BaseGameView::Created();
  StartAnswer->DeActivateUi();
}

// ---- the core's modes, what they mean, and this screen's own modes

namespace {
enum class Event { Over, Sew, Wait, Answer, TimeUp, Break, Unknown };
}  // namespace

static Event GetEvent(const Game::UpdateFrame& frame) {
  auto& infer = frame.ClimaxInfer;
  switch (infer.Mode) {
    case 0:
      return Event::Over;
    case 5:
      return frame.ScriptCtr.MenuState == 0 && !infer.PlayingFlash ? Event::Sew : Event::Wait;
    case 10:
    case 200:
    case 201:
      return Event::Wait;
    case 210:
      return Event::TimeUp;
    case 310:
      return Event::Break;
    case 300:
    case 302:
    case 304:
    case 305:
    case 306:
    case 307:
    case 308:
    case 325:
      return Event::Answer;
    default:
      return Event::Unknown;
  }
}

int ClimaxInferView::GetMode(const Game::UpdateFrame& frame) {
  static constexpr ModeTransition<int, Event> steps[] = {{Initializing, Event::Sew, Infer},
                                                         {Infer, Event::Answer, Answer},
                                                         {Infer, Event::TimeUp, Initializing},
                                                         {Answer, Event::Break, Initializing},
                                                         {Answer, Event::Sew, Infer}};
  auto event = GetEvent(frame);
  return event == Event::Over ? int(Initializing) : NextMode(steps, mode_, event);
}

void ClimaxInferView::ExitMode(int mode, const Game::UpdateFrame&) {
  if (mode == Infer) {
    TouchArea->Disable();
    StartAnswer->Hide();
  }
  if (mode != Answer) return;
  gameViewState_.AppBrowserState.ShowCurtain = false;
  ReleaseBacklogButton();
}

void ClimaxInferView::EnterMode(int mode, const Game::UpdateFrame&) {
  gameViewState_.Active = mode != Initializing;
  for (auto& button : {ScrollButtonLeft, ScrollButtonRight}) button->GetObject().SetActive(mode == Infer);
  if (mode == Initializing) return StartAnswer->DeActivateUi();
  gameViewState_.AppBrowserState.ShowCurtain = mode == Answer;
  HangMenuButton(mode == Infer);
  ResetPress();
  clickAnswer_ = false;
}

// ---- each frame

void ClimaxInferView::BeforeProcess(const Game::UpdateFrame& frame) {
  auto event = GetEvent(frame);
  if (event == Event::Over || event == Event::Unknown) return;
  Request request{.SkipInfer = SkipInfer, .NoFailure = NoFailure};
  if (mode_ == Infer) {
    constexpr int hint = 10;
    if (event == Event::Sew) TouchArea->Enable();
    if (frame.ClimaxInfer.Mode == hint) TouchArea->Disable();
    bool canAnswer = event == Event::Sew && frame.ClimaxInfer.StartAnswer;
    canAnswer ? StartAnswer->Show() : StartAnswer->Hide();
    if (state_++ > 0) HandleTouch(frame.ClimaxInfer.Holding, request);
    request.ShowEvidence = clickAnswer_;
  }
  ShowButtons(frame);
  WriteMessage(request);
  clickAnswer_ = false;
}

void ClimaxInferView::HandleTouch(bool isHolding, Request& request) {
  constexpr Rectangle tray{130, 400, 695, 130};  // in the core's coordinates
  constexpr int longTouchFrames = 12;
  TouchArea->AimByMouse();
  auto position = TouchArea->GetCurrentNativeCursorPosition();
  bool isPushed = TouchArea->Pushed, isInTray = tray.Contains(position);
  if (isPushed) isHoldingPatch_ = isHolding;

  auto speed = GetScrollSpeed(position.X);
  request.ViewScrollSpeed = speed.value_or(0);
  request.Touch = speed.has_value();
  hasScrolled_ |= request.ViewScrollSpeed != 0;

  bool isLong = TouchArea->GetPushDuration() > GrabKomaThresholdSecond;
  bool isPress = isPushed || pushedFrames_ > 0;  // includes the frame in which the press ends
  if (isPress && (isHoldingPatch_ || isInTray || (!hasScrolled_ && isLong))) {
    request.Touch = true;
    request.LongTouch = pushedFrames_ >= longTouchFrames;
  }
  request.Dragging = hasScrolled_;
  if (isPushed) ++pushedFrames_;
  else Release(isInTray, request);
  if (request.Touch || request.Release) request.Position = {.X = position.X, .Y = position.Y};

  auto readButton = [](Kas::TouchArea& button, bool& wasPushed, bool& hasBegun, bool& isHeld) {
    hasBegun = !std::exchange(wasPushed, button.Pushed) && button.Pushed;
    isHeld = button.Pushed && button.GetPushDuration() > 0.2;
  };
  readButton(*ScrollButtonLeft, wasLeftPushed_, request.BarLeft, request.BarLeftBt);
  readButton(*ScrollButtonRight, wasRightPushed_, request.BarRight, request.BarRightBt);
}

/// Returns how fast the strip moves. A held patch scrolls it near the screen's edges. Without one, the finger drags the
/// strip, and holds it in place (0) when it rests during a drag.
std::optional<float> ClimaxInferView::GetScrollSpeed(float x) {
  constexpr float leftEdge = 120, rightEdge = 840;
  if (isHoldingPatch_) {
    scrolledDistance_ = 0;
    if (x >= leftEdge && x <= rightEdge) return {};
    return (x - (x < leftEdge ? leftEdge : rightEdge)) / 3;
  }
  auto offset = TouchArea->DragDelta;
  if (!TouchArea->Pushed || std::hypot(offset.X, offset.Y) <= 20) {
    scrolledDistance_ = 0;
    return {};
  }
  float moved = offset.X - std::exchange(scrolledDistance_, offset.X);
  return moved / 1080 * -544;
}

/// Ends a touch. A short touch of the strip only counts now that the finger is lifted, one of the tray never does.
void ClimaxInferView::Release(bool isInTray, Request& request) {
  if (isInTray) request.Touch = false;
  else if (pushedFrames_ > 0 && !hasScrolled_) {
    request.Touch = false;
    request.Release = true;
  }
  ResetPress();
  TouchArea->ClearFlickInfo();
}

void ClimaxInferView::ResetPress() {
  pushedFrames_ = 0;
  isHoldingPatch_ = hasScrolled_ = false;
}

void ClimaxInferView::ShowButtons(const Game::UpdateFrame& frame) {
  constexpr int sewing = 5, finishing = 200;
  int mode = frame.ClimaxInfer.Mode;
  bool isMenuOpen = frame.ScriptCtr.MenuState > 0;
  bool isWindowOpen = !isMenuOpen && Ka1State::IsBlackWindowOpen(frame);
  auto& buttons = gameViewState_.AppBrowserState;
  buttons.ShowMenuButton = isWindowOpen || (!isMenuOpen && mode == sewing);
  if (isMenuOpen || isWindowOpen || mode != finishing) buttons.ShowBacklogButton = isWindowOpen;
}

void ClimaxInferView::OnStartAnswerClick() { clickAnswer_ = true; }

}  // namespace Kas
