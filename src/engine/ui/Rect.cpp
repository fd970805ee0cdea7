#include "engine/ui/Rect.h"

#include "engine/ui/UiSpace.h"

namespace Kas {

REGISTER(Rect);

Rect& Component::GetRect() const { return *GetObject().Get<Rect>(); }

static Vector2 Multiply(Vector2 a, Vector2 b) { return {a.X * b.X, a.Y * b.Y}; }
static Vector2 SizeOf(const Rectangle& rectangle) { return {rectangle.Width, rectangle.Height}; }

Ref<Rect> Rect::GetParentRect() const {
  auto parent = GetObject().GetParent();
  return parent ? parent->Get<Rect>() : None;
}

Rectangle Rect::GetParentRectangle() const {
  auto parent = GetParentRect();
  return parent ? parent->GetRectangle() : UiSpace::GetScreen();
}

Rectangle Rect::GetRectangleIn(const Rectangle& parent) const {
  auto size = Multiply(AnchorMax - AnchorMin, SizeOf(parent)) + Size;
  return {-Pivot.X * size.X, -Pivot.Y * size.Y, size.X, size.Y};
}

Placement Rect::GetPlacementIn(const Rectangle& parent) const {
  auto anchor = AnchorMin + Multiply(AnchorMax - AnchorMin, Pivot);
  auto origin = Vector2{parent.X, parent.Y} + Multiply(anchor, SizeOf(parent)) + Position;
  return Placement::Of(origin, Rotation, Scale);
}

Rectangle Rect::GetRectangle() const { return GetRectangleIn(GetParentRectangle()); }
Vector2 Rect::GetFullSize() const { return SizeOf(GetRectangle()); }

void Rect::SetFullSize(Vector2 size) { Size = size - Multiply(AnchorMax - AnchorMin, SizeOf(GetParentRectangle())); }
void Rect::SetFullWidth(float width) { SetFullSize({width, GetFullSize().Y}); }
void Rect::SetFullHeight(float height) { SetFullSize({GetFullSize().X, height}); }

void Rect::SetOffsets(Vector2 min, Vector2 max) {
  Size = max - min;
  Position = min + Multiply(Pivot, Size);
}

Vector2 Rect::GetLocalPosition() const { return GetPlacementIn(GetParentRectangle()).Origin; }
void Rect::SetLocalPosition(Vector2 position) { Position = Position + position - GetLocalPosition(); }

Placement Rect::GetPlacement() const {
  auto parent = GetParentRect();
  if (!parent) return GetPlacementIn(UiSpace::GetScreen());
  return parent->GetPlacement() * GetPlacementIn(parent->GetRectangle());
}

void Rect::SetWorldPosition(Vector2 position) {
  auto parent = GetParentRect();
  SetLocalPosition(parent ? parent->ToLocal(position) : position);
}

Vector2 Rect::GetWorldCenter() const {
  auto rectangle = GetRectangle();
  return GetPlacement()({rectangle.X + rectangle.Width / 2, rectangle.Y + rectangle.Height / 2});
}

bool Rect::Contains(Vector2 world) const { return GetRectangle().Contains(ToLocal(world)); }

}  // namespace Kas
