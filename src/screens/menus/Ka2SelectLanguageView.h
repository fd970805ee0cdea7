#pragma once

#include "screens/parts/Ka2Dialog.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"

namespace Kas {

/// Asks for the languages of title 2's texts and voices, and stores both. Only the language of the voices is also sent
/// to the core. Both take effect with the next start.
class Ka2SelectLanguageView : public CoreModeView<&Game::UpdateFrame::Ka2SelectLanguage> {
 public:
  FIELD(Ref<Ka2Dialog>, SeqDiffLanguage);
  FIELD(std::vector<Ref<SelectButton>>, LanguageButtons);      // for the voices: Japanese, English
  FIELD(std::vector<Ref<SelectButton>>, TextLanguageButtons);  // for the texts: English, Japanese, traditional Chinese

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

  int select_ = 0;                       // number of the chosen button for the voices, from 1; 0: none
  int coreVoices_ = 0;                   // the core's language of voices when the dialog was last closed
  size_t storedVoices_ = 0;              // the stored language of voices when the dialog opened
  size_t storedText_ = 0, newText_ = 0;  // the stored and the chosen language, as indexes into TextLanguageButtons
};

}  // namespace Kas
