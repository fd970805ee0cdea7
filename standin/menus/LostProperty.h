#pragma once

#include "standin/menus/Gallery.h"
#include "standin/menus/SecondMenu.h"

namespace Kas::Standin {

/// The Four-Second Passenger's galleries, each a screen of its own.
class LostProperty {
 public:
  LostProperty(SecondMenu& menu, Session& session, Belongings& belongings);
  void Show(int entry);  // as the menu counts them, until the player leaves it

 private:
  template <class Request, class Screen>
  void ShowList(Screen& screen, const std::string& table);
  void ShowMusic();
  void ShowFriendships();
  void ShowFinest();
  void ShowPeople();

  std::vector<GameKa2::Ka2GalleryItem> GetItems(const Gallery& gallery) const;
  bool OffersToBuy(Gallery& gallery, size_t place);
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
