#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>

#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game_ka2/Queries.h"
#include "render/HitColors.h"
#include "standin/FrontLayout.h"
#include "standin/games/LockedRoom.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static const RegisterGame<Look> walk("walk");
static const RegisterGameBase look("look", [](Menus& menus, const Line& line) -> std::unique_ptr<MiniGame> {
  if (!LockedRoom::IsLocked(line)) return std::make_unique<Look>(menus, line);
  if (menus.GetSession().IsKa1) return nullptr;
  return std::make_unique<LockedRoom>(menus, line);
});

static constexpr int firstBillboard = 20;
static constexpr float buttonHelpHeight = 84;  // at the top edge

Look::Look(Menus& menus, const Line& line) : MiniGame(menus, line), world_(session_.Stage.World) {}

void Look::Enter() {
  SetUp();
  SetModes(true, false);
  if (Get(Key::Looks)) aim_ = {float(Get(Key::AimX)), float(Get(Key::AimY))};
  else TakeAim();
  auto* room = world_.GetRoom();
  if (!room) return;
  // Marks what there is to touch when the player comes in, or wanted to leave too early.
  if (!Get(Key::Looks) || Get(Key::TriedToLeave)) eyeFramesLeft_ = EyeFrames - EyeOpeningFrames;
  Set(Key::TriedToLeave, 0);
  RestoreView();
  viewAfterScene_ = world_.Camera;
}

/// In a flat picture, the aim starts at the thing that is nearest to the middle.
void Look::TakeAim() {
  auto minDistance = std::numeric_limits<float>::max();
  for (auto from = aim_; auto& [area, number] : world_.PictureHotspots) {
    Point middle{area.X + area.Width / 2, area.Y + area.Height / 2};
    float distance = std::hypot(middle.X - from.X, middle.Y - from.Y);
    if (distance < minDistance) aim_ = middle;
    minDistance = std::min(distance, minDistance);
  }
}

/// Restores where the player stood and looked before a scene answered.
void Look::RestoreView() {
  if (!Get(Key::Looks)) return;
  world_.Camera.Eye = {float(Get(Key::X)) / 100, world_.GetDefaultView().Eye.Y, float(Get(Key::Z)) / 100};
  world_.Camera.Yaw = float(Get(Key::Yaw)) / 100;
  world_.Camera.Pitch = float(Get(Key::Pitch)) / 100;
}

void Look::SetUp() {
  initialView_ = world_.GetDefaultView();
  things_.clear();
  middleView_.reset();
  world_.People.clear();
  world_.PictureHotspots.clear();
  if (world_.GetRoom()) world_.ClearTouch();
  int models = 0, billboards = 0;
  for (auto& piece : line_.Options) {
    int tag = session_.Script.GetNameNumber(piece);
    for (auto subject : GetSubjects(piece)) {
      std::string name(subject);
      bool isKnown = std::any_of(things_.begin(), things_.end(), [&](auto& thing) { return thing.Name == name; });
      if (isKnown || !IsInRoom(name)) continue;
      if (name.find(',') != name.npos) {
        AddPictureHotspot(piece, name, billboards);
        things_.push_back({name, firstBillboard + billboards++, tag, {}});
      } else if (auto at = name.find('@'); at != name.npos) {
        auto place = GetPlaceBeside(name.substr(at + 1));
        world_.People.push_back({"people/" + name.substr(0, at), place, billboards});
        things_.push_back({name, firstBillboard + billboards++, tag, place + Vector3{0, 12, 0}});
      } else {
        auto all = GetModels(piece, name);
        for (auto* model : all) world_.SetTouch(model->Name, models);
        auto size = all[0]->Size;
        float sides[] = {size.X, size.Y, size.Z};
        std::sort(std::begin(sides), std::end(sides));
        things_.push_back({name, models++, tag, all[0]->Middle, sides[2], sides[1], size});
      }
    }
  }
  if (models > int(HitColors::ModelColors.size()) || billboards > int(HitColors::BillboardColors.size()))
    line_.Fail(fmt::format("at most {} things, and {} people or areas, can be touched", HitColors::ModelColors.size(),
                           HitColors::BillboardColors.size()));
}

