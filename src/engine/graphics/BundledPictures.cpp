#include <atomic>

#include "engine/assets/Bundle.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"

namespace Kas {
namespace {

/// A bundle may hold hundreds of pictures that are never drawn together. At most this many decoded bytes wait to be
/// drawn; the other pictures are decoded when they are first drawn.
constexpr size_t MaxPendingBytes = 64 << 20;
std::atomic<size_t> pendingBytes = 0;

std::shared_ptr<void> ReserveMemory(size_t size) {
  auto release = [size](void*) { pendingBytes -= size; };
  std::shared_ptr<void> reservation(&pendingBytes, release);
  return (pendingBytes += size) <= MaxPendingBytes ? reservation : nullptr;
}

AssetKind::Finish DecodePicture(const std::string& name, const FileRange& file) {
  auto texture = std::make_shared<const Texture>(Texture::Open(name, file));
  if (auto reservation = ReserveMemory(size_t(texture->GetWidth()) * size_t(texture->GetHeight()) * 4)) {
    auto pixels = Pixels::Decode(file.Read());
    pixels.Reservation = reservation;
    pixels.MultiplyByAlpha();  // here rather than in the frame that first shows it
    texture->Change(std::move(pixels));
  }
  return [=](Bundle& bundle) { bundle.Add({name, texture}); };
}
const AssetKind pictures[] = {{".png", DecodePicture}, {".jpg", DecodePicture}};

AssetKind::Finish DecodeSprites(const std::string& name, const FileRange& file) {
  return [=, infos = SpriteInfo::Parse(file.Read())](Bundle& bundle) {
    auto atlas = std::make_shared<Atlas>();
    for (auto& info : infos) {
      auto texture = bundle.Find<Texture>(info.Picture.substr(0, info.Picture.rfind('.')));
      if (!texture) throw std::runtime_error(name + ".sprites: there is no picture '" + info.Picture + "'");
      atlas->Sprites.push_back(Sprite::Of(info, *texture));
      bundle.Add({info.Name, std::make_shared<const Sprite>(atlas->Sprites.back())});
    }
    bundle.Add({name, std::shared_ptr<const Atlas>(atlas)});
  };
}
const AssetKind materials(".material", LoadBundled<Material, "materials/", ".xml">, AssetKind::OfPictures);
const AssetKind sprites(".sprites", DecodeSprites, AssetKind::OfPictures);

}  // namespace
}  // namespace Kas
