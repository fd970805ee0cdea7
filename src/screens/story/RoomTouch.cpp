#include "screens/story/RoomTouch.h"

#include <algorithm>
#include <cmath>

#include "core/AppUtil.h"
#include "core/Requests.h"
#include "core/ScreenToLocal.h"
#include "core/Sounds.h"
#include "engine/platform/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/EventTrigger.h"
#include "protocol/game/FrameRequest.h"
#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(RoomTouch);

static float GetDistance(Vector2 a, Vector2 b) { return std::hypot(a.X - b.X, a.Y - b.Y); }

void RoomTouch::Start() {
  ShowFilter(0);
  Widget->SetActive(false);
  rightX_ = Right->Position.X;
  leftX_ = Left->Position.X;
}

void RoomTouch::Disabled() { StopObserving(); }

/// While the stick is held, the camera needs a second finger.
void RoomTouch::Update() { CameraPad->NowJoyStickVisible = Stick->IsDragged(); }

void RoomTouch::Walk() {
  Game::InputPadData pad;
  if (Stick->IsDragged()) {
    auto direction = Stick->GetDirection();
    constexpr float running = 2.25f, walking = 1.5f;
    float factor = std::hypot(direction.X, direction.Y) >= 0.95f ? running : walking;
    pad = {.LeftPadAxisX = direction.X * factor, .LeftPadAxisY = -direction.Y * factor};
  }
  WriteMessage(pad);
}

// ---- picking

/// Only taps of the first finger count. If the press has become long since the last frame, it looks closely instead.
void RoomTouch::OnTap() {
  constexpr double maxSeconds = 0.5;
  constexpr float maxDistance = 50;
  auto& event = EventTrigger::GetEvent();
  float distance = GetDistance(event.GetWorldPosition(), UiSpace::FromScreen(event.PressPosition));
  if (event.PointerId != 0 || distance >= maxDistance || Time::Game <= blockedUntil_) return;
  if (CameraPad->GetPushDuration() >= maxSeconds) {
    if (Filter->GetObject().IsActive() && !isObserving_) Observe();
    return;
  }
  tap_ = {event.Position.X / float(Screen::Width), event.Position.Y / float(Screen::Height)};
  isTapped_.Trigger();
}

std::optional<Vector2> RoomTouch::TakeTap() {
  if (!isTapped_) return {};
  isTapped_ = false;
  return tap_;
}

void RoomTouch::Select(int id, std::optional<int> color) {
  pickedColor_ = color.value_or(pickedColor_);
  WriteMessage(Game::SelectedModelRequest{.Id = id, .Color = pickedColor_});
  StopObserving();
}

// ---- looking closely

void RoomTouch::ShowFilter(double alpha) {
  Filter->Alpha = float(alpha);
  Filter->GetObject().SetActive(alpha > 0);
}

/// If the finger has moved too far, it has to press again.
void RoomTouch::CheckLongPress(bool isAllowed) {
  constexpr double fadeStart = 0.2, fadeEnd = 0.5;
  constexpr float maxDistance = 20;
  if (isObserving_) return;
  bool isStill = GetDistance(CameraPad->DragDelta, {}) <= maxDistance;
  if (!isStill || !isAllowed || Time::Game <= blockedUntil_) expiredPress_ = CameraPad->GetPushStartAt();
  if (!CameraPad->Pushed || CameraPad->GetPushStartAt() == expiredPress_) return ShowFilter(0);
  double held = CameraPad->GetPushDuration();
  Filter->GetRect().Position = CameraPad->StartPosition;
  ShowFilter(std::clamp((held - fadeStart) / (fadeEnd - fadeStart), 0., 1.));
  if (held > fadeEnd) Observe();
}

