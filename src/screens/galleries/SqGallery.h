#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/ScrollView.h"
#include "screens/galleries/ChestPreview.h"
#include "screens/parts/SequencePanel.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// What the first title's galleries share: a list of what lies in the chest, and a button that asks the core for the
/// chosen thing. The core leads through them by a mode, which each gallery reads in its own way.
class SqGallery : public SequencePanel {
 public:
  FIELD(Ref<Object>, Contents);  // all that gives way to what the core plays
  FIELD(Ref<Kas::ScrollView>, ScrollView);
  FIELD(Ref<PoolBehaviour>, BaseListItem, None);  // makes the rows; none: they stand in the template
  FIELD(Ref<Object>, ButtonOK);
  FIELD(Ref<UIPlayable>, Playable);  // its "Close" ends with OnAnimationEndByClose
  FIELD(Ref<Label>, GrumboMedal);    // what there is to spend
  FIELD(Ref<ChestPreview>, Preview);
  SETTING(bool, LogEnabled, true);

  METHOD(OnClickListButton, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickOkButton);
  METHOD(OnAnimationEndByClose);

  bool IsClosing() const override { return Playable->GetCurrentStateName() == "Close"; }
  void ClearList() override;
  void AddListItem(const SequenceInfo& info) override;
  void UpdateItem(const SequenceInfo& info) override;

  void Enabled() override;  // as at first, however the core has left it
  void UpdateView(const Game::UpdateFrame& frame) override;

 protected:
  virtual void EnterMode() {}   // once, when the core has another one
  virtual void ShowMode() = 0;  // in each frame
  virtual bool CanConfirm() const { return true; }
  BackButtonHandler::Predicate GetCanClickBackButton() override {
    return [](const Game::UpdateFrame& frame) { return frame.UpdateGallery.Mode == Choosing; };
  }
  void OnBackClick() override;

  enum { Opening, Choosing };
  enum { Locked };  // of an entry's flags: it isn't there, nor can it be bought
  /// The list can be used only while the button is there.
  void ShowList(bool isShown, bool hasButton);
  virtual void Choose(const Ref<SequenceInfoParam>& row);
  virtual void Confirm(int id);
  void ShowChosen(const Ref<SequenceInfoParam>& row);

  SequenceInfoParam::List listItem_;
  int mode_ = -1;  // the core's
};

}  // namespace Kas
