#include "standin/Canvas.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/Text.h"
#include "protocol/game/SpriteList.h"
#include "protocol/game/Textures.h"
#include "standin/Script.h"

namespace Kas::Standin {

static constexpr float unit = 544.f / 1080;  // core units for a pixel of 1920 x 1080
static constexpr int maxSprites = 1024;

static float ToCoreX(float x) { return 480 + (x - 960) * unit; }
static float ToCoreY(float y) { return y * unit; }

Point Canvas::FromCore(const Game::KasVector2& point) { return {960 + (point.X - 480) / unit, point.Y / unit}; }

Game::KasVector2 Canvas::ToCore(Point point) { return {.X = ToCoreX(point.X), .Y = ToCoreY(point.Y)}; }

static uint32_t Pack(Rgb color, float alpha) {
  return color.R | uint32_t(color.G) << 8 | uint32_t(color.B) << 16 |
         uint32_t(std::clamp(alpha, 0.f, 1.f) * 255 + 0.5f) << 24;
}

Area Area::Read(const Line& line, std::string_view text) {
  std::vector<float> numbers;
  for (auto part : Split(text, ','))
    if (auto number = ToNumber<float>(part)) numbers.push_back(*number);
  if (numbers.size() != 4) line.Fail("an area needs four numbers: x,y,w,h");
  return {numbers[0], numbers[1], numbers[2], numbers[3]};
}

Rgb Rgb::Read(const Line& line, size_t index, std::string_view fallback) {
  auto text = line.Get(index, fallback);
  auto bits = ToColorBits(text);
  if (!bits || text.size() != 7) line.Fail("'" + std::string(text) + "' is not a colour like #F6EEDD");
  return {uint8_t(*bits >> 24), uint8_t(*bits >> 16), uint8_t(*bits >> 8)};
}

void Canvas::Begin(const Game::DrawFrame& frame) {
  counts_[0] = counts_[1] = 0;
  isPictureLoaded_ = true;
  SetRotation();
  frame_ = frame;
  std::fill_n(boxes_, BoxCount, FontControlInfoMem{});
}

void Canvas::SetRotation(float degrees, Point middle) {
  degrees_ = degrees;
  sine_ = std::sin(degrees * 0.017453292f);
  cosine_ = std::cos(degrees * 0.017453292f);
  middle_ = ToCore(middle);
}

Game::KasVector2 Canvas::Rotate(float x, float y) const {
  x -= middle_.X;
  y -= middle_.Y;
  return {.X = middle_.X + x * cosine_ - y * sine_, .Y = middle_.Y + x * sine_ + y * cosine_};
}

SpriteMem& Canvas::TakeSprite(bool isBackground) {
  int& count = counts_[isBackground ? 0 : 1];
  auto& sprite = sprites_[(isBackground ? 0 : maxSprites) + std::min(count, maxSprites - 1)];
  count = std::min(count + 1, maxSprites);
  return sprite;
}

SpriteMem& Canvas::Add(bool isBackground, Area area, int order) {
  auto& sprite = TakeSprite(isBackground);
  std::memset(&sprite, 0, sizeof sprite);
  float left = ToCoreX(area.X), right = ToCoreX(area.X + area.Width);
  float top = ToCoreY(area.Y), bottom = ToCoreY(area.Y + area.Height);
  constexpr float whole = 10000;  // texels: the whole picture, whatever its size
  sprite.Pos[0] = {left, top, 0, 0};
  sprite.Pos[1] = {left, bottom, 0, whole};
  sprite.Pos[2] = {right, top, whole, 0};
  sprite.Pos[3] = {right, bottom, whole, whole};
  for (auto& corner : sprite.Pos) {
    auto rotated = Rotate(corner.X, corner.Y);
    corner.X = rotated.X;
    corner.Y = rotated.Y;
  }
  sprite.AlphaMode = Game::CoreBlendMode::BlendAlpha;
  sprite.FilterX_ = sprite.FilterY_ = sprite.Disp_ = 1;
  sprite.Pri = order;
  return sprite;
}

// Full-screen pictures are as large as most screens. On wider ones, their edges are stretched outwards.
static constexpr float pictureLeft = -210, pictureRight = 2130, edgeWidth = 1000;
static bool IsFullWidth(Area area) { return area.X == pictureLeft && area.X + area.Width == pictureRight; }

bool Canvas::Draw(const Pictures::Picture& picture, Area area, float alpha, int order, bool isBackground) {
  isPictureLoaded_ = picture.IsReady;
  if (!picture.IsReady || alpha <= 0) return false;
  if (area.Width == 0) area.Width = float(picture.Width), area.Height = float(picture.Height);
  auto add = [&](Area part) -> SpriteMem& {
    auto& sprite = Add(isBackground, part, order);
    sprite.TexFileNo = picture.Number;
    std::fill_n(sprite.Color, 4, int32_t(Pack({}, alpha)));
    return sprite;
  };
  if (IsFullWidth(area) && degrees_ == 0) {
    for (auto& corner : add({pictureLeft - edgeWidth, area.Y, edgeWidth, area.Height}).Pos) corner.U = 0;
    for (auto& corner : add({pictureRight, area.Y, edgeWidth, area.Height}).Pos) corner.U = float(picture.Width) - 1;
  }
  add(area);
  return true;
}

void Canvas::DrawSkewed(const Pictures::Picture& picture, Area area, float lean, float alpha, int order,
                        bool isBackground) {
  if (!Draw(picture, area, alpha, order, isBackground)) return;
  auto& sprite = isBackground ? sprites_[counts_[0] - 1] : sprites_[maxSprites + counts_[1] - 1];
  for (int corner : {1, 3}) sprite.Pos[corner].X += lean * unit;
}

void Canvas::DrawTinted(const Pictures::Picture& picture, Area area, Rgb tint, float alpha, int order) {
  if (!Draw(picture, area, alpha, order)) return;
  std::fill_n(sprites_[maxSprites + counts_[1] - 1].Color, 4, int32_t(Pack(tint, alpha)));
}

/// Also draws copies on both sides, which fill even a wide screen.
void Canvas::DrawTiled(const Pictures::Picture& picture, Point corner, float alpha, int order) {
  for (int side : {0, -1, 1}) Draw(picture, {corner.X + float(side * picture.Width), corner.Y, 0, 0}, alpha, order);
}

void Canvas::DrawPart(const Pictures::Picture& picture, Area area, float alpha, int order, float shownHeight) {
  if (!Draw(picture, area, alpha, order)) return;
  auto& sprite = sprites_[maxSprites + counts_[1] - 1];
  if (shownHeight >= (area.Height > 0 ? area.Height : float(picture.Height))) return;
  sprite.IsSccisorMode_ = 1;
  sprite.SccisorPos[0] = -1000;
  sprite.SccisorPos[1] = -1000;
  sprite.SccisorPos[2] = 2000;
  sprite.SccisorPos[3] = ToCoreY(area.Y + shownHeight);
}

void Canvas::Fill(Area area, Rgb color, float topAlpha, float bottomAlpha, int order) {
  if (topAlpha <= 0 && bottomAlpha <= 0) return;
  if (IsFullWidth(area)) area.X -= edgeWidth, area.Width += 2 * edgeWidth;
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

/// The front end places a glyph by its top left corner, and 10 units further right than the position that it gets.
Canvas::Letter Canvas::MakeLetter(float x, float baseline, float size, Weight weight, Rgb color, float alpha, int box) {
  constexpr float ascent = 0.88f, shift = 10;
  auto packed = Pack(color, 1);
  auto type = std::find(colors_.begin(), colors_.end(), packed) - colors_.begin();
  if (size_t(type) == colors_.size()) colors_.push_back(packed);
  constexpr int logTypes = 1;  // the first type is the log's
  auto corner = Rotate(ToCoreX(x), ToCoreY(baseline - ascent * size));
  return {.Disp = Game::DrawFrame::FontDisp::On,
          .CNo = box,
          .Type = int32_t(type) + logTypes,
          .SizeX = size * unit / GetBaseSize(weight),
          .Alpha = int32_t(std::clamp(alpha, 0.f, 1.f) * 255),
          .Xy = {corner.X - shift, corner.Y},
          .Rot = -degrees_,
          .Scale = {.X = 1, .Y = 1},
          .BmpNo = int32_t(weight)};
}

void Canvas::Write(std::u16string_view text, float x, float baseline, float size, Weight weight, Rgb color, float alpha,
                   int box) {
  if (isPictureLoaded_) Write(text, MakeLetter(x, baseline, size, weight, color, alpha, box));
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
