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
static constexpr float signs = 84;  // so high is what tells at the upper edge what the buttons do

Look::Look(Menus& menus, const Line& line) : MiniGame(menus, line), world_(session_.Stage.World) {}

void Look::Enter() {
  SetUp();
  SetModes(true, false);
  if (Get(Key::Looks)) aim_ = {float(Get(Key::AimX)), float(Get(Key::AimY))};
  else TakeAim();
  auto* room = world_.GetRoom();
  if (!room) return;
  // Whoever comes in, or wanted to leave too early, sees what there is to touch.
  if (!Get(Key::Looks) || Get(Key::TriedToLeave)) eyeOpen_ = EyeFrames - EyeLooks;
  Set(Key::TriedToLeave, 0);
  TakePlace();
  begun_ = world_.Look;
}

/// In a flat picture, the mark begins on what lies nearest to the middle.
void Look::TakeAim() {
  auto least = std::numeric_limits<float>::max();
  for (auto from = aim_; auto& [area, number] : world_.Patches) {
    Place middle{area.X + area.Width / 2, area.Y + area.Height / 2};
    float way = std::hypot(middle.X - from.X, middle.Y - from.Y);
    if (way < least) aim_ = middle;
    least = std::min(way, least);
  }
}

/// Where the player stood and looked before a scene answered.
void Look::TakePlace() {
  if (!Get(Key::Looks)) return;
  world_.Look.Eye = {float(Get(Key::X)) / 100, world_.GetHome().Eye.Y, float(Get(Key::Z)) / 100};
  world_.Look.Yaw = float(Get(Key::Yaw)) / 100;
  world_.Look.Pitch = float(Get(Key::Pitch)) / 100;
}

void Look::SetUp() {
  home_ = world_.GetHome();
  things_.clear();
  seenFrom_.reset();
  world_.People.clear();
  world_.Patches.clear();
  if (world_.GetRoom()) world_.ClearTouch();
  int models = 0, billboards = 0;
  for (auto& piece : line_.Options) {
    int tag = session_.Script.GetTag(piece);
    for (auto subject : GetSubjects(piece)) {
      std::string what(subject);
      bool isKnown = std::any_of(things_.begin(), things_.end(), [&](auto& thing) { return thing.What == what; });
      if (isKnown || !IsInRoom(what)) continue;
      if (what.find(',') != what.npos) {
        AddPatch(piece, what, billboards);
        things_.push_back({what, firstBillboard + billboards++, tag, {}});
      } else if (auto at = what.find('@'); at != what.npos) {
        auto place = GetPlaceBeside(what.substr(at + 1));
        world_.People.push_back({"people/" + what.substr(0, at), place, billboards});
        things_.push_back({what, firstBillboard + billboards++, tag, place + Vector3{0, 12, 0}});
      } else {
        auto all = GetModels(piece, what);
        for (auto* model : all) world_.SetTouch(model->Name, models);
        auto size = all[0]->Size;
        float sides[] = {size.X, size.Y, size.Z};
        std::sort(std::begin(sides), std::end(sides));
        things_.push_back({what, models++, tag, all[0]->Middle, sides[2], sides[1], size});
      }
    }
  }
  if (models > int(HitColors::OfModels.size()) || billboards > int(HitColors::OfBillboards.size()))
    line_.Refuse("so many things can't be told apart");
}

void Look::AddPatch(const Line& piece, const std::string& what, int number) {
  world_.Patches.push_back({Area::Read(piece, what), number});
}

/// "lamp-*" stands for all that begin so.
std::vector<const Room::Model*> Look::GetModels(const Line& piece, const std::string& what) const {
  std::vector<const Room::Model*> models;
  if (auto* room = world_.GetRoom())
    for (auto& model : room->Models)
      if (Matches(what, model.Name)) models.push_back(&model);
  if (models.empty()) piece.Refuse(fmt::format("there is no '{}' in '{}'", what, world_.GetName()));
  return models;
}

// ---- where one can stand: between the places of the room's cameras

