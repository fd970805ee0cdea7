#pragma once

#include "engine/animation/UIPlayable.h"
#include "screens/parts/SequencePanel.h"

namespace Kas {

/// A window that lies over the first title's menus.
class SequenceDialog : public Component {
 public:
  FIELD(Ref<UIPlayable>, Playable);  // its "SystemDialogOut" ends with OnAnimationEndByOut

  METHOD(OnAnimationEndByOut) { GetObject().SetActive(false); }
  /// An open one stays as it is, and one that still closes opens anew. Many cores never say that they ask; one that
  /// does tells by the opposite that it is over.
  void Open(bool isAsked = true);
  void Close() { Playable->Play("SystemDialogOut"); }

 protected:
  TapPause pause_;

 private:
  bool tellsEnd_ = false;
};

/// A question with rows to choose from. SequenceView switches it on, and offers its way back.
class SequenceQuestion : public SequenceDialog {
 public:
  METHOD(OnClickOkButton);
  void OnBackClick();

 protected:
  virtual int GetSelectId() const = 0;  // what the core is told
  void Choose(const SequenceInfoParam::List& rows, const Ref<SequenceInfoParam>& row, int& id);
};

/// How hard a chapter is to be, by two lists.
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

/// A choice of languages whose meaning is the core's.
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
