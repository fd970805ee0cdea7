#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/ScrollView.h"
#include "screens/galleries/ChestPreview.h"
#include "screens/parts/SequencePanel.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The base of title 1's galleries: a list of items, and a button that asks the core to show or play the selected one.
/// The core sends a mode that says what the gallery does now. Apart from Opening and Choosing, its numbers mean
/// something else in each gallery.
class SqGallery : public SequencePanel {
 public:
  FIELD(Ref<Object>, Contents);  // everything that is hidden while the core plays something
  FIELD(Ref<Kas::ScrollView>, ScrollView);
  FIELD(Ref<PoolBehaviour>, BaseListItem, None);  // creates the rows; none if they are part of the template
  FIELD(Ref<Object>, ButtonOK);
  FIELD(Ref<UIPlayable>, Playable);  // its clip "Close" calls OnAnimationEndByClose at the end
  FIELD(Ref<Label>, GrumboMedal);    // how many beads the player has
  FIELD(Ref<ChestPreview>, Preview);
  SETTING(bool, LogEnabled, true);

  METHOD(OnClickListButton, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickOkButton);
  METHOD(OnAnimationEndByClose);

  bool IsClosing() const override { return Playable->GetCurrentStateName() == "Close"; }
  void ClearList() override;
  void AddListItem(const SequenceInfo& info) override;
  void UpdateItem(const SequenceInfo& info) override;

  void Enabled() override;  // resets the gallery, since the core may have left it in any mode
  void UpdateView(const Game::UpdateFrame& frame) override;

 protected:
  virtual void EnterMode() {}   // called once when the core's mode has changed
  virtual void ShowMode() = 0;  // called in each frame
  virtual bool CanConfirm() const { return true; }
  BackButtonHandler::Predicate GetCanClickBackButton() override {
    return [](const Game::UpdateFrame& frame) { return frame.UpdateGallery.Mode == Choosing; };
  }
  void OnBackClick() override;

  enum { Opening, Choosing };
  enum { Locked };  // an entry's flag: the player doesn't have it, and can't buy it
  /// Shows or hides the list, and the button that confirms the selected row. The focus only moves to the list once the
  /// button is there, too.
  void ShowList(bool isShown, bool hasButton);
  virtual void Choose(const Ref<SequenceInfoParam>& row);
  virtual void Confirm(int id);
  void ShowChosen(const Ref<SequenceInfoParam>& row);

  SequenceInfoParam::List listItem_;
  int mode_ = -1;  // the last mode that the core has sent
};

}  // namespace Kas
