#pragma once

#include "engine/animation/Animator.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/AnswerStair.h"

namespace Kas {

/// The list of remarks that the player can react to, within an open message window.
class ReActionTalkView : public BaseGameView<int> {
 public:
  FIELD(Ref<AnswerStair>, Stair);
  FIELD(Ref<Kas::Animator>, Animator);

  SETTING(bool, LogEnabled, true);

  METHOD(OnSelectButtonClick, Object& button);

  /// Stays as it is while no window is open, for as long as the core has remarks.
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  enum Mode { Hidden = 0, Choosing = 1, Closing = 2 };  // as the core counts

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return areContentsShown_; }

  void Offer(const Game::UpdateFrame& frame);
  void Choose(const Game::UpdateFrame& frame);

  bool areContentsShown_ = false;  // until all remarks are through
  bool isOffered_ = false;
};

}  // namespace Kas
