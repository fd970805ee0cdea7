#include <atomic>

#include "engine/assets/Bundle.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"

namespace Kas {
namespace {

/// A bundle may hold hundreds of pictures that are never drawn together. Those that wait for it take no more than this;
/// the others are decoded when they are first drawn.
constexpr size_t MostWaiting = 64 << 20;
std::atomic<size_t> waiting = 0;

std::shared_ptr<void> TakeRoom(size_t size) {
  auto giveBack = [size](void*) { waiting -= size; };
  std::shared_ptr<void> room(&waiting, giveBack);
  return (waiting += size) <= MostWaiting ? room : nullptr;
}

AssetKind::Finish DecodePicture(const std::string& name, const FileRange& file) {
  auto texture = std::make_shared<const Texture>(Texture::Open(name, file));
  if (auto room = TakeRoom(size_t(texture->GetWidth()) * size_t(texture->GetHeight()) * 4)) {
    auto pixels = Pixels::Decode(file.Read());
    pixels.Room = room;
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
      if (!texture) throw std::runtime_error(name + ".sprites: there is no " + info.Picture);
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
