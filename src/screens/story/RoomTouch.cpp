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
#include "input/CommandRequesters.h"
#include "protocol/game/FrameRequest.h"
#include "ui/AppBrowser.h"

namespace Kas {

REGISTER(RoomTouch);

static float GetDistance(Vector2 a, Vector2 b) { return std::hypot(a.X - b.X, a.Y - b.Y); }

static Ref<RoomTouch> current;
static const bool isObservationSet =
    CameraCommandRequester::IsObservation.Set([] { return current && current->IsObserving(); });

void RoomTouch::Start() {
  ShowFilter(0);
  Widget->SetActive(false);
  right_ = Right->Position.X;
  left_ = Left->Position.X;
}

void RoomTouch::Disabled() {
  isResting_ = isPressOnPad_ = isTapWaiting_ = false;
  StopObserving();
  StopCamera();
  ShowFilter(0);
}

/// A single finger belongs to the stick while it is there. A camera that nobody moves any more is told so, however the
/// finger got lost.
void RoomTouch::Update() {
  current = *this;
  CameraPad->NowJoyStickVisible = Stick->IsDragged();
  FollowFinger();
  if (isTapWaiting_ && IsFree()) {
    isTapWaiting_ = false;
    isTapped_.Happen();
  }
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

float RoomTouch::GetWayFromPress(const Touch& touch) const {
  return GetDistance(AppUtil::ScreenToLocalPosition(GetRect(), touch.Position), pressPoint_);
}

/// Only the first one counts.
void RoomTouch::FollowFinger() {
  constexpr double longest = 0.5;
  constexpr float furthest = 50;
  auto& touches = Input::Now().Touches;
  if (touches.empty() || isObserving_) return;
  auto& touch = touches.front();
  if (touch.Phase == TouchPhase::Began) {
    pressedAt_ = Time::Game;
    pressPoint_ = AppUtil::ScreenToLocalPosition(GetRect(), touch.Position);
    isPressOnPad_ = CameraPad->Pushed;
    isResting_ = isPressOnPad_ && IsFree();
    isTapWaiting_ = false;
  }
  if (touch.Phase != TouchPhase::Ended || !std::exchange(isPressOnPad_, false)) return;
  bool isTap = Time::Game - pressedAt_ < longest && GetWayFromPress(touch) < furthest && Time::Game > blockedUntil_;
  if (!isTap) return;
  tap_ = {touch.Position.X / float(Screen::Width), touch.Position.Y / float(Screen::Height)};
  isTapWaiting_ = true;
}

std::optional<Vector2> RoomTouch::TakeTap() {
  if (!isTapped_) return {};
  isTapped_ = false;
  return tap_;
}

void RoomTouch::Select(int id, std::optional<int> color) {
  color_ = color.value_or(color_);
  WriteMessage(Game::SelectedModelRequest{.Id = id, .Color = color_});
  StopObserving();
}

// ---- looking closely

void RoomTouch::ShowFilter(double alpha) {
  Filter->Alpha = float(alpha);
  Filter->GetObject().SetActive(alpha > 0);
}

/// Who wanders off has to press anew.
void RoomTouch::CheckLongPress(bool isAllowed) {
  constexpr double shown = 0.2, full = 0.5;
  constexpr float furthest = 20;
  if (isObserving_) return;
  auto& input = Input::Now();
  isResting_ =
      isResting_ && isAllowed && IsFree() && input.TouchCount > 0 && GetWayFromPress(input.Touches.front()) <= furthest;
  if (!isResting_) return ShowFilter(0);
  double held = Time::Game - pressedAt_;
  Filter->GetRect().Position = pressPoint_;
  ShowFilter(std::clamp((held - shown) / (full - shown), 0., 1.));
  if (held > full) Observe();
}

/// Whoever goes on by keys or a pad chooses among the names, or goes back from there.
void RoomTouch::Observe() {
  isResting_ = isPressOnPad_ = false;
  isObserving_ = true;
  Widget->SetActive(true);
  ButtonRoot->Position = {pressPoint_.X, 0};
  AppBrowser::GetStatByTopLevel().ShowMenuButton = false;
  WriteMessage(Game::SuperObservationRequest{.Enter = true});
  AppUtil::PlaySonnarSe();
  if (Cancel) EventSystem::BeginAt(Cancel);
  if (ScreenLocker::HasInstance()) backKey_ = ScreenLocker::PushBackKeyHandler([this] { OnClickCanceButton(); });
}

void RoomTouch::StopObserving() {
  isResting_ = false;
  ShowFilter(0);
  if (!std::exchange(isObserving_, false)) return;
  if (ScreenLocker::HasInstance()) ScreenLocker::PopBackKeyHandler(backKey_);
  BaseObsItem->DestroyAll();
  BaseObsListButton->DestroyAll();
  Widget->SetActive(false);
  AppBrowser::GetStatByTopLevel().ShowMenuButton = Inherit;
}

/// At most four things near the finger, from right to left. Where there is no room for names on both sides, all of them
/// stand on one. In each column the lines don't cross.
void RoomTouch::Setup(const Game::SuperObservationInfoList& list) {
  constexpr float furthest = 240;
  constexpr size_t most = 4;
  if (!isObserving_) return;  // no longer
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
  PlaceNames(edge);
  using Kind = ObservationInfoParam::Kind;
  std::vector<std::pair<Info, Kind>> places;
  for (size_t i = 0; i < near.size(); ++i)
    places.emplace_back(near[i], isRight                ? Kind::LeftUp
                                 : isLeft               ? Kind::RightUp
                                 : count == 2 && i == 1 ? Kind::LeftUp
                                                        : Kind(i));
  std::stable_sort(places.begin(), places.end(), [](auto& a, auto& b) { return a.first.Y < b.first.Y; });
  for (auto& [info, kind] : places) AddObsItem(info, kind);
}

/// Near an edge, a column comes closer to the finger.
void RoomTouch::PlaceNames(float edge) {
  Right->Position.X = std::min(right_, edge - pressPoint_.X - Right->GetFullSize().X);
  Left->Position.X = std::max(left_, -edge - pressPoint_.X + Left->GetFullSize().X);
}

void RoomTouch::AddObsItem(const Info& info, ObservationInfoParam::Kind kind) {
  bool isRight = kind == ObservationInfoParam::RightUp || kind == ObservationInfoParam::RightDown;
  auto& button = BaseObsListButton->Create((isRight ? Right : Left)->GetObject());
  button.Get<ObservationInfoParam>()->SetParam(info, kind, None);
  auto& mark = BaseObsItem->Create();
  mark.Get<Rect>()->Position = AppUtil::NativeToUiPosition(info.X, info.Y);
  mark.Get<ObservationInfoParam>()->SetParam(info, kind, button);
}

void RoomTouch::OnClickObsButton(Object& button) { Choose(button.Get<ObservationInfoParam>()->Info); }

void RoomTouch::Choose(const Info& info) {
  constexpr int thing = 2, firstThing = 20;
  Select(info.No + (info.Type == thing ? firstThing : 0));
  Block();
}

/// A mark stands for its name; whatever else is seen there is picked as in the room.
void RoomTouch::OnClickInRing() {
  constexpr float finger = 48;
  auto position = EventTrigger::GetEvent().Position;
  auto point = AppUtil::ScreenToLocalPosition(GetRect(), position);
  for (auto& mark : Widget->GetAllBelow<ObservationInfoParam>()) {
    auto info = mark->Info;
    bool isMark = bool(mark->LineObj);
    if (isMark && GetDistance(AppUtil::NativeToUiPosition(info.X, info.Y), point) < finger) return Choose(info);
  }
  auto& ring = Filter->GetRect();
  if (GetDistance(ring.Position, point) > ring.GetFullSize().X / 2) return;
  tap_ = {position.X / float(Screen::Width), position.Y / float(Screen::Height)};
  isTapped_.Happen();
}

void RoomTouch::OnClickCanceButton() {
  if (!isObserving_) return;
  StopObserving();
  Block(0.1);
}

}  // namespace Kas
