#pragma once

#include "engine/animation/UIPlayable.h"
#include "screens/parts/SequencePanel.h"

namespace Kas {

/// A dialog in front of title 1's menus.
class SequenceDialog : public Component {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // its clip "SystemDialogOut" calls OnAnimationEndByOut at the end

  METHOD(OnAnimationEndByOut) { GetObject().SetActive(false); }
  /// Opens the dialog, even while it is closing. Does nothing if it is open already. `isAsked` is the core's own flag:
  /// many cores always send false, which therefore opens the dialog, too. But after a core has sent true, false only
  /// means that the question is over, and is ignored.
  void Open(bool isAsked = true);
  void Close() { Playable->Play("SystemDialogOut"); }

 protected:
  TapPause pause_;

 private:
  bool hasBeenAsked_ = false;
};

/// A question with rows to choose from. SequenceView activates it, and shows its back button.
class SequenceQuestion : public SequenceDialog {
 public:
  METHOD(OnClickOkButton);
  void OnBackClick();

 protected:
  virtual int GetSelectId() const = 0;  // returns the id that is sent to the core
  void Choose(const SequenceInfoParam::List& rows, const Ref<SequenceInfoParam>& row, int& id);
};

/// Asks for the difficulty of a chapter, in two lists.
class SqDifficultyMenu : public SequenceQuestion {
 public:
  FIELD(SequenceInfoParam::List, ListItem1);
  FIELD(SequenceInfoParam::List, ListItem2);

  METHOD(OnClickList1Button, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickList2Button, const Ref<SequenceInfoParam>& row);
  void Enabled() override;

 private:
  int GetSelectId() const override { return selectId1_ | selectId2_ << 4; }

  int selectId1_ = 1, selectId2_ = 1;
};

/// A choice of languages. Only the core knows what the rows mean.
class SqLanguageMenu : public SequenceQuestion {
 public:
  FIELD(SequenceInfoParam::List, ListItem);

  METHOD(OnClickListButton, const Ref<SequenceInfoParam>& row);
  void Enabled() override;

 private:
  int GetSelectId() const override { return selectId_; }

  int selectId_ = -1;
};

}  // namespace Kas
