#include <gtest/gtest.h>

#include "standin/Pet.h"

namespace Kas::Standin {

TEST(PetTest, GrowsUpWhereSomebodyCleansUp) {
  Profile profile("");
  Pet pet(profile);
  pet.UpdateState();
  for (auto* textId : {"fed", "fed", "cocoon", "moth"}) {
    ASSERT_TRUE(pet.CanEat());
    pet.Clean();
    pet.Feed();
    EXPECT_EQ(pet.GetTextId(), textId);
  }
  EXPECT_FALSE(pet.CanEat());
  pet.UpdateState();
  EXPECT_EQ(pet.GetTextId(), "eggs");
  pet.BeginAgain();
  EXPECT_EQ(pet.GetSize(), Pet::Smallest);
}

TEST(PetTest, DiesOfCrumbsAndOfHunger) {
  Profile profile("");
  Pet pet(profile);
  pet.UpdateState();
  for (bool isInCocoon : {false, true}) {
    pet.BeginAgain();
    if (isInCocoon) pet.Feed(), pet.Clean();
    for (int i = 0; i < 2; ++i) pet.Feed();
    EXPECT_EQ(pet.GetSize() == Pet::Cocoon, isInCocoon);
    EXPECT_TRUE(pet.NeedsCare()) << "the player is warned";
    EXPECT_EQ(pet.GetTextId(), "untidy");
    pet.UpdateState();
    EXPECT_EQ(pet.GetTextId(), "untidy");
    pet.Feed();
    EXPECT_TRUE(pet.IsDead());
  }
  EXPECT_FALSE(pet.CanEat());

  pet.BeginAgain();
  EXPECT_FALSE(pet.IsDead());
  profile.Set("scenes", 30);
  EXPECT_FALSE(pet.NeedsCare()) << "the player isn't called without a bead to pay with";
  profile.Set("beads", 1);
  EXPECT_TRUE(pet.NeedsCare());
  profile.Set("scenes", 300);
  EXPECT_FALSE(pet.NeedsCare()) << "the player isn't called to an empty box";
  pet.UpdateState();
  EXPECT_TRUE(pet.IsDead());
}

}  // namespace Kas::Standin
