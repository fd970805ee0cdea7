#pragma once

#include "protocol/game/UpdateFrame.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// The core's data for a page of the camp, in one form for both titles. Title 1's core sends whole lists in every
/// frame; title 2's leaves out what hasn't changed.
struct SurvivalCamp {
  using Survival = Game::Survival;
  using Character = Survival::Character;
  struct Item : Survival::Item {
    int Kind = -1;  // the number of the picture for its kind, or -1
  };

  std::vector<Character> Characters;
  std::vector<Item> Items;
  std::vector<Item> CollectItems;         // what people have brought back, and how much of it
  int ItemDiff = -1, CharacterDiff = -1;  // changes in this frame: the item's id; 0 or more if people have changed
  int CleanLevel = 0;                     // percent
  Survival::TutorialStatus TutorialStatus{};
  bool IsHelpMode = false;

  void Apply(const Game::UpdateSurvival& update);
  void Apply(const std::vector<GameKa2::Ka2Survival::Character>& people);  // an empty list changes nothing
  void Apply(const std::vector<GameKa2::Ka2Survival::Item>& items);        // no names: only Count and CanCreate change
  void Apply(const std::vector<GameKa2::Ka2Survival::CollectItem>& collected);

  const Item* FindItem(int id) const;  // null if there is none
  const Character* FindCharacter(int id) const;
};

/// Shows a thing's own picture, if the content has one, or else the picture for its kind. `things` and `kinds` are the
/// atlases with these pictures.
void ShowItem(Image& image, const std::string& things, const std::string& kinds, const SurvivalCamp::Item& item);

}  // namespace Kas
