#pragma once

#include "engine/ui/Events.h"
#include "engine/ui/Label.h"
#include "ui/widgets/PoolBehaviour.h"
#include "ui/widgets/ScrollListBehaviour.h"

namespace Kas {

/// Lets developers choose the content that the start downloads, out of a list on their server.
class InitializeServerSelector : public Component, public ICancel, public ScrollListBehaviour::IScrollListOwner {
 public:
  struct Item {
    std::string Name, CfsTag;  // the tag is without "kas-"; if empty, the tag that fits the program
  };

  FIELD(Ref<PoolBehaviour>, ItemPool);
  FIELD(Ref<ScrollListBehaviour>, ScrollList);
  FIELD(Ref<Object>, Content);
  FIELD(Ref<Label>, Note);  // the server's address, or why there is no list

  SETTING(std::string, ServerUrl, "https://develop.kasplayer.example/");  // ends in "/"

  METHOD(OnItemClick, Object& row);
  METHOD(OnCloseButtonClick);

  void Init();
  void Created() override { GetObject().SetActive(false); }
  void OnCancel(SelectedEvent&) override { OnCloseButtonClick(); }

  Object& CreateItem(const ScrollListBehaviour::ScrollItem& item) override;
  void DeleteItem(const ScrollListBehaviour::ScrollItem& item) override { ItemPool->Release(*item.Obj); }

  /// Reads lines "name,tag". Skips lines of another form, and tags with characters that could lead to another address.
  static std::vector<Item> ReadList(std::string_view text);

 private:
  Task Fetch();
  void ShowChosen(const Object& row);

  std::vector<Item> hostList_;
  std::string currentTag_;
};

}  // namespace Kas
