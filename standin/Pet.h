#pragma once

#include <algorithm>
#include <string_view>

#include "standin/Kept.h"
#include "standin/Keys.h"

namespace Kas::Standin {

/// The caterpillar in the conductor's matchbox. It grows with what it is given, until a moth leaves its eggs behind.
/// Who never cleans up, or forgets it for an evening, finds an empty box. Either way, it can begin again.
class Pet {
 public:
  explicit Pet(class Kept& kept) : kept_(kept) {}

  enum Size { Smallest, Cocoon = 3, Moth, Eggs };
  int GetSize() const { return std::min<int>(kept_.Get(Key::PetFed), Eggs); }
  int GetCrumbs() const { return kept_.Get(Key::PetCrumbs); }
  bool IsDead() const;
  bool CanEat() const { return !IsDead() && GetSize() < Moth; }
  bool NeedsSomething() const;
  std::string_view GetWords() const { return words_; }  // a row of the table "pet"

  void LookAfter();  // somebody opens the box
  void Feed();
  void Clean();
  void BeginAgain();

 private:
  int GetHunger() const;  // scenes since it was fed
  void Die();

  class Kept& kept_;
  std::string_view words_;
};

}  // namespace Kas::Standin