void Look::AddPictureHotspot(const Line& piece, const std::string& name, int number) {
  world_.PictureHotspots.push_back({Area::Read(piece, name), number});
}

/// Returns all models with this name; `lamp-*` means all names that begin with `lamp-`.
std::vector<const Room::Model*> Look::GetModels(const Line& piece, const std::string& name) const {
  std::vector<const Room::Model*> models;
  if (auto* room = world_.GetRoom())
    for (auto& model : room->Models)
      if (Matches(name, model.Name)) models.push_back(&model);
  if (models.empty()) piece.Fail(fmt::format("there is no '{}' in '{}'", name, world_.GetName()));
  return models;
}

// ---- where one can stand: between the places of the room's cameras

Vector3 Look::KeepInBounds(Vector3 place) const {
  Vector3 low = initialView_.Eye, high = initialView_.Eye;
  for (auto& [name, camera] : world_.GetRoom()->Cameras) {
    low = {std::min(low.X, camera.Eye.X), 0, std::min(low.Z, camera.Eye.Z)};
    high = {std::max(high.X, camera.Eye.X), 0, std::max(high.Z, camera.Eye.Z)};
  }
  return {std::clamp(place.X, low.X, high.X), place.Y, std::clamp(place.Z, low.Z, high.Z)};
}

/// People stand at the edges of the way, on both sides in turn, so that nobody hides another.
Vector3 Look::GetPlaceBeside(const std::string& name) {
  constexpr float eyeHeight = 15.5f, distance = 11, far = 1000;
  auto* room = world_.GetRoom();
  auto* model = room ? room->Find(name) : nullptr;
  if (!model) line_.Fail(fmt::format("there is no '{}' in {}", name, world_.GetName()));
  auto place = KeepInBounds(model->Middle);
  place.Y = initialView_.Eye.Y - eyeHeight;
  size_t others = world_.People.size();
  if (others % 2 == 1) place.X = KeepInBounds({-far * model->Middle.X, 0, 0}).X;
  place.Z += distance * float(others);
  return place;
}

/// Leads the player round people, in a bend that begins well before them.
Vector3 Look::AvoidPeople(Vector3 place) const {
  constexpr float clearance = 5, bendLength = 25, far = 1000;
  float middle = (KeepInBounds({-far, 0, 0}).X + KeepInBounds({far, 0, 0}).X) / 2;
  for (auto& person : world_.People) {
    float offset = (place.Z - person.Place.Z) / bendLength;
    if (std::abs(offset) >= 1) continue;
    float side = person.Place.X > middle ? -1 : 1, distance = clearance * std::sqrt(1 - offset * offset);
    place.X = person.Place.X + side * std::max(side * (place.X - person.Place.X), distance);
  }
  return KeepInBounds(place);
}

// ---- the player's hands

/// If there is a way out, the search doesn't end by itself: the player is told that they can leave, but may stay.
MiniGame::Answer Look::Ask() {
  if (IsDone()) {
    if (!HasWayOut()) return {.Name = "leave", .IsRight = true};
    if (auto* words = FindExactly("enough"); words && !Get(Key::Seen + words->Arguments[0])) return Find("enough");
  } else if (Get(Key::Searches)) {
    Set(Key::Searches, 0);
    return Find("leave");
  }
  for (;;)
    if (auto answer = Step()) return *answer;
}

std::optional<MiniGame::Answer> Look::Step() {
  UpdateHotspots();
  RunFrame();
  FollowHands();
  if (world_.IsShown()) Turn();
  else MoveAim();
  if (line_.Command == "walk" && world_.IsShown()) Walk();
  framesAtRest_ = IsSame(std::exchange(lastView_, world_.Camera), world_.Camera) ? framesAtRest_ + 1 : 0;
  if (framesAtRest_ > 0 && session_.Pointer.UsesKeys) FindAimedAt();  // so that its name is shown
  SaveView();
  if (frames_.IsPressed(CtrlShowMap) && !frames_.IsPressed(CtrlObservingEye)) menus_.OpenMap();
  if (auto place = std::exchange(session_.Destination, ""); !place.empty()) return Find(place);
  if (frames_.IsPressed(CtrlLeaveArea) && !IsBackKey()) {
    if (FindExactly("leave")) return TryToLeave();
    session_.Sounds.PlayGameSound(Sounds::Miss);
    RefuseToLeave();
    return {};  // the press that has closed the window touches nothing
  }
  if (auto request = frames_.Find<Game::SuperObservationRequest>(); request && request->Enter) ShowTags();
  const Thing* thing = nullptr;
  if (auto request = frames_.Find<Game::SelectedModelRequest>()) thing = FindTouched(*request);
  else if (session_.Pointer.UsesKeys && frames_.IsPressed(CtrlMenuEnter)) thing = FindAimedAt();
  return thing ? Touch(thing->Name) : std::nullopt;
}

