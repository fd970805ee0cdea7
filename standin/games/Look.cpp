#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/Text.h"
#include "protocol/game/Adventure.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game_ka2/Queries.h"
#include "render/HitColors.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Things to touch in a room, from where one stands ("look") or on the way through it ("walk"). WHAT is a model of the
/// room, an area "x,y,w,h" of a flat picture, or a person beside a model: "ren@ferry". "until SCENE…" ends it once
/// these scenes were played; with a piece for "leave", only then does the way out lead on.
class Look : public MiniGame {
 public:
  Look(Menus& menus, const Line& line) : MiniGame(menus, line), world_(session_.Stage.GetWorld()) {}

 private:
  struct Thing {
    std::string What;
    int Id;   // as a touch finds it
    int Tag;  // its name's plate, while all are shown
    Vector3 Place;
  };
  static constexpr int firstBillboard = 20, firstTag = 100;

  float GetSeconds() const override { return 0; }

  void Enter() override {
    SetUp();
    SetModes(true, false);
    auto* room = world_.GetRoom();
    if (!room) return;
    home_ = world_.Look;
    if (!Get("looks")) return;
    world_.Look.Eye = {float(Get("x")) / 100, home_.Eye.Y, float(Get("z")) / 100};
    world_.Look.Yaw = float(Get("yaw")) / 100;
    world_.Look.Pitch = float(Get("pitch")) / 100;
  }

