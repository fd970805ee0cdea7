#pragma once

#include "screens/menus/SequenceDialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// Asks for the languages of texts and voices. The texts change with the next start, the voices at once.
class SqLanguageAllMenu : public SequenceDialog {
 public:
  FIELD(SequenceInfoParam::List, ListItem);   // texts: English, Japanese, Chinese
  FIELD(SequenceInfoParam::List, ListItem2);  // voices: Japanese, English

  METHOD(OnClickListButton, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickList2Button, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickOkButton);

  void Init();  // opens it with the stored languages

 private:
  struct Choice {
    int Id = 0, Stored = 0;
    bool HasChanged() const { return Id != Stored; }
  };
  void Choose(const SequenceInfoParam::List& rows, const Ref<SequenceInfoParam>& row, Choice& choice);

  Choice text_, voice_;
};

/// Opens the dialog when the core requests it.
class Ka1SelectLanguageView : public CoreModeView<&Game::UpdateFrame::Ka1LanguageSelect> {
 public:
  FIELD(Ref<SqLanguageAllMenu>, Dialog);

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