Vector3 Look::Bound(Vector3 place) const {
  Vector3 least = home_.Eye, most = home_.Eye;
  for (auto& [name, camera] : world_.GetRoom()->Cameras) {
    least = {std::min(least.X, camera.Eye.X), 0, std::min(least.Z, camera.Eye.Z)};
    most = {std::max(most.X, camera.Eye.X), 0, std::max(most.Z, camera.Eye.Z)};
  }
  return {std::clamp(place.X, least.X, most.X), place.Y, std::clamp(place.Z, least.Z, most.Z)};
}

/// People stand at the edges of the way, on both sides in turn, so that nobody hides another.
Vector3 Look::GetPlaceBeside(const std::string& name) {
  constexpr float eyeHeight = 15.5f, apart = 11, far = 1000;
  auto* room = world_.GetRoom();
  auto* model = room ? room->Find(name) : nullptr;
  if (!model) line_.Refuse(fmt::format("there is no '{}' in {}", name, world_.GetName()));
  auto place = Bound(model->Middle);
  place.Y = home_.Eye.Y - eyeHeight;
  size_t others = world_.People.size();
  if (others % 2 == 1) place.X = Bound({-far * model->Middle.X, 0, 0}).X;
  place.Z += apart * float(others);
  return place;
}

/// Whoever walks on goes round them, in a bend that begins well before.
Vector3 Look::PassPeople(Vector3 place) const {
  constexpr float aside = 5, before = 25, far = 1000;
  float middle = (Bound({-far, 0, 0}).X + Bound({far, 0, 0}).X) / 2;
  for (auto& person : world_.People) {
    float part = (place.Z - person.Place.Z) / before;
    if (std::abs(part) >= 1) continue;
    float side = person.Place.X > middle ? -1 : 1, room = aside * std::sqrt(1 - part * part);
    place.X = person.Place.X + side * std::max(side * (place.X - person.Place.X), room);
  }
  return Bound(place);
}

// ---- the player's hands

/// Nobody is led away from what there is still to look at: whoever can leave does so, and hears when.
MiniGame::Answer Look::Ask() {
  if (IsDone()) {
    if (!HasWayOut()) return {.What = "leave", .IsRight = true};
    if (auto* words = FindExactly("enough"); words && !Get(Key::Seen + words->Arguments[0])) return Find("enough");
  } else if (Get(Key::Searches)) {
    Set(Key::Searches, 0);
    return Find("leave");
  }
  for (;;)
    if (auto answer = Step()) return *answer;
}

std::optional<MiniGame::Answer> Look::Step() {
  SpreadTouch();
  Frame();
  FollowHands();
  if (world_.IsShown()) Turn();
  else MoveAim();
  if (line_.Command == "walk" && world_.IsShown()) Walk();
  still_ = IsSame(std::exchange(last_, world_.Look), world_.Look) ? still_ + 1 : 0;
  if (still_ > 0 && session_.Hand.IsSteering) FindAimedAt();  // to name it
  Remember();
  if (frames_.IsPressed(CtrlShowMap) && !frames_.IsPressed(CtrlObservingEye)) menus_.OpenMap();
  if (auto place = std::exchange(session_.Destination, ""); !place.empty()) return Find(place);
  if (frames_.IsPressed(CtrlLeaveArea) && !IsBackKey()) {
    if (FindExactly("leave")) return TryToLeave();
    session_.Sounds.Signal(Sounds::Miss);
    StayHere();
    return {};  // the press that has closed the window touches nothing
  }
  if (auto request = frames_.Find<Game::SuperObservationRequest>(); request && request->Enter) ShowTags();
  const Thing* thing = nullptr;
  if (auto request = frames_.Find<Game::SelectedModelRequest>()) thing = FindTouched(*request);
  else if (session_.Hand.IsSteering && frames_.IsPressed(CtrlMenuEnter)) thing = FindAimedAt();
  return thing ? Touch(thing->What) : std::nullopt;
}

