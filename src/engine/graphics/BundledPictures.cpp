#include "engine/assets/Bundle.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Material.h"
#include "engine/graphics/Sprite.h"

namespace Kas {
namespace {

AssetKind::Finish DecodePicture(const std::string& name, const FileRange& file) {
  auto pixels = std::make_shared<Pixels>(Pixels::Decode(file.Read()));
  pixels->MultiplyByAlpha();  // here rather than in the frame that first shows it
  return [=](Bundle& bundle) { bundle.Add({name, std::make_shared<const Texture>(name, std::move(*pixels))}); };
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
