#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "screens/parts/SequencePanel.h"

namespace Kas {

/// A menu whose rows stand in its template. The button that confirms the choice stands in the chosen row. It can be
/// used while the core waits for it.
class SequenceMenu : public SequencePanel {
 public:
  FIELD(SequenceInfoParam::List, ListItem);  // in the order of their ids
  FIELD(Ref<Object>, ButtonOK);
  FIELD(Ref<UIPlayable>, Playable);  // its "Close" ends with OnAnimationEndByOut
  FIELD(Ref<Kas::ScrollView>, ScrollView, None);
  FIELD(Ref<Object>, BackGround, None);  // of the way back, where the picture is as bright as its arrow

  METHOD(OnClickListButton, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickOkButton);
  METHOD(OnAnimationEndByOut);

  void SetItem(const SequenceInfo& info);
  void OfferToConfirm();  // what is chosen, if it can be
  void PlayCloseAnimation();

  void Created() override;
  void Enabled() override;  // begins at the first row, as the core does
  void Disabled() override { isClosing_ = false; }
  void UpdateView(const Game::UpdateFrame& frame) override;

 protected:
  virtual bool IsWaiting(const Game::UpdateFrame& frame) const = 0;         // the core, for a choice
  virtual bool IsLeaving(const Game::UpdateFrame&) const { return false; }  // it; then the menu closes
  virtual bool CanConfirm(const SequenceInfoParam& row) const { return row.IsThere(); }
  virtual void Confirm();
  void OnBackClick() override;
  void Choose(const Ref<SequenceInfoParam>& row);

  bool isClosing_ = false;
  Ref<SequenceInfoParam> chosen_;

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override {
    return [this](const Game::UpdateFrame& frame) { return IsWaiting(frame) && !isClosing_; };
  }

  bool isLeaving_ = false;  // the core, which may still say so when the menu comes back
  Ref<CanvasGroup> canvasGroup_;
};

}  // namespace Kas