std::optional<MiniGame::Answer> Look::Touch(const std::string& name) {
  if (IsWayOut(name)) return TryToLeave();
  auto answer = Find(name);
  if (!answer.Piece) return {};
  int& isKnown = session_.Progress.Values[Key::Touched + answer.Piece->Arguments[0]];
  // A walk has no “Leave” button to find out what is missing. So a player who touches a known thing again is told.
  if (std::exchange(isKnown, 1) && line_.Command == "walk" && FindExactly("leave") && !HasWayOut())
    Set(Key::Searches, 1);
  return answer;
}

/// Answers a press of “Leave”, which the front end always shows, in a search without a way out. There, the story goes
/// on by itself once enough was seen.
void Look::RefuseToLeave() {
  PrepareForScene();
  ThinkWord("stay");
  session_.Stage.Window.Close();
  SetModes(true, false);
  eyeFramesLeft_ = EyeFrames - EyeOpeningFrames;  // shows what else can be touched
}

MiniGame::Answer Look::TryToLeave() {
  if (IsDone()) return {.Name = "leave", .IsRight = true};
  Set(Key::TriedToLeave, 1);
  return Find("leave");
}

bool Look::IsWayOut(std::string_view name) const {
  auto* piece = FindExactly("leave");
  auto exits = piece ? GetSubjects(*piece) : std::vector<std::string_view>();
  return std::count(exits.begin(), exits.end(), name) > 0;
}

/// Whether there is a way out. A `look` has a button for it on the screen, a `walk` only has what the story names.
bool Look::HasWayOut() const {
  auto* piece = FindExactly("leave");
  return piece && (line_.Command == "look" || GetSubjects(*piece).size() > 1);
}

bool Look::IsDone() const {
  auto& words = line_.Arguments;
  return words.size() > 1 && std::all_of(words.begin() + 1, words.end(), [&](auto& scene) {
           return Get(Key::Seen + scene) || session_.Progress.GetValue(Key::Touched + scene);
         });
}

/// Title 1's screens report the number of what a touch has found, title 2's the colour in which it was drawn. If the
/// player has touched a thing's name, they report the name's number.
const Look::Thing* Look::FindTouched(const Game::SelectedModelRequest& request) const {
  if (request.Id < 0) return FindByColor(uint32_t(request.Color));
  auto found = std::find_if(things_.begin(), things_.end(),
                            [&](auto& thing) { return thing.Id == request.Id || thing.Tag == request.Id; });
  return found == things_.end() ? nullptr : &*found;
}

const Look::Thing* Look::FindByColor(uint32_t color) const {
  Vector3 channels{float(color & 255), float(color >> 8 & 255), float(color >> 16 & 255)};
  int model = HitColors::Find(HitColors::ModelColors, channels);
  int billboard = HitColors::Find(HitColors::BillboardColors, channels);
  return FindThing(model >= 0 ? model : billboard >= 0 ? firstBillboard + billboard : -1);
}

const Look::Thing* Look::FindThing(int id) const {
  auto found = std::find_if(things_.begin(), things_.end(), [=](auto& thing) { return thing.Id == id; });
  return found == things_.end() ? nullptr : &*found;
}

