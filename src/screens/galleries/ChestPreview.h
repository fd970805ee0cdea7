#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Kas {

/// Gives a row of the chest the colour of its place.
class ChestColour : public Component {
 public:
  FIELD(Ref<Image>, Cloth);
  FIELD(std::vector<Color>, Colours);
  void Enabled() override;
};

/// Beside a list in the chest: a picture of the chosen thing, and what there is to say of it.
class ChestPreview : public Component {
 public:
  FIELD(Ref<Image>, Picture);
  FIELD(Ref<Object>, Lock);  // on what the player doesn't have yet
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Label>, About);
  FIELD(std::string, Pictures, "");  // an atlas, with a sprite for each number
  FIELD(std::string, Texts, "");     // what texts are called, without their number

  /// What the player doesn't have yet shows no picture. What can't be bought either tells how it opens.
  void Show(int id, const std::string& name, bool isThere, bool isLocked);
};

}  // namespace Kas