std::optional<MiniGame::Answer> Look::Touch(const std::string& what) {
  if (IsWayOut(what)) return TryToLeave();
  auto answer = Find(what);
  if (!answer.Piece) return {};
  int& isKnown = session_.Progress.Values[Key::Touched + answer.Piece->Arguments[0]];
  // Who walks has no “Leave” to ask by. Whoever touches again what they know is searching, and hears what is missing.
  if (std::exchange(isKnown, 1) && line_.Command == "walk" && FindExactly("leave") && !HasWayOut())
    Set(Key::Searches, 1);
  return answer;
}

/// The front end always offers a way out, and here is none until enough was seen: then the story goes on by itself.
void Look::StayHere() {
  Rest();
  ThinkWord("stay");
  session_.Stage.Window.Close();
  SetModes(true, false);
  eyeOpen_ = EyeFrames - EyeLooks;  // there is more to see
}

MiniGame::Answer Look::TryToLeave() {
  if (IsDone()) return {.What = "leave", .IsRight = true};
  Set(Key::TriedToLeave, 1);
  return Find("leave");
}

bool Look::IsWayOut(std::string_view what) const {
  auto* way = FindExactly("leave");
  auto ways = way ? GetSubjects(*way) : std::vector<std::string_view>();
  return std::count(ways.begin(), ways.end(), what) > 0;
}

/// Who stands has a button for it on the screen, who walks only what the story names.
bool Look::HasWayOut() const {
  auto* way = FindExactly("leave");
  return way && (line_.Command == "look" || GetSubjects(*way).size() > 1);
}

bool Look::IsDone() const {
  auto& words = line_.Arguments;
  return words.size() > 1 && std::all_of(words.begin() + 1, words.end(), [&](auto& scene) {
           return Get(Key::Seen + scene) || session_.Progress.GetValue(Key::Touched + scene);
         });
}

/// Screens of the first title tell what a touch has found, those of the second in which colour it was drawn. Names that
/// were chosen have numbers of their own.
const Look::Thing* Look::FindTouched(const Game::SelectedModelRequest& request) const {
  if (request.Id < 0) return FindByColor(uint32_t(request.Color));
  auto found = std::find_if(things_.begin(), things_.end(),
                            [&](auto& thing) { return thing.Id == request.Id || thing.Tag == request.Id; });
  return found == things_.end() ? nullptr : &*found;
}

const Look::Thing* Look::FindByColor(uint32_t color) const {
  Vector3 channels{float(color & 255), float(color >> 8 & 255), float(color >> 16 & 255)};
  int model = HitColors::Find(HitColors::OfModels, channels);
  int billboard = HitColors::Find(HitColors::OfBillboards, channels);
  return FindThing(model >= 0 ? model : billboard >= 0 ? firstBillboard + billboard : -1);
}

const Look::Thing* Look::FindThing(int id) const {
  auto found = std::find_if(things_.begin(), things_.end(), [=](auto& thing) { return thing.Id == id; });
  return found == things_.end() ? nullptr : &*found;
}

/// Where the way from the eye to a place leaves the box, as a part of it; 0 when it passes beside.
static float GetEndInBox(Vector3 eye, Vector3 place, Vector3 middle, Vector3 size) {
  float begin = 0, end = 1;
  auto way = place - eye, least = middle - size * 0.5f - eye, most = middle + size * 0.5f - eye;
  for (auto [along, from, to] :
       {std::tuple(way.X, least.X, most.X), {way.Y, least.Y, most.Y}, {way.Z, least.Z, most.Z}}) {
    if (along == 0 && (from > 0 || to < 0)) return 0;
    if (along == 0) continue;
    begin = std::max(begin, std::min(from / along, to / along));
    end = std::min(end, std::max(from / along, to / along));
  }
  return begin > 0 && begin <= end ? end : 0;
}

static bool IsFlat(Vector3 size, float breadth) { return std::min({size.X, size.Y, size.Z}) < breadth / 10; }

