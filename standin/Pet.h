#pragma once

#include <algorithm>
#include <string_view>

#include "standin/Keys.h"
#include "standin/Profile.h"

namespace Kas::Standin {

/// The caterpillar in the conductor's matchbox. It grows with what it is given, until a moth leaves its eggs behind. It
/// dies if the player never cleans up, or forgets it for an evening. Either way, a new one can begin.
class Pet {
 public:
  explicit Pet(class Profile& profile) : profile_(profile) {}

  enum Size { Smallest, Cocoon = 3, Moth, Eggs };
  int GetSize() const { return std::min<int>(profile_.Get(Key::PetFed), Eggs); }
  int GetCrumbs() const { return profile_.Get(Key::PetCrumbs); }
  bool IsDead() const;
  bool CanEat() const { return !IsDead() && GetSize() < Moth; }
  bool NeedsCare() const;
  std::string_view GetTextId() const { return textId_; }  // about its state: the id of a row in the table `pet`

  void UpdateState();  // call it when the box is opened: updates GetTextId
  void Feed();
  void Clean();
  void BeginAgain();

 private:
  int GetHunger() const;  // the number of scenes since it was fed
  void Die();

  class Profile& profile_;
  std::string_view textId_;
};

}  // namespace Kas::Standin