/// Returns where the line from the camera to a place leaves the box, from 0 to 1; 0 if it misses the box.
static float GetEndInBox(Vector3 eye, Vector3 place, Vector3 middle, Vector3 size) {
  float begin = 0, end = 1;
  auto ray = place - eye, low = middle - size * 0.5f - eye, high = middle + size * 0.5f - eye;
  for (auto [along, from, to] : {std::tuple(ray.X, low.X, high.X), {ray.Y, low.Y, high.Y}, {ray.Z, low.Z, high.Z}}) {
    if (along == 0 && (from > 0 || to < 0)) return 0;
    if (along == 0) continue;
    begin = std::max(begin, std::min(from / along, to / along));
    end = std::min(end, std::max(from / along, to / along));
  }
  return begin > 0 && begin <= end ? end : 0;
}

static bool IsFlat(Vector3 size, float breadth) { return std::min({size.X, size.Y, size.Z}) < breadth / 10; }

/// Whether a thing is behind a person, or behind a cloth: the player can't aim through these.
bool Look::IsHidden(const Thing& thing, Vector3 place) const {
  constexpr float height = 16.5f, width = 5;
  auto offset = place - world_.Camera.Eye;
  float distance = std::hypot(offset.X, offset.Y, offset.Z), thingStart = 1 - (thing.Length / 2 + 1) / distance;
  auto hides = [&](Vector3 middle, Vector3 size) {
    float end = GetEndInBox(world_.Camera.Eye, place, middle, size);
    return end > 0 && end < thingStart;
  };
  for (auto& person : world_.People)
    if (hides(person.Place + Vector3{0, height / 2, 0}, {width, height, width})) return true;
  return std::any_of(things_.begin(), things_.end(),
                     [&](auto& other) { return IsFlat(other.Size, other.Breadth) && hides(other.Place, other.Size); });
}

/// Returns the thing's middle. If that is hidden, another part will do, but only for flat things such as a cloth.
std::optional<Vector3> Look::FindVisiblePoint(const Thing& thing) const {
  Vector3 side{thing.Size.X > thing.Size.Z ? thing.Size.X : 0, 0, thing.Size.X > thing.Size.Z ? 0 : thing.Size.Z};
  for (float shift : {0.f, -0.2f, 0.2f, -0.4f, 0.4f}) {
    auto place = thing.Place + side * shift;
    if (shift != 0 && !IsFlat(thing.Size, thing.Breadth)) break;
    if (!IsHidden(thing, place)) return place;
  }
  return {};
}

/// Returns where a thing's mark is on the screen. Things far away have none.
std::optional<Point> Look::GetMark(const Thing& thing) const {
  constexpr float maxDistance = 130;
  auto offset = thing.Place - world_.Camera.Eye;
  auto place = std::hypot(offset.X, offset.Z) > maxDistance ? std::nullopt : GetOnScreen(thing);
  if (!place) return {};
  return Canvas::FromCore(*place);
}

/// Makes things easier to touch. A touch on a glowing mark always finds its thing, whatever is in front of it. Without
/// marks, small things get a larger area, but can't be touched through others. Each area ends halfway to its neighbour.
void Look::UpdateHotspots() {
  constexpr float maxHalfWidth = 36, minHalfWidth = 20, frontDepth = 5, smallBreadth = 6;
  world_.Hotspots.clear();
  if (!world_.IsShown()) return;
  std::vector<std::pair<const Thing*, Point>> marks;
  for (auto& thing : things_)
    if (auto mark = GetMark(thing)) marks.emplace_back(&thing, *mark);
  for (auto& [thing, mark] : marks) {
    if (!AreMarksShown() && thing->Breadth > smallBreadth) continue;
    float halfWidth = maxHalfWidth;
    for (auto& [other, place] : marks)
      if (other != thing)
        halfWidth = std::min(halfWidth, std::max(std::abs(mark.X - place.X), std::abs(mark.Y - place.Y)) / 2);
    auto offset = thing->Place - world_.Camera.Eye;
    float distance = std::hypot(offset.X, offset.Y, offset.Z);
    float depth = AreMarksShown() ? frontDepth + distance / 100 : distance - thing->Length / 2;
    auto place = world_.MoveOnScreen(thing->Place, Canvas::ToCore(mark));
    world_.Hotspots.push_back({place, GetColor(*thing), std::max(halfWidth, minHalfWidth), depth});
  }
}

