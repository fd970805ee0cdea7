#pragma once

#include "screens/menus/SequenceMenu.h"

namespace Kas {

/// Title 1's main menu.
class SqMainMenu : public SequenceMenu {
 public:
  FIELD(Ref<Label>, Place, None);  // says where the chosen row leads, if the core has sent that

  void Enabled() override;
  void UpdateView(const Game::UpdateFrame& frame) override;

 private:
  bool IsWaiting(const Game::UpdateFrame& frame) const override;
  bool IsLeaving(const Game::UpdateFrame& frame) const override;
  void Confirm() override;
  void OnBackClick() override;
};

}  // namespace Kas
