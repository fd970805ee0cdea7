#include "ui/widgets/ImageWidgets.h"

#include <cmath>
#include <numeric>

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/assets/SpriteInfo.h"

namespace Kas {

REGISTER(ImageFit);
REGISTER(IconChoice);
REGISTER(ImageNumber);

SpriteSet SpriteSet::Load(const std::string& name) {
  SpriteSet set;
  for (auto& info : SpriteInfo::FindAll(name)) set.Sprites.push_back(Asset<Sprite>::Get(name + "/" + info.Name));
  return set;
}

Asset<Sprite> SpriteSet::FindOrNull(const std::string& name) const {
  for (auto& sprite : Sprites)
    if (sprite && sprite->Name == name) return sprite;
  return None;
}

Asset<Sprite> SpriteSet::Find(const std::string& name) const {
  auto found = FindOrNull(name);
  if (!found) Log::Error("not foud :{}", name);
  return found;
}

Asset<Sprite> SpriteSet::FindEx(const std::string& name) const {
  if (name.empty()) return None;
  if (auto exact = FindOrNull(name)) return exact;
  auto underscore = name.find('_');
  if (underscore == name.npos || underscore + 1 >= name.size()) return None;
  auto tail = name.substr(underscore + 2);
  if (auto similar = FindOrNull(name.substr(0, underscore) + "_0" + tail)) return similar;
  return FindOrNull("move_0" + tail);
}

void ShowPicture(Image& image, const Asset<Sprite>& picture) {
  image.OverrideSprite = picture;
  image.GetObject().SetActive(bool(picture));
}

void ShowPicture(Image& image, const std::string& atlas, const std::string& name) {
  bool hasAtlas = Files::Find("pictures/" + atlas + ".sprites").has_value();  // some content lacks some of the atlases
  auto pictures = hasAtlas ? Asset<Atlas>::Get(atlas) : Asset<Atlas>();
  auto* sprite = pictures ? pictures->Find(name) : nullptr;
  image.GetObject().SetActive(sprite);
  if (sprite) image.Sprite = std::shared_ptr<const Sprite>(pictures.GetShared(), sprite);
}
void ShowPicture(Image& image, const std::string& atlas, int id) { ShowPicture(image, atlas, std::to_string(id)); }

void ImageFit::Fit() {
  auto& image = *GetObject().Get<Image>();
  auto& sprite = image.GetShownSprite();
  if (!sprite) return Log::Info("!! Texture Not Found !!");
  auto size = sprite->Rectangle;
  int divisor = std::max(std::gcd(int(size.Width), int(size.Height)), 1);
  float width = size.Width / float(divisor), height = size.Height / float(divisor);
  float power = 1;
  while (std::max(width, height) >= power * 10) power *= 10;
  Vector2 step{width / power, height / power};
  if (step.X <= 0 || step.Y <= 0) return;
  auto parentSize = GetRect().GetParentRect()->GetFullSize();
  float count = std::ceil(std::max(std::min(parentSize.X / step.X, parentSize.Y / step.Y), 0.f));
  GetRect().SetFullSize({step.X * count, step.Y * count});
}

void ImageNumber::SetImageNumberAll(int number) {
  int rest = std::max(number, 0);
  for (size_t place = 0; place < Images.size(); ++place, rest /= 10) {
    if (!Images[place]) continue;
    if (place > 0 && HideZero) Images[place]->GetObject().SetActive(rest > 0);
    if (size_t digit = size_t(rest % 10); digit < NumberImages.size()) Images[place]->Sprite = NumberImages[digit];
  }
}

}  // namespace Kas