Vector3 Look::GetColor(const Thing& thing) {
  bool isPerson = thing.Id >= firstBillboard;
  return isPerson ? HitColors::BillboardColors[size_t(thing.Id - firstBillboard)]
                  : HitColors::ModelColors[size_t(thing.Id)];
}

bool Look::WasTouched(const Thing& thing) const {
  auto* piece = FindExactly(thing.Name);
  return piece && session_.Progress.GetValue(Key::Touched + piece->Arguments[0]);
}

/// Returns the thing whose mark is nearest to the middle, untouched ones first. Height counts half, so that the player
/// needn't look up or down. Until the player turns, everything in sight is within reach, one thing after the other. In
/// a flat picture, the aim has to be on the thing.
const Look::Thing* Look::FindNearest() const {
  constexpr float reach = 300;
  for (auto& [area, number] : world_.PictureHotspots)
    if (aim_.X >= area.X && aim_.X < area.X + area.Width && aim_.Y >= area.Y && aim_.Y < area.Y + area.Height)
      return FindThing(firstBillboard + number);
  bool hasNotTurned = IsSame(world_.Camera, viewAfterScene_);
  std::pair nearest{true, reach};  // whether it was touched, and how far it is
  const Thing* found = nullptr;
  for (auto& thing : things_)
    if (auto mark = world_.IsShown() ? GetMark(thing) : std::nullopt; mark && !IsCovered(*mark)) {
      float dx = mark->X - aim_.X, dy = mark->Y - aim_.Y;
      std::pair candidate{WasTouched(thing), std::hypot(dx, dy / 2)};
      bool isInSight = std::abs(dx) < 960 && std::abs(dy) < 540;
      bool isInReach = candidate.second < reach || (hasNotTurned && isInSight && !IsWayOut(thing.Name));
      if (isInReach && candidate < nearest) nearest = candidate, found = &thing;
    }
  return found;
}

/// Returns what the player aims at with keys or a pad: by turning, or in a flat picture by moving the mark.
const Look::Thing* Look::FindAimedAt() {
  if (auto* nearest = FindNearest()) return nearest;
  if (world_.IsShown() && !IsMiddleKnown()) FindMiddleThing();
  return GetMiddleThing();
}

bool Look::IsSame(const World::View& view, const World::View& other) {
  auto& eye = view.Eye;
  return eye.X == other.Eye.X && eye.Z == other.Eye.Z && view.Yaw == other.Yaw && view.Pitch == other.Pitch;
}

void Look::FindMiddleThing() {
  constexpr int middleX = 60, middleY = 34;  // the middle of the small hidden picture in which things are looked up
  GameKa2::GetOffscreenColor question{.X = middleX, .Y = middleY};
  middleThing_ = FindByColor(uint32_t(session_.FrontEnd.Ask<GameKa2::GetOffscreenColorResult>(question).Color));
  middleView_ = world_.Camera;
}

/// Sends the names of everything in view. The front end shows those near the finger.
void Look::ShowTags() {
  constexpr int plate = 1;
  Game::SuperObservationInfoList list;
  for (auto& thing : things_)
    if (auto place = GetOnScreen(thing); place && thing.Tag >= 0)
      list.ObservationList.push_back({.Id = thing.Id, .Type = plate, .No = thing.Tag, .X = place->X, .Y = place->Y});
  session_.FrontEnd.Write(list);
}

std::optional<Game::KasVector2> Look::GetOnScreen(const Thing& thing) const {
  if (world_.IsShown()) {
    auto visible = FindVisiblePoint(thing);
    auto place = visible ? world_.Project(*visible) : std::nullopt;
    if (place) place = Canvas::ToCore(KeepClear(Canvas::FromCore(*place)));
    return place;
  }
  for (auto& [area, number] : world_.PictureHotspots)
    if (number == thing.Id - firstBillboard) return Canvas::ToCore({area.X + area.Width / 2, area.Y + area.Height / 2});
  return {};
}

