#include "standin/Pet.h"

namespace Kas::Standin {

static constexpr int hungry = 20, veryHungry = 50, starved = 100;  // scenes
static constexpr int untidy = 2, maxCrumbs = 3;                    // meals since somebody cleaned up

/// Hunger begins when the box is first opened. Cocoon and moth are never hungry.
int Pet::GetHunger() const {
  int fedAt = profile_.Get(Key::PetFedAt);
  return fedAt == 0 || GetSize() >= Cocoon ? 0 : profile_.Get(Key::Scenes) + 1 - fedAt;
}

/// A starved pet is dead even before the player opens the box, so that nothing calls them to it any more.
bool Pet::IsDead() const { return profile_.Get(Key::PetDead) || GetHunger() >= starved; }

/// Food costs a token: without one, the player can't do anything about hunger.
bool Pet::NeedsCare() const {
  bool canBeFed = GetHunger() >= hungry && profile_.Get(Key::Beads) > 0;
  return !IsDead() && (canBeFed || GetCrumbs() >= untidy);
}

void Pet::UpdateState() {
  if (!profile_.Get(Key::PetFedAt)) profile_.Set(Key::PetFedAt, profile_.Get(Key::Scenes) + 1);
  if (GetSize() == Moth) profile_.Set(Key::PetFed, Eggs);
  if (IsDead()) textId_ = "dead";
  else if (GetSize() == Eggs) textId_ = "eggs";
  else if (GetCrumbs() >= untidy) textId_ = "untidy";
  else if (GetSize() == Cocoon) textId_ = "cocoon";
  else if (GetHunger() >= veryHungry) textId_ = "very-hungry";
  else textId_ = GetSize() == Smallest || GetHunger() >= hungry ? "hungry" : "full";
}

void Pet::Feed() {
  profile_.Set(Key::PetCrumbs, GetCrumbs() + 1);
  if (GetCrumbs() >= maxCrumbs) return Die();
  profile_.Set(Key::PetFed, GetSize() + 1);
  profile_.Set(Key::PetFedAt, profile_.Get(Key::Scenes) + 1);
  if (GetSize() == Moth) textId_ = "moth";
  else if (GetCrumbs() >= untidy) textId_ = "untidy";
  else textId_ = GetSize() == Cocoon ? "cocoon" : "fed";
}

void Pet::Clean() {
  profile_.Set(Key::PetCrumbs, 0);
  if (!IsDead() && GetSize() != Eggs) textId_ = "clean";
}

void Pet::BeginAgain() {
  for (auto* value : {Key::PetFed, Key::PetFedAt, Key::PetCrumbs, Key::PetDead}) profile_.Set(value, 0);
  UpdateState();
}

void Pet::Die() {
  profile_.Set(Key::PetDead, 1);
  textId_ = "dead";
}

}  // namespace Kas::Standin
