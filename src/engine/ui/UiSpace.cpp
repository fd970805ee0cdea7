#include "engine/ui/UiSpace.h"

#include "engine/graphics/Device.h"

namespace Kas {

static float GetScaleOf(int width, int height) {
  return std::min(float(width) / UiSpace::Width, float(height) / UiSpace::Height);
}
float UiSpace::GetScale() { return GetScaleOf(Device::GetWidth(), Device::GetHeight()); }
float UiSpace::GetGainOfTurning() {
  return std::max(GetScaleOf(Device::GetHeight(), Device::GetWidth()) / GetScale(), 1.f);
}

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