/// Moves a mark out of an area by the shortest way, but never over the screen's top edge.
static Point MoveOut(Point mark, const Area& area, bool isAtTop) {
  constexpr float half = 24;
  float left = mark.X - area.X + half, right = area.X + area.Width + half - mark.X;
  float up = mark.Y - area.Y + half, down = area.Y + area.Height + half - mark.Y;
  float least = std::min({left, right, down, isAtTop ? down : up});
  if (std::min({left, right, up, down}) <= 0) return mark;
  if (least == left) return {mark.X - left, mark.Y};
  if (least == right) return {mark.X + right, mark.Y};
  return {mark.X, least == down ? mark.Y + down : mark.Y - up};
}

/// Moves a mark out from behind the front end's stick and buttons, which would catch touches on it.
Point Look::KeepClear(Point mark) const {
  if (!session_.HasScreens || !AreMarksShown()) return mark;
  auto& screen = session_.IsKa1 ? FrontLayout::Ka1Room : FrontLayout::Ka2Room;
  auto lowerControls = line_.Command == "walk" ? screen.Stick : screen.Eye, upperControls = screen.TopButtons;
  lowerControls.Y += session_.Stage.GetBottomShift();
  upperControls.Y += session_.Stage.GetTop();
  return MoveOut(MoveOut(mark, lowerControls, false), upperControls, true);
}

bool Look::IsRoomTouched() const {
  auto requests = frames_.GetRequests();
  return std::any_of(requests.begin(), requests.end(), [](auto& request) {
    auto camera = request.template As<Game::CameraRequest>();
    bool isResting = camera && camera->NeedUpdate && camera->X == 0 && camera->Y == 0;
    return (camera && !isResting) || request.template As<Game::SelectedModelRequest>();
  });
}

/// The device that was used last decides whether there is an aim. The eye button marks for a while what can be touched.
void Look::FollowHands() {
  auto direction = frames_.GetDirection();
  bool isSteered = direction.X != 0 || direction.Y != 0 || frames_.IsHeld(CtrlMenuEnter);
  if (session_.HasScreens && (IsRoomTouched() || isSteered)) session_.Pointer.UsesKeys = isSteered;

  if (frames_.IsPressed(CtrlObservingEye)) eyeFramesLeft_ = EyeFrames;
  if (eyeFramesLeft_ > 0) --eyeFramesLeft_;
  bool isLooking = eyeFramesLeft_ > EyeFrames - EyeOpeningFrames;
  state_.Tansaku.TansakuState.Sync = isLooking ? 5 : 1;
  state_.Ka2Tansaku.TansakuState.Sync = isLooking ? 6 : 1;
}

void Look::MoveAim() {
  float speed = 14 * frames_.Camera.Speed;
  auto direction = frames_.GetDirection();
  aim_.X += speed * direction.X;
  aim_.Y += speed * direction.Y;
  aim_ = {std::clamp(aim_.X, 0.f, 1920.f), std::clamp(aim_.Y, 0.f, 1080.f)};
}

/// Limits the view to where there is something to touch. If some of it lies behind, the player can turn all round.
void Look::LimitView() {
  constexpr float usualYaw = 35, usualPitch = 18, behind = 90, toDegrees = 57.29578f;
  float maxYaw = usualYaw, maxPitch = usualPitch;
  for (auto& thing : things_) {
    auto offset = thing.Place - initialView_.Eye;
    float yaw = std::atan2(offset.X, offset.Z) * toDegrees,
          pitch = std::atan2(offset.Y, std::hypot(offset.X, offset.Z)) * toDegrees;
    maxYaw = std::max(maxYaw, std::abs(std::remainder(yaw - initialView_.Yaw, 360.f)));
    maxPitch = std::max(maxPitch, std::abs(pitch - initialView_.Pitch));
  }
  auto& look = world_.Camera;
  bool isFree = line_.Command == "walk" || maxYaw > behind;
  if (!isFree) look.Yaw = std::clamp(look.Yaw, initialView_.Yaw - maxYaw, initialView_.Yaw + maxYaw);
  look.Pitch = std::clamp(look.Pitch, initialView_.Pitch - maxPitch, initialView_.Pitch + maxPitch);
}

