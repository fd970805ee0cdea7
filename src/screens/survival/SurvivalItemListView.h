#pragma once

#include "screens/survival/ActionSettingCharaRow.h"
#include "screens/survival/SurvivalItemsView.h"

namespace Kas {

/// What the camp has. Some of it helps people: then the player says who gets it.
class SurvivalItemListView : public SurvivalItemsView {
 public:
  SurvivalItemListView();

  FIELD(Ref<PoolBehaviour>, CharaRow);  // makes the people
  FIELD(Ref<Object>, UseItemButton);
  FIELD(Ref<Object>, AllButton);                      // for everybody
  FIELD(Ref<Object>, CleanButton);                    // for the camp itself
  FIELD(Ref<Object>, OneHint);                        // somebody has to be tapped
  FIELD(std::vector<Ref<CanvasGroup>>, BlackFilter);  // what gives way while people can be chosen
  FIELD(Ref<UIPlayable>, CharaPanelAnima);            // "Open" when people can be chosen, "Close"

  METHOD(OnUseItemClick);
  METHOD(OnSelectCharacterClick, Object& person);
  METHOD(OpenConfirmDialog);

 private:
  virtual void Tell(int tab, int item, int person);
  void BeforeProcess(const Game::UpdateFrame& frame) override;
  void EnterMode(int mode, const Game::UpdateFrame& frame) override;
  void Process(int mode, const Game::UpdateFrame& frame) override;
  bool IsKnown(const Item& item) const override;  // what the camp works for is no secret
  bool IsThere(const Item& item) const override { return item.Count > 0; }
  void ShowChoice(const Item* item) override;

  Ref<Object> FindOffer(const Item& item) const;
  void ShowPeople();
  void AskWhoGetsIt(bool isAsking);
  bool CanBeUsed(const Item& item) const;

  std::vector<Ref<ActionSettingCharaRow>> charactersRow_;
  int selectedCharacterId_ = 0;  // the last one who was tapped
  bool charaPanelOpened_ = false;
};

/// The second title's aims are a secret until there is one.
class Ka2SurvivalItemListView : public SurvivalItemListView {
  std::optional<int> FindMode(const Game::UpdateFrame& frame) const override;
  void TakeNews(const Game::UpdateFrame& frame) override;
  void Tell(int tab, int item, int person) override;
  bool IsKnown(const Item& item) const override { return item.Count != -1; }
};

}  // namespace Kas
