#include "screens/story/RoomTouch.h"

#include <algorithm>
#include <cmath>

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "core/ScreenToLocal.h"
#include "core/Sounds.h"
#include "engine/platform/Screen.h"
#include "input/CommandRequesters.h"
#include "protocol/game/FrameRequest.h"
#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(RoomTouch);

static float GetDistance(Vector2 a, Vector2 b) { return std::hypot(a.X - b.X, a.Y - b.Y); }

static Ref<RoomTouch> current;

void RoomTouch::Start() {
  CameraCommandRequester::IsObservation = [] { return current && current->IsObserving(); };
  Filter->Alpha = 0;
  Widget->SetActive(false);
}

void RoomTouch::Disabled() {
  StopObserving();
  StopCamera();
}

/// A single finger belongs to the stick while it is there. A camera that nobody moves any more is told so, however the
/// finger got lost.
void RoomTouch::Update() {
  current = *this;
  CameraPad->NowJoyStickVisible = Stick->IsVisible();
  if (!isStopDue_) return;
  constexpr int patience = 3;
  idleFrames_ = CameraPad->Pushed ? 0 : idleFrames_ + 1;
  if (isObserving_ || idleFrames_ >= patience) StopCamera();
}

// ---- walking and looking around

void RoomTouch::Walk() {
  Game::InputPadData pad;
  if (Stick->IsDragged()) {
    auto way = Stick->GetDirection();
    constexpr float running = 2.25f, walking = 1.5f;
    float factor = std::hypot(way.X, way.Y) >= 0.95f ? running : walking;
    pad = {.LeftPadAxisX = way.X * factor, .LeftPadAxisY = -way.Y * factor};
  }
  WriteMessage(pad);
}

void RoomTouch::MoveCamera() {
  if (isObserving_) return;
  auto position = CameraPad->CurrentPosition;
  bool wasHeld = std::exchange(isCameraHeld_, CameraPad->Pushed);
  if (wasHeld && !isCameraHeld_) return StopCamera();
  if (isCameraHeld_ && !wasHeld) isStopDue_ = true;
  if (wasHeld) {
    auto way = position - lastPad_;
    WriteMessage(Game::CameraRequest{
        .NeedUpdate = true, .X = way.X * Speed / float(Screen::Width), .Y = -way.Y * Speed / float(Screen::Height)});
  }
  lastPad_ = position;
}

void RoomTouch::StopCamera() {
  isCameraHeld_ = false;
  if (std::exchange(isStopDue_, false)) WriteMessage(Game::CameraRequest{});
}

// ---- picking

Vector2 RoomTouch::GetPoint(const Touch& touch) const {
  return AppUtil::ScreenToLocalPosition(GetRect(), touch.Position);
}

std::optional<Vector2> RoomTouch::TakeTap() {
  constexpr double longest = 0.5, restBegins = 0.2;
  constexpr float furthest = 50;
  bool isOnPad = CameraPad->Pushed || Stick->IsVisible(), wasOnPad = std::exchange(isPressOnPad_, isOnPad);
  auto& touches = Input::Now().Touches;
  if (touches.empty() || isObserving_) return {};
  auto& touch = touches.front();
  if (touch.Phase == TouchPhase::Began) {
    pressedAt_ = Time::Game;
    pressPoint_ = GetPoint(touch);
    return {};
  }
  double held = Time::Game - pressedAt_;
  bool isTap = touch.Phase == TouchPhase::Ended && wasOnPad && held < longest && Time::Game > blockedUntil_ &&
               GetDistance(GetPoint(touch), pressPoint_) < furthest && !(isResting_ && held > restBegins);
  if (!isTap) return {};
  Block();
  return Vector2{touch.Position.X / float(Screen::Width), touch.Position.Y / float(Screen::Height)};
}

// ---- looking closely