/// Behind somebody, or behind a cloth that hangs before it: nobody aims through these.
bool Look::IsHidden(const Thing& thing, Vector3 place) const {
  constexpr float high = 16.5f, wide = 5;
  auto way = place - world_.Look.Eye;
  float distance = std::hypot(way.X, way.Y, way.Z), before = 1 - (thing.Length / 2 + 1) / distance;
  auto hides = [&](Vector3 middle, Vector3 size) {
    float end = GetEndInBox(world_.Look.Eye, place, middle, size);
    return end > 0 && end < before;
  };
  for (auto& person : world_.People)
    if (hides(person.Place + Vector3{0, high / 2, 0}, {wide, high, wide})) return true;
  return std::any_of(things_.begin(), things_.end(),
                     [&](auto& other) { return IsFlat(other.Size, other.Breadth) && hides(other.Place, other.Size); });
}

/// Its middle; of a cloth, whatever looks out from behind another.
std::optional<Vector3> Look::FindVisible(const Thing& thing) const {
  Vector3 side{thing.Size.X > thing.Size.Z ? thing.Size.X : 0, 0, thing.Size.X > thing.Size.Z ? 0 : thing.Size.Z};
  for (float part : {0.f, -0.2f, 0.2f, -0.4f, 0.4f}) {
    auto place = thing.Place + side * part;
    if (part != 0 && !IsFlat(thing.Size, thing.Breadth)) break;
    if (!IsHidden(thing, place)) return place;
  }
  return {};
}

/// Things far away have no mark.
std::optional<Place> Look::GetMark(const Thing& thing) const {
  constexpr float farthest = 130;
  auto way = thing.Place - world_.Look.Eye;
  auto place = std::hypot(way.X, way.Z) > farthest ? std::nullopt : GetOnScreen(thing);
  if (!place) return {};
  return Canvas::FromCore(*place);
}

/// A glowing mark answers for its thing, whatever else lies there. Without marks, what is small to the eye is larger to
/// a finger, but not through something else. Each ends halfway to its neighbour.
void Look::SpreadTouch() {
  constexpr float finger = 36, least = 20, beforeAll = 5, small = 6;
  world_.Spots.clear();
  if (!world_.IsShown()) return;
  std::vector<std::pair<const Thing*, Place>> marks;
  for (auto& thing : things_)
    if (auto mark = GetMark(thing)) marks.emplace_back(&thing, *mark);
  for (auto& [thing, mark] : marks) {
    if (!AreMarksShown() && thing->Breadth > small) continue;
    float half = finger;
    for (auto& [other, place] : marks)
      if (other != thing) half = std::min(half, std::max(std::abs(mark.X - place.X), std::abs(mark.Y - place.Y)) / 2);
    auto way = thing->Place - world_.Look.Eye;
    float distance = std::hypot(way.X, way.Y, way.Z);
    float depth = AreMarksShown() ? beforeAll + distance / 100 : distance - thing->Length / 2;
    auto place = world_.MoveOnScreen(thing->Place, Canvas::ToCore(mark));
    world_.Spots.push_back({place, GetColor(*thing), std::max(half, least), depth});
  }
}

Vector3 Look::GetColor(const Thing& thing) {
  bool isPerson = thing.Id >= firstBillboard;
  return isPerson ? HitColors::OfBillboards[size_t(thing.Id - firstBillboard)] : HitColors::OfModels[size_t(thing.Id)];
}

bool Look::WasTouched(const Thing& thing) const {
  auto* piece = FindExactly(thing.What);
  return piece && session_.Progress.GetValue(Key::Touched + piece->Arguments[0]);
}

