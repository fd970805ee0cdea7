#pragma once

#include "screens/menus/SequenceMenu.h"

namespace Kas {

/// Title 1's menu of extras: its galleries, and two entries that are secret until the player unlocks them.
class SqExtraMenu : public SequenceMenu {
 public:
  FIELD(Ref<Label>, GrumboMedal);  // how many beads the player has
  FIELD(Ref<Object>, About);
  FIELD(Ref<Object>, Hint);  // shown instead of About for a secret entry; says how to unlock it

  void Init(const Game::UpdateFrame& frame) override;
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  bool IsWaiting(const Game::UpdateFrame& frame) const override;
  bool CanConfirm(const SequenceInfoParam&) const override { return true; }
  void Confirm() override;
};

}  // namespace Kas
