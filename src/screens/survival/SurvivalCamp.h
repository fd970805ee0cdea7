#pragma once

#include "protocol/game/UpdateFrame.h"
#include "ui/widgets/ImageWidgets.h"

namespace Kas {

/// The pages of the survival mode, by the numbers that the first title's core gives them.
enum class SurvivalPage { Home, Tasks, Making, Stores, Return };

/// What the core tells a page of the camp, in one form for both titles. The first title's core sends whole lists in
/// every frame; the second one's leaves out what hasn't changed.
struct SurvivalCamp {
  using Survival = Game::Survival;
  using Character = Survival::Character;
  using Item = Survival::Item;

  std::vector<Character> Characters;
  std::vector<Item> Items;
  std::vector<Item> CollectItems;         // what people have brought back, with its number
  int ItemDiff = -1, CharacterDiff = -1;  // what has changed in this frame: an item's id, 0 or more for people
  int CleanLevel = 0;                     // percent
  Survival::TutorialStatus TutorialStatus{};
  bool IsHelpMode = false;

  /// The mode that the core wants this page in. None while another one is open.
  static std::optional<int> FindMode(const Game::UpdateFrame& frame, SurvivalPage page);
  void Take(const Game::UpdateFrame& frame, SurvivalPage page);

  const Item* FindItem(int id) const;  // or none
  const Character* FindCharacter(int id) const;
};

/// Shows a thing's own picture, or else that of its kind.
void ShowItem(Image& image, const SpriteSet& atlas, const SurvivalCamp::Item& item);

}  // namespace Kas
