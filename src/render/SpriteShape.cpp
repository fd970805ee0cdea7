#include "render/SpriteShape.h"

#include <cmath>

#include "core/AppUtil.h"

namespace Kas {

namespace {

constexpr float radians = 0.017453292f;

/// Returns the direction of a vector in degrees, as the core counts them.
float GetAngle(float x, float y) {
  if (std::abs(x) < 0.01f && std::abs(y) < 0.01f) return 0;
  return std::atan2(y, x) * 57.29578f + 90;
}

}  // namespace

SpriteShape::SpriteShape(const SpriteMem& sprite, const Setting& setting)
    : sprite_(sprite), setting_(setting), width_(setting.Width), height_(setting.Height) {
  std::copy(sprite.Pos, sprite.Pos + 4, pos_);
  if (setting.IsDoubleResolution) {
    width_ /= 2;
    height_ /= 2;
    if (!setting.IsKa1) LimitDoubleSize();
  }
  if (sprite.IsFullscreen()) {
    FillScreen();
  } else {
    if (sprite.TexFileNo == -2 || sprite.IsScreenShot()) ShowWholeTexture();
    if (sprite.IsRightPatch() && !sprite.Triangle()) StraightenRight();
    if (sprite.IsFlashSprite()) ExpandDegenerate();
    ReadSentinels();
    Normalize();
  }
  if (sprite.Triangle()) pos_[3] = pos_[2];
  for (int i = 0; i < 4; ++i) {
    auto& [x, y, u, v] = pos_[i];
    Corners[i] = {
        {x, AppUtil::NativeHeight - y}, {u, 1 - v}, uint32_t(sprite.Color[sprite.Triangle() ? std::min(i, 2) : i])};
  }
  Flip();
  if (sprite.Rotation != 0) TurnPicture();
}

/// Shrinks quads that the core sized by the texture's real pixels, which made them twice as large as they should be.
void SpriteShape::LimitDoubleSize() {
  if (pos_[1].Y - pos_[0].Y > 1.2f * height_) pos_[1].Y = pos_[3].Y = pos_[0].Y + height_;
  if (pos_[2].X - pos_[0].X > 1.2f * width_) pos_[2].X = pos_[3].X = pos_[0].X + width_;
}

void SpriteShape::FillScreen() {
  auto& area = setting_.VisibleArea;
  float left = area.X, right = area.X + area.Width, top = area.Y, bottom = area.Y + area.Height;
  SpriteMem::Vertex corners[4] = {{left, top, 0, 0}, {left, bottom, 0, 1}, {right, top, 1, 0}, {right, bottom, 1, 1}};
  std::copy(corners, corners + 4, pos_);
}

void SpriteShape::ShowWholeTexture() {
  for (int i = 0; i < 4; ++i) {
    pos_[i].U = i >= 2 ? width_ : 0;
    pos_[i].V = i % 2 ? height_ : 0;
  }
}

/// Makes the quad as wide as its texture. Its right edge and the slope of its top edge stay.
void SpriteShape::StraightenRight() {
  float x = pos_[2].X - pos_[0].X, y = pos_[2].Y - pos_[0].Y;
  if (x == 0) return;
  float angle = GetAngle(x, y) * radians, length = width_ * std::hypot(x, y) / x;
  for (int left : {0, 1}) {
    pos_[left].X = pos_[left + 2].X - length * std::sin(angle);
    pos_[left].Y = pos_[left + 2].Y + length * std::cos(angle);
  }
}

/// Gives a quad without width or height those of its texture.
void SpriteShape::ExpandDegenerate() {
  auto isSame = [this](float SpriteMem::Vertex::*field) {
    return pos_[1].*field == pos_[0].*field && pos_[2].*field == pos_[0].*field && pos_[3].*field == pos_[0].*field;
  };
  if (isSame(&SpriteMem::Vertex::X)) pos_[2].X = pos_[3].X = pos_[2].X + width_;
  if (isSame(&SpriteMem::Vertex::Y)) pos_[1].Y = pos_[3].Y = pos_[1].Y + height_;
  if (isSame(&SpriteMem::Vertex::U) && isSame(&SpriteMem::Vertex::V) && pos_[0].U == 0 && pos_[0].V == 0)
    ShowWholeTexture();
}

void SpriteShape::ReadSentinels() {
  for (auto& corner : pos_) {
    if (std::abs(corner.U) == 10000) corner.U = std::copysign(width_, corner.U);
    if (std::abs(corner.V) == 10000) corner.V = std::copysign(height_, corner.V);
  }
}

/// Converts texture coordinates from texels to 0..1. Without a filter, leaves out half a texel at each edge.
void SpriteShape::Normalize() {
  bool mayBeWhole = setting_.IsDoubleResolution && !setting_.IsKa1 && !sprite_.Triangle();
  bool isWholeU = mayBeWhole && pos_[3].U - pos_[0].U == setting_.Width;
  bool isWholeV = mayBeWhole && pos_[3].V - pos_[0].V == setting_.Height;
  for (int i = 0; i < 4; ++i) {
    bool isRight = i >= 2, isLower = i % 2;
    auto& [x, y, u, v] = pos_[i];
    if (sprite_.FilterX()) u /= width_;
    else if (isWholeU) u = isRight;
    else u = (u + (isRight ? -0.5f : 0.5f)) / width_;
    if (sprite_.FilterY()) v /= height_;
    else if (isWholeV) v = isLower;
    else v = (v + (isLower ? -0.5f : 0.5f)) / height_;
  }
}

/// Rotates the picture within its quad, without distorting it.
void SpriteShape::TurnPicture() {
  auto &first = Corners[0], &below = Corners[1], &right = Corners[2];
  auto getLength = [&](const auto& corner) {
    return std::hypot(corner.Position.X - first.Position.X, corner.Position.Y - first.Position.Y);
  };
  float width = getLength(right) / (right.Uv.X - first.Uv.X), height = getLength(below) / (first.Uv.Y - below.Uv.Y);
  if (!std::isnormal(width) || !std::isnormal(height)) return;
  Vector2 middle = (below.Uv + right.Uv) * 0.5f;
  float sine = std::sin(-sprite_.Rotation * radians), cosine = std::cos(-sprite_.Rotation * radians);
  for (auto& corner : Corners) {
    float x = (corner.Uv.X - middle.X) * width, y = (corner.Uv.Y - middle.Y) * height;
    corner.Uv = middle + Vector2{(x * cosine - y * sine) / width, (x * sine + y * cosine) / height};
  }
}

/// Coordinates from 0 to -1 mean a mirrored texture; shifted to 1 to 0, they show the same.
void SpriteShape::Flip() {
  for (auto axis : {&Vector2::X, &Vector2::Y}) {
    float low = Corners[0].Uv.*axis;
    for (auto& corner : Corners) low = std::min(low, corner.Uv.*axis);
    float halfTexel = 0.51f / (axis == &Vector2::X ? width_ : height_);
    if (low >= -halfTexel && low < 1) continue;
    float shift = std::floor(low + halfTexel);
    for (auto& corner : Corners) corner.Uv.*axis -= shift;
  }
}

}  // namespace Kas
