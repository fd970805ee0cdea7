#pragma once

#include "content/PackDownloadHelper.h"
#include "screens/menus/ChapterPlateSelect.h"
#include "screens/menus/TitleMenu.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/FlashEmulator.h"

namespace Kas {

/// Moves the main menu's list as the core's timeline says.
class SeqMenu : public FlashEmulator {
  std::string GetLabel(const Game::UpdateFrame& frame) override {
    return GetLabelName(frame.Ka2HsMainMenu.FlLabelMenu);
  }
};
/// The same for the picture beside it.
class SeqImage : public FlashEmulator {
  std::string GetLabel(const Game::UpdateFrame& frame) override {
    return GetLabelName(frame.Ka2HsMainMenu.FlLabelImage);
  }
};

/// The second title's main menu, with its chapters and with what lies in the lost property office. The core moves from
/// page to page and owns the cursors: a tap chooses an entry, and "Go" enters it.
class Ka2MainMenuView : public BaseGameView<enum GameKa2::Ka2HsMainMenu::Mode> {
 public:
  FIELD(Ref<CanvasGroup>, Group);  // takes input only on a page
  FIELD(Ref<Kas::TitleMenu>, TitleMenu);
  FIELD(Ref<TitleMenuImage>, MenuImage);
  FIELD(Ref<Kas::ChapterPlateSelect>, ChapterPlateSelect);
  FIELD(Ref<Kas::SeqMenu>, SeqMenu);
  FIELD(Ref<Kas::SeqImage>, SeqImage);
  FIELD(Ref<Object>, GoButton);

  SETTING(bool, LogEnabled, false);
  SETTING(int, AutoSelectMain, 0);  // above 0, what is chosen without a tap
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
  Ref<MainMenuButton> nextChapter_;    // tapped while the core still shows another one's parts
  int select_ = 0;                     // its number, since the last request
  int part_ = 0;                       // of a chapter, pressed last
  bool pushedGo_ = false;
  bool noSelectSe_ = false;  // the core moves its cursor without a sound
  int modeOpenflg_ = 0;
  Mode oldMode_{};
  bool waitFrame_ = true;  // when the menu leaves, its animation begins a frame later
};

}  // namespace Kas
