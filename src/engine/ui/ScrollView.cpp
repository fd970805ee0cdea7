#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

namespace Kas {

REGISTER(ScrollView);

static constexpr float slowdown = 0.135f;  // what is left of the speed after a second
static constexpr double springTime = 0.1;
static constexpr float margin = 12;  // space that is kept around an object that ScrollTo brings into view

// ---- the content's position

Vector2 ScrollView::GetRange() const {
  auto view = GetRect().GetFullSize(), content = Content->GetFullSize();
  return {std::max(content.X - view.X, 0.f), std::max(content.Y - view.Y, 0.f)};
}

/// The offset is 0 if the content's top left corner is at the view's.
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

Vector2 ScrollView::GetFraction() const {
  auto range = GetRange(), offset = GetOffset();
  return {range.X > 0 ? std::clamp(offset.X / range.X, 0.f, 1.f) : 0,
          range.Y > 0 ? 1 - std::clamp(offset.Y / range.Y, 0.f, 1.f) : 1};
}

void ScrollView::SetFraction(Vector2 fraction) {
  auto range = GetRange();
  Stop();
  SetOffset({fraction.X * range.X, (1 - fraction.Y) * range.Y});
}

Vector2 ScrollView::FindOffset(const Rect& rect) const {
  auto placement = rect.GetPlacement();
  auto box = rect.GetRectangle(), view = GetRect().GetRectangle();
  auto low = GetRect().ToLocal(placement({box.X, box.Y})),
       high = GetRect().ToLocal(placement({box.X + box.Width, box.Y + box.Height}));
  auto start = GetOffset(), offset = start, range = GetRange();
  low = low - Vector2{margin, margin};
  high = high + Vector2{margin, margin};
  if (high.Y > view.Y + view.Height) offset.Y -= high.Y - view.Y - view.Height;
  else if (low.Y < view.Y) offset.Y += view.Y - low.Y;
  if (low.X < view.X) offset.X -= view.X - low.X;
  else if (high.X > view.X + view.Width) offset.X += high.X - view.X - view.Width;
  return {Horizontal ? std::clamp(offset.X, 0.f, range.X) : start.X,
          Vertical ? std::clamp(offset.Y, 0.f, range.Y) : start.Y};
}

/// Returns how far an offset is beyond the ends of the content.
Vector2 ScrollView::GetOverscroll(Vector2 offset) const {
  auto range = GetRange();
  return {offset.X - std::clamp(offset.X, 0.f, range.X), offset.Y - std::clamp(offset.Y, 0.f, range.Y)};
}

// ---- drags

void ScrollView::Stop() {
  speed_ = {};
  rectToShow_ = None;
  targetOffset_.reset();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
  if (event.Button != PointerButton::Left) return;
  draggedBy_ = event.PointerId;
  dragStart_ = event.GetLocalPosition(GetRect());
  startOffset_ = GetOffset();
}

/// Lets content that is dragged beyond its end follow less and less, at most by the size of the view.
static float Resist(float distance, float size) {
  return distance == 0 ? 0 : std::copysign(size - size / (std::abs(distance) * 0.55f / size + 1), distance);
}

void ScrollView::OnDrag(PointerEvent& event) {
  if (draggedBy_ != event.PointerId) return;
  auto delta = event.GetLocalPosition(GetRect()) - dragStart_;
  auto offset = startOffset_ + Vector2{-delta.X, delta.Y};
  auto overscroll = GetOverscroll(offset);
  auto view = GetRect().GetFullSize();
  SetOffset(
      {offset.X - overscroll.X + Resist(overscroll.X, view.X), offset.Y - overscroll.Y + Resist(overscroll.Y, view.Y)});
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
    auto speed = (offset - lastOffset_) * (1 / step);
    speed_ = speed_ + (speed - speed_) * std::min(step * 10, 1.f);
  }
  if (auto rect = std::exchange(rectToShow_, None)) targetOffset_ = FindOffset(*rect);
  if (targetOffset_) {
    auto delta = *targetOffset_ - offset;
    bool hasArrived = std::abs(delta.X) + std::abs(delta.Y) < 1;
    SetOffset(offset + delta * (hasArrived ? 1 : 1 - std::exp(-step * 18)));
    if (hasArrived) targetOffset_.reset();
  } else if (!draggedBy_) {
    Glide(offset.X, speed_.X, GetOverscroll(offset).X, step);
    Glide(offset.Y, speed_.Y, GetOverscroll(offset).Y, step);
    if (offset != GetOffset()) SetOffset(offset);
  }
  auto newOffset = GetOffset();
  if (newOffset != lastOffset_) Scrolled.Fire(*this);
  lastOffset_ = newOffset;
}

/// Thrown content slows down; beyond its end it springs back.
void ScrollView::Glide(float& offset, float& speed, float overscroll, float step) {
  if (overscroll != 0) {
    speed = 0;
    float rest = overscroll * float(std::exp(-step / springTime * 2));
    offset -= std::abs(rest) < 0.5f ? overscroll : overscroll - rest;
    return;
  }
  speed *= std::pow(slowdown, step);
  if (std::abs(speed) < 10) speed = 0;
  offset += speed * step;
}

}  // namespace Kas
