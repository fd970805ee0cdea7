#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "protocol/game/System.h"
#include "ui/Page.h"
#include "ui/widgets/PoolBehaviour.h"
#include "ui/widgets/ScrollListBehaviour.h"

namespace Kas {

/// The page on which the player chooses a slot: with "?mode=save" to save into, else to load from. With
/// "?mode=refused", it also says that the core couldn't continue from the save that was loaded last. The core gets one
/// answer, when the player leaves the page.
class SaveDataSelectPage : public Page, public ScrollListBehaviour::IScrollListOwner {
 public:
  struct Item {
    int SlotNum = 0;
    bool IsAutoSave = false, Disabled = false;
    std::string Title{}, DateTime{};
    std::shared_ptr<const Game::SaveData> SaveData{};  // none in an empty slot
    std::optional<Texture> Thumbnail{};                // decoded when its row is first shown
  };

  FIELD(Ref<ScrollListBehaviour>, ScrollList);
  FIELD(Ref<PoolBehaviour>, ItemPool);
  FIELD(Ref<Label>, Heading);
  FIELD(Ref<Rect>, Content);           // the rows' parent
  FIELD(Ref<Object>, OtherLanguages);  // explains why saves made in another language aren't listed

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
  FIELD(Ref<Object>, NewMark);  // marks an empty slot when the player is saving
  FIELD(Ref<Label>, TitleText);
  FIELD(Ref<Label>, DateTimeText);
  FIELD(Ref<Label>, SlotMark);
  FIELD(Ref<Object>, AutoMark);
  FIELD(Ref<RawImage>, ThumbnailImage);
  FIELD(Ref<Kas::Image>, DefaultThumbnailImage);  // shows the title's logo if there is no thumbnail
  FIELD(Ref<CanvasGroup>, Group);
  FIELD(Vector2, ThumbnailSize, 160, 108);  // the box into which the thumbnail is fitted

  void Redraw(const SaveDataSelectPage::Item& item);
  /// Returns the largest size with the picture's aspect ratio that fits into the box.
  static Vector2 GetInnerSize(Vector2 box, Vector2 picture);
};

}  // namespace Kas
