#pragma once

#include "protocol/game/Galleries.h"
#include "standin/menus/FirstMenu.h"
#include "standin/menus/Gallery.h"

namespace Kas::Standin {

/// The galleries in title 1's chest. As with FirstMenu, the core sends a sequence's number, and the front end shows its
/// screen.
class ChestGalleries {
 public:
  ChestGalleries(FirstMenu& menu, Session& session, Belongings& belongings);
  void Open();  // returns when the player closes it

 private:
  using Sequence = FirstMenu::Sequence;
  using Kind = Game::ExtraModeInitialState::Gallery;

  void ShowRow(int row);
  void ShowList(Kind kind, const std::string& table);
  Game::ExtraModeInitialState::Item GetItem(const Gallery& gallery, size_t place) const;
  void SendItem(Kind kind, const Gallery& gallery, size_t place);
  bool HasOrBuys(Gallery& gallery, size_t place);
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
