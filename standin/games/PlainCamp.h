#pragma once

#include "standin/Menus.h"
#include "standin/games/Camp.h"

namespace Kas::Standin {

/// A day of the camp as lists that the core draws: for players with a controller.
class PlainCamp {
 public:
  PlainCamp(Menus& menus, Camp& camp) : menus_(menus), session_(menus.GetSession()), camp_(camp) {}

  /// Returns whether everybody has set out, or, on the day of the fair, whether it begins.
  bool Play(bool isFair);
  void ShowFound(const std::vector<Game::Survival::CollectItem>& found);

 private:
  using Entries = Menus::Entries;
  Entries GetTasks(bool& hasBegun);
  Entries GetPlaces(size_t person);
  Entries GetCraftable();
  Entries GetStores();
  Entries GetPeople(int item);  // to whom the player can give this item
  std::string GetCountedName(const Game::Survival::Item& item) const;

  Menus& menus_;
  Session& session_;
  Camp& camp_;
};

}  // namespace Kas::Standin
