#include "engine/graphics/Sprite.h"

#include "engine/assets/SpriteInfo.h"

namespace Kas {

Sprite Sprite::Load(const std::string& name) { return Of(SpriteInfo::Find(name)); }

Sprite Sprite::Of(const SpriteInfo& info) {
  constexpr std::string_view folder = "pictures/";
  auto picture = info.Picture.substr(folder.size(), info.Picture.rfind('.') - folder.size());
  return Of(info, Texture::LoadFile(picture, info.Picture));
}

Sprite Sprite::Of(const SpriteInfo& info, const Kas::Texture& picture) {
  return {info.Name,
          picture,
          {info.X, info.Y, info.Width, info.Height},
          info.Left,
          info.Bottom,
          info.Right,
          info.Top,
          {info.PivotX, info.PivotY},
          info.PixelsPerUnit};
}

Sprite Sprite::Of(const Kas::Texture& texture) {
  return {texture.GetName(), texture, {0, 0, float(texture.GetWidth()), float(texture.GetHeight())}};
}

Rectangle Sprite::GetUv() const {
  auto width = float(Texture.GetWidth()), height = float(Texture.GetHeight());
  return {Rectangle.X / width, Rectangle.Y / height, Rectangle.Width / width, Rectangle.Height / height};
}

Atlas Atlas::Load(const std::string& name) {
  Atlas atlas;
  for (auto& info : SpriteInfo::FindAll(name)) atlas.Sprites.push_back(Sprite::Of(info));
  return atlas;
}

const Sprite* Atlas::Find(std::string_view name) const {
  for (auto& sprite : Sprites)
    if (sprite.Name == name) return &sprite;
  return nullptr;
}

}  // namespace Kas
