#include "standin/Pet.h"

namespace Kas::Standin {

static constexpr int hungry = 20, veryHungry = 50, starved = 100;  // scenes
static constexpr int untidy = 2, mostCrumbs = 3;                   // meals since somebody cleaned up

/// It begins with the first look. Whoever sleeps or flies isn't hungry.
int Pet::GetHunger() const {
  int fedAt = kept_.Get(Key::PetFedAt);
  return fedAt == 0 || GetSize() >= Cocoon ? 0 : kept_.Get(Key::Scenes) + 1 - fedAt;
}

/// Whoever was forgotten is gone, whether or not somebody opens the box: nothing calls to it any more.
bool Pet::IsDead() const { return kept_.Get(Key::PetDead) || GetHunger() >= starved; }

/// Food costs a token: who has none can't help.
bool Pet::NeedsSomething() const {
  bool canBeFed = GetHunger() >= hungry && kept_.Get(Key::Beads) > 0;
  return !IsDead() && (canBeFed || GetCrumbs() >= untidy);
}

void Pet::LookAfter() {
  if (!kept_.Get(Key::PetFedAt)) kept_.Set(Key::PetFedAt, kept_.Get(Key::Scenes) + 1);
  if (GetSize() == Moth) kept_.Set(Key::PetFed, Eggs);
  if (IsDead()) words_ = "dead";
  else if (GetSize() == Eggs) words_ = "eggs";
  else if (GetCrumbs() >= untidy) words_ = "untidy";
  else if (GetSize() == Cocoon) words_ = "cocoon";
  else if (GetHunger() >= veryHungry) words_ = "very-hungry";
  else words_ = GetSize() == Smallest || GetHunger() >= hungry ? "hungry" : "full";
}

void Pet::Feed() {
  kept_.Set(Key::PetCrumbs, GetCrumbs() + 1);
  if (GetCrumbs() >= mostCrumbs) return Die();
  kept_.Set(Key::PetFed, GetSize() + 1);
  kept_.Set(Key::PetFedAt, kept_.Get(Key::Scenes) + 1);
  if (GetSize() == Moth) words_ = "moth";
  else if (GetCrumbs() >= untidy) words_ = "untidy";
  else words_ = GetSize() == Cocoon ? "cocoon" : "fed";
}

void Pet::Clean() {
  kept_.Set(Key::PetCrumbs, 0);
  if (!IsDead() && GetSize() != Eggs) words_ = "clean";
}

void Pet::BeginAgain() {
  for (auto* value : {Key::PetFed, Key::PetFedAt, Key::PetCrumbs, Key::PetDead}) kept_.Set(value, 0);
  LookAfter();
}

void Pet::Die() {
  kept_.Set(Key::PetDead, 1);
  words_ = "dead";
}

}  // namespace Kas::Standin
