#include "engine/ui/UiSpace.h"

#include "engine/graphics/Device.h"

namespace Kas {

float UiSpace::GetScale() { return std::min(float(Device::GetWidth()) / Width, float(Device::GetHeight()) / Height); }

Vector2 UiSpace::GetScreenSize() {
  float scale = GetScale();
  return {float(Device::GetWidth()) / scale, float(Device::GetHeight()) / scale};
}

Rectangle UiSpace::GetScreen() {
  auto size = GetScreenSize();
  return {-size.X / 2, -size.Y / 2, size.X, size.Y};
}

Vector2 UiSpace::FromScreen(Vector2 pixels) { return pixels * (1 / GetScale()) - GetScreenSize() * 0.5f; }
Vector2 UiSpace::ToScreen(Vector2 position) { return (position + GetScreenSize() * 0.5f) * GetScale(); }

}  // namespace Kas
