#pragma once

#include <array>

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "screens/survival/SurvivalItem.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A page with the camp's things: a tab for each kind, tiles, and a leaf about the chosen one.
class SurvivalItemsView : public SurvivalGameUiView {
 public:
  FIELD(Ref<PoolBehaviour>, ItemRow);  // makes the tiles
  FIELD(Ref<ScrollView>, Scroll);
  FIELD(Ref<ToggleGroup>, Tabs);   // "Tab:1" and so on; those without things are hidden
  FIELD(Ref<Image>, Picture);      // the leaf
  FIELD(Ref<Object>, Unseen);      // in the picture's place, where nobody knows yet what it is
  FIELD(std::string, Atlas);       // has a picture for each kind of things
  FIELD(std::string, Things, "");  // an atlas of the story's own ones
  FIELD(Ref<Label>, Title);
  FIELD(Ref<Label>, Count);
  FIELD(Ref<Label>, TextDesc);

  METHOD(OnClickTab, Object& tab);
  METHOD(OnClickItem, Object& tile);

 protected:
  using Item = SurvivalCamp::Item;
  using Kinds = std::array<Game::Survival::ItemType, 5>;  // of the tabs

  SurvivalItemsView(SurvivalPage page, const Kinds& kinds) : SurvivalGameUiView(page), kinds_(kinds) {}

  static std::string GetUnknown();  // in the place of words that are a secret

  virtual bool IsListed(const Item&) const { return true; }
  virtual bool IsKnown(const Item&) const { return true; }  // else it is only a question mark
  virtual bool IsAim(const Item&) const { return false; }   // a tab begins with it, or else with its first thing
  virtual bool IsThere(const Item& item) const = 0;         // else it is faint
  virtual void ShowChoice(const Item* item);                // or none
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void OpenFirstTab(int nothing);  // the core hears that number until there is something to choose
  void Select(int id);
  Ref<SurvivalItem> FindTile(int id) const;

  int selectedTabId_ = 1, selectedItemId_ = 20;  // the core hears of them in every frame; 20: of nothing

 private:
  bool IsOnTab(const Item& item, int tab) const;
  std::vector<int> GetListed() const;
  void ShowTabs();
  void OpenTab(int tab);
  void RefreshItems();
  void ShowTile(SurvivalItem& tile, const Item& item);

  const Kinds kinds_;
  std::vector<int> listed_;  // the ids of all things on the tabs
  std::vector<Ref<SurvivalItem>> tiles_;
};

}  // namespace Kas
