#include "ui/AppCanvasScalerRect.h"

#include <algorithm>

#include "core/CamScaler.h"

namespace Kas {

REGISTER(AppCanvasScalerRect);
REGISTER(GrowsToScreen);

void AppCanvasScalerRect::ForceResize() {
  using Info = CamScaler::ResolutionInfo;
  static constexpr std::pair<int, int> core{Info::UiNativeWidth, Info::UiNativeHeight};
  if (!CamScaler::CurrentScreenInfo) return;
  auto& info = *CamScaler::CurrentScreenInfo;
  const std::pair<int, int> sizes[] = {core,
                                       {info.UiViewWidth, info.UiViewHeight},
                                       {info.UiFullWidth, info.UiFullHeight},
                                       {info.UiNotchSize, 0},
                                       {info.UiRoundBezelNotchSize, 0}};
  auto [width, height] = sizes[size_t(Resolution)];
  GetRect().Size = {float(width), float(height)};
}

void GrowsToScreen::Apply() {
  if (!CamScaler::CurrentScreenInfo) return;
  auto& info = *CamScaler::CurrentScreenInfo;
  auto& rect = GetRect();
  float scale = std::max(float(info.UiFullWidth) / rect.Size.X, 1.f);
  rect.Scale = {scale, scale};
  for (auto& edge : Edges) edge->Size.Y = std::max((float(info.UiFullHeight) / scale - rect.Size.Y) / 2, 0.f);
}

}  // namespace Kas
