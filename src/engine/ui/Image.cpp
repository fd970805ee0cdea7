#include "engine/ui/Image.h"

namespace Kas {

REGISTER(Image);
REGISTER(RawImage);
REGISTER(Catcher);

static constexpr Rectangle whole{0, 0, 1, 1};

static uint32_t PackFaded(Color color, float alpha) {
  color.A *= alpha;
  return PackColor(color);
}

// ---- pieces of a sprite

namespace {
/// One piece along an axis: where it lies, and which part of the texture it shows.
struct Span {
  float At, Length, Uv, UvLength;
  bool IsMiddle = false;
};
struct Spans {
  Span Items[130];  // both ends, the middle's 120, and what rounding adds
  int Count = 0;
  void Add(Span span) {
    if (span.Length > 0) Items[Count++] = span;
  }
};
}  // namespace

/// The border, in units, at both ends keeps its size; what lies between is stretched, or repeated in its own size.
static Spans Cut(float at, float length, float first, float last, float size, float uv, float uvLength, bool isTiled) {
  float shrink = std::min(1.f, length / std::max(first + last, 0.001f));
  float uvFirst = uvLength * first / size, uvLast = uvLength * last / size, uvMiddle = uvLength - uvFirst - uvLast;
  first *= shrink;
  last *= shrink;
  float middle = length - first - last, tile = size - first - last;
  Spans spans;
  spans.Add({at, first, uv, uvFirst});
  if (!isTiled || tile * 120 < middle) tile = middle;
  else if (first > 0 && last > 0) tile = middle / std::max(1.f, std::round(middle / tile));  // no stitch is cut
  for (float done = 0; done < middle - 0.01f; done += tile) {
    float shown = std::min(tile, middle - done);
    spans.Add({at + first + done, shown, uv + uvFirst, uvMiddle * shown / tile, true});
  }
  spans.Add({at + length - last, last, uv + uvLength - uvLast, uvLast});
  return spans;
}

/// Turns from the top, as a clock's hand does.
static void DrawRadial(QuadBatch& batch, const Texture& texture, const Rectangle& uv, const DrawPlace& place,
                       uint32_t color, float amount, bool isReversed) {
  auto& [x, y, width, height] = place.Rectangle;
  auto at = [&](float part) {  // of the way round the edge, by angle
    float angle = part * 6.2831853f, sine = std::sin(angle), cosine = std::cos(angle);
    float reach = 0.5f / std::max({std::abs(sine), std::abs(cosine), 0.001f});
    Vector2 inside{0.5f + (isReversed ? -sine : sine) * reach, 0.5f + cosine * reach};
    return QuadBatch::Corner{place.Placement({x + inside.X * width, y + inside.Y * height}),
                             {uv.X + inside.X * uv.Width, uv.Y + inside.Y * uv.Height},
                             color};
  };
  QuadBatch::Corner middle{
      place.Placement({x + width / 2, y + height / 2}), {uv.X + uv.Width / 2, uv.Y + uv.Height / 2}, color};
  for (float from = 0; from < amount - 0.0001f;) {
    float corner = (std::floor(from * 4 + 0.5f + 0.0001f) + 0.5f) / 4, to = std::min(corner, amount);
    auto first = at(from), last = at(to);
    batch.Add(texture, {middle, first, middle, last}, place.Clip);
    from = to;
  }
}

static void DrawFilled(QuadBatch& batch, const Texture& texture, Rectangle uv, DrawPlace place, uint32_t color,
                       const Image& image) {
  float amount = std::clamp(image.FillAmount, 0.f, 1.f);
  if (amount == 0) return;
  if (image.FillMethod == FillMethod::Radial)
    return DrawRadial(batch, texture, uv, place, color, amount, image.FillsFromEnd);
  auto cut = [&](float& at, float& length) {
    if (image.FillsFromEnd) at += length * (1 - amount);
    length *= amount;
  };
  bool isVertical = image.FillMethod == FillMethod::Vertical;
  isVertical ? cut(uv.Y, uv.Height) : cut(uv.X, uv.Width);
  isVertical ? cut(place.Rectangle.Y, place.Rectangle.Height) : cut(place.Rectangle.X, place.Rectangle.Width);
  batch.Add(texture, uv, place.Rectangle, place.Placement, color, place.Clip);
}

/// As far as any screen reaches. No screen goes on both beside the rectangle and above it.
static void DrawBeyond(QuadBatch& batch, const Texture& texture, const Rectangle& uv, const DrawPlace& place,
                       uint32_t color) {
  constexpr float reach = 3000;
  auto& [x, y, width, height] = place.Rectangle;
  float halfColumn = 0.5f / float(texture.GetWidth()), halfRow = 0.5f / float(texture.GetHeight());
  auto draw = [&](const Rectangle& edge, const Rectangle& area) {
    batch.Add(texture, edge, area, place.Placement, color, place.Clip);
  };
  draw({uv.X, uv.Y + halfRow, uv.Width, 0}, {x, y - reach, width, reach});
  draw({uv.X, uv.Y + uv.Height - halfRow, uv.Width, 0}, {x, y + height, width, reach});
  draw({uv.X + halfColumn, uv.Y, 0, uv.Height}, {x - reach, y, reach, height});
  draw({uv.X + uv.Width - halfColumn, uv.Y, 0, uv.Height}, {x + width, y, reach, height});
}

// ---- images

void Image::SetNativeSize() {
  if (auto& sprite = GetShownSprite()) GetRect().SetFullSize(sprite->GetSize());
}

void Image::Draw(QuadBatch& batch, const DrawPlace& place) {
  auto color = PackFaded(GetShownColor(), place.Alpha);
  auto& sprite = GetShownSprite();
  auto& texture = sprite ? sprite->Texture : Kas::Texture::GetWhite();
  auto uv = sprite ? sprite->GetUv() : whole;
  if (GoesOn) DrawBeyond(batch, texture, uv, place, color);
  if (Type == ImageType::Filled) return DrawFilled(batch, texture, uv, place, color, *this);
  if (!sprite || Type == ImageType::Simple)
    return batch.Add(texture, uv, place.Rectangle, place.Placement, color, place.Clip);

  auto& box = place.Rectangle;
  auto size = sprite->GetSize();
  float unit = 1 / sprite->PixelsPerUnit;
  bool isTiled = Type == ImageType::Tiled;
  auto columns = Cut(box.X, box.Width, sprite->Left * unit, sprite->Right * unit, size.X, uv.X, uv.Width, isTiled);
  auto rows = Cut(box.Y, box.Height, sprite->Bottom * unit, sprite->Top * unit, size.Y, uv.Y, uv.Height, isTiled);
  for (int y = 0; y < rows.Count; ++y)
    for (int x = 0; x < columns.Count; ++x) {
      auto &column = columns.Items[x], &row = rows.Items[y];
      if (!FillsMiddle && column.IsMiddle && row.IsMiddle) continue;
      batch.Add(texture, {column.Uv, row.Uv, column.UvLength, row.UvLength},
                {column.At, row.At, column.Length, row.Length}, place.Placement, color, place.Clip);
    }
}

bool Image::TakeChange() {
  auto& sprite = GetShownSprite();
  Look look{GetShownColor(), sprite ? &*sprite : nullptr, Type, FillMethod, FillAmount, FillsFromEnd, FillsMiddle,
            GoesOn};
  if (look == shown_ && (!sprite || !shownSprite_.expired())) return false;
  shown_ = look;
  shownSprite_ = sprite.Share();
  return true;
}

void RawImage::Draw(QuadBatch& batch, const DrawPlace& place) {
  if (!Texture) return;
  auto color = PackFaded(GetShownColor(), place.Alpha);
  if (GoesOn) DrawBeyond(batch, Texture, Uv, place, color);
  batch.Add(Texture, Uv, place.Rectangle, place.Placement, color, place.Clip);
}

bool RawImage::TakeChange() {
  Look look{Texture, GetShownColor(), Uv, GoesOn};
  if (look == shown_) return false;
  shown_ = look;
  return true;
}

}  // namespace Kas
