#include "save/Thumbnail.h"

#include "core/CamScaler.h"
#include "engine/graphics/QuadBatch.h"

namespace Kas {

static constexpr int UiPerPixel = 5;
static constexpr float WideAspect = 1.7666667f;

Rectangle GetLogoCrop(int width, int height) {
  if (float(width) / float(height) > WideAspect) {
    int cut = std::min(210, width * 90 / height);
    return {float((210 - cut) / 2), 15, float(cut), 90};
  }
  int cut = std::min(120, height * 160 / width);
  return {25, float((120 - cut) / 2), 160, float(cut)};
}

std::shared_ptr<RenderTarget> DrawThumbnail(const Texture& capture, const Sprite* logo) {
  auto& screen = CamScaler::CurrentScreenInfo.value();
  int width = screen.UiFullWidth / UiPerPixel, height = screen.UiFullHeight / UiPerPixel;
  Rectangle bounds{0, 0, float(width), float(height)};

  QuadBatch batch;
  batch.Add(capture, {0, 0, 1, 1}, bounds, {}, 0xFFFFFFFF);
  if (logo) {
    auto uv = logo->GetUv();
    auto size = logo->GetSize();
    auto crop = GetLogoCrop(width, height);
    Rectangle logoUv{uv.X + uv.Width * crop.X / size.X, uv.Y + uv.Height * crop.Y / size.Y,
                     uv.Width * crop.Width / size.X, uv.Height * crop.Height / size.Y};
    // On a taller picture, the logo keeps its aspect ratio, in the middle part that a save's card shows.
    float logoHeight = std::min(bounds.Height, bounds.Width * crop.Height / crop.Width);
    batch.Add(logo->Texture, logoUv, {0, (bounds.Height - logoHeight) / 2, bounds.Width, logoHeight}, {}, 0xFFFFFFFF);
  }
  auto target = std::make_shared<RenderTarget>("thumbnail", width, height);
  RenderTarget::Use(&*target);
  batch.Draw(bounds);
  return target;
}

std::string MakeThumbnail(const Texture& capture, const Sprite* logo) {
  return DrawThumbnail(capture, logo)->Read().EncodePng();
}

}  // namespace Kas
