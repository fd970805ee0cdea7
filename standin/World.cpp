#include "standin/World.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <cmath>

#include "engine/Text.h"
#include "protocol/game/Camera.h"
#include "protocol/game/Files.h"
#include "protocol/game/Models.h"
#include "render/HitColors.h"

namespace Kas::Standin {

namespace {

/// The room's file and its models have numbers of their own. Each model is loaded twice: to be seen, and to be touched.
constexpr int packNumber = 7000, touchCopyOffset = 1000, touchedOnly = 3;
constexpr int64_t packAddress = 0x70000000;
constexpr float radiansPerDegree = 3.1415927f / 180;
constexpr Game::KasColor daylight{.R = 255, .G = 255, .B = 255, .A = 255};
constexpr std::string_view peopleFolder = "people/";

Game::KasColor ToColor(Vector3 color) {
  return {.R = int32_t(color.X), .G = int32_t(color.Y), .B = int32_t(color.Z), .A = 255};
}

Vector3 GetForward(const World::View& view) {
  float yaw = view.Yaw * radiansPerDegree, pitch = view.Pitch * radiansPerDegree;
  return {std::sin(yaw) * std::cos(pitch), std::sin(pitch), std::cos(yaw) * std::cos(pitch)};
}

World::View MakeView(const Room::Camera& camera) {
  auto offset = camera.Target - camera.Eye;
  return {camera.Eye, std::atan2(offset.X, offset.Z) / radiansPerDegree,
          std::atan2(offset.Y, std::hypot(offset.X, offset.Z)) / radiansPerDegree, camera.Degrees};
}

}  // namespace

World::World(FrontEnd& frontEnd, const Rooms& rooms, std::string folder)
    : frontEnd_(frontEnd), rooms_(rooms), folder_(std::move(folder)), light_(daylight) {}

// ---- the room

const Room* World::Find(std::string_view roomAndCamera) const {
  auto found = rooms_.find(roomAndCamera.substr(0, roomAndCamera.find('/')));
  return found == rooms_.end() ? nullptr : &found->second;
}

void World::Show(const std::string& roomAndCamera, float seconds) {
  name_ = roomAndCamera;
  auto* room = Find(name_);
  bool isNew = room != room_;
  if (isNew) {
    Unload();
    room_ = room;
  }
  if (!room_) return;
  auto parts = Split(name_, '/');
  if (parts.size() == 1) parts.emplace_back();  // it names no camera
  hiddenModels_.assign(parts.begin() + 2, parts.end());
  if (auto camera = room_->Cameras.find(parts[1]); camera != room_->Cameras.end()) to_ = MakeView(camera->second);
  from_ = isNew ? to_ : Camera;
  moveProgress_ = 0;
  moveStep_ = isNew ? 1 : 1 / std::max(seconds * 60, 1.f);
  if (!isNew) return;
  touch_.assign(room_->Models.size(), -1);
  frontEnd_.Ask<Game::FileLoadAsyncResult>(
      Game::FileLoadAsync{.FuncName = "World",
                          .Filename = fmt::format("archive:{}{}.pak", folder_, parts[0]),
                          .FNo = packNumber,
                          .Address = packAddress});
}

void World::Unload() {
  for (int i = 0; i < int(loaded_); ++i) {
    for (int number : {i, i + touchCopyOffset}) frontEnd_.Ask<Game::GmoUnloadResult>(Game::GmoUnload{.No = number});
    frontEnd_.Write(Game::UnloadModel{.FileNo = i});
  }
  if (room_) frontEnd_.Ask<Game::FileLoadEndResult>(Game::FileLoadEnd{.FNo = packNumber});
  People.clear();
  Hotspots.clear();
  touchNames_.clear();
  loaded_ = 0;
  light_ = daylight;
}

/// Loads one model a frame, so that no frame takes long.
void World::Load() {
  if (loaded_ == 0 && !frontEnd_.Ask<Game::FileLoadCheckResult>(Game::FileLoadCheck{.FNo = packNumber}).Loaded) return;
  int number = int(loaded_++);
  int64_t address = packAddress + 1 + number;
  frontEnd_.Ask<Game::MemPacAddrGetResult>(
      Game::MemPacAddrGet{.ParentAddress = packAddress, .Address = address, .PackIndex = number});
  frontEnd_.Ask<Game::LoadModelResult>(Game::LoadModel{.Address = address, .ModelNo = number});
  for (int copy : {number, number + touchCopyOffset})
    frontEnd_.Ask<Game::GmoLoadResult>(Game::GmoLoad{.No = copy, .FileNo = number});
}

// ---- the story's lines

void World::Execute(const Line& line) {
  auto& word = line.Command;
  if (word == "touch") return Touch(line);
  if (word == "play") return Play(line);
  if (word == "light") {
    auto [red, green, blue] = Rgb::Read(line, 0);
    light_ = {.R = red, .G = green, .B = blue, .A = 255};
    return;
  }
  if (word == "view") {
    Vector3 eye{line.GetNumber(0, 0), line.GetNumber(1, 0), line.GetNumber(2, 0)};
    Camera = {eye, line.GetNumber(3, 0), line.GetNumber(4, 0), to_.Degrees};
    moveProgress_ = 1;
    return;
  }
  auto picture = std::string(peopleFolder) + line.Arguments[0];
  std::erase_if(People, [&](auto& person) { return person.Picture == picture; });
  if (line.Arguments.size() > 1)
    People.push_back({picture, {line.GetNumber(1, 0), line.GetNumber(2, 0), line.GetNumber(3, 0)}});
}

bool World::HasPerson(std::string_view name) const {
  return std::any_of(People.begin(), People.end(),
                     [&](auto& person) { return person.Picture == std::string(peopleFolder).append(name); });
}

std::vector<std::string> World::GetState() const {
  std::vector<std::string> lines;
  if (!room_) return lines;
  auto& [eye, yaw, pitch, degrees] = moveProgress_ < 1 ? to_ : Camera;
  lines.push_back(fmt::format("view {} {} {} {} {}", eye.X, eye.Y, eye.Z, yaw, pitch));
  lines.push_back(fmt::format("light #{:02X}{:02X}{:02X}", light_.R, light_.G, light_.B));
  for (auto& [picture, place, touch] : People)
    lines.push_back(fmt::format("stand {} {} {} {}", picture.substr(peopleFolder.size()), place.X, place.Y, place.Z));
  if (!touchNames_.empty()) lines.push_back(fmt::format("touch {}", fmt::join(touchNames_, " ")));
  return lines;
}

void World::SetState(const std::vector<std::string>& lines) {
  People.clear();
  PictureHotspots.clear();
  ClearTouch();
  light_ = daylight;
  for (auto& text : lines) try {
      auto words = Split(text, ' ');
      Execute({.Command = std::string(words.at(0)), .Arguments = {words.begin() + 1, words.end()}});
    } catch (const std::exception&) {
      // the room has changed since then: what it no longer has is left out
    }
}

/// Things and people are numbered separately, in the order of the line.
void World::Touch(const Line& line) {
  ClearTouch();
  for (auto& person : People) person.Touch = -1;
  int things = 0, people = 0;
  for (auto& name : line.Arguments) {
    auto person =
        std::find_if(People.begin(), People.end(), [&](auto& each) { return each.Picture == "people/" + name; });
    if (person != People.end()) person->Touch = people++;
    else if (room_ && room_->Find(name)) SetTouch(name, things++);
    else line.Fail(fmt::format("'{}' isn't in the room", name));
  }
  touchNames_ = line.Arguments;
  if (size_t(things) > HitColors::ModelColors.size() || size_t(people) > HitColors::BillboardColors.size())
    line.Fail(fmt::format("at most {} things and {} people can be touched", HitColors::ModelColors.size(),
                          HitColors::BillboardColors.size()));
}

void World::ClearTouch() {
  touch_.assign(touch_.size(), -1);
  touchNames_.clear();
}

void World::SetTouch(const std::string& model, int number) {
  if (auto* found = room_->Find(model)) touch_[size_t(found - room_->Models.data())] = number;
}

/// Starts the model's clip that doesn't run by itself.
void World::Play(const Line& line) {
  auto* model = room_ ? room_->Find(line.Arguments[0]) : nullptr;
  if (!model) line.Fail(fmt::format("'{}' isn't in the room", line.Arguments[0]));
  int number = int(model - room_->Models.data());
  for (int copy : {number, number + touchCopyOffset})
    frontEnd_.Write(Game::GmoAnimeStartDelay{.ModelNo = copy, .SrcNo = 1, .Delay = line.GetNumber(1, 0)});
}

// ---- the view

void World::Move() {
  if (moveProgress_ >= 1) return;
  moveProgress_ = std::min(moveProgress_ + moveStep_, 1.f);
  float t = moveProgress_ * moveProgress_ * (3 - 2 * moveProgress_);
  Camera = {from_.Eye + (to_.Eye - from_.Eye) * t, from_.Yaw + std::remainder(to_.Yaw - from_.Yaw, 360.f) * t,
            std::lerp(from_.Pitch, to_.Pitch, t), std::lerp(from_.Degrees, to_.Degrees, t)};
}

/// Returns the camera angle to send. The front end multiplies it by the screen's height, relative to the usual one,
/// which would show too much: this makes up for it.
float World::GetAngle(float degrees) const {
  return 2 * std::atan(height_ * std::tan(degrees * radiansPerDegree / 2)) / height_;
}

void World::SendView() {
  auto target = Camera.Eye + GetForward(Camera) * 10;
  std::vector<float> view{GetAngle(Camera.Degrees),
                          Camera.Eye.X,
                          Camera.Eye.Y,
                          Camera.Eye.Z,
                          0,
                          0,
                          0,
                          0,
                          target.X,
                          target.Y,
                          target.Z,
                          0,
                          1,
                          0};
  if (view == sentView_) return;
  frontEnd_.Write(Game::CameraInfo{.Mode = Game::CameraInfo::Mode::CameraModePos, .CameraList = view});
  sentView_ = std::move(view);
}

/// The front end mirrors x: the right is where x gets smaller.
World::Axes World::GetAxes() const {
  auto ahead = GetForward(Camera);
  float yaw = Camera.Yaw * radiansPerDegree;
  return {ahead,
          {-std::cos(yaw), 0, std::sin(yaw)},
          {-std::sin(yaw) * ahead.Y, std::cos(Camera.Pitch * radiansPerDegree), -std::cos(yaw) * ahead.Y}};
}

static float Dot(Vector3 offset, Vector3 axis) { return offset.X * axis.X + offset.Y * axis.Y + offset.Z * axis.Z; }

float World::GetUnitLength(float ahead) const {
  return 272 / (std::tan(Camera.Degrees * radiansPerDegree / 2) * ahead);
}

std::optional<Game::KasVector2> World::Project(Vector3 place) const {
  auto axes = GetAxes();
  auto offset = place - Camera.Eye;
  float ahead = Dot(offset, axes.Ahead);
  if (ahead < 1) return {};
  float unitLength = GetUnitLength(ahead);
  return Game::KasVector2{.X = 480 + Dot(offset, axes.Right) * unitLength,
                          .Y = 272 - Dot(offset, axes.Up) * unitLength};
}

Vector3 World::MoveOnScreen(Vector3 place, Game::KasVector2 to) const {
  auto from = Project(place);
  if (!from) return place;
  auto axes = GetAxes();
  float unitLength = GetUnitLength(Dot(place - Camera.Eye, axes.Ahead));
  return place + axes.Right * ((to.X - from->X) / unitLength) - axes.Up * ((to.Y - from->Y) / unitLength);
}

// ---- the picture

void World::Draw(Game::DrawFrame& frame, Pictures& pictures) {
  if (!room_) return DrawPictureHotspots(frame);
  if (!IsShown()) return Load();
  Move();
  SendView();
  DrawModels(frame);
  DrawPeople(frame, pictures);
  DrawHotspots(frame);
}

void World::DrawModels(Game::DrawFrame& frame) const {
  for (int i = 0; i < int(touch_.size()); ++i) {
    auto isHidden = [&](auto& word) { return Matches(word, room_->Models[size_t(i)].Name); };
    if (std::any_of(hiddenModels_.begin(), hiddenModels_.end(), isHidden)) continue;
    Game::DrawFrame::GmoInfo model{.GmoNo = i, .Disp = true, .Col = light_, .Scale = {.X = 0.1f, .Y = 0.1f, .Z = 0.1f}};
    frame.Gmos.push_back(model);
    model.GmoNo += touchCopyOffset;
    model.OffscrType = touchedOnly;
    int touch = touch_[size_t(i)];
    model.OffColor = {.A = 255};  // hides what is behind it
    if (touch >= 0) model.OffColor = ToColor(HitColors::ModelColors[size_t(touch)]);
    frame.Gmos.push_back(model);
  }
}

void World::DrawPeople(Game::DrawFrame& frame, Pictures& pictures) const {
  constexpr float height = 18.2f, aboveSoles = 18;
  constexpr int readsRight = 0x20;
  for (auto& person : People) {
    auto& picture = pictures.Get(person.Picture);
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
    board.Pos = {.X = person.Place.X, .Y = person.Place.Y, .Z = person.Place.Z};
    board.Col = light_;
    frame.Billboards.push_back(board);
    if (person.Touch < 0) continue;
    board.Offscr = 1;
    board.Col = ToColor(HitColors::BillboardColors[size_t(person.Touch)]);
    frame.Billboards.push_back(board);
  }
}

/// The hidden picture, in which touches are looked up, is coarse: on average, the point found there lies half a point
/// to the right of the touch and half a point above it.
void World::DrawHotspots(Game::DrawFrame& frame) const {
  constexpr int white = packNumber;  // a file's number, which no texture has
  constexpr float halfPoint = 16;    // on a screen of 1920 x 1080
  for (auto& spot : Hotspots) {
    auto offset = spot.Place - Camera.Eye;
    float scale = spot.Depth / std::hypot(offset.X, offset.Y, offset.Z);
    float ahead = Dot(offset, GetForward(Camera));
    float unit = std::tan(Camera.Degrees * radiansPerDegree / 2) * ahead * scale / 540, half = spot.HalfWidth * unit;
    Game::DrawFrame::BillboardInfo board;
    board.No = int(frame.Billboards.size());
    board.IsSprite = true;
    board.TexFileNo = white;
    board.Offscr = 1;
    board.Col = ToColor(spot.Color);
    board.Zoomx = board.Zoomy = 2 * half;
    board.Cx = board.Cy = half + halfPoint * unit;
    auto place = Camera.Eye + offset * scale;
    board.Pos = {.X = place.X, .Y = place.Y, .Z = place.Z};
    frame.Billboards.push_back(board);
  }
}

/// Draws the areas on a plane in front of the camera, as far away as the screen is high.
void World::DrawPictureHotspots(Game::DrawFrame& frame) const {
  if (PictureHotspots.empty()) return;
  constexpr float distance = 1080, degrees = 53.1301f;  // half of it has a tangent of a half
  frontEnd_.Write(Game::CameraInfo{.Mode = Game::CameraInfo::Mode::CameraModePos,
                                   .CameraList = {GetAngle(degrees), 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0, 1, 0}});
  for (auto& [area, touch] : PictureHotspots) {
    Game::DrawFrame::BillboardInfo board;
    board.No = 200 + touch;
    board.TexFileNo = -1;
    board.Offscr = 1;
    board.Col = ToColor(HitColors::BillboardColors[size_t(touch)]);
    board.Zoomx = area.Width;
    board.Zoomy = area.Height;
    board.Cx = area.Width / 2;
    board.Cy = area.Height / 2;
    board.RotFlag = true;
    board.Pos = {.X = 960 - area.X - area.Width / 2, .Y = 540 - area.Y - area.Height / 2, .Z = distance};
    frame.Billboards.push_back(board);
  }
}

}  // namespace Kas::Standin
