#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace Kas {

REGISTER(ScrollView);

static constexpr float slowdown = 0.135f;  // what is left of the speed after a second
static constexpr double springTime = 0.1;
static constexpr float roomAround = 12;  // what is shown on purpose

// ---- where the content stands

Vector2 ScrollView::GetRange() const {
  auto view = GetRect().GetFullSize(), content = Content->GetFullSize();
  return {std::max(content.X - view.X, 0.f), std::max(content.Y - view.Y, 0.f)};
}

/// The content begins where its upper left corner meets the view's.
Vector2 ScrollView::GetOffset() const {
  auto view = GetRect().GetRectangle(), content = Content->GetRectangle();
  auto corner = Content->GetPlacementIn(view)({content.X, content.Y + content.Height});
  return {view.X - corner.X, corner.Y - view.Y - view.Height};
}

void ScrollView::SetOffset(Vector2 offset) {
  auto change = offset - GetOffset();
  if (Horizontal) Content->Position.X -= change.X;
  if (Vertical) Content->Position.Y += change.Y;
}

Vector2 ScrollView::GetPart() const {
  auto range = GetRange(), offset = GetOffset();
  return {range.X > 0 ? std::clamp(offset.X / range.X, 0.f, 1.f) : 0,
          range.Y > 0 ? 1 - std::clamp(offset.Y / range.Y, 0.f, 1.f) : 1};
}

void ScrollView::SetPart(Vector2 part) {
  auto range = GetRange();
  Stop();
  SetOffset({part.X * range.X, (1 - part.Y) * range.Y});
}

Vector2 ScrollView::FindOffset(const Rect& rect) const {
  auto place = rect.GetPlacement();
  auto box = rect.GetRectangle(), view = GetRect().GetRectangle();
  auto low = GetRect().ToLocal(place({box.X, box.Y})),
       high = GetRect().ToLocal(place({box.X + box.Width, box.Y + box.Height}));
  auto start = GetOffset(), offset = start, range = GetRange();
  low = low - Vector2{roomAround, roomAround};
  high = high + Vector2{roomAround, roomAround};
  if (high.Y > view.Y + view.Height) offset.Y -= high.Y - view.Y - view.Height;
  else if (low.Y < view.Y) offset.Y += view.Y - low.Y;
  if (low.X < view.X) offset.X -= view.X - low.X;
  else if (high.X > view.X + view.Width) offset.X += high.X - view.X - view.Width;
  return {Horizontal ? std::clamp(offset.X, 0.f, range.X) : start.X,
          Vertical ? std::clamp(offset.Y, 0.f, range.Y) : start.Y};
}

/// How far an offset lies outside what there is.
Vector2 ScrollView::GetOverscroll(Vector2 offset) const {
  auto range = GetRange();
  return {offset.X - std::clamp(offset.X, 0.f, range.X), offset.Y - std::clamp(offset.Y, 0.f, range.Y)};
}

// ---- drags

void ScrollView::Stop() {
  speed_ = {};
  wanted_ = None;
  goal_.reset();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (event.Button != PointerButton::Left) return;
  draggedBy_ = event.PointerId;
  grip_ = event.GetLocalPosition(GetRect());
  start_ = GetOffset();
}

/// Beyond the end the content follows less and less, up to the size of the view.
static float Resist(float way, float size) {
  return way == 0 ? 0 : std::copysign(size - size / (std::abs(way) * 0.55f / size + 1), way);
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (draggedBy_ != event.PointerId) return;
  auto way = event.GetLocalPosition(GetRect()) - grip_;
  auto offset = start_ + Vector2{-way.X, way.Y};
  auto over = GetOverscroll(offset);
  auto view = GetRect().GetFullSize();
  SetOffset({offset.X - over.X + Resist(over.X, view.X), offset.Y - over.Y + Resist(over.Y, view.Y)});
}

void ScrollView::OnEndDrag(PointerEvent& event) {
  if (draggedBy_ == event.PointerId) draggedBy_.reset();
}

void ScrollView::OnScroll(PointerEvent& event) {
  Stop();
  auto offset = GetOffset(), range = GetRange();
  if (Vertical) offset.Y = std::clamp(offset.Y - event.Scroll.Y * WheelStep, 0.f, range.Y);
  else offset.X = std::clamp(offset.X + (event.Scroll.X - event.Scroll.Y) * WheelStep, 0.f, range.X);
  SetOffset(offset);
}

void ScrollView::Disabled() {
  draggedBy_.reset();
  Stop();
}

void ScrollView::LateUpdate() {
  auto step = float(Time::UnscaledStep);
  auto offset = GetOffset();
  if (draggedBy_ && step > 0) {
    auto speed = (offset - last_) * (1 / step);
    speed_ = speed_ + (speed - speed_) * std::min(step * 10, 1.f);
  }
  if (auto rect = std::exchange(wanted_, None)) goal_ = FindOffset(*rect);
  if (goal_) {
    auto way = *goal_ - offset;
    bool isThere = std::abs(way.X) + std::abs(way.Y) < 1;
    SetOffset(offset + way * (isThere ? 1 : 1 - std::exp(-step * 18)));
    if (isThere) goal_.reset();
  } else if (!draggedBy_) {
    Glide(offset.X, speed_.X, GetOverscroll(offset).X, step);
    Glide(offset.Y, speed_.Y, GetOverscroll(offset).Y, step);
    if (offset != GetOffset()) SetOffset(offset);
  }
  auto seen = GetOffset();
  if (seen != last_) Scrolled.Fire(*this);
  last_ = seen;
}

/// Thrown content slows down; beyond its end it springs back.
void ScrollView::Glide(float& offset, float& speed, float over, float step) {
  if (over != 0) {
    speed = 0;
    float rest = over * float(std::exp(-step / springTime * 2));
    offset -= std::abs(rest) < 0.5f ? over : over - rest;
    return;
  }
  speed *= std::pow(slowdown, step);
  if (std::abs(speed) < 10) speed = 0;
  offset += speed * step;
}

}  // namespace Kas
