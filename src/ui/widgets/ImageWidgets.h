#pragma once

#include "engine/ui/Image.h"

namespace Kas {

/// All pictures of a kind, found by their names.
struct SpriteSet {
  std::vector<Asset<Sprite>> Sprites;

  static SpriteSet Load(const std::string& name);  // all sprites of an atlas

  Asset<Sprite> Find(const std::string& name) const;  // logged when there is none
  Asset<Sprite> FindOrNull(const std::string& name) const;
  bool Exist(const std::string& name) const { return bool(FindOrNull(name)); }
  /// For "stand_12": else "stand_02", else "move_02".
  Asset<Sprite> FindEx(const std::string& name) const;
};

/// Without a picture the image is hidden.
void ShowPicture(Image& image, const Asset<Sprite>& picture);
/// What an atlas has by this name, or for this number, or nothing.
void ShowPicture(Image& image, const std::string& atlas, const std::string& name);
void ShowPicture(Image& image, const std::string& atlas, int id);

/// Makes an image as large as fits its parent, in the shape of its picture.
class ImageFit : public Component {
 public:
  METHOD(Fit);
};

/// Its picture is a button's icon while it is active, in the colours that the button gives it.
class IconChoice : public Component {
 public:
  FIELD(Ref<Image>, Icon);
  FIELD(Asset<Sprite>, Picture);
  void Enabled() override { Icon->OverrideSprite = Picture; }
};

/// A number, with a picture for each digit.
class ImageNumber : public Component {
 public:
  FIELD(bool, HideZero, false);            // no leading zeros
  FIELD(std::vector<Ref<Image>>, Images);  // the last digit first
  FIELD(std::vector<Asset<Sprite>>, NumberImages);

  void SetImageNumberAll(int number);
};

}  // namespace Kas
