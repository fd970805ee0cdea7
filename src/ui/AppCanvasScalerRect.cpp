#include "ui/AppCanvasScalerRect.h"

#include <algorithm>

#include "core/CamScaler.h"
#include "engine/ui/Image.h"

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

/// Enlarges only the picture's border, so that what is drawn on its middle, or is seen through it, still fits.
static float GrowAround(Rect& rect, const Sprite& sprite, float width) {
  Vector2 border{sprite.Left + sprite.Right, sprite.Bottom + sprite.Top}, middle = sprite.GetSize() - border;
  float scale = std::max((width - middle.X) / border.X, 1.f);
  rect.Size = border + middle * (1 / scale);
  rect.Position = Vector2{sprite.Left - sprite.Right, sprite.Bottom - sprite.Top} * ((1 - scale) / 2);
  return scale;
}

void GrowsToScreen::Apply() {
  if (!CamScaler::CurrentScreenInfo) return;
  auto& info = *CamScaler::CurrentScreenInfo;
  auto& rect = GetRect();
  float width = float(info.UiFullWidth);
  auto image = GetObject().Get<Image>();
  auto sprite = image && image->GetShownSprite() ? &*image->GetShownSprite() : nullptr;
  bool hasBorder = sprite && sprite->Left + sprite->Right > 0;
  float scale = hasBorder ? GrowAround(rect, *sprite, width) : std::max(width / rect.Size.X, 1.f);
  rect.Scale = {scale, scale};
}

}  // namespace Kas
