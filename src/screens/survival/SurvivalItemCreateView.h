#pragma once

#include "screens/survival/SurvivalItemsView.h"

namespace Kas {

/// What can be made of the camp's things. The core makes it. Only one of several aims counts at a time.
class SurvivalItemCreateView : public SurvivalItemsView {
 public:
  SurvivalItemCreateView();

  FIELD(Ref<Button>, CreateButton);  // seems to be off when nothing can be made; the core hears of a tap all the same

  METHOD(OnClickCreateItem);

 protected:
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;

 private:
  virtual void Tell(int tab, int item);
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool IsListed(const Item& item) const override;
  bool IsAim(const Item& item) const override { return item.IsClassTarget; }
  bool IsThere(const Item& item) const override { return item.CanCreate; }
  void ShowChoice(const Item* item) override;
};

/// The second title's core tells what there is a mode later, and all its aims count.
class Ka2SurvivalItemCreateView : public SurvivalItemCreateView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void TakeNews(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Tell(int tab, int item) override;
  bool IsListed(const Item&) const override { return true; }
};

}  // namespace Kas
