#pragma once

#include <functional>

#include "standin/TitleMenus.h"

namespace Kas::Standin {

/// The second title's way into a story: its title, the main menu with chapters, and lost property, where what was seen
/// is kept.
class Ka2Title : public TitleMenus {
 public:
  explicit Ka2Title(Menus& menus);

  /// Until the player begins. Turns to a chapter, if that is wanted.
  TitleChoice Show(bool isOpen);

 private:
  using Menu = GameKa2::Ka2HsMainMenu;

  std::optional<TitleChoice> ShowMenu();  // none: back to the title
  void ShowChapters();
  void ShowParts(int chapter);
  void ShowSpecial();
  void ShowSketches();
  void ShowPeople(bool& isActive, const std::function<bool()>& hasLeft);

  void SetMenu(enum Menu::Mode mode, float seconds = 0);
  void Hide();
  void Allow();
};

}  // namespace Kas::Standin
