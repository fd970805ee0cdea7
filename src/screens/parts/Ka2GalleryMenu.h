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
  bool Purchased = false;  // open to the player; the others look like empty places
  std::string Name = {};
  bool IsViewMedal = false;  // tells the price
  int Medal = 0;
};

/// Its row.
class Ka2GalleryRow : public Component, public ISubmit {
 public:
  FIELD(Ref<Label>, Name);
  FIELD(Ref<Label>, Medal);
  FIELD(Ref<Object>, New);
  FIELD(Ref<Object>, Play, None);  // marks the music that is heard

  void Show(const MenuItemData& item);
  void Redraw(const MenuItemData& item);

  void OnSubmit(SelectedEvent& event) override;  // a toggle that stays on tells nobody

 private:
  void ShowPurchased(bool isPurchased);
};

/// Title 2's list of things to choose from: what is open, what is new, and what the others cost. One row stays chosen;
/// its id tells which. The owner makes the rows, opens the list, and asks it to close, which ends with the rows' end.
class Ka2GalleryMenu : public Component {
 public:
  FIELD(Color, MainColor);                  // of the chosen row
  FIELD(Ref<PoolBehaviour>, MenuItemPool);  // makes the rows
  FIELD(Ref<Image>, ActiveBg);              // of the row that the others are copied from
  FIELD(Ref<UIPlayable>, Playable);         // "Open" and "Close", which end with the methods below
  FIELD(Ref<ScrollView>, ScrollRect);
  FIELD(Event, Confirmed);          // by keys or pad, in place of the button beside the list
  FIELD(Ref<Image>, Effect, None);  // gets the same colour

  METHOD(OnClick, Object& row);
  METHOD(Confirm) { Confirmed.Fire(*this); }
  METHOD(OnAnimationEndOfOpen);
  METHOD(OnAnimationEndOfClose);

  int SelectId = 0;                // of the row that the player chose last
  bool PlayOpenComplated = false;  // from the end of the opening to that of the closing
  std::map<int, Ref<Ka2GalleryRow>> Items;

  /// What the core says of each thing: closed, for sale, new, or known.
  static std::vector<MenuItemData> CreateMenuItems(const std::vector<GameKa2::Ka2GalleryItem>& items);
  /// In place of an earlier list. Ids differ within it; the first row is chosen.
  void CreateItemObjects(const std::vector<MenuItemData>& items);
  /// Names and prices stay as they were made.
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
