#pragma once

#include "screens/menus/SequenceDialog.h"
#include "ui/BaseGameView.h"

namespace Kas {

/// The languages of texts and voices. Texts change with the next start, voices at once.
class SqLanguageAllMenu : public SequenceDialog {
 public:
  FIELD(SequenceInfoParam::List, ListItem);   // texts: English, Japanese, Chinese
  FIELD(SequenceInfoParam::List, ListItem2);  // voices: Japanese, English

  METHOD(OnClickListButton, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickList2Button, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickOkButton);

  void Init();  // with what is stored

 private:
  struct Choice {
    int Id = 0, Stored = 0;
    bool HasChanged() const { return Id != Stored; }
  };
  void Choose(const SequenceInfoParam::List& rows, const Ref<SequenceInfoParam>& row, Choice& choice);

  Choice text_, voice_;
};

/// The screen that opens it for the core.
class Ka1SelectLanguageView : public CoreModeView<&Game::UpdateFrame::Ka1LanguageSelect> {
 public:
  FIELD(Ref<SqLanguageAllMenu>, Dialog);

  SETTING(bool, LogEnabled, false);

 private:
  void EnterMode(Mode mode, const Game::UpdateFrame& frame) override;
};

}  // namespace Kas
