#pragma once

#include "standin/menus/FrontMenu.h"

namespace Kas::Standin {

class Gallery;

/// Both titles' menus before a story, as lists that the core draws: for players with a controller.
class PlainMenu : public FrontMenu {
 public:
  explicit PlainMenu(Menus& menus) : FrontMenu(menus) {}

 private:
  using Entries = Menus::Entries;

  Choice AskAtTitle() override;
  Choice ShowMain() override;
  void ShowOptions() override { menus_.OpenSettings(); }
  void ShowLanguages() override { menus_.OpenSettings(); }
  bool Ask(std::string_view word) override;

  /// Shows a list, and hides the logo meanwhile.
  void Browse(const std::function<Entries()>& list);
  Entries GetChapters();
  Entries GetMemories();
  Entries GetGallery(const std::string& table);
  Entries GetPictures(const std::string& table);
  std::string GetSketch(size_t number) const;
  void ShowLarge(const std::string& picture);  // returns when the player closes it
  Entries GetFriendships();
  bool Buy(Gallery& gallery, size_t place);  // false if the player doesn't want to, or can't
  /// Calls `play`, and then shows the title's picture again.
  template <class Play>
  void PlayAtTitle(Play play);

  int titleRow_ = 0;  // where the player was in the title's menu
};

}  // namespace Kas::Standin
