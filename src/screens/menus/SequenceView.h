#pragma once

#include "screens/menus/SequenceDialog.h"
#include "screens/menus/SqChapterMenu.h"
#include "screens/menus/SqMainMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The screen for title 1's menus and galleries. It shows the panel that belongs to the core's sequence mode, and
/// receives the lists and questions that the core sends for the panels.
class SequenceView : public CoreModeView<&Game::UpdateFrame::UpdateSequence> {
 public:
  FIELD(Ref<SqMainMenu>, MainMenu);
  FIELD(Ref<SqChapterMenu>, ChapterMenu);
  FIELD(Ref<SequencePanel>, ExtraMenu);
  FIELD(Ref<SequencePanel>, OptionMenu);
  FIELD(Ref<SequencePanel>, EventGallery, None);
  FIELD(Ref<SequencePanel>, MovieGallery, None);
  FIELD(Ref<SequencePanel>, ArtworkGallery, None);
  FIELD(Ref<SequencePanel>, SoundGallery, None);
  FIELD(Ref<CanvasGroup>, Panels);  // holds all panels; takes no input while a dialog is open
  FIELD(Ref<SqDifficultyMenu>, DifficultyMenu);
  FIELD(Ref<SqLanguageMenu>, LanguageMenu);

  SETTING(bool, LogEnabled, false);
  SETTING(bool, AutoContinue, false);  // confirms the main menu without a tap, and shows no questions
  /// Questions that contain one of these only say that the player can't afford something. They get a single button.
  SETTING(std::vector<std::string>, ShortageNotices, "グルンボメダルが不足しております",
          "You do not have enough Grumcoins", "格伦宝徽章不足");

  void SetMenu(const Game::SequenceMenuInfo& info);
  Ref<SequencePanel> FindGallery(Game::ExtraModeInitialState::Gallery gallery) const;
  void OpenSystemDialog(const std::string& text);
  void OpenDifficultyMenu(bool isAsked);
  void OpenLanguageMenu(bool isAsked) { LanguageMenu->Open(isAsked); }

 private:
  using Mode = Game::SequenceMenuInfo::SequenceMode;

  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override;

  std::vector<std::pair<Mode, Ref<SequencePanel>>> GetPanels() const;
  Ref<SequencePanel> FindPanel(int mode) const;
  Ref<SequenceQuestion> FindDialog() const;  // returns the open dialog, or none
  void AnswerSystemDialog(bool isYes);

  bool isChoosingDifficulty_ = false;  // until the player has answered whether to begin
};

}  // namespace Kas
