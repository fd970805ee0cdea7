#pragma once

#include "protocol/game/Galleries.h"
#include "standin/menus/FirstMenu.h"
#include "standin/menus/Gallery.h"

namespace Kas::Standin {

/// The Ninth Blue's chest, whose galleries are sequences as the menus are.
class Chest {
 public:
  Chest(FirstMenu& menu, Session& session, Belongings& belongings);
  void Open();  // until the player closes it

 private:
  using Sequence = FirstMenu::Sequence;
  using Kind = Game::ExtraModeInitialState::Gallery;

  void ShowRow(int row);
  void ShowList(Kind kind, const std::string& table);
  Game::ExtraModeInitialState::Item GetItem(const Gallery& gallery, size_t place) const;
  void TellItem(Kind kind, const Gallery& gallery, size_t place);
  bool OffersToBuy(Gallery& gallery, size_t place);
  void ShowSketches();
  void ShowPeople(Sequence sequence);
  void ShowFriendships();

  FirstMenu& menu_;
  Session& session_;
  Belongings& belongings_;
  Frames& frames_;
  Game::UpdateFrame& state_;
};

}  // namespace Kas::Standin
