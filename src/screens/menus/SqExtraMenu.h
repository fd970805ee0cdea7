#pragma once

#include "screens/menus/SequenceMenu.h"

namespace Kas {

/// What else the first title has: its galleries, and two things that stay secret until the player has earned them.
class SqExtraMenu : public SequenceMenu {
 public:
  FIELD(Ref<Label>, GrumboMedal);  // what there is to spend
  FIELD(Ref<Object>, About);
  FIELD(Ref<Object>, Hint);  // in its place beside a secret: how it opens

  void Init(const Game::UpdateFrame& frame) override;
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  bool IsWaiting(const Game::UpdateFrame& frame) const override;
  bool CanConfirm(const SequenceInfoParam&) const override { return true; }
  void Confirm() override;
};

}  // namespace Kas