/// The mark nearest to the middle: of what wasn't touched yet, if there is any. Nobody has to look up or down for it.
/// Whoever reads on, without turning, comes to all of it that is in sight. In a flat picture, the mark has to be on the
/// thing.
const Look::Thing* Look::FindNearest() const {
  constexpr float reach = 300;
  for (auto& [area, number] : world_.Patches)
    if (aim_.X >= area.X && aim_.X < area.X + area.Width && aim_.Y >= area.Y && aim_.Y < area.Y + area.Height)
      return FindThing(firstBillboard + number);
  bool readsOn = IsSame(world_.Look, begun_);
  std::pair nearest{true, reach};  // whether it was touched, and how far it is
  const Thing* found = nullptr;
  for (auto& thing : things_)
    if (auto mark = world_.IsShown() ? GetMark(thing) : std::nullopt; mark && !IsCovered(*mark)) {
      float aside = mark->X - aim_.X, above = mark->Y - aim_.Y;
      std::pair each{WasTouched(thing), std::hypot(aside, above / 2)};
      bool isInSight = std::abs(aside) < 960 && std::abs(above) < 540;
      bool isInReach = each.second < reach || (readsOn && isInSight && !IsWayOut(thing.What));
      if (isInReach && each < nearest) nearest = each, found = &thing;
    }
  return found;
}

/// With keys or a pad the player aims: by turning, or in a flat picture by moving the mark.
const Look::Thing* Look::FindAimedAt() {
  if (auto* nearest = FindNearest()) return nearest;
  if (world_.IsShown() && !IsMiddleKnown()) FindMiddle();
  return GetMiddle();
}

bool Look::IsSame(const World::View& view, const World::View& other) {
  auto& eye = view.Eye;
  return eye.X == other.Eye.X && eye.Z == other.Eye.Z && view.Yaw == other.Yaw && view.Pitch == other.Pitch;
}

void Look::FindMiddle() {
  constexpr int middleX = 60, middleY = 34;  // of the picture in which things are looked up
  GameKa2::GetOffscreenColor question{.X = middleX, .Y = middleY};
  middle_ = FindByColor(uint32_t(session_.FrontEnd.Ask<GameKa2::GetOffscreenColorResult>(question).Color));
  seenFrom_ = world_.Look;
}

/// Names of whatever is in view; the front end shows those near the finger.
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
    auto visible = FindVisible(thing);
    auto place = visible ? world_.Project(*visible) : std::nullopt;
    if (place) place = Canvas::ToCore(KeepClear(Canvas::FromCore(*place)));
    return place;
  }
  for (auto& [area, number] : world_.Patches)
    if (number == thing.Id - firstBillboard) return Canvas::ToCore({area.X + area.Width / 2, area.Y + area.Height / 2});
  return {};
}

/// The shortest way out of an area, unless it leads up from the upper edge.
static Place MoveOut(Place mark, const Area& area, bool isAtTop) {
  constexpr float half = 24;
  float left = mark.X - area.X + half, right = area.X + area.Width + half - mark.X;
  float up = mark.Y - area.Y + half, down = area.Y + area.Height + half - mark.Y;
  float least = std::min({left, right, down, isAtTop ? down : up});
  if (std::min({left, right, up, down}) <= 0) return mark;
  if (least == left) return {mark.X - left, mark.Y};
  if (least == right) return {mark.X + right, mark.Y};
  return {mark.X, least == down ? mark.Y + down : mark.Y - up};
}

/// The front end's stick and buttons lie over the room, and catch what is meant for a thing behind them: its mark
/// stands beside them.
Place Look::KeepClear(Place mark) const {
  if (!session_.HasScreens || !AreMarksShown()) return mark;
  auto& screen = session_.IsKa1 ? FrontLayout::Ka1Room : FrontLayout::Ka2Room;
  auto low = line_.Command == "walk" ? screen.Stick : screen.Eye, ways = screen.Ways;
  low.Y += session_.Stage.GetDrop();
  ways.Y += session_.Stage.GetTop();
  return MoveOut(MoveOut(mark, low, false), ways, true);
}

bool Look::IsRoomTouched() const {
  auto requests = frames_.GetRequests();
  return std::any_of(requests.begin(), requests.end(), [](auto& request) {
    auto camera = request.template As<Game::CameraRequest>();
    bool rests = camera && camera->NeedUpdate && camera->X == 0 && camera->Y == 0;
    return (camera && !rests) || request.template As<Game::SelectedModelRequest>();
  });
}

