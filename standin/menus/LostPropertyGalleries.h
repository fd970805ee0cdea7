#pragma once

#include "standin/menus/Gallery.h"
#include "standin/menus/SecondMenu.h"

namespace Kas::Standin {

/// Title 2's galleries, each a screen of its own.
class LostPropertyGalleries {
 public:
  LostPropertyGalleries(SecondMenu& menu, Session& session, Belongings& belongings);
  void Show(int entry);  // an entry of the menu, from 0; returns when the player leaves the gallery

 private:
  template <class Request, class Screen>
  void ShowList(Screen& screen, const std::string& table);
  void ShowMusic();
  void ShowFriendships();
  void ShowUltimate();
  void ShowPeople();

  std::vector<GameKa2::Ka2GalleryItem> GetItems(const Gallery& gallery) const;
  bool HasOrBuys(Gallery& gallery, size_t place);
  std::string GetWord(std::string_view word, int price) const { return session_.GetWord(word, price); }
  void RestoreRoom();

  SecondMenu& menu_;
  Session& session_;
  Belongings& belongings_;
  Frames& frames_;
  Game::UpdateFrame& state_;
  const std::string room_;  // behind the menu
};

}  // namespace Kas::Standin