  void SetUp() {
    things_.clear();
    world_.People.clear();
    world_.Patches.clear();
    if (world_.GetRoom()) world_.ClearTouch();
    int models = 0, billboards = 0;
    for (auto& piece : line_.Options) {
      int tag = session_.Script.GetTag(piece);
      for (auto subject : GetSubjects(piece)) {
        std::string what(subject);
        bool isKnown = std::any_of(things_.begin(), things_.end(), [&](auto& thing) { return thing.What == what; });
        if (isKnown || what == "leave") continue;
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
          things_.push_back({what, models++, tag, all[0]->Middle});
        }
      }
    }
    if (models > int(HitColors::OfModels.size())) line_.Refuse("so many things can't be told apart");
  }

  void AddPatch(const Line& piece, const std::string& what, int number) {
    auto numbers = Split(what, ',');
    if (numbers.size() != 4) piece.Refuse("an area has four numbers");
    auto get = [&](size_t i) { return float(std::atof(std::string(numbers[i]).c_str())); };
    world_.Patches.push_back({{get(0), get(1), get(2), get(3)}, number});
  }

  /// "lamp-*" stands for all that begin so.
  std::vector<const Room::Model*> GetModels(const Line& piece, const std::string& what) const {
    std::vector<const Room::Model*> models;
    if (auto* room = world_.GetRoom())
      for (auto& model : room->Models)
        if (Matches(what, model.Name)) models.push_back(&model);
    if (models.empty()) piece.Refuse(fmt::format("there is no '{}' in '{}'", what, world_.GetName()));
    return models;
  }

  // ---- where one can stand: between the places of the room's cameras

  Vector3 Bound(Vector3 place) const {
    Vector3 least = home_.Eye, most = home_.Eye;
    for (auto& [name, camera] : world_.GetRoom()->Cameras) {
      least = {std::min(least.X, camera.Eye.X), 0, std::min(least.Z, camera.Eye.Z)};
      most = {std::max(most.X, camera.Eye.X), 0, std::max(most.Z, camera.Eye.Z)};
    }
    return {std::clamp(place.X, least.X, most.X), place.Y, std::clamp(place.Z, least.Z, most.Z)};
  }

  /// People stand at the edge of the way, one behind the other.
  Vector3 GetPlaceBeside(const std::string& name) {
    constexpr float eyeHeight = 15.5f, apart = 11;
    auto* room = world_.GetRoom();
    auto* model = room ? room->Find(name) : nullptr;
    if (!model) line_.Refuse(fmt::format("there is no '{}' in {}", name, world_.GetName()));
    home_ = world_.Look;
    auto place = Bound(model->Middle);
    place.Y = home_.Eye.Y - eyeHeight;
    place.Z += apart * float(world_.People.size());
    return place;
  }

  // ---- the player's hands

  Answer Ask() override {
    if (IsDone() && (line_.Command == "walk" || FindExactly("leave") == nullptr))
      return {.What = "leave", .IsRight = true};
    for (;;) {
      Frame();
      if (world_.IsShown()) Turn();
      else MoveAim();
      if (line_.Command == "walk") Walk();
      Remember();
      if (frames_.IsPressed(CtrlLeaveArea) && FindExactly("leave")) return TryToLeave();
      if (auto request = frames_.Find<Game::SuperObservationRequest>(); request && request->Enter) ShowTags();
      auto* thing = FindTouched();
      if (!thing) continue;
      auto* way = FindExactly("leave");
      auto ways = way ? GetSubjects(*way) : std::vector<std::string_view>();
      if (std::count(ways.begin(), ways.end(), thing->What)) return TryToLeave();
      if (auto answer = Find(thing->What); answer.Piece) return answer;
    }
  }

  Answer TryToLeave() const {
    if (IsDone()) return {.What = "leave", .IsRight = true};
    return Find("leave");
  }

  bool IsDone() const {
    auto& words = line_.Arguments;
    return words.size() > 1 && std::all_of(words.begin() + 1, words.end(),
                                           [&](auto& scene) { return Get(fmt::format("seen {}", scene)) != 0; });
  }

  const Thing* FindTouched() {
    int id = -1;
    if (auto request = frames_.Find<Game::SelectedModelRequest>()) id = request->Id;
    else if (!session_.HasScreens && frames_.IsPressed(CtrlMenuEnter)) id = FindAimedAt();
    auto found =
        std::find_if(things_.begin(), things_.end(), [=](auto& thing) { return thing.Id == id || thing.Tag == id; });
    return id < 0 || found == things_.end() ? nullptr : &*found;
  }

  /// Where no screen looks up touches, the player aims: by turning, or in a flat picture by moving the mark.
  int FindAimedAt() {
    constexpr float cell = 8;  // of the picture in which things are looked up
    auto at = Canvas::ToCore(aim_);
    GameKa2::GetOffscreenColor question{.X = int(at.X / cell), .Y = int(at.Y / cell)};
    auto color = uint32_t(session_.FrontEnd.Ask<GameKa2::GetOffscreenColorResult>(question).Color);
    for (auto& thing : things_) {
      bool isModel = thing.Id < firstBillboard;
      auto wanted =
          isModel ? HitColors::OfModels[size_t(thing.Id)] : HitColors::OfBillboards[size_t(thing.Id - firstBillboard)];
      if ((color & 0xFFFFFF) == (uint32_t(wanted.X) | uint32_t(wanted.Y) << 8 | uint32_t(wanted.Z) << 16))
        return thing.Id;
    }
    return -1;
  }

  /// Names of whatever is in view; the front end shows those near the finger.
  void ShowTags() {
    constexpr int plate = 1;
    Game::SuperObservationInfoList list;
    for (auto& thing : things_)
      if (auto place = GetOnScreen(thing); place && thing.Tag >= 0)
        list.ObservationList.push_back({.Id = thing.Id, .Type = plate, .No = thing.Tag, .X = place->X, .Y = place->Y});
    session_.FrontEnd.Write(list);
  }

  std::optional<Game::KasVector2> GetOnScreen(const Thing& thing) const {
    if (world_.IsShown()) return world_.Project(thing.Place);
    for (auto& [area, number] : world_.Patches)
      if (number == thing.Id - firstBillboard)
        return Canvas::ToCore({area.X + area.Width / 2, area.Y + area.Height / 2});
    return {};
  }

  void MoveAim() {
    constexpr float speed = 14;
    aim_.X += speed * float(frames_.IsHeld(CtrlMenuRight) - frames_.IsHeld(CtrlMenuLeft));
    aim_.Y += speed * float(frames_.IsHeld(CtrlMenuDown) - frames_.IsHeld(CtrlMenuUp));
    aim_ = {std::clamp(aim_.X, 0.f, 1920.f), std::clamp(aim_.Y, 0.f, 1080.f)};
  }

  void Turn() {
    constexpr float dragged = 150, turned = 1.2f, widest = 35, highest = 18;  // degrees
    auto& look = world_.Look;
    if (auto camera = frames_.Find<Game::CameraRequest>(); camera && camera->NeedUpdate) {
      look.Yaw += camera->X * dragged;
      look.Pitch += camera->Y * dragged;
    }
    if (auto answer = frames_.Find<Game::UpdateFrameRequest>()) {
      look.Yaw -= answer->RstickX * turned;
      look.Pitch += answer->RstickY * turned;
    }
    if (line_.Command != "walk") {
      look.Yaw -= turned * float(frames_.IsHeld(CtrlMenuRight) - frames_.IsHeld(CtrlMenuLeft));
      look.Pitch += turned * float(frames_.IsHeld(CtrlMenuUp) - frames_.IsHeld(CtrlMenuDown));
      look.Yaw = std::clamp(look.Yaw, home_.Yaw - widest, home_.Yaw + widest);
    }
    look.Pitch = std::clamp(look.Pitch, home_.Pitch - highest, home_.Pitch + highest);
  }

  void Walk() {
    constexpr float speed = 0.16f;  // steps of the core in a frame; the stick's full length is 1.5, and running 2.25
    float ahead = 1.5f * float(frames_.IsHeld(CtrlMenuUp) - frames_.IsHeld(CtrlMenuDown));
    float aside = 1.5f * float(frames_.IsHeld(CtrlMenuRight) - frames_.IsHeld(CtrlMenuLeft));
    if (auto pad = frames_.Find<Game::InputPadData>()) {
      ahead -= pad->LeftPadAxisY;
      aside += pad->LeftPadAxisX;
    }
    auto& look = world_.Look;
    float yaw = look.Yaw * 3.14159265f / 180;
    Vector3 step{std::sin(yaw) * ahead - std::cos(yaw) * aside, 0, std::cos(yaw) * ahead + std::sin(yaw) * aside};
    look.Eye = Bound(look.Eye + step * speed);
  }

  void Remember() {
    auto& look = world_.Look;
    Set("looks", 1);
    Set("x", int(look.Eye.X * 100));
    Set("z", int(look.Eye.Z * 100));
    Set("yaw", int(look.Yaw * 100));
    Set("pitch", int(look.Pitch * 100));
  }

  // ---- its screens

  void SetModes(bool isRunning, bool isSpeaking) {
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

  void Show(Outcome) override { session_.Sounds.Play(Sounds::Choice); }
  void Rest() override { SetModes(true, true); }
  void Leave() override {
    SetModes(false, false);
    world_.People.clear();
    world_.Patches.clear();
  }

  /// A stitch on what can be touched, for those who walk, or aim.
  void Draw(Canvas& canvas, Pictures& pictures) override {
    if (line_.Command != "walk" && session_.HasScreens) return;
    constexpr float farthest = 130, half = 24;
    for (auto& thing : things_) {
      auto way = thing.Place - world_.Look.Eye;
      if (std::hypot(way.X, way.Z) > farthest) continue;
      if (auto place = GetOnScreen(thing)) {
        auto at = Canvas::FromCore({place->X, place->Y});
        canvas.Draw(pictures.Get("games/mark"), {at.X - half, at.Y - half, 0, 0}, 1, Stage::LayerOrder);
      }
    }
    if (!session_.HasScreens)
      canvas.Draw(pictures.Get("games/aim"), {aim_.X - 2 * half, aim_.Y - 2 * half, 0, 0}, 1, Stage::LayerOrder + 1);
  }

  World& world_;
  World::View home_;  // the camera's, to which the view is bound
  std::vector<Thing> things_;
  Place aim_{960, 540};
};

static const RegisterGame<Look> look("look"), walk("walk");

}  // namespace Kas::Standin
