#include "engine/ui/EventSystem.h"
#include "screens/parts/Ka2GalleryMenu.h"
#include "tests/SceneTest.h"

namespace Kas {

class Ka2GalleryMenuTest : public SceneTest {
 protected:
  Ka2GalleryMenuTest() : menu(Open<Ka2GalleryMenu>("parts/Ka2GalleryMenu")) {}

  /// Returns the menu's items for things with these flags. The ids begin at `firstId`.
  static std::vector<MenuItemData> MakeItems(const std::vector<int>& flags, int firstId = 0) {
    std::vector<GameKa2::Ka2GalleryItem> items;
    for (int flag : flags)
      items.push_back({.Id = firstId + int(items.size()), .Name = {'A'}, .Flag = flag, .Price = 8});
    return Ka2GalleryMenu::CreateMenuItems(items);
  }
  void Wait(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end;) Scene::Step();
  }
  void Choose(int id) { menu.Items.at(id)->GetObject().Get<Toggle>()->Set(true); }
  std::string Describe(int id) {
    auto& row = *menu.Items.at(id);
    std::string text = row.GetObject().Get<Animator>()->GetBool("Missing") ? "closed" : "open";
    if (row.New->IsActive()) text += " new";
    if (row.Medal->GetObject().IsActive()) text += " " + row.Medal->Text;
    return text;
  }

  Ka2GalleryMenu& menu;
};

TEST_F(Ka2GalleryMenuTest, RowsShowWhatTheirFlagsMean) {
  menu.CreateItemObjects(MakeItems({-1, 0, 1, 2, 3, 4}));
  const char* expected[] = {"closed", "closed", "closed new 8", "open new", "open", "open"};
  for (int id = 0; id < 6; ++id) EXPECT_EQ(Describe(id), expected[id]) << id;

  menu.RedrawItems(MakeItems({0, 1, 2, 3}, 1));  // row 2 was bought
  EXPECT_EQ(Describe(2), "closed new 8");
  EXPECT_EQ(Describe(3), "open new");
  menu.RedrawItems({{.Id = 4, .Purchased = true, .IsViewMedal = true, .Medal = 8}, {.Id = 99}});
  EXPECT_EQ(Describe(4), "open") << "a bought row has no price any more, and an unknown id changes nothing";
}

TEST_F(Ka2GalleryMenuTest, TheMarkedRowIsTheSelectedOne) {
  menu.CreateItemObjects(MakeItems({3, 3, 3}));
  EXPECT_EQ(menu.SelectId, 0);
  Choose(2);
  EXPECT_EQ(menu.SelectId, 2);
  menu.OnClickBlockUpdate(true);
  Choose(1);
  EXPECT_EQ(menu.SelectId, 2) << "the selection stays while choosing is blocked";

  menu.CreateItemObjects(MakeItems({3, 3}, 5));
  EXPECT_EQ(menu.SelectId, 5) << "the first row of the next list is marked and selected";
  menu.CreateItemObjects({});
  EXPECT_TRUE(menu.Items.empty());
}

TEST_F(Ka2GalleryMenuTest, RowsLastUntilTheListHasClosed) {
  menu.CreateItemObjects(MakeItems({3, 3}));
  EXPECT_FALSE(menu.IsPlayOpen());
  menu.PlayOpen();
  EXPECT_TRUE(menu.IsPlayOpen());
  EXPECT_FALSE(menu.PlayOpenComplated);
  Wait(1);
  EXPECT_TRUE(menu.PlayOpenComplated);
  menu.CreateItemObjects(MakeItems({3, 3}));
  EXPECT_TRUE(menu.PlayOpenComplated) << "a new list in an open menu is open at once";
  menu.PlayClose();
  EXPECT_FALSE(menu.IsPlayOpen());
  EXPECT_EQ(menu.Items.size(), 2u);
  Wait(1);
  EXPECT_TRUE(menu.Items.empty());
  EXPECT_FALSE(menu.PlayOpenComplated);
}

TEST_F(Ka2GalleryMenuTest, KeysComeBackWhenNothingLiesOverTheListAnyMore) {
  menu.CreateItemObjects(MakeItems({3, 3}));
  menu.PlayOpen();
  Wait(1);
  auto& window = Scene::GetRoot().AddChild("Window without buttons");
  EventSystem::OpenWindow(window);
  EventSystem::Select(None);
  Scene::Step();
  EXPECT_FALSE(EventSystem::GetSelected());
  window.Destroy();
  Scene::Step();
  EXPECT_TRUE(EventSystem::GetSelected() == Ref<Object>(menu.Items.at(0)->GetObject()));
}

}  // namespace Kas
