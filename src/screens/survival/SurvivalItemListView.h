#pragma once

#include "screens/survival/ActionSettingCharaRow.h"
#include "screens/survival/SurvivalItemsView.h"

namespace Kas {

/// The page with everything that the camp has. Some of it helps people: then the player chooses who gets it.
class SurvivalItemListView : public SurvivalItemsView {
 public:
  SurvivalItemListView();

  FIELD(Ref<PoolBehaviour>, CharaRow);  // creates the rows of people
  FIELD(Ref<Object>, UseItemButton);
  FIELD(Ref<Object>, AllButton);                      // gives the thing to everybody
  FIELD(Ref<Object>, CleanButton);                    // uses the thing for the camp itself
  FIELD(Ref<Object>, OneHint);                        // asks the player to tap a person
  FIELD(std::vector<Ref<CanvasGroup>>, BlackFilter);  // the parts that take no input while the player chooses a person
  FIELD(Ref<UIPlayable>, CharaPanelAnima);            // plays "Open" when people can be chosen, and "Close" afterwards

  METHOD(OnUseItemClick);
  METHOD(OnSelectCharacterClick, Object& person);
  METHOD(OpenConfirmDialog);

 private:
  virtual void SendRequest(int tab, int item, int person);
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool IsKnown(const Item& item) const override;  // the camp's goals are always known
  bool IsAvailable(const Item& item) const override { return item.Count > 0; }
  void ShowDetails(const Item* item) override;

  Ref<Object> FindActionControl(const Item& item) const;
  void ShowPeople();
  void SetCharaPanelOpen(bool isOpen);
  bool CanBeUsed(const Item& item) const;

  std::vector<Ref<ActionSettingCharaRow>> charactersRow_;
  int selectedCharacterId_ = 0;  // the person who was tapped last
  bool charaPanelOpened_ = false;
};

/// In title 2, even the camp's goals can be unknown.
class Ka2SurvivalItemListView : public SurvivalItemListView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void ReadUpdate(const Game::UpdateFrame& frame) override;
  void SendRequest(int tab, int item, int person) override;
  bool IsKnown(const Item& item) const override { return item.Count != -1; }
};

}  // namespace Kas
