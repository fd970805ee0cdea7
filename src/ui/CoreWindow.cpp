#include "ui/CoreWindow.h"

#include <cmath>

#include "core/AppUtil.h"
#include "engine/graphics/Transform.h"
#include "engine/ui/UiSpace.h"

namespace Kas {

REGISTER(CoreWindow);

/// At what the core draws where the window would be without the fold.
void CoreWindow::Aim(Camera& camera) const {
  auto& rect = GetRect();
  auto fold = std::exchange(rect.Folded, {});
  auto sheet = rect.GetParentRect()->GetRectangle();
  auto box = rect.GetRectangleIn(sheet);
  auto middle = rect.GetPlacementIn(sheet)({box.X + box.Width / 2, box.Y + box.Height / 2});
  rect.Folded = fold;
  auto place = AppUtil::UiToNativePosition(middle.X, middle.Y);
  constexpr float before = -10;
  GetObject().Get<Transform>()->Position = {place.X, AppUtil::NativeHeight - place.Y, before};
  camera.OrthographicSize = box.Height / 2 * AppUtil::NativeHeight / UiSpace::Height;
}

void CoreWindow::FitTarget(Camera& camera) const {
  auto size = GetRect().GetFullSize() * (GetRect().Folded.Scale * UiSpace::GetScale());
  int width = int(std::lround(size.X)), height = int(std::lround(size.Y));
  if (camera.Target && camera.Target->GetWidth() == width && camera.Target->GetHeight() == height) return;
  camera.Target = std::make_shared<RenderTarget>("core window", width, height);
}

void CoreWindow::Apply() {
  auto& camera = *GetObject().Get<Camera>();
  auto& image = *GetObject().Get<RawImage>();
  camera.SetEnabled(GetRect().Folded.Scale != 1);
  if (Beside) Beside->SetActive(!camera.IsEnabled());
  if (camera.IsEnabled()) {
    Aim(camera);
    FitTarget(camera);
  } else {
    camera.Target = nullptr;
  }
  image.Texture = camera.Target ? camera.Target->GetTexture() : Texture();
}

}  // namespace Kas
