#pragma once

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Kas {

/// Colours a row by its position in the list. Title 1's galleries draw their rows as cloths in a chest.
class ChestColour : public Component {
 public:
  FIELD(Ref<Image>, Cloth);
  FIELD(std::vector<Color>, Colours);
  void Enabled() override;
};

/// The preview next to the list in title 1's galleries: a picture of the selected item, and a text about it.
class ChestPreview : public Component {
 public:
  FIELD(Ref<Image>, Picture);
  FIELD(Ref<Object>, Lock);  // shown on an item that the player doesn't have yet
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Label>, About);
  FIELD(std::string, Pictures, "");  // an atlas, with a sprite for each item's id
  FIELD(std::string, Texts, "");     // prefix of the texts' ids; the item's id follows

  /// Shows an item, but no picture of it unless the player has it (`isAvailable`). If it can't be bought either
  /// (`isLocked`), the text says how to unlock it.
  void Show(int id, const std::string& name, bool isAvailable, bool isLocked);
};

}  // namespace Kas
