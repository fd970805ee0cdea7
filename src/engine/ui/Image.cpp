#include "engine/ui/Image.h"

namespace Kas {

REGISTER(Image);
REGISTER(RawImage);
REGISTER(InvisibleTarget);

static constexpr Rectangle fullUv{0, 0, 1, 1};

static uint32_t PackFaded(Color color, float alpha) {
  color.A *= alpha;
  return PackColor(color);
}

// ---- pieces of a sprite

namespace {
/// One piece of an image along an axis: its position, and which part of the texture it shows.
struct Span {
  float Start, Length, Uv, UvLength;
  bool IsMiddle = false;
};
struct Spans {
  Span Items[130];  // both ends, up to 120 repeats of the middle, and some more due to rounding
  int Count = 0;
  void Add(Span span) {
    if (span.Length > 0) Items[Count++] = span;
  }
};
}  // namespace

/// Cuts an axis of an image into pieces. The borders at both ends keep their size, in units; the middle between them is
/// stretched, or repeated in its own size.
static Spans Cut(float start, float length, float first, float last, float size, float uv, float uvLength,
                 bool isTiled) {
  float shrink = std::min(1.f, length / std::max(first + last, 0.001f));
  float uvFirst = uvLength * first / size, uvLast = uvLength * last / size, uvMiddle = uvLength - uvFirst - uvLast;
  first *= shrink;
  last *= shrink;
  float middle = length - first - last, tile = size - first - last;
  Spans spans;
  spans.Add({start, first, uv, uvFirst});
  if (!isTiled || tile * 120 < middle) tile = middle;
  else if (first > 0 && last > 0) tile = middle / std::max(1.f, std::round(middle / tile));  // whole tiles only
  for (float done = 0; done < middle - 0.01f; done += tile) {
    float shown = std::min(tile, middle - done);
    spans.Add({start + first + done, shown, uv + uvFirst, uvMiddle * shown / tile, true});
  }
  spans.Add({start + length - last, last, uv + uvLength - uvLast, uvLast});
  return spans;
}

/// Fills the picture around its centre, from the top: clockwise, unless it is reversed.
static void DrawRadial(QuadBatch& batch, const Texture& texture, const Rectangle& uv, const DrawContext& context,
                       uint32_t color, float amount, bool isReversed) {
  auto& [x, y, width, height] = context.Rectangle;
  auto getEdgePoint = [&](float turn) {  // the point on the edge after this part of a full turn
    float angle = turn * 6.2831853f, sine = std::sin(angle), cosine = std::cos(angle);
    float reach = 0.5f / std::max({std::abs(sine), std::abs(cosine), 0.001f});
    Vector2 point{0.5f + (isReversed ? -sine : sine) * reach, 0.5f + cosine * reach};
    return QuadBatch::Corner{context.Placement({x + point.X * width, y + point.Y * height}),
                             {uv.X + point.X * uv.Width, uv.Y + point.Y * uv.Height},
                             color};
  };
  QuadBatch::Corner middle{
      context.Placement({x + width / 2, y + height / 2}), {uv.X + uv.Width / 2, uv.Y + uv.Height / 2}, color};
  for (float from = 0; from < amount - 0.0001f;) {
    float corner = (std::floor(from * 4 + 0.5f + 0.0001f) + 0.5f) / 4, to = std::min(corner, amount);
    auto first = getEdgePoint(from), last = getEdgePoint(to);
    batch.Add(texture, {middle, first, middle, last}, context.Clip);
    from = to;
  }
}

static void DrawFilled(QuadBatch& batch, const Texture& texture, Rectangle uv, DrawContext context, uint32_t color,
                       const Image& image) {
  float amount = std::clamp(image.FillAmount, 0.f, 1.f);
  if (amount == 0) return;
  if (image.FillMethod == FillMethod::Radial)
    return DrawRadial(batch, texture, uv, context, color, amount, image.FillsFromEnd);
  auto cut = [&](float& start, float& length) {
    if (image.FillsFromEnd) start += length * (1 - amount);
    length *= amount;
  };
  bool isVertical = image.FillMethod == FillMethod::Vertical;
  isVertical ? cut(uv.Y, uv.Height) : cut(uv.X, uv.Width);
  isVertical ? cut(context.Rectangle.Y, context.Rectangle.Height) : cut(context.Rectangle.X, context.Rectangle.Width);
  batch.Add(texture, uv, context.Rectangle, context.Placement, color, context.Clip);
}

/// Repeats the edge pixels outwards, beyond the borders of any screen. No screen needs the corners, so they stay empty.
static void DrawExtendedEdges(QuadBatch& batch, const Texture& texture, const Rectangle& uv, const DrawContext& context,
                              uint32_t color) {
  constexpr float reach = 3000;
  auto& [x, y, width, height] = context.Rectangle;
  float halfColumn = 0.5f / float(texture.GetWidth()), halfRow = 0.5f / float(texture.GetHeight());
  auto draw = [&](const Rectangle& edge, const Rectangle& area) {
    batch.Add(texture, edge, area, context.Placement, color, context.Clip);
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

void Image::Draw(QuadBatch& batch, const DrawContext& context) {
  auto color = PackFaded(GetShownColor(), context.Alpha);
  auto& sprite = GetShownSprite();
  auto& texture = sprite ? sprite->Texture : Kas::Texture::GetWhite();
  auto uv = sprite ? sprite->GetUv() : fullUv;
  if (ExtendsEdges) DrawExtendedEdges(batch, texture, uv, context, color);
  if (Type == ImageType::Filled) return DrawFilled(batch, texture, uv, context, color, *this);
  if (!sprite || Type == ImageType::Simple)
    return batch.Add(texture, uv, context.Rectangle, context.Placement, color, context.Clip);

  auto& box = context.Rectangle;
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
                {column.Start, row.Start, column.Length, row.Length}, context.Placement, color, context.Clip);
    }
}

bool Image::CheckForChange() {
  auto& sprite = GetShownSprite();
  Look look{GetShownColor(), sprite ? &*sprite : nullptr, Type, FillMethod, FillAmount, FillsFromEnd, FillsMiddle,
            ExtendsEdges};
  if (look == shown_ && (!sprite || !shownSprite_.expired())) return false;
  shown_ = look;
  shownSprite_ = sprite.GetShared();
  return true;
}

void RawImage::Draw(QuadBatch& batch, const DrawContext& context) {
  if (!Texture) return;
  auto color = PackFaded(GetShownColor(), context.Alpha);
  if (ExtendsEdges) DrawExtendedEdges(batch, Texture, Uv, context, color);
  batch.Add(Texture, Uv, context.Rectangle, context.Placement, color, context.Clip);
}

bool RawImage::CheckForChange() {
  Look look{Texture, GetShownColor(), Uv, ExtendsEdges};
  if (look == shown_) return false;
  shown_ = look;
  return true;
}

}  // namespace Kas
