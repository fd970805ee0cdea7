#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "protocol/game/System.h"
#include "ui/Page.h"
#include "ui/widgets/PoolBehaviour.h"
#include "ui/widgets/ScrollListBehaviour.h"

namespace Kas {

/// Where the player chooses a slot to save into ("?mode=save") or to load from ("?mode=refused" after a save that the
/// core can't go on with). The core gets one answer, when the page is left.
class SaveDataSelectPage : public Page, public ScrollListBehaviour::IScrollListOwner {
 public:
  struct Item {
    int SlotNum = 0;
    bool IsAutoSave = false, Disabled = false;
    std::string Title{}, DateTime{};
    std::shared_ptr<const Game::SaveData> SaveData{};  // none in an empty slot
    std::optional<Texture> Thumbnail{};                // once its row was seen
  };

  FIELD(Ref<ScrollListBehaviour>, ScrollList);
  FIELD(Ref<PoolBehaviour>, ItemPool);
  FIELD(Ref<Label>, Heading);
  FIELD(Ref<Rect>, Content);           // where rows go
  FIELD(Ref<Object>, OtherLanguages);  // tells why saves made in another language aren't listed

  METHOD(OnSaveDataClick, Object& row);

  void OnStartPage(const Option& option) override;
  Task AfterActivate(Option option) override;
  bool OnBackKeyPushed(const Option& option) override;

  Object& CreateItem(const ScrollListBehaviour::ScrollItem& item) override;
  void DeleteItem(const ScrollListBehaviour::ScrollItem& item) override;

 private:
  void AddItem(int slot);
  void AskToSave(const Item& item);
  Task AskToLoad(Item item);
  void LoadNow(const Item& item);

  bool isSave_ = false;
  std::vector<Item> items_;
  std::optional<Game::SaveDataSelectRequest> result_;
  bool isPopUpOpen_ = false;
};

/// One slot on that page.
class SaveDataListItem : public Component {
 public:
  FIELD(Ref<Object>, Record);
  FIELD(Ref<Object>, Empty);
  FIELD(Ref<Label>, EmptyText);
  FIELD(Ref<Object>, NewMark);  // in an empty slot, where something can be saved
  FIELD(Ref<Label>, TitleText);
  FIELD(Ref<Label>, DateTimeText);
  FIELD(Ref<Label>, SlotMark);
  FIELD(Ref<Object>, AutoMark);
  FIELD(Ref<RawImage>, ThumbnailImage);
  FIELD(Ref<Kas::Image>, DefaultThumbnailImage);  // with the title's logo
  FIELD(Ref<CanvasGroup>, Group);
  FIELD(Vector2, ThumbnailSize, 160, 108);  // the box that holds it

  void Redraw(const SaveDataSelectPage::Item& item);
  /// The largest size of a picture's shape that fits into a box.
  static Vector2 GetInnerSize(Vector2 box, Vector2 picture);
};

}  // namespace Kas
