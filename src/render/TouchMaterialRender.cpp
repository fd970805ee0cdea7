#include "render/TouchMaterialRender.h"

#include <cmath>
#include <span>

#include "core/CamScaler.h"
#include "engine/graphics/Device.h"
#include "engine/graphics/Material.h"
#include "render/TransformUtil.h"

namespace Kas {

REGISTER(TouchMaterialRender);

namespace {

struct Delta {
  int X, Y;
};

/// Fingers are inexact: these are the pixels to search around a point, the nearest first.
constexpr Delta hitDeltas[] = {{0, 0},  {-1, 0}, {0, -1}, {1, 0}, {0, 1},  {-1, -1}, {1, -1},
                               {-1, 1}, {1, 1},  {-2, 0}, {2, 0}, {0, -2}, {0, 2}};

/// The pixels that types other than 0 search: a cross, taller than wide.
constexpr auto hitLineDeltas = [] {
  std::array<Delta, 25> deltas{{{0, 0}, {-1, 0}, {1, 0}, {-2, 0}, {2, 0}}};
  for (int i = 0; i < 20; ++i) deltas[size_t(5 + i)] = {0, (i % 2 ? 1 : -1) * (i / 2 + 1)};
  return deltas;
}();

}  // namespace

void TouchMaterialRender::Render() {
  constexpr float unitsPerPixel = 8;  // in units of the core's 480 x 272 screen
  auto& screen = *CamScaler::CurrentScreenInfo;
  int width = int(float(screen.Width) / screen.NativeToEngineScale / unitsPerPixel);
  int height = int(float(screen.Height) / screen.NativeToEngineScale / unitsPerPixel);
  if (!renderTexture_ || renderTexture_->GetWidth() != width || renderTexture_->GetHeight() != height)
    renderTexture_ = std::make_shared<RenderTarget>("what can be touched", width, height, true, Sampling::Exact);

  auto& camera = *GetObject().Get<Camera>();
  auto& matrix = MainCamera->GetObject().Get<Transform>()->GetMatrix();
  TransformUtil::SetMatrixToTransform(*GetObject().Get<Transform>(), matrix);
  camera.Viewport = MainCamera->Viewport;
  camera.FieldOfView = MainCamera->FieldOfView;
  camera.Near = MainCamera->Near;
  camera.Far = MainCamera->Far;
  camera.Target = renderTexture_;
  Material::SetGlobal("_ColorMap", 1.f);
  camera.Draw();
  Material::SetGlobal("_ColorMap", 0.f);
  RenderTarget::Use(nullptr);
  pixels_ = renderTexture_->Read();
}

const std::shared_ptr<RenderTarget>& TouchMaterialRender::GetRenderTexture() {
  if (Device::IsOpen() && std::exchange(drawnFrame_, Time::Frame) != Time::Frame) Render();
  return renderTexture_;
}

Color TouchMaterialRender::GetHitColor(int type, float x, float y) {
  constexpr Color nothing{0, 0, 0, 0};
  if (!GetRenderTexture() || !std::isfinite(x + y)) return nothing;
  float column = std::nearbyint(float(pixels_.Width) * x), row = std::nearbyint(float(pixels_.Height) * y);
  for (auto [deltaX, deltaY] : type == 0 ? std::span<const Delta>(hitDeltas) : std::span<const Delta>(hitLineDeltas)) {
    float pixelX = column + float(deltaX), pixelY = row + float(deltaY);
    if (pixelX < 0 || pixelY < 0 || pixelX >= float(pixels_.Width) || pixelY >= float(pixels_.Height)) continue;
    auto color = UnpackColor(pixels_.GetColor(int(pixelX), int(pixelY)));
    if (color.R + color.G + color.B > 0) return color;
  }
  return nothing;
}

}  // namespace Kas
