#pragma once

#include "screens/parts/Ka2Dialog.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"

namespace Kas {

/// The second title's languages: the core is told of the voices', the program keeps the texts'. Both count from the
/// next start on.
class Ka2SelectLanguageView : public CoreModeView<&Game::UpdateFrame::Ka2SelectLanguage> {
 public:
  FIELD(Ref<Ka2Dialog>, SeqDiffLanguage);
  FIELD(std::vector<Ref<SelectButton>>, LanguageButtons);      // of the voices: Japanese, English
  FIELD(std::vector<Ref<SelectButton>>, TextLanguageButtons);  // English, Japanese, traditional Chinese

  SETTING(bool, LogEnabled, false);

  METHOD(OnSelectButtonClick, Object& button);
  METHOD(OnTextLanguageButtonClick, Object& button);
  METHOD(OnOkButtonClick);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
  void Process(Mode mode, const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return gameViewState_.Active || SeqDiffLanguage->IsShown(); }

  void Open();
  void Store(int voices);

  int select_ = 0;                 // the voices that were chosen here; 0: none
  int current_ = 0;                // those of the core, as the window closed last
  size_t voices_ = 0;              // the stored ones, as it opened
  size_t text_ = 0, newText_ = 0;  // places among the buttons
};

}  // namespace Kas
