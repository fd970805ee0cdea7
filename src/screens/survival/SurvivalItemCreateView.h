#pragma once

#include "screens/survival/SurvivalItemsView.h"

namespace Kas {

/// The page where the player has things made. Of the camp's goals, only the current one is listed.
class SurvivalItemCreateView : public SurvivalItemsView {
 public:
  SurvivalItemCreateView();

  FIELD(Ref<Button>, CreateButton);  // looks disabled if the selected thing can't be made, but still sends taps

  METHOD(OnClickCreateItem);

 protected:
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;

 private:
  virtual void SendRequest(int tab, int item);
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool IsListed(const Item& item) const override;
  bool IsGoal(const Item& item) const override { return item.IsClassTarget; }
  bool IsAvailable(const Item& item) const override { return item.CanCreate; }
  void ShowDetails(const Item* item) override;
};

/// Title 2's core sends the list of things one mode later, and all of the camp's goals are listed.
class Ka2SurvivalItemCreateView : public SurvivalItemCreateView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void ReadUpdate(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void SendRequest(int tab, int item) override;
  bool IsListed(const Item&) const override { return true; }
};

}  // namespace Kas
