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
  right_ = Right->Position.X;
  left_ = Left->Position.X;
}

void RoomTouch::Disabled() { StopObserving(); }

/// A single finger belongs to the stick while it is there.
void RoomTouch::Update() { CameraPad->NowJoyStickVisible = Stick->IsDragged(); }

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

// ---- picking

/// Only the first finger's count. One that has rested long enough since the last frame looks closely.
void RoomTouch::OnTap() {
  constexpr double longest = 0.5;
  constexpr float furthest = 50;
  auto& event = EventTrigger::GetEvent();
  float way = GetDistance(event.GetWorldPosition(), UiSpace::FromScreen(event.PressPosition));
  if (event.PointerId != 0 || way >= furthest || Time::Game <= blockedUntil_) return;
  if (CameraPad->GetPushDuration() >= longest) {
    if (Filter->GetObject().IsActive() && !isObserving_) Observe();
    return;
  }
  tap_ = {event.Position.X / float(Screen::Width), event.Position.Y / float(Screen::Height)};
  isTapped_.Happen();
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
  bool isStill = GetDistance(CameraPad->DragDelta, {}) <= furthest;
  if (!isStill || !isAllowed || Time::Game <= blockedUntil_) spentPress_ = CameraPad->GetPushStartAt();
  if (!CameraPad->Pushed || CameraPad->GetPushStartAt() == spentPress_) return ShowFilter(0);
  double held = CameraPad->GetPushDuration();
  Filter->GetRect().Position = CameraPad->StartPosition;
  ShowFilter(std::clamp((held - shown) / (full - shown), 0., 1.));
  if (held > full) Observe();
}

/// Whoever goes on by keys or a pad chooses among the names, or goes back from there.
void RoomTouch::Observe() {
  isObserving_ = true;
  ShowFilter(1);
  observed_ = Filter->GetRect().Position;
  spentPress_ = CameraPad->GetPushStartAt();
  Camera->Stop();
  Widget->SetActive(true);
  ButtonRoot->Position = {observed_.X, 0};
  AppBrowser::GetStatByTopLevel().ShowMenuButton = false;
  WriteMessage(Game::SuperObservationRequest{.Enter = true});
  AppUtil::PlaySonnarSe();
  if (Cancel) EventSystem::BeginAt(Cancel);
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
    if (GetDistance(AppUtil::NativeToUiPosition(info.X, info.Y), observed_) <= furthest) near.push_back(info);
  std::stable_sort(near.begin(), near.end(), [](auto& a, auto& b) { return a.X > b.X; });
  size_t count = near.size();
  if (count > most) near.resize(most);

  float edge = AppUtil::ScreenToLocalPosition(GetRect(), {float(Screen::Width), 0}).X;
  bool isRight = observed_.X > 0 && edge < observed_.X + EdgeMargin;
  bool isLeft = observed_.X < 0 && observed_.X - EdgeMargin < -edge;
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
  Right->Position.X = std::min(right_, edge - observed_.X - Right->GetFullSize().X);
  Left->Position.X = std::max(left_, -edge - observed_.X + Left->GetFullSize().X);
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