void Look::Turn() {
  const float dragSpeed = 150 * frames_.Camera.Speed, turnSpeed = 1.2f * frames_.Camera.Speed;  // degrees
  auto& look = world_.Camera;
  for (auto& message : frames_.GetRequests()) {
    auto camera = message.As<Game::CameraRequest>();
    if (!camera) continue;
    look.Yaw += camera->X * dragSpeed;
    look.Pitch += camera->Y * dragSpeed;
  }
  if (auto answer = frames_.Find<Game::UpdateFrameRequest>()) {
    look.Yaw -= answer->RstickX * turnSpeed;
    look.Pitch += answer->RstickY * turnSpeed;
  }
  auto direction = frames_.GetDirection();
  look.Yaw -= turnSpeed * direction.X;
  if (line_.Command != "walk") look.Pitch -= turnSpeed * direction.Y;
  LimitView();
}

/// Arrow keys, D-pad and the pad's stick walk ahead and turn. The stick on the screen goes sideways instead, since the
/// other hand can turn the view.
void Look::Walk() {
  constexpr float speed = 0.16f, maxTilt = 2.25f;  // in the core's units in a frame; what the stick reports at its end
  float forward = -maxTilt * frames_.GetDirection().Y, sideways = 0;
  if (auto pad = frames_.Find<Game::InputPadData>()) {
    forward -= pad->LeftPadAxisY;
    sideways += pad->LeftPadAxisX;
  }
  auto& look = world_.Camera;
  float yaw = look.Yaw * 3.14159265f / 180;
  Vector3 step{std::sin(yaw) * forward - std::cos(yaw) * sideways, 0,
               std::cos(yaw) * forward + std::sin(yaw) * sideways};
  auto from = std::exchange(look.Eye, AvoidPeople(KeepInBounds(look.Eye + step * speed)));
  Sway(std::hypot(look.Eye.X - from.X, look.Eye.Z - from.Z));
}

/// Moves the camera up and down with each step, and back to its height when the player stops.
void Look::Sway(float distance) {
  constexpr float stride = 7, height = 0.35f, damping = 0.9f;
  walked_ += distance;
  float lift = distance > 0 && frames_.Camera.Sways ? height * std::sin(walked_ * 6.2831853f / stride) : 0;
  auto& eye = world_.Camera.Eye;
  eye.Y = initialView_.Eye.Y + lift + (eye.Y - initialView_.Eye.Y - lift) * damping;
}

void Look::SaveView() {
  constexpr int quarterSecond = 15;
  auto& look = world_.Camera;
  Set(Key::Looks, 1);
  Set(Key::Rests, framesAtRest_ > quarterSecond);
  Set(Key::AimX, int(aim_.X));
  Set(Key::AimY, int(aim_.Y));
  Set(Key::X, int(look.Eye.X * 100));
  Set(Key::Z, int(look.Eye.Z * 100));
  Set(Key::Yaw, int(look.Yaw * 100));
  Set(Key::Pitch, int(look.Pitch * 100));
}

// ---- its screens

void Look::SetModes(bool isRunning, bool isSpeaking) {
  constexpr int running = 1 << Game::SCDATA_SPF_SEARCH, speaking = 1 << Game::SCDATA_SPF_MESS_DRAW;
  int flags = (isRunning ? running : 0) | (isSpeaking ? speaking : 0);
  auto set = [&](auto& script, auto& state) {
    script.SpfFlg[0] = flags;
    state.IsCorridor = isRunning && line_.Command == "walk";
    state.TansakuState.Initialized = isRunning;
    state.TansakuState.Sync = isRunning;
  };
  if (session_.IsKa1) set(state_.ScriptData, state_.Tansaku);
  else set(state_.Ka2ScriptData, state_.Ka2Tansaku);
}

void Look::Leave() {
  SetModes(false, false);
  world_.People.clear();
  world_.PictureHotspots.clear();
  world_.Hotspots.clear();
}

