#pragma once

#include "engine/animation/UIPlayable.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"
#include "screens/parts/SequencePanel.h"

namespace Kas {

/// A menu whose rows are part of its template. The selected row holds the button that confirms it. The menu takes input
/// only while the core waits for a choice.
class SequenceMenu : public SequencePanel {
 public:
  FIELD(SequenceInfoParam::List, ListItem);  // in the order of their ids
  FIELD(Ref<Object>, ButtonOK);
  FIELD(Ref<UIPlayable>, Playable);  // its clip "Close" calls OnAnimationEndByOut at the end
  FIELD(Ref<Kas::ScrollView>, ScrollView, None);
  FIELD(Ref<Object>, BackGround, None);  // behind the back button, which a bright picture would hide

  METHOD(OnClickListButton, const Ref<SequenceInfoParam>& row);
  METHOD(OnClickOkButton);
  METHOD(OnAnimationEndByOut);

  void SetItem(const SequenceInfo& info);
  void UpdateConfirmButton();  // shows the button if the selected row can be confirmed
  void PlayCloseAnimation();

  void Created() override;
  void Enabled() override;  // begins at the first row, as the core does
  void Disabled() override { isClosing_ = false; }
  void UpdateView(const Game::UpdateFrame& frame) override;

 protected:
  virtual bool IsWaiting(const Game::UpdateFrame& frame) const = 0;         // whether the core waits for a choice
  virtual bool IsLeaving(const Game::UpdateFrame&) const { return false; }  // whether the core leaves the menu
  virtual bool CanConfirm(const SequenceInfoParam& row) const { return row.IsAvailable(); }
  virtual void Confirm();
  void OnBackClick() override;
  void Choose(const Ref<SequenceInfoParam>& row);

  bool isClosing_ = false;
  Ref<SequenceInfoParam> chosen_;

 private:
  BackButtonHandler::Predicate GetCanClickBackButton() override {
    return [this](const Game::UpdateFrame& frame) { return IsWaiting(frame) && !isClosing_; };
  }

  bool isLeaving_ = false;  // IsLeaving in the last frame; set by Enabled, since the core may still be leaving the menu
  Ref<CanvasGroup> canvasGroup_;
};

}  // namespace Kas
