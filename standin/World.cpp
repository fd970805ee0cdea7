#include "standin/World.h"

#include <fmt/format.h>

#include <algorithm>

#include "protocol/game/Camera.h"
#include "protocol/game/Files.h"
#include "protocol/game/Models.h"
#include "render/HitColors.h"
#include "standin/Canvas.h"

namespace Kas::Standin {

/// The room's file and its models have numbers of their own. Each model stands there twice: to be seen, and to be
/// touched.
constexpr int packNumber = 7000, touchedNumber = 1000;
constexpr int64_t packAddress = 0x70000000;

static Game::KasColor ToColor(Vector3 color) { return {int32_t(color.X), int32_t(color.Y), int32_t(color.Z), 255}; }

void World::Set(const Line& line, const Script& script) {
  auto& word = line.Command;
  if (word == "world") return Enter(line, script);
  if (word == "look") return Look(line);
  if (word == "touch") return Touch(line);
  if (word == "play") return Play(line);
  if (word == "light") {
    auto [red, green, blue] = Rgb::Parse(line.Get(0));
    light_ = {red, green, blue, 255};
  } else if (line.Arguments.size() == 1) {
    people_.erase(line.Arguments[0]);
  } else {
    people_[line.Arguments[0]].Place = {line.GetNumber(1, 0), line.GetNumber(2, 0), line.GetNumber(3, 0)};
  }
}

// ---- the room

void World::Enter(const Line& line, const Script& script) {
  Leave();
  auto& name = line.Arguments[0];
  if (name == "off") return;
  auto room = script.Rooms.find(name);
  if (room == script.Rooms.end()) line.Refuse(fmt::format("there is no room '{}'", name));
  for (auto& item : room->second) {
    auto get = [&](size_t i) { return item.GetNumber(i, 0); };
    if (item.Command == "model") models_.push_back({item.Arguments[0]});
    else views_[item.Arguments[0]] = {{get(1), get(2), get(3)}, {get(4), get(5), get(6)}, get(7)};
    if (item.Command == "camera" && views_.size() == 1) to_ = views_.begin()->second;
  }
  from_ = to_;
  moved_ = 0;
  step_ = 1;
  frontEnd_.Ask<Game::FileLoadAsyncResult>(Game::FileLoadAsync{.FuncName = "World",
                                                               .Filename = "archive:" + folder_ + name + ".pak",
                                                               .FNo = packNumber,
                                                               .Address = packAddress});
}

void World::Leave() {
  for (int i = 0; i < int(loaded_); ++i) {
    for (int number : {i, i + touchedNumber}) frontEnd_.Ask<Game::GmoUnloadResult>(Game::GmoUnload{.No = number});
    frontEnd_.Write(Game::UnloadModel{.FileNo = i});
  }
  if (!models_.empty()) frontEnd_.Ask<Game::FileLoadEndResult>(Game::FileLoadEnd{.FNo = packNumber});
  models_.clear();
  people_.clear();
  views_.clear();
  loaded_ = 0;
  light_ = {255, 255, 255, 255};
}

/// A model in each frame, so that none of them takes long.
void World::Load() {
  if (loaded_ == 0 && !frontEnd_.Ask<Game::FileLoadCheckResult>(Game::FileLoadCheck{.FNo = packNumber}).Loaded) return;
  int number = int(loaded_++);
  int64_t address = packAddress + 1 + number;
  frontEnd_.Ask<Game::MemPacAddrGetResult>(
      Game::MemPacAddrGet{.ParentAddress = packAddress, .Address = address, .PackIndex = number});
  frontEnd_.Ask<Game::LoadModelResult>(Game::LoadModel{.Address = address, .ModelNo = number});
  for (int copy : {number, number + touchedNumber})
    frontEnd_.Ask<Game::GmoLoadResult>(Game::GmoLoad{.No = copy, .FileNo = number});
}

/// The order in the line gives the numbers, those of things and those of people.
void World::Touch(const Line& line) {
  for (auto& model : models_) model.Touch = -1;
  for (auto& [name, person] : people_) person.Touch = -1;
  int things = 0, people = 0;
  for (auto& name : line.Arguments) {
    if (people_.contains(name)) people_[name].Touch = people++;
    else Find(line, name).Touch = things++;
  }
  if (size_t(things) > HitColors::OfModels.size()) line.Refuse("so many things can't be told apart");
}

World::Model& World::Find(const Line& line, const std::string& name) {
  auto model = std::find_if(models_.begin(), models_.end(), [&](auto& each) { return each.Name == name; });
  if (model == models_.end()) line.Refuse(fmt::format("'{}' isn't in the room", name));
  return *model;
}

/// The clip that only the core starts.
void World::Play(const Line& line) {
  int number = int(&Find(line, line.Arguments[0]) - models_.data());
  for (int copy : {number, number + touchedNumber})
    frontEnd_.Write(Game::GmoAnimeStartDelay{.ModelNo = copy, .SrcNo = 1, .Delay = line.GetNumber(1, 0)});
}

// ---- the camera

void World::Look(const Line& line) {
  auto view = views_.find(line.Arguments[0]);
  if (view == views_.end()) line.Refuse(fmt::format("the room has no camera '{}'", line.Arguments[0]));
  from_ = to_;
  to_ = view->second;
  moved_ = 0;
  step_ = 1 / std::max(line.GetNumber(1, 0) * 60, 1.f);
}

void World::Move() {
  if (moved_ >= 1) return;
  moved_ = std::min(moved_ + step_, 1.f);
  float part = moved_ * moved_ * (3 - 2 * moved_);
  auto eye = from_.Eye + (to_.Eye - from_.Eye) * part, target = from_.Target + (to_.Target - from_.Target) * part;
  float angle = (from_.Degrees + (to_.Degrees - from_.Degrees) * part) * 3.1415927f / 180;
  frontEnd_.Write(
      Game::CameraInfo{.Mode = Game::CameraInfo::Mode::CameraModePos,
                       .CameraList = {angle, eye.X, eye.Y, eye.Z, 0, 0, 0, 0, target.X, target.Y, target.Z, 0, 1, 0}});
}

// ---- the picture

void World::Draw(Game::DrawFrame& frame, Pictures& pictures) {
  if (models_.empty()) return;
  if (loaded_ < models_.size()) return Load();
  Move();
  DrawModels(frame);
  DrawPeople(frame, pictures);
}

void World::DrawModels(Game::DrawFrame& frame) const {
  constexpr int touched = 3;
  for (int i = 0; i < int(models_.size()); ++i) {
    Game::DrawFrame::GmoInfo model{.GmoNo = i, .Disp = true, .Col = light_, .Scale = {0.1f, 0.1f, 0.1f}};
    frame.Gmos.push_back(model);
    model.GmoNo += touchedNumber;
    model.OffscrType = touched;
    if (int touch = models_[size_t(i)].Touch; touch >= 0) model.OffColor = ToColor(HitColors::OfModels[size_t(touch)]);
    frame.Gmos.push_back(model);
  }
}

void World::DrawPeople(Game::DrawFrame& frame, Pictures& pictures) const {
  constexpr float height = 18.2f, aboveSoles = 18;
  constexpr int readsRight = 0x20;
  for (auto& [name, person] : people_) {
    auto& picture = pictures.Get("people/" + name);
    if (!picture.IsReady) continue;
    Game::DrawFrame::BillboardInfo board;
    board.No = int(frame.Billboards.size());
    board.IsSprite = true;
    board.TexFileNo = picture.Number;
    board.W = float(picture.Width);
    board.H = float(picture.Height);
    board.Zoomx = height * board.W / board.H;
    board.Zoomy = height;
    board.Cx = board.Zoomx / 2;
    board.Cy = aboveSoles;
    board.Attr = readsRight;
    board.Pos = person.Place;
    board.Col = light_;
    frame.Billboards.push_back(board);
    if (person.Touch < 0) continue;
    board.Offscr = 1;
    board.Col = ToColor(HitColors::OfBillboards[size_t(person.Touch)]);
    frame.Billboards.push_back(board);
  }
}

}  // namespace Kas::Standin
