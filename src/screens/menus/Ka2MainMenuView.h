#pragma once

#include "content/PackDownloadHelper.h"
#include "screens/menus/ChapterPlateSelect.h"
#include "screens/menus/TitleMenu.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/FlashEmulator.h"

namespace Kas {

/// Animates the main menu's list. The core's timeline says which animation is played.
class SeqMenu : public FlashEmulator {
  std::string GetLabel(const Game::UpdateFrame& frame) override {
    return GetLabelName(frame.Ka2HsMainMenu.FlLabelMenu);
  }
};
/// Does the same for the picture next to the list.
class SeqImage : public FlashEmulator {
  std::string GetLabel(const Game::UpdateFrame& frame) override {
    return GetLabelName(frame.Ka2HsMainMenu.FlLabelImage);
  }
};

/// Title 2's main menu, with the pages for its chapters and its extras (the lost property office). The core switches
/// between the pages and keeps a cursor on each. A tap selects an entry, and "Go" opens it.
class Ka2MainMenuView : public BaseGameView<enum GameKa2::Ka2HsMainMenu::Mode> {
 public:
  FIELD(Ref<CanvasGroup>, Group);  // takes input only while a page is open
  FIELD(Ref<Kas::TitleMenu>, TitleMenu);
  FIELD(Ref<TitleMenuImage>, MenuImage);
  FIELD(Ref<Kas::ChapterPlateSelect>, ChapterPlateSelect);
  FIELD(Ref<Kas::SeqMenu>, SeqMenu);
  FIELD(Ref<Kas::SeqImage>, SeqImage);
  FIELD(Ref<Object>, GoButton);

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelectMain, 0);  // if above 0, this entry is chosen without a tap
  SETTING(int, AutoSelectChapter, 0);
  SETTING(int, AutoSelectSpecial, 0);

  METHOD(OnSelectButtonClick, const Ref<MainMenuButton>& button);
  METHOD(OnDialogButtonClick, Object& button);
  METHOD(OnGoButtonClick);

 private:
  using Mode = enum GameKa2::Ka2HsMainMenu::Mode;
  using Request = GameKa2::Ka2UpdateMainMenuRequest;

  Mode GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void ExitMode(Mode mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override;

  void ShowPage(MenuPages::Page page, const Game::UpdateFrame& frame);
  void OpenPage(MenuPages::Page page, const Game::UpdateFrame& frame);
  void Choose(const Ref<MainMenuButton>& button);
  int TakeSelection(MenuPages::Page page, const Game::UpdateFrame& frame);
  void PlayFlashes(const std::string& label);
  void Download(PackDownloadHelper::PackageType package);

  Ref<MainMenuButton> currentSelect_;  // chosen last
  Ref<MainMenuButton> nextChapter_;    // tapped while the core still shows the parts of another chapter
  int select_ = 0;                     // the entry or part chosen since the last request, or 0
  int part_ = 0;                       // the part of a chapter that was pressed last
  bool pushedGo_ = false;
  bool noSelectSe_ = false;  // asks the core to move its cursor without a sound
  int modeOpenflg_ = 0;
  Mode oldMode_{};
  bool isFirstClosingFrame_ = true;  // the closing animation begins one frame after the core's mode has changed
};

}  // namespace Kas
