#pragma once

#include "protocol/game/UpdateFrame.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// What the core tells a page of the camp, in one form for both titles. The first title's core sends whole lists in
/// every frame; the second one's leaves out what hasn't changed.
struct SurvivalCamp {
  using Survival = Game::Survival;
  using Character = Survival::Character;
  struct Item : Survival::Item {
    int Kind = -1;  // the number of its kind's picture, if there is one
  };

  std::vector<Character> Characters;
  std::vector<Item> Items;
  std::vector<Item> CollectItems;         // what people have brought back, with its number
  int ItemDiff = -1, CharacterDiff = -1;  // what has changed in this frame: an item's id, 0 or more for people
  int CleanLevel = 0;                     // percent
  Survival::TutorialStatus TutorialStatus{};
  bool IsHelpMode = false;

  void Take(const Game::UpdateSurvival& news);
  void Take(const std::vector<GameKa2::Ka2Survival::Character>& people);  // none: as before
  void Take(const std::vector<GameKa2::Ka2Survival::Item>& items);        // without names, only the figures are new
  void Take(const std::vector<GameKa2::Ka2Survival::CollectItem>& found);

  const Item* FindItem(int id) const;  // or none
  const Character* FindCharacter(int id) const;
};

/// Shows a thing's own picture, if the content brings one, or else that of its kind. Both are atlases.
void ShowItem(Image& image, const std::string& things, const std::string& kinds, const SurvivalCamp::Item& item);

}  // namespace Kas