/// While the player walks, aims, or has the eye open, marks what can be touched, and more faintly what already was.
void Look::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr float half = 24;
  if (session_.Stage.IsCovered()) return;
  if (AreMarksShown())
    for (auto& thing : things_)
      if (auto mark = GetMark(thing))
        canvas.Draw(pictures.Get("games/mark"), {mark->X - half, mark->Y - half, 0, 0}, WasTouched(thing) ? 0.4f : 1,
                    Stage::LayerOrder);
  if (session_.Pointer.UsesKeys && IsRoomOpen() && !session_.Stage.Window.IsShown()) DrawAim(canvas, pictures);
  if (IsRoomOpen()) DrawPlace(canvas, pictures);
  DrawButtonHelp(canvas, pictures);
}

/// On a walk, shows the name of the place: the words of the game's line.
void Look::DrawPlace(Canvas& canvas, Pictures& pictures) const {
  constexpr float left = 96, top = 36, half = 168;
  constexpr int order = Stage::LayerOrder + 1;
  auto name = ToUtf16(session_.Localize(line_.Text));
  if (line_.Command != "walk" || name.empty() || session_.Stage.Window.IsShown()) return;
  float y = session_.Stage.GetTop() + top + (session_.Pointer.UsesKeys ? buttonHelpHeight : 0);
  canvas.Draw(pictures.Get("games/name"), {left, y, 0, 0}, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 1);
  canvas.WriteCentred(name, left + half, y + 50, 38, Weight::Bold, GetInk(session_.IsKa1), 1, Canvas::Games);
}

/// Whether a name's plate would hide a person's face.
bool Look::IsOverFace(const Area& plate) const {
  constexpr Vector3 chin{0, 12.5f, 0}, hair{0, 16, 0};
  return std::any_of(world_.People.begin(), world_.People.end(), [&](auto& person) {
    auto low = world_.Project(person.Place + chin), high = world_.Project(person.Place + hair);
    if (!low || !high) return false;
    auto below = Canvas::FromCore(*low), above = Canvas::FromCore(*high);
    float half = (below.Y - above.Y) / 2;
    return plate.X < below.X + half && plate.X + plate.Width > below.X - half && plate.Y < below.Y &&
           plate.Y + plate.Height > above.Y;
  });
}

/// Draws a ring around what the button touches, with its name.
void Look::DrawAim(Canvas& canvas, Pictures& pictures) const {
  constexpr float half = 48, halfPlate = 168, height = 76;
  constexpr int order = Stage::LayerOrder + 1;
  auto* nearest = FindNearest();
  auto at = nearest && world_.IsShown() ? *GetMark(*nearest) : aim_;
  if (world_.IsShown()) at.Y = std::max(at.Y, session_.Stage.GetTop() + buttonHelpHeight + half);
  if (!nearest) nearest = GetMiddleThing();
  canvas.Draw(pictures.Get("games/aim"), {at.X - half, at.Y - half, 0, 0}, 1, order);
  auto* piece = nearest ? FindExactly(nearest->Name) : nullptr;
  auto name = piece ? ToUtf16(session_.Localize(piece->Text)) : u"";
  if (name.empty()) return;
  bool isPerson = session_.Script.FindNamed("person", nearest->Name.substr(0, nearest->Name.find('@')));
  // Things below this have their name above them. People have their faces there, so their limit is lower.
  float lowest = isPerson ? 900 : 700;
  float x = std::clamp(at.X, halfPlate, 1920 - halfPlate), below = at.Y + half + 12, above = at.Y - half - 88;
  bool isBelow = at.Y < lowest;
  if (!isPerson && IsOverFace({x - halfPlate, isBelow ? below : above, 2 * halfPlate, height})) isBelow = !isBelow;
  float y = isBelow ? below : above;
  if (session_.HasScreens && line_.Command != "walk") {
    auto eye = (session_.IsKa1 ? FrontLayout::Ka1Room : FrontLayout::Ka2Room).Eye;
    if (y + height > eye.Y + session_.Stage.GetBottomShift() && x + halfPlate > eye.X) x = eye.X - halfPlate;
  }
  canvas.Draw(pictures.Get("games/name"), {x - halfPlate, y, 0, 0}, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 1);
  canvas.WriteCentred(name, x, y + 50, 36, Weight::Bold, GetInk(session_.IsKa1), 1, Canvas::Games);
}

}  // namespace Kas::Standin
