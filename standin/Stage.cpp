#include "standin/Stage.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace Kas::Standin {

static constexpr Area wholePicture{-210, -180, 2340, 1440};

Stage::Stage(FrontEnd& frontEnd, const Rooms& rooms, Canvas canvas, const std::string& folder,
             const std::string& languageFolder)
    : Pictures(frontEnd, folder + "cg/"),
      World(frontEnd, rooms, folder + "rooms/"),
      Rows(Window),
      Notice(languageFolder),
      Hints(Window, languageFolder),
      frontEnd_(frontEnd),
      canvas_(canvas) {}

void Stage::SetScreen(int width, int height) {
  constexpr float seenWidth = 1908, seenHeight = 1080;  // on every screen; a taller one shows more
  bottomShift_ = std::max(float(height) / float(std::max(width, 1)) * seenWidth - seenHeight, 0.f) / 2;
  sideMargin_ = std::max(float(width) / float(std::max(height, 1)) * seenHeight - seenWidth, 0.f) / 2;
  World.SetHeight(1 + 2 * bottomShift_ / seenHeight);
}

void Stage::Configure(const Line& line) {
  if (line.Command == "living") living_.push_back({line.Arguments[0], Piece::Read(line, 1)});
  else if (line.Command == "lower") lowerViews_.push_back({line.Arguments[0], line.Arguments[1], line.GetNumber(2, 0)});
  else Window.Configure(line) || Rows.Configure(line) || Notice.Configure(line) || Hints.Configure(line);
}

// ---- what the story asks for

void Stage::Change(Shown& shown, const std::string& picture, float seconds) {
  if (shown.Picture == picture) return;
  auto former = std::exchange(shown.Picture, picture);
  if (shown.FadedIn > 0) {  // otherwise nobody has seen it
    shown.Former = former;
    shown.FadedOut = 0;
  }
  shown.FadedIn = 0;
  shown.Step = 1 / std::max(seconds * 60, 1.f);
}

void Stage::SetRoom(const std::string& room, float seconds) {
  bool isWorld = World.Has(room);
  if (isWorld) World.Show(room, seconds);
  Change(room_, isWorld ? "" : room, seconds);
  roomName_ = room;
  keptLayer_ = nullptr;
}
static std::string_view GetName(std::string_view person) { return person.substr(0, person.find('-')); }

void Stage::SetPerson(const std::string& picture, float seconds) {
  if (picture.empty()) formerPerson_.clear();
  else if (GetName(picture) != GetName(person_.Picture)) formerPerson_ = person_.Picture;
  Change(person_, picture, seconds);
}
void Stage::SetLogo(const std::string& picture) { Change(logo_, picture, 0.4f); }
bool Stage::IsRoomReady() { return room_.Picture.empty() ? World.IsReady() : Pictures.Get(room_.Picture).IsReady; }

Stage::Layer Stage::SetLayer(Layer layer) {
  if (layer) keptLayer_ = nullptr;
  return std::exchange(layer_, std::move(layer));
}

void Stage::ShowCard(std::string picture) {
  card_ = std::move(picture);
  cardOpenness_.Go(1, 0.36f);
}
void Stage::CloseCard() { cardOpenness_.Go(0, 0.24f); }

void Stage::Motion::Go(float to, float seconds) {
  To = to;
  Step = std::abs(to - Now) / std::max(seconds * 60, 1.f);
}
void Stage::Motion::Move() { Now = Now < To ? std::min(Now + Step, To) : std::max(Now - Step, To); }

void Stage::FadeTo(float darkness, float seconds, Rgb color) {
  fade_.Go(darkness, seconds);
  if (darkness > 0) fadeColor_ = color;
}

// ---- the picture

void Stage::Draw() {
  ++frame_;
  if (World.GetRoom() && !room_.Picture.empty() && room_.FadedIn >= 1) World.Show("");  // a picture has covered it
  auto frame = Records.GetFrame();
  World.Draw(frame, Pictures);
  canvas_.Begin(frame);
  Records.Draw(canvas_, Pictures);
  DrawRoom();
  DrawShown(person_, GetPersonArea(bottomShift_));
  DrawShown(logo_, {84, 60 - bottomShift_, 0, 0});
  if (auto& layer = GetLayer()) layer(canvas_, Pictures);
  DrawCard();
  if (isCovered_) canvas_.Fill(wholePicture, Window.GetShade(), 0.8f, 0.8f, Order::Cover);
  Window.Draw(canvas_, Pictures, bottomShift_);
  Rows.Draw(canvas_, Pictures, bottomShift_);
  Hints.Draw(canvas_, Pictures, bottomShift_);
  Notice.Draw(canvas_, Pictures, bottomShift_);
  fade_.Move();
  canvas_.Fill(wholePicture, fadeColor_, fade_.Now, fade_.Now, Order::Fade);
  canvas_.End(frontEnd_);
  Pictures.Update();
}

const Stage::LowerView* Stage::FindLowerView(const std::string& picture) const {
  auto found =
      std::find_if(lowerViews_.begin(), lowerViews_.end(), [&](auto& view) { return view.Picture == picture; });
  return found == lowerViews_.end() ? nullptr : &*found;
}

