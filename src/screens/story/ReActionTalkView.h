#pragma once

#include "engine/animation/Animator.h"
#include "ui/BaseGameView.h"
#include "ui/widgets/ChoiceButton.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The list of remarks that the player can react to, within an open message window.
class ReActionTalkView : public BaseGameView<int> {
 public:
  FIELD(Ref<PoolBehaviour>, ContentBase);
  FIELD(Ref<Kas::Animator>, Animator);

  FIELD(float, Height, 96);
  FIELD(float, Step, 25);  // each row is this much narrower than the one above
  FIELD(float, Indent, 128);
  FIELD(float, MinIndent, 52);  // a fifth remark still has room for its ring
  FIELD(float, MinTextWidth, 576);
  FIELD(float, TextMargin, 36);
  FIELD(Color, NewColor, White);
  FIELD(Color, TakenColor, 0.5f, 0.5f, 0.5f, 1);

  SETTING(bool, LogEnabled, true);

  METHOD(OnSelectButtonClick, Object& button);

  /// Stays as it is while no window is open.
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  enum Mode { Hidden = 0, Choosing = 1, Closing = 2 };  // as the core counts

  int GetMode(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void ExitMode(int mode, const Game::UpdateFrame& frame) override;
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  bool AreContentsShown() const override { return areContentsShown_; }

  void Offer(const Game::UpdateFrame& frame);
  void SetWidths();
  void Choose(const Game::UpdateFrame& frame);
  void SetInteractable(bool isInteractable);

  bool areContentsShown_ = false;  // until all remarks are through
  bool isOffered_ = false, isReady_ = false;
  std::vector<Ref<ChoiceButton>> rows_;
  Ref<ChoiceButton> tappedRow_;
  int answer_ = -1;  // none yet
  double choosingSince_ = 0;
};

}  // namespace Kas
