#pragma once

#include <map>

#include "engine/animation/UIPlayable.h"
#include "engine/ui/Events.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "protocol/game_ka2/Galleries.h"
#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// An entry of a Ka2GalleryMenu.
struct MenuItemData {
  int Id = 0;
  bool IsNew = false;
  bool Purchased = false;  // the player has it; all others look like empty places
  std::string Name = {};
  bool IsViewMedal = false;  // shows the price
  int Medal = 0;
};

/// A row of a Ka2GalleryMenu.
class Ka2GalleryRow : public Component, public ISubmit {
 public:
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Label>, Medal);
  FIELD(Ref<Object>, New);
  FIELD(Ref<Object>, Play, None);  // marks the piece of music that is playing

  void Show(const MenuItemData& item);
  void Redraw(const MenuItemData& item);

  void OnSubmit(SelectedEvent& event) override;  // needed because a toggle that is already on sends no event

 private:
  void ShowPurchased(bool isPurchased);
};

/// Title 2's list of things to choose from: which are available, which are new, and what the others cost. One row stays
/// selected. The owner creates the rows, opens the list and closes it; once it has closed, the rows are removed.
class Ka2GalleryMenu : public Component {
 public:
  FIELD(Color, MainColor);                  // of the chosen row
  FIELD(Ref<PoolBehaviour>, MenuItemPool);  // makes the rows
  FIELD(Ref<Image>, ActiveBg);              // highlights a chosen row; part of the row that all others are copied from
  FIELD(Ref<UIPlayable>, Playable);         // clips "Open" and "Close", which call the methods below at their end
  FIELD(Ref<ScrollView>, ScrollRect);
  FIELD(Event, Confirmed);          // fired by keys or pad; does the same as the button next to the list
  FIELD(Ref<Image>, Effect, None);  // also gets MainColor

  METHOD(OnClick, Object& row);
  METHOD(Confirm) { Confirmed.Fire(*this); }
  METHOD(OnAnimationEndOfOpen);
  METHOD(OnAnimationEndOfClose);

  int SelectId = 0;                // of the row that the player chose last
  bool PlayOpenComplated = false;  // true from the end of the opening animation to the end of the closing one
  std::map<int, Ref<Ka2GalleryRow>> Items;

  /// Converts the core's list; its flags say whether a thing is locked, for sale, new or known.
  static std::vector<MenuItemData> CreateMenuItems(const std::vector<GameKa2::Ka2GalleryItem>& items);
  /// Replaces all rows, and selects the first one. Ids have to be unique.
  void CreateItemObjects(const std::vector<MenuItemData>& items);
  /// Updates what is new or bought. Names and prices stay as they were created.
  void RedrawItems(const std::vector<MenuItemData>& items);
  /// While blocked, another row can be marked, but SelectId stays.
  void OnClickBlockUpdate(bool isBlocked) { onClickBlock_ = isBlocked; }
  void PlayOpen() { Playable->Play("Open"); }
  void PlayClose() { Playable->Play("Close"); }
  bool IsPlayOpen() const { return Playable->GetCurrentStateName() == "Open"; }

  void Created() override;

 private:
  void RemoveRows();
  bool IsClosing() const { return Playable->GetCurrentStateName() == "Close"; }

  bool onClickBlock_ = false;
};

}  // namespace Kas
