#pragma once

#include "engine/ui/Image.h"

namespace Kas {

/// All pictures of a kind, found by their names.
struct SpriteSet {
  std::vector<Asset<Sprite>> Sprites;

  static SpriteSet Load(const std::string& name);  // all sprites of an atlas

  Asset<Sprite> Find(const std::string& name) const;  // logs an error if there is none
  Asset<Sprite> FindOrNull(const std::string& name) const;
  bool Exist(const std::string& name) const { return bool(FindOrNull(name)); }
  /// Finds the sprite with this name, or else a similar one: for "stand_12", "stand_02" or "move_02".
  Asset<Sprite> FindEx(const std::string& name) const;
};

/// Shows a picture; hides the image if there is none.
void ShowPicture(Image& image, const Asset<Sprite>& picture);
/// The same for a picture of an atlas, by its name or number.
void ShowPicture(Image& image, const std::string& atlas, const std::string& name);
void ShowPicture(Image& image, const std::string& atlas, int id);

/// Makes an image as large as fits its parent, with its picture's aspect ratio.
class ImageFit : public Component {
 public:
  METHOD(Fit);
};

/// While it is active, its picture replaces a button's icon, in the colours that the button gives it.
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
