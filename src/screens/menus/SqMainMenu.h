#pragma once

#include "screens/menus/SequenceMenu.h"

namespace Kas {

/// The first title's main menu.
class SqMainMenu : public SequenceMenu {
 public:
  FIELD(Ref<Label>, Place, None);  // where the chosen row leads, if the core says so

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  bool IsWaiting(const Game::UpdateFrame& frame) const override;
  bool IsLeaving(const Game::UpdateFrame& frame) const override;
  void Confirm() override;
  void OnBackClick() override;
};

}  // namespace Kas