/// Starts looking closely. With keys or pad, the player can now choose one of the names, or go back.
void RoomTouch::Observe() {
  isObserving_ = true;
  ShowFilter(1);
  observedPosition_ = Filter->GetRect().Position;
  expiredPress_ = CameraPad->GetPushStartAt();
  Camera->Stop();
  Widget->SetActive(true);
  ButtonRoot->Position = {observedPosition_.X, 0};
  AppBrowser::GetStatByTopLevel().ShowMenuButton = false;
  WriteMessage(Game::SuperObservationRequest{.Enter = true});
  AppUtil::PlaySonnarSe();
  if (Cancel) EventSystem::OfferFocus(Cancel);
  if (ScreenLocker::HasInstance()) backKey_ = ScreenLocker::PushBackKeyHandler([this] { OnClickCanceButton(); });
}

void RoomTouch::StopObserving() {
  ShowFilter(0);
  if (!std::exchange(isObserving_, false)) return;
  if (ScreenLocker::HasInstance()) ScreenLocker::PopBackKeyHandler(backKey_);
  BaseObsItem->DestroyAll();
  BaseObsListButton->DestroyAll();
  Widget->SetActive(false);
  AppBrowser::GetStatByTopLevel().ShowMenuButton = Inherit;
}

/// Lists at most four things near the finger, from right to left. If there is only room for names on one side, all of
/// them go there. In each column they are sorted by height, so that the lines don't cross.
void RoomTouch::Setup(const Game::SuperObservationInfoList& list) {
  constexpr float maxDistance = 240;
  constexpr size_t maxCount = 4;
  if (!isObserving_) return;  // the player has stopped meanwhile
  BaseObsItem->DestroyAll();
  BaseObsListButton->DestroyAll();
  std::vector<Info> near;
  for (auto& info : list.ObservationList)
    if (GetDistance(AppUtil::NativeToUiPosition(info.X, info.Y), observedPosition_) <= maxDistance)
      near.push_back(info);
  std::stable_sort(near.begin(), near.end(), [](auto& a, auto& b) { return a.X > b.X; });
  size_t count = near.size();
  if (count > maxCount) near.resize(maxCount);

  float edge = AppUtil::ScreenToLocalPosition(GetRect(), {float(Screen::Width), 0}).X;
  bool isNearRightEdge = observedPosition_.X > 0 && edge < observedPosition_.X + EdgeMargin;
  bool isNearLeftEdge = observedPosition_.X < 0 && observedPosition_.X - EdgeMargin < -edge;
  PlaceNames(edge);
  using Kind = ObservationInfoParam::Kind;
  std::vector<std::pair<Info, Kind>> names;
  for (size_t i = 0; i < near.size(); ++i)
    names.emplace_back(near[i], isNearRightEdge        ? Kind::LeftUp
                                : isNearLeftEdge       ? Kind::RightUp
                                : count == 2 && i == 1 ? Kind::LeftUp
                                                       : Kind(i));
  std::stable_sort(names.begin(), names.end(), [](auto& a, auto& b) { return a.first.Y < b.first.Y; });
  for (auto& [info, kind] : names) AddObsItem(info, kind);
}

/// Near an edge, a column comes closer to the finger.
void RoomTouch::PlaceNames(float edge) {
  Right->Position.X = std::min(rightX_, edge - observedPosition_.X - Right->GetFullSize().X);
  Left->Position.X = std::max(leftX_, -edge - observedPosition_.X + Left->GetFullSize().X);
}

void RoomTouch::AddObsItem(const Info& info, ObservationInfoParam::Kind kind) {
  bool isRight = kind == ObservationInfoParam::RightUp || kind == ObservationInfoParam::RightDown;
  auto& button = BaseObsListButton->Create((isRight ? Right : Left)->GetObject());
  button.Get<ObservationInfoParam>()->SetParam(info, kind, None);
  auto& mark = BaseObsItem->Create();
  mark.Get<Rect>()->Position = AppUtil::NativeToUiPosition(info.X, info.Y);
  mark.Get<ObservationInfoParam>()->SetParam(info, kind, button);
}

void RoomTouch::OnClickObsButton(Object& button) {
  constexpr int thing = 2, firstThing = 20;
  auto& info = button.Get<ObservationInfoParam>()->Info;
  Select(info.No + (info.Type == thing ? firstThing : 0));
  Block();
}

void RoomTouch::OnClickCanceButton() {
  if (!isObserving_) return;
  StopObserving();
  Block(0.1);
}

}  // namespace Kas
