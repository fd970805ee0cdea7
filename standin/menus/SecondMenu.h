#pragma once

#include "standin/menus/FrontMenu.h"

namespace Kas::Standin {

/// Title 2's menus. The front end shows the same list for all pages, and the core keeps its cursor.
class SecondMenu : public FrontMenu {
 public:
  explicit SecondMenu(Menus& menus) : FrontMenu(menus) {}

  bool Ask(const std::string& text, int tokens = 0);  // also shows the price, if there is one
  void Refuse(const std::string& text, int tokens);   // says that the player has too few tokens

 private:
  using Mode = enum GameKa2::Ka2HsMainMenu::Mode;
  using Request = GameKa2::Ka2UpdateMainMenuRequest;
  static constexpr int Back = -1;

  Choice AskAtTitle() override;
  Choice ShowMain() override;
  void ShowOptions() override { menus_.ShowOptions(); }
  void ShowLanguages() override;
  bool Ask(std::string_view word) override { return Ask(std::string(session_.GetWord(word))); }

  void Enter();
  void Leave();
  /// Returns the entry that the player confirms, from 0, or Back. `cursor` is the selected entry, and stays where the
  /// player leaves it.
  int Choose(Mode page, int32_t Request::*selection, int& cursor, const std::function<void(int cursor)>& show);
  std::string_view ChooseSideGame();
  void ShowChapters();
  void ShowLostProperty();
  void OpenWindow(const std::string& text, int tokens, bool isQuestion);
  void CloseWindow();
  int GetOpenEntries() const;  // a bit for each

  bool isTitleOpen_ = false;
};

}  // namespace Kas::Standin
