#include "ui/AppCanvasScalerRect.h"

#include "core/CamScaler.h"

namespace Kas {

REGISTER(AppCanvasScalerRect);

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

}  // namespace Kas
