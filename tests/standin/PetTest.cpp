#include <gtest/gtest.h>

#include "standin/Pet.h"

namespace Kas::Standin {

TEST(PetTest, GrowsUpWhereSomebodyCleansUp) {
  Kept kept("");
  Pet pet(kept);
  pet.LookAfter();
  for (auto* words : {"fed", "fed", "cocoon", "moth"}) {
    ASSERT_TRUE(pet.CanEat());
    pet.Clean();
    pet.Feed();
    EXPECT_EQ(pet.GetWords(), words);
  }
  EXPECT_FALSE(pet.CanEat());
  pet.LookAfter();
  EXPECT_EQ(pet.GetWords(), "eggs");
  pet.BeginAgain();
  EXPECT_EQ(pet.GetSize(), Pet::Smallest);
}

TEST(PetTest, DiesOfCrumbsAndOfHunger) {
  Kept kept("");
  Pet pet(kept);
  pet.LookAfter();
  for (bool isInCocoon : {false, true}) {
    pet.BeginAgain();
    if (isInCocoon) pet.Feed(), pet.Clean();
    for (int i = 0; i < 2; ++i) pet.Feed();
    EXPECT_EQ(pet.GetSize() == Pet::Cocoon, isInCocoon);
    EXPECT_TRUE(pet.NeedsSomething()) << "it is warned of";
    EXPECT_EQ(pet.GetWords(), "untidy");
    pet.LookAfter();
    EXPECT_EQ(pet.GetWords(), "untidy");
    pet.Feed();
    EXPECT_TRUE(pet.IsDead());
  }
  EXPECT_FALSE(pet.CanEat());

  pet.BeginAgain();
  EXPECT_FALSE(pet.IsDead());
  kept.Set("scenes", 30);
  EXPECT_FALSE(pet.NeedsSomething()) << "there is nothing to pay with";
  kept.Set("beads", 1);
  EXPECT_TRUE(pet.NeedsSomething());
  kept.Set("scenes", 300);
  EXPECT_FALSE(pet.NeedsSomething()) << "the notebook calls the player to an empty box";
  pet.LookAfter();
  EXPECT_TRUE(pet.IsDead());
}

}  // namespace Kas::Standin