/// The last thing that the player took into the hand decides whether there is something to aim with. The eye shows for
/// a while what can be touched.
void Look::FollowHands() {
  auto way = frames_.GetWay();
  bool isSteered = way.X != 0 || way.Y != 0 || frames_.IsHeld(CtrlMenuEnter);
  if (session_.HasScreens && (IsRoomTouched() || isSteered)) session_.Hand.IsSteering = isSteered;

  if (frames_.IsPressed(CtrlObservingEye)) eyeOpen_ = EyeFrames;
  if (eyeOpen_ > 0) --eyeOpen_;
  bool isLooking = eyeOpen_ > EyeFrames - EyeLooks;
  state_.Tansaku.TansakuState.Sync = isLooking ? 5 : 1;
  state_.Ka2Tansaku.TansakuState.Sync = isLooking ? 6 : 1;
}

void Look::MoveAim() {
  float speed = 14 * frames_.Camera.Speed;
  auto way = frames_.GetWay();
  aim_.X += speed * way.X;
  aim_.Y += speed * way.Y;
  aim_ = {std::clamp(aim_.X, 0.f, 1920.f), std::clamp(aim_.Y, 0.f, 1080.f)};
}

/// As far as there is something to touch; all round, if some of it lies behind.
void Look::Limit() {
  constexpr float widest = 35, highest = 18, behind = 90, toDegrees = 57.29578f;
  float wide = widest, high = highest;
  for (auto& thing : things_) {
    auto way = thing.Place - home_.Eye;
    float yaw = std::atan2(way.X, way.Z) * toDegrees, pitch = std::atan2(way.Y, std::hypot(way.X, way.Z)) * toDegrees;
    wide = std::max(wide, std::abs(std::remainder(yaw - home_.Yaw, 360.f)));
    high = std::max(high, std::abs(pitch - home_.Pitch));
  }
  auto& look = world_.Look;
  bool isFree = line_.Command == "walk" || wide > behind;
  if (!isFree) look.Yaw = std::clamp(look.Yaw, home_.Yaw - wide, home_.Yaw + wide);
  look.Pitch = std::clamp(look.Pitch, home_.Pitch - high, home_.Pitch + high);
}

void Look::Turn() {
  const float dragged = 150 * frames_.Camera.Speed, turned = 1.2f * frames_.Camera.Speed;  // degrees
  auto& look = world_.Look;
  for (auto& message : frames_.GetRequests()) {
    auto camera = message.As<Game::CameraRequest>();
    if (!camera) continue;
    look.Yaw += camera->X * dragged;
    look.Pitch += camera->Y * dragged;
  }
  if (auto answer = frames_.Find<Game::UpdateFrameRequest>()) {
    look.Yaw -= answer->RstickX * turned;
    look.Pitch += answer->RstickY * turned;
  }
  auto way = frames_.GetWay();
  look.Yaw -= turned * way.X;
  if (line_.Command != "walk") look.Pitch -= turned * way.Y;
  Limit();
}

/// Arrows, cross and the pad's stick turn the walker; the stick on the screen doesn't, since the other hand does.
void Look::Walk() {
  constexpr float speed = 0.16f, running = 2.25f;  // steps of the core in a frame; the stick's full length
  float ahead = -running * frames_.GetWay().Y, aside = 0;
  if (auto pad = frames_.Find<Game::InputPadData>()) {
    ahead -= pad->LeftPadAxisY;
    aside += pad->LeftPadAxisX;
  }
  auto& look = world_.Look;
  float yaw = look.Yaw * 3.14159265f / 180;
  Vector3 step{std::sin(yaw) * ahead - std::cos(yaw) * aside, 0, std::cos(yaw) * ahead + std::sin(yaw) * aside};
  auto from = std::exchange(look.Eye, PassPeople(Bound(look.Eye + step * speed)));
  Sway(std::hypot(look.Eye.X - from.X, look.Eye.Z - from.Z));
}

/// The head rises and sinks with each step, and comes to rest with the feet.
void Look::Sway(float way) {
  constexpr float stride = 7, height = 0.35f, rest = 0.9f;
  way_ += way;
  float lift = way > 0 && frames_.Camera.Sways ? height * std::sin(way_ * 6.2831853f / stride) : 0;
  auto& eye = world_.Look.Eye;
  eye.Y = home_.Eye.Y + lift + (eye.Y - home_.Eye.Y - lift) * rest;
}

