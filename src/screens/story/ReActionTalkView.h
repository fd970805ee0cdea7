#pragma once

#include "engine/animation/Animator.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/AnswerList.h"

namespace Kas {

/// The list of remarks that the player can react to, within an open message window.
class ReActionTalkView : public BaseGameView<int> {
 public:
  FIELD(Ref<AnswerList>, Choice);
  FIELD(Ref<Kas::Animator>, Animator);

  SETTING(bool, LogEnabled, true);

  METHOD(OnSelectButtonClick, Object& button);

  /// While no message window is open, the list ignores frames and stays as it is, until the core has no more remarks.
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  enum Mode { Hidden = 0, Choosing = 1, Closing = 2 };  // the core's numbers

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return areContentsShown_; }

  void Offer(const Game::UpdateFrame& frame);
  void Choose(const Game::UpdateFrame& frame);

  bool areContentsShown_ = false;  // stays true until the core has no more remarks
  bool isOffered_ = false;
};

}  // namespace Kas
