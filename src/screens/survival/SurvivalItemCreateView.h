#pragma once

#include "screens/survival/SurvivalItemsView.h"

namespace Kas {

/// What can be made of the camp's things. The core makes it.
class SurvivalItemCreateView : public SurvivalItemsView {
 public:
  SurvivalItemCreateView();

  FIELD(Ref<Button>, CreateButton);  // seems to be off when nothing can be made; the core hears of a tap all the same

  METHOD(OnClickCreateItem);

 private:
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool IsListed(const Item& item) const override;
  bool IsThere(const Item& item) const override { return item.CanCreate; }
  void ShowChoice(const Item* item) override;
};

}  // namespace Kas
