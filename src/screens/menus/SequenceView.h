#pragma once

#include "screens/menus/SequenceDialog.h"
#include "screens/menus/SqChapterMenu.h"
#include "screens/menus/SqMainMenu.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The first title's menus and galleries: shows the panel that belongs to the core's sequence mode, and takes the lists
/// and questions that the core sends for them.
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
  FIELD(Ref<CanvasGroup>, Panels);  // holds all of them; dead while a dialog lies above
  FIELD(Ref<SqDifficultyMenu>, DifficultyMenu);
  FIELD(Ref<SqLanguageMenu>, LanguageMenu);

  SETTING(bool, LogEnabled, false);
  SETTING(bool, AutoContinue, false);  // confirms the main menu by itself, and answers no questions
  /// Questions that contain one of these only tell that there is too little to spend.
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
  Ref<SequenceQuestion> FindDialog() const;  // the one that is open
  void AnswerSystemDialog(bool isYes);

  bool isChoosingDifficulty_ = false;  // until the player has answered whether to begin
};

}  // namespace Kas
