#include "standin/Canvas.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/Text.h"
#include "protocol/game/SpriteList.h"
#include "protocol/game/Textures.h"
#include "standin/Script.h"

namespace Kas::Standin {

static constexpr float unit = 544.f / 1080;  // of the core's screen space
static constexpr int mostSprites = 1024;

static float ToCoreX(float x) { return 480 + (x - 960) * unit; }
static float ToCoreY(float y) { return y * unit; }

Place Canvas::FromCore(const Game::KasVector2& place) { return {960 + (place.X - 480) / unit, place.Y / unit}; }

Game::KasVector2 Canvas::ToCore(Place place) { return {.X = ToCoreX(place.X), .Y = ToCoreY(place.Y)}; }

static uint32_t Pack(Rgb color, float alpha) {
  return color.R | uint32_t(color.G) << 8 | uint32_t(color.B) << 16 |
         uint32_t(std::clamp(alpha, 0.f, 1.f) * 255 + 0.5f) << 24;
}

Area Area::Read(const Line& line, std::string_view text) {
  std::vector<float> numbers;
  for (auto part : Split(text, ','))
    if (auto number = ToNumber<float>(part)) numbers.push_back(*number);
  if (numbers.size() != 4) line.Refuse("an area has four numbers");
  return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

Rgb Rgb::Read(const Line& line, size_t index, std::string_view otherwise) {
  auto text = line.Get(index, otherwise);
  auto bits = ToColorBits(text);
  if (!bits || text.size() != 7) line.Refuse("'" + std::string(text) + "' is no colour like #F6EEDD");
  return {uint8_t(*bits >> 24), uint8_t(*bits >> 16), uint8_t(*bits >> 8)};
}

void Canvas::Begin(const Game::DrawFrame& frame) {
  counts_[0] = counts_[1] = 0;
  isPictureThere_ = true;
  Turn();
  frame_ = frame;
  std::fill_n(boxes_, BoxCount, FontControlInfoMem{});
}

void Canvas::Turn(float degrees, Place middle) {
  degrees_ = degrees;
  sine_ = std::sin(degrees * 0.017453292f);
  cosine_ = std::cos(degrees * 0.017453292f);
  middle_ = ToCore(middle);
}

Game::KasVector2 Canvas::Turned(float x, float y) const {
  x -= middle_.X;
  y -= middle_.Y;
  return {.X = middle_.X + x * cosine_ - y * sine_, .Y = middle_.Y + x * sine_ + y * cosine_};
}

SpriteMem& Canvas::Take(bool isBackground) {
  int& count = counts_[isBackground ? 0 : 1];
  auto& sprite = sprites_[(isBackground ? 0 : mostSprites) + std::min(count, mostSprites - 1)];
  count = std::min(count + 1, mostSprites);
  return sprite;
}

SpriteMem& Canvas::Add(bool isBackground, Area area, int order) {
  auto& sprite = Take(isBackground);
  std::memset(&sprite, 0, sizeof sprite);
  float left = ToCoreX(area.X), right = ToCoreX(area.X + area.Width);
  float top = ToCoreY(area.Y), bottom = ToCoreY(area.Y + area.Height);
  constexpr float whole = 10000;  // texels: as many as there are
  sprite.Pos[0] = {left, top, 0, 0};
  sprite.Pos[1] = {left, bottom, 0, whole};
  sprite.Pos[2] = {right, top, whole, 0};
  sprite.Pos[3] = {right, bottom, whole, whole};
  for (auto& corner : sprite.Pos) {
    auto place = Turned(corner.X, corner.Y);
    corner.X = place.X;
    corner.Y = place.Y;
  }
  sprite.AlphaMode = Game::CoreBlendMode::BlendAlpha;
  sprite.FilterX_ = sprite.FilterY_ = sprite.Disp_ = 1;
  sprite.Pri = order;
  return sprite;
}

// Whole pictures are as large as most screens. On wider ones, what reaches their edges goes on.
static constexpr float pictureLeft = -210, pictureRight = 2130, beyond = 1000;
static bool IsWhole(Area area) { return area.X == pictureLeft && area.X + area.Width == pictureRight; }

bool Canvas::Draw(const Pictures::Picture& picture, Area area, float alpha, int order, bool isBackground) {
  isPictureThere_ = picture.IsReady;
  if (!picture.IsReady || alpha <= 0) return false;
  if (area.Width == 0) area.Width = float(picture.Width), area.Height = float(picture.Height);
  auto add = [&](Area part) -> SpriteMem& {
    auto& sprite = Add(isBackground, part, order);
    sprite.TexFileNo = picture.Number;
    std::fill_n(sprite.Color, 4, int32_t(Pack({}, alpha)));
    return sprite;
  };
  if (IsWhole(area) && degrees_ == 0) {
    for (auto& corner : add({pictureLeft - beyond, area.Y, beyond, area.Height}).Pos) corner.U = 0;
    for (auto& corner : add({pictureRight, area.Y, beyond, area.Height}).Pos) corner.U = float(picture.Width) - 1;
  }
  add(area);
  return true;
}

void Canvas::DrawLeaning(const Pictures::Picture& picture, Area area, float lean, float alpha, int order,
                         bool isBackground) {
  if (!Draw(picture, area, alpha, order, isBackground)) return;
  auto& sprite = isBackground ? sprites_[counts_[0] - 1] : sprites_[mostSprites + counts_[1] - 1];
  for (int corner : {1, 3}) sprite.Pos[corner].X += lean * unit;
}

void Canvas::DrawTinted(const Pictures::Picture& picture, Area area, Rgb tint, float alpha, int order) {
  if (!Draw(picture, area, alpha, order)) return;
  std::fill_n(sprites_[mostSprites + counts_[1] - 1].Color, 4, int32_t(Pack(tint, alpha)));
}

/// Its ends fit each other: beside itself it begins again, as far as a screen reaches.
void Canvas::DrawEndless(const Pictures::Picture& picture, Place corner, float alpha, int order) {
  for (int side : {0, -1, 1}) Draw(picture, {corner.X + float(side * picture.Width), corner.Y, 0, 0}, alpha, order);
}

void Canvas::DrawPart(const Pictures::Picture& picture, Area area, float alpha, int order, float shownHeight) {
  if (!Draw(picture, area, alpha, order)) return;
  auto& sprite = sprites_[mostSprites + counts_[1] - 1];
  if (shownHeight >= (area.Height > 0 ? area.Height : float(picture.Height))) return;
  sprite.IsSccisorMode_ = 1;
  sprite.SccisorPos[0] = -1000;
  sprite.SccisorPos[1] = -1000;
  sprite.SccisorPos[2] = 2000;
  sprite.SccisorPos[3] = ToCoreY(area.Y + shownHeight);
}

void Canvas::Fill(Area area, Rgb color, float topAlpha, float bottomAlpha, int order) {
  if (topAlpha <= 0 && bottomAlpha <= 0) return;
  if (IsWhole(area)) area.X -= beyond, area.Width += 2 * beyond;
  auto& sprite = Add(false, area, order);
  sprite.TexFileNo = -1;
  sprite.AlphaMode = Game::CoreBlendMode::BlendMonochromatic;
  for (int corner = 0; corner < 4; ++corner)
    sprite.Color[corner] = int32_t(Pack(color, corner % 2 ? bottomAlpha : topAlpha));
}

void Canvas::SetBox(int box, float alpha, int order) {
  auto& control = boxes_[box];
  control.DispFlag = alpha > 0;
  control.Alpha = int32_t(alpha * 255);
  control.SpriteFlag_ = 1;
  control.SpritePri = order;
}

/// The front end places a letter by its upper left corner, 10 units further right than it is told.
Canvas::Letter Canvas::MakeLetter(float x, float baseline, float size, Weight weight, Rgb color, float alpha, int box) {
  constexpr float ascent = 0.88f, shift = 10;
  auto packed = Pack(color, 1);
  auto type = std::find(colors_.begin(), colors_.end(), packed) - colors_.begin();
  if (size_t(type) == colors_.size()) colors_.push_back(packed);
  constexpr int logged = 1;  // the first type is the log's
  auto corner = Turned(ToCoreX(x), ToCoreY(baseline - ascent * size));
  return {.Disp = Game::DrawFrame::FontDisp::On,
          .CNo = box,
          .Type = int32_t(type) + logged,
          .SizeX = size * unit / GetBaseSize(weight),
          .Alpha = int32_t(std::clamp(alpha, 0.f, 1.f) * 255),
          .Xy = {corner.X - shift, corner.Y},
          .Rot = -degrees_,
          .Scale = {.X = 1, .Y = 1},
          .BmpNo = int32_t(weight)};
}

void Canvas::Write(std::u16string_view text, float x, float baseline, float size, Weight weight, Rgb color, float alpha,
                   int box) {
  if (isPictureThere_) Write(text, MakeLetter(x, baseline, size, weight, color, alpha, box));
}

void Canvas::WriteMirrored(char16_t code, float x, float baseline, float size, Rgb color, int box) {
  float width = GetWidth({&code, 1}, size, Weight::Bold);
  auto letter = MakeLetter(x + width / 2, baseline, size, Weight::Bold, color, 1, box);
  letter.Scale.X = -1;
  Write({&code, 1}, letter);
}

void Canvas::WriteCentred(std::u16string_view text, float x, float baseline, float size, Weight weight, Rgb color,
                          float alpha, int box) {
  Write(text, x - GetWidth(text, size, weight) / 2, baseline, size, weight, color, alpha, box);
}

void Canvas::Write(std::u16string_view text, Letter letter) {
  auto weight = letter.BmpNo == int32_t(Weight::Bold) ? Weight::Bold : Weight::Regular;
  letter.Xy.resize(2);
  bool isCodeGiven = letter.Code != 0;
  for (auto code : text) {
    letter.No = int32_t(frame_.Fonts.size());
    if (!isCodeGiven) letter.Code = code;
    if (code != ' ') frame_.Fonts.push_back(letter);
    float width = letter.Scale.X * GetWidth({&code, 1}, letter.SizeX * GetBaseSize(weight), weight);
    letter.Xy[0] += width * cosine_;
    letter.Xy[1] += width * sine_;
  }
}

void Canvas::End(FrontEnd& frontEnd) {
  if (sentColors_ != colors_.size()) {
    Game::FontTypeInfos types;
    auto ink = int32_t(Pack(ink_, 1));
    types.FontTypes.push_back({.Zoom = isEnglish_ ? 95 : 70, .FCol1 = ink, .FCol2 = ink});
    for (auto color : colors_)
      types.FontTypes.push_back(
          {.No = int32_t(types.FontTypes.size()), .Zoom = 10, .FCol1 = int32_t(color), .FCol2 = int32_t(color)});
    frontEnd.Write(types);
    sentColors_ = colors_.size();
  }
  for (int kind : {0, 1}) frontEnd.Write(Game::SpriteList{.Kind = kind, .SpriteCount = counts_[kind]});
  frontEnd.Write(frame_);
}

}  // namespace Kas::Standin