void RoomTouch::CheckLongPress() {
  constexpr double shown = 0.2, full = 0.5;
  constexpr float furthest = 20;
  auto& input = Input::Now();
  if (isObserving_) return;
  if (input.TouchCount == 0) isWandering_ = false;
  bool isHeld = input.TouchCount > 0 && !isWandering_;
  if (!isHeld) {
    isResting_ = false;
    Filter->Alpha = 0;
    return;
  }
  if (Time::Game < blockedUntil_) return;
  auto& touch = input.Touches.front();
  if (touch.Phase == TouchPhase::Began) {
    pressedAt_ = Time::Game;
    pressPoint_ = GetPoint(touch);
    isResting_ = CameraPad->Pushed;
    return;
  }
  if (!isResting_) return;
  if (GetDistance(GetPoint(touch), pressPoint_) > furthest) {
    isWandering_ = true;
    isResting_ = false;
    return;
  }
  double held = Time::Game - pressedAt_;
  Filter->GetRect().Position = pressPoint_;
  Filter->Alpha = float(std::clamp((held - shown) / (full - shown), 0., 1.));
  if (held > full) Observe();
}

void RoomTouch::Observe() {
  isResting_ = false;
  isObserving_ = true;
  Filter->Alpha = 1;
  Widget->SetActive(true);
  ButtonRoot->Position = {pressPoint_.X, 0};
  AppBrowser::GetStatByTopLevel().ShowMenuButton = false;
  WriteMessage(Game::SuperObservationRequest{.Enter = true});
  AppUtil::PlaySonnarSe();
}

void RoomTouch::StopObserving() {
  if (!std::exchange(isObserving_, false)) return;
  BaseObsItem->DestroyAll();
  BaseObsListButton->DestroyAll();
  Widget->SetActive(false);
  Filter->Alpha = 0;
  AppBrowser::GetStatByTopLevel().ShowMenuButton = Inherit;
}

/// At most four things near the finger, from right to left. Near an edge all names stand on its other side.
void RoomTouch::Setup(const Game::SuperObservationInfoList& list) {
  constexpr float furthest = 240;
  constexpr size_t most = 4;
  BaseObsItem->DestroyAll();
  BaseObsListButton->DestroyAll();
  std::vector<Info> near;
  for (auto& info : list.ObservationList)
    if (GetDistance(AppUtil::NativeToUiPosition(info.X, info.Y), pressPoint_) <= furthest) near.push_back(info);
  std::stable_sort(near.begin(), near.end(), [](auto& a, auto& b) { return a.X > b.X; });
  size_t count = near.size();
  if (count > most) near.resize(most);

  float edge = AppUtil::ScreenToLocalPosition(GetRect(), {float(Screen::Width), 0}).X;
  bool isRight = pressPoint_.X > 0 && edge < pressPoint_.X + EdgeMargin;
  bool isLeft = pressPoint_.X < 0 && pressPoint_.X - EdgeMargin < -edge;
  using Kind = ObservationInfoParam::Kind;
  for (size_t i = 0; i < near.size(); ++i) {
    auto kind = isRight ? Kind::LeftUp : isLeft ? Kind::RightUp : count == 2 && i == 1 ? Kind::LeftUp : Kind(i);
    AddObsItem(near[i], kind);
  }
}

void RoomTouch::AddObsItem(const Info& info, ObservationInfoParam::Kind kind) {
  bool isRight = kind == ObservationInfoParam::RightUp || kind == ObservationInfoParam::RightDown;
  auto& button = BaseObsListButton->Create(isRight ? Right : Left);
  button.Get<ObservationInfoParam>()->SetParam(info, ObservationInfoParam::RightUp, None);
  auto& mark = BaseObsItem->Create();
  mark.Get<Rect>()->Position = AppUtil::NativeToUiPosition(info.X, info.Y);
  mark.Get<ObservationInfoParam>()->SetParam(info, kind, button);
}

void RoomTouch::OnClickObsButton(Object& button) {
  constexpr int thing = 2, firstThing = 20;
  auto& info = button.Get<ObservationInfoParam>()->Info;
  WriteMessage(Game::SelectedModelRequest{.Id = info.No + (info.Type == thing ? firstThing : 0)});
  StopObserving();
  Block();
}

void RoomTouch::OnClickCanceButton() {
  if (!isObserving_) return;
  StopObserving();
  Block(0.1);
}

}  // namespace Kas
