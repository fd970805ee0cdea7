#pragma once

#include <array>

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "screens/survival/SurvivalGameUiView.h"
#include "screens/survival/SurvivalItem.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// A page with the camp's things: a tab for each kind, tiles, and a detail page about the selected thing.
class SurvivalItemsView : public SurvivalGameUiView {
 public:
  FIELD(Ref<PoolBehaviour>, ItemRow);  // creates the tiles
  FIELD(Ref<ScrollView>, Scroll);
  FIELD(Ref<ToggleGroup>, Tabs);   // "Tab:1" and so on; those without things are hidden
  FIELD(Ref<Image>, Picture);      // this and the fields below are the detail page
  FIELD(Ref<Object>, Unseen);      // shown instead of Picture if the thing is unknown
  FIELD(std::string, Atlas);       // the atlas with a picture for each kind of thing
  FIELD(std::string, Things, "");  // the atlas with pictures of the story's own things
  FIELD(Ref<Label>, Title);
  FIELD(Ref<Label>, Count);
  FIELD(Ref<Label>, TextDesc);

  METHOD(OnClickTab, Object& tab);
  METHOD(OnClickItem, Object& tile);

 protected:
  using Item = SurvivalCamp::Item;
  using Kinds = std::array<Game::Survival::ItemType, 5>;  // the kind of things on each tab

  SurvivalItemsView(SurvivalPage page, const Kinds& kinds) : SurvivalGameUiView(page), kinds_(kinds) {}

  static std::string GetSecretText();  // replaces texts that are still secret

  virtual bool IsListed(const Item&) const { return true; }
  virtual bool IsKnown(const Item&) const { return true; }  // otherwise only a question mark is shown
  virtual bool IsGoal(const Item&) const { return false; }  // selected when its tab opens, or else the first thing
  virtual bool IsAvailable(const Item& item) const = 0;     // otherwise it is dimmed
  virtual void ShowDetails(const Item* item);               // null if nothing is selected
  void Process(int mode, const Game::UpdateFrame& frame) override;

  void OpenFirstTab(int noItem);  // `noItem` is sent to the core until something is selected
  void Select(int id);
  Ref<SurvivalItem> FindTile(int id) const;

  int selectedTabId_ = 1, selectedItemId_ = 20;  // sent to the core in every frame; 20: none

 private:
  bool IsOnTab(const Item& item, int tab) const;
  std::vector<int> GetListedIds() const;
  void ShowTabs();
  void OpenTab(int tab);
  void RefreshItems();
  void ShowTile(SurvivalItem& tile, const Item& item);

  const Kinds kinds_;
  std::vector<int> listedIds_;  // the ids of all things on the tabs
  std::vector<Ref<SurvivalItem>> tiles_;
};

}  // namespace Kas