void Look::Remember() {
  constexpr int quarterSecond = 15;
  auto& look = world_.Look;
  Set(Key::Looks, 1);
  Set(Key::Rests, still_ > quarterSecond);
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
  world_.Patches.clear();
  world_.Spots.clear();
}

/// A mark on what can be touched, a pale one on what was, for those who walk, or aim, or have the eye open.
void Look::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr float half = 24;
  if (session_.Stage.IsCovered()) return;
  if (AreMarksShown())
    for (auto& thing : things_)
      if (auto mark = GetMark(thing))
        canvas.Draw(pictures.Get("games/mark"), {mark->X - half, mark->Y - half, 0, 0}, WasTouched(thing) ? 0.4f : 1,
                    Stage::LayerOrder);
  if (session_.Hand.IsSteering && IsRoomOpen() && !session_.Stage.Window.IsShown()) DrawAim(canvas, pictures);
  if (IsRoomOpen()) DrawPlace(canvas, pictures);
  DrawHands(canvas, pictures);
}

/// Whoever walks reads where: these are the game's own words.
void Look::DrawPlace(Canvas& canvas, Pictures& pictures) const {
  constexpr float left = 96, top = 36, half = 168;
  constexpr int order = Stage::LayerOrder + 1;
  auto name = ToUtf16(session_.In(line_.Text));
  if (line_.Command != "walk" || name.empty() || session_.Stage.Window.IsShown()) return;
  float y = session_.Stage.GetTop() + top + (session_.Hand.IsSteering ? signs : 0);
  canvas.Draw(pictures.Get("games/name"), {left, y, 0, 0}, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 1);
  canvas.WriteCentred(name, left + half, y + 50, 38, Weight::Bold, GetInk(session_.IsKa1), 1, Canvas::Games);
}

/// Of somebody who stands there.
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

/// Around whatever the button touches, with its name.
void Look::DrawAim(Canvas& canvas, Pictures& pictures) const {
  constexpr float half = 48, plate = 168, height = 76;
  constexpr int order = Stage::LayerOrder + 1;
  auto* nearest = FindNearest();
  auto at = nearest && world_.IsShown() ? *GetMark(*nearest) : aim_;
  if (world_.IsShown()) at.Y = std::max(at.Y, session_.Stage.GetTop() + signs + half);
  if (!nearest) nearest = GetMiddle();
  canvas.Draw(pictures.Get("games/aim"), {at.X - half, at.Y - half, 0, 0}, 1, order);
  auto* piece = nearest ? FindExactly(nearest->What) : nullptr;
  auto name = piece ? ToUtf16(session_.In(piece->Text)) : u"";
  if (name.empty()) return;
  bool isPerson = session_.Script.FindNamed("person", nearest->What.substr(0, nearest->What.find('@')));
  float lowest = isPerson ? 900 : 700;  // a name below that stands above its thing, where people have their faces
  float x = std::clamp(at.X, plate, 1920 - plate), below = at.Y + half + 12, above = at.Y - half - 88;
  bool isBelow = at.Y < lowest;
  if (!isPerson && IsOverFace({x - plate, isBelow ? below : above, 2 * plate, height})) isBelow = !isBelow;
  float y = isBelow ? below : above;
  if (session_.HasScreens && line_.Command != "walk") {
    auto eye = (session_.IsKa1 ? FrontLayout::Ka1Room : FrontLayout::Ka2Room).Eye;
    if (y + height > eye.Y + session_.Stage.GetDrop() && x + plate > eye.X) x = eye.X - plate;
  }
  canvas.Draw(pictures.Get("games/name"), {x - plate, y, 0, 0}, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 1);
  canvas.WriteCentred(name, x, y + 50, 36, Weight::Bold, GetInk(session_.IsKa1), 1, Canvas::Games);
}

}  // namespace Kas::Standin