/// Returns how far the camera moves down between two pictures of the same place; 0 for other pictures. On a tall
/// screen, where the window is lower, it moves less, or not at all.
float Stage::GetDistanceDown(const std::string& from, const std::string& to) const {
  if (auto* view = FindLowerView(to); view && view->UsualPicture == from) return view->Distance - GetRise(*view);
  if (auto* view = FindLowerView(from); view && view->UsualPicture == to) return GetRise(*view) - view->Distance;
  return 0;
}

/// On a tall screen, the space above a lower view is filled with the usual picture of that place.
void Stage::DrawPlace(const std::string& picture, float alpha, int order, bool isBackground, float shiftY) {
  auto area = wholePicture;
  if (auto* view = FindLowerView(picture); view && bottomShift_ > 0) {
    float usualShiftY = shiftY + GetRise(*view) - view->Distance;
    area.Y += usualShiftY;
    canvas_.Draw(Pictures.Get(view->UsualPicture), area, alpha, order, isBackground);
    DrawLiving(view->UsualPicture, alpha, order, isBackground, usualShiftY, true);
    shiftY = usualShiftY + view->Distance;
  }
  area.Y = wholePicture.Y + shiftY;
  canvas_.Draw(Pictures.Get(picture), area, alpha, order, isBackground);
  DrawLiving(picture, alpha, order, isBackground, shiftY);
}

/// Draws the room over the former one. Pictures are in the background, unless a 3D room is shown: then they fade in or
/// out in front of it.
void Stage::DrawRoom() {
  if (IsRoomReady()) room_.FadedIn = std::min(room_.FadedIn + room_.Step, 1.f);
  bool isBackground = !World.IsShown();
  float formerAlpha = room_.Picture.empty() ? 1 - room_.FadedIn : 1;
  float distance = GetDistanceDown(room_.Former, room_.Picture),
        progress = room_.FadedIn * room_.FadedIn * (3 - 2 * room_.FadedIn);
  auto draw = [&](const std::string& picture, float alpha, int order, float shiftY) {
    if (!picture.empty()) DrawPlace(picture, alpha, order, isBackground, shiftY);
  };
  float newAlpha = distance != 0 ? std::min(4 * room_.FadedIn, 1.f) : room_.FadedIn;
  // Fills what the former one doesn't reach.
  if (distance != 0) draw(room_.Picture, 1, Order::Room - 1, distance * (1 - progress));
  draw(room_.Former, formerAlpha, Order::Room, -distance * progress);
  draw(room_.Picture, newAlpha, Order::Room + 1, distance * (1 - progress));
  if (room_.FadedIn >= 1) room_.Former.clear();
}

/// The outlines of people and logos differ, so the former picture fades out as the next one fades in. If it shows
/// somebody else, it goes even before the next one is loaded.
void Stage::DrawShown(Shown& shown, Area area) {
  bool isReady = shown.Picture.empty() || Pictures.Get(shown.Picture).IsReady;
  if (isReady) shown.FadedIn = std::min(shown.FadedIn + shown.Step, 1.f);
  if (isReady || GetName(shown.Former) != GetName(shown.Picture))
    shown.FadedOut = std::min(shown.FadedOut + shown.Step, 1.f);
  if (!shown.Former.empty()) canvas_.Draw(Pictures.Get(shown.Former), area, 1 - shown.FadedOut, Order::People);
  if (!shown.Picture.empty()) canvas_.Draw(Pictures.Get(shown.Picture), area, shown.FadedIn, Order::People + 1);
  if (shown.FadedIn >= 1) shown.Former.clear();
}

/// Cloths sway, straps swing, lamps breathe: so little that it's only noticed when it stops.
void Stage::DrawLiving(const std::string& room, float alpha, int order, bool isBackground, float shiftY, bool isStill) {
  auto wave = [this](double seconds) { return float(std::sin(frame_ / 60. / seconds * 2 * 3.14159)); };
  auto name = std::string_view(room).substr(room.find('/') + 1);  // without the language's folder
  for (auto& [place, piece] : living_) {
    if (place != name) continue;
    auto& picture = Pictures.Get(piece.Picture);
    float lean = piece.Motion == "sway"                   ? 0.012f * wave(6) * float(picture.Height)
                 : piece.Motion == "swing" && isSwinging_ ? 0.035f * wave(4) * float(picture.Height)
                                                          : 0;
    float light = piece.Motion == "breathe" ? 0.5f + 0.5f * wave(4) : 1;
    canvas_.DrawSkewed(picture, {piece.X, piece.Y + shiftY, 0, 0}, isStill ? 0 : lean, alpha * light, order,
                       isBackground);
  }
}

void Stage::DrawCard() {
  constexpr float middle = 537, dimmed = 0.62f;
  if (card_.empty() || !Pictures.Get(card_).IsReady) return;
  cardOpenness_.Move();
  float dark = dimmed * cardOpenness_.Now;
  canvas_.Fill(wholePicture, Window.GetShade(), dark, dark, Order::Shade);
  auto& picture = Pictures.Get(card_);
  float width = float(picture.Width), height = float(picture.Height);
  Window.DrawOpening(canvas_, picture, {960 - width / 2, middle - height / 2, width, height}, cardOpenness_.Now);
}

}  // namespace Kas::Standin
