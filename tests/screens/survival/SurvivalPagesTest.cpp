#include <fmt/ranges.h>

#include "core/Util.h"
#include "engine/ui/EventSystem.h"
#include "screens/survival/SurvivalActionSelectView.h"
#include "screens/survival/SurvivalActionSettingView.h"
#include "screens/survival/SurvivalCollectView.h"
#include "screens/survival/SurvivalItemCreateView.h"
#include "screens/survival/SurvivalItemListView.h"
#include "screens/survival/SurvivalPlace.h"
#include "tests/content/MasterTables.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

using Survival = Game::Survival;
using enum Game::KaCtrl;
using Controls = std::vector<Game::KaCtrl>;

/// Tests the pages of both titles' camps, and plays the core's part.
class SurvivalPagesTest : public MainUiTest {
 protected:
  /// Loads a story with six places, in addition to those that all stories have.
  SurvivalPagesTest() {
    std::vector<Master::I18nMessage> words;
    for (int place = 2; place < 8; ++place)
      for (auto suffix : {"", "の説明"})
        words.push_back(
            {.Id = fmt::format("行き先{}{}", place, suffix), .Text = fmt::format("{}{}", place, suffix), .Tag = "T"});
    MasterTables().Add(words).Load();
  }
  ~SurvivalPagesTest() override { MasterTables().Load(); }

  template <class View>
  View& OpenPage(SurvivalPage page) {
    page_ = int(page);
    auto& object = Templates::Get("survival/" + std::string(NameOf<View>())).Copy(*AppBrowser::GetViewHolder());
    view_ = object.Get<IGameView>();
    frame.ScriptCtr.GameMode = 1;
    survival.ItemDiff = survival.CharacterDiff = -1;
    return *object.Get<View>();
  }

  /// Plays one frame in a mode of the core, or as many as fit into the given seconds.
  void Play(int mode, double seconds = 0) {
    survival.Target = page_;
    survival.Mode.assign(5, 0);
    survival.Mode[size_t(page_)] = mode;
    frame.Ka2SurvivalItemCreate.Mode = decltype(frame.Ka2SurvivalItemCreate.Mode)(mode);
    frame.Ka2SurvivalActionSelect.Mode = decltype(frame.Ka2SurvivalActionSelect.Mode)(mode);
    frame.Ka2SurvivalActionSetting.Mode = decltype(frame.Ka2SurvivalActionSetting.Mode)(mode);
    double end = Time::Game + seconds;
    do {
      view_->UpdateView(frame);
      Scene::Step();
    } while (Time::Game < end);
  }
  template <class T>
  static std::vector<Ref<T>> GetShown(const Component& view) {
    auto all = view.GetObject().template GetAllInChildren<T>();
    std::erase_if(all, [](auto& each) { return !each->GetObject().IsActiveInScene(); });
    return all;
  }
  void Answer(bool isYes) {
    auto& dialog = *Scene::GetRoot().GetInChildren<SurvivalConfirmDialog>();
    dialog.Close(isYes);
    dialog.Close(!isYes);  // the first answer counts
  }

  Game::UpdateFrame frame;
  Game::UpdateSurvival& survival = frame.UpdateSurvival;

 private:
  Ref<IGameView> view_;
  int page_ = 0;
};

TEST_F(SurvivalPagesTest, PeopleAreSentByTheirPlaceInTheList) {
  auto& view = OpenPage<SurvivalActionSettingView>(SurvivalPage::Tasks);
  for (int i = 0; i < 10; ++i)
    survival.Characters.push_back({.Target = Survival::Spot(i == 9 ? 11 : i % 3), .Hp = i == 4 ? 0 : 50, .Id = 90 - i});
  Play(3, 0.5);
  Play(5);
  TakeControls();
  auto& tasks = view.ActionGroup->GetObject();
  auto expectSent = [&](int index, int spot) {
    TakeRequests<Game::SurvivalActionSettingRequest>();
    Play(5);
    auto requests = TakeRequests<Game::SurvivalActionSettingRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].CharacterId, index);
    EXPECT_EQ(int(requests[0].Spot), spot);
  };
  expectSent(0, 0);
  view.OnCharacterRowClick(view.GetObject().ResolveName("chara:2"));
  EXPECT_EQ(Util::GetId(*view.ActionGroup->GetOn()), 2);
  tasks.ResolveName("Task:6").Get<Toggle>()->Flip();
  expectSent(2, 6);

  view.OnCharacterRowClick(view.GetObject().ResolveName("chara:4"));  // can't act
  EXPECT_FALSE(view.ActionGroup->GetOn());
  tasks.ResolveName("Task:6").Get<Toggle>()->Flip();
  expectSent(4, 1);

  auto& tab = *view.TabGroup->GetObject().ResolveName("Tab:1").Get<Toggle>();
  tab.Flip();
  tab.Flip();
  expectSent(8, 2);
  EXPECT_EQ(TakeControls(), Controls{CtrlGuideLeft});

  view.OnCharacterRowClick(view.GetObject().ResolveName("chara:9"));  // is at a place that this story lacks
  expectSent(9, 11);
  EXPECT_EQ(view.Desc->Text, "");
  EXPECT_EQ(GetShown<SurvivalPlace>(view).size(), 8u);

  MasterTables().Load();  // a story that names none of its places
  for (auto& place : view.GetObject().GetAllInChildren<SurvivalPlace>()) place->Resolve();
  EXPECT_EQ(GetShown<SurvivalPlace>(view).size(), 12u);
}

/// The focused place is described before it is chosen. Meanwhile, the selected person isn't highlighted.
TEST_F(SurvivalPagesTest, KeysShowTheDescriptionOfTheFocusedPlace) {
  EventSystem::BeginNavigating();
  auto& view = OpenPage<SurvivalActionSettingView>(SurvivalPage::Tasks);
  for (int id : {1, 2, 3}) survival.Characters.push_back({.Hp = 50, .Id = id});
  Play(3, 0.5);
  Play(5);
  auto& person = *view.GetObject().ResolveName("chara:0").Get<Button>();
  EXPECT_EQ(person.GetLook(), Look::Highlighted);
  auto chosenDescription = view.Desc->Text;
  EventSystem::Select(view.ActionGroup->GetObject().ResolveName("Task:3"));
  Play(5);
  EXPECT_NE(view.Desc->Text, chosenDescription);
  EXPECT_EQ(person.GetLook(), Look::Normal);
  EXPECT_NE(person.NormalTrigger, person.HighlightedTrigger);
}

TEST_F(SurvivalPagesTest, KeysReturnFromThePlacesToTheSelectedPerson) {
  EventSystem::BeginNavigating();
  auto& view = OpenPage<SurvivalActionSettingView>(SurvivalPage::Tasks);
  for (int id : {1, 2, 3, 4, 5}) survival.Characters.push_back({.Hp = 50, .Id = id});
  Play(3, 0.5);
  Play(5);
  auto moveFocus = [&](Vector2 direction) {
    EventSystem::SendMove(direction);
    Play(5, 0.1);
    return EventSystem::GetSelected()->Name;
  };
  EventSystem::Select(view.ActionGroup->GetObject().ResolveName("Task:6"));  // next to the fourth person
  Play(5);
  EXPECT_EQ(moveFocus({-1, 0}), "chara:0");
  EXPECT_EQ(moveFocus({0, -1}), "chara:1");
}

TEST_F(SurvivalPagesTest, TheDayBeginsAfterAYes) {
  auto& view = OpenPage<SurvivalActionSettingView>(SurvivalPage::Tasks);
  Play(3, 0.5);  // the camp has no people
  for (bool isYes : {false, true}) {
    Play(5);
    TakeControls();
    view.OnButtonBeginClick();
    EXPECT_EQ(TakeControls(), Controls{CtrlObservingEye});
    Answer(true);  // too early
    Play(6, 0.5);
    Answer(isYes);
    EXPECT_EQ(TakeControls(), Controls{isYes ? CtrlMenuEnter : CtrlMenuBack});
    Play(6, 0.5);
    EXPECT_FALSE(ScreenLocker::HasModal());
  }
  Play(5);
  view.OnButtonBeginClick();
  Play(6, 0.5);
  Play(5, 0.5);  // the core has changed its mind
  EXPECT_FALSE(ScreenLocker::HasModal());
}

/// For example, a notice about a full disk stays while a question closes or is withdrawn.
TEST_F(SurvivalPagesTest, ANoticeStaysUntilItIsRead) {
  Browser::GoTo("EmptyPage");
  OpenPage<SurvivalActionSettingView>(SurvivalPage::Tasks);
  for (int mode : {3, 5}) Play(mode, 0.5);
  for (bool isAnswered : {true, false}) {
    SCOPED_TRACE(isAnswered);
    Play(6, 0.5);
    if (isAnswered) Answer(true);
    Popup::QueueNotice(Marker::RawText("It couldn't be saved."));
    Play(5, 0.5);
    EXPECT_TRUE(ScreenLocker::HasModal());
    ScreenLocker::Unmodal();
    Play(5, 0.1);
    EXPECT_FALSE(ScreenLocker::HasModal());
  }
}

TEST_F(SurvivalPagesTest, ThingsAreUsedWhereTheyHelp) {
  using enum Survival::TargetCharacter;
  struct Case {
    const char* Description;
    int Count;
    Survival::TargetCharacter Target;
    int Tapped, CleanLevel;
    bool IsAsked;
  };
  const Case cases[] = {{"somebody whom it helps", 2, One, 7, 50, true},
                        {"somebody else", 2, One, 8, 50, false},
                        {"nobody", 2, One, 99, 50, false},
                        {"everybody", 2, All, 0, 50, true},
                        {"there is none", 0, All, 0, 50, false},
                        {"the camp", 1, Place, 0, 50, true},
                        {"a clean camp", 1, Place, 0, 100, false}};
  EventSystem::BeginNavigating();
  auto& view = OpenPage<SurvivalItemListView>(SurvivalPage::Inventory);
  survival.Characters = {
      {.Hp = 10, .Id = 7, .CanReceiveCurrentSelectedItem = true}, {.Hp = 10, .Id = 8}, {.Hp = 10, .Id = 99}};
  for (auto& [description, count, target, tapped, cleanLevel, isAsked] : cases) {
    SCOPED_TRACE(description);
    survival.Items = {{.Id = 3,
                       .Name = "Salt",
                       .Type = Survival::ItemType::Amenity,
                       .Count = count,
                       .Target = target,
                       .AmenityType = Survival::AmenityType::HpRecovery}};
    survival.CleanLiness = cleanLevel;
    Play(3, 0.5);
    Play(6);
    EXPECT_TRUE(EventSystem::WantsNavigation()) << "keys and pad can choose who gets the thing";
    for (auto& person : GetShown<ActionSettingCharaRow>(view))
      if (person->CharaId == tapped) view.OnSelectCharacterClick(person->GetObject());
    if (tapped == 99) survival.Characters.pop_back();
    Play(6);
    view.OpenConfirmDialog();
    EXPECT_EQ(ScreenLocker::HasModal(), isAsked);
    Play(8, 0.5);
    Play(0, 0.5);
    EXPECT_FALSE(ScreenLocker::HasModal());
  }
}

/// Each direction key selects another thing, so from most things the focus can't reach the button on the detail page.
TEST_F(SurvivalPagesTest, KeysUseAndMakeWhatTheyHaveChosen) {
  EventSystem::BeginNavigating();
  auto expectUse = [&](SurvivalItemsView& view) {
    for (auto& tile : GetShown<SurvivalItem>(view)) {
      EventSystem::Select(tile->GetObject());
      Play(5);
      EXPECT_EQ(TakeControls(), Controls{}) << "the focus alone doesn't use a thing";
      EXPECT_EQ(view.Title->Text, tile->ItemInfo.Name);
      EventSystem::SendSubmit();
      EXPECT_EQ(TakeControls(), Controls{CtrlMenuEnter}) << tile->ItemInfo.Name;
    }
  };
  using enum Survival::ItemType;
  survival.Items = {{.Id = 3, .Name = "Rice", .Type = Amenity, .Count = 2},
                    {.Id = 4, .Name = "Salt", .Type = Amenity, .Count = 1}};
  for (auto& item : survival.Items) item.CanCreate = true;
  auto& stores = OpenPage<SurvivalItemListView>(SurvivalPage::Inventory);
  Play(3, 0.5);
  Play(5, 0.5);
  TakeControls();
  expectUse(stores);
  Play(8, 0.5);
  Play(0, 0.5);
  auto& making = OpenPage<SurvivalItemCreateView>(SurvivalPage::Crafting);
  Play(3, 0.5);
  Play(5, 0.5);
  TakeControls();
  expectUse(making);

  auto rice = GetShown<SurvivalItem>(making)[0];
  EventSystem::Select(rice->GetObject());
  EventSystem::Select(making.CreateButton->GetObject());
  for (auto& item : survival.Items) item.CanCreate = false;
  survival.ItemDiff = 0;
  Play(5);
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(rice->GetObject()))
      << "the focus returns to the thing once it can't be made any more";
}

TEST_F(SurvivalPagesTest, ItemsSentWithoutNamesKeepTheirNames) {
  auto& view = OpenPage<Ka2SurvivalItemCreateView>(SurvivalPage::Crafting);
  auto& items = frame.Ka2SurvivalItemCreate.Items;
  items = {{.Id = 5, .Name = "Rope", .Count = 1}, {.Id = 6, .Name = "Lamp", .Count = 2, .IsClassTarget = true}};
  frame.Ka2SurvivalItemCreate.ItemDiff = -1;
  Play(4, 0.5);
  items = {{.Count = 7, .CanCreate = true}, {.Count = 8}, {.Count = 9}};
  frame.Ka2SurvivalItemCreate.ItemDiff = 5;
  Play(5);
  items.clear();
  Play(5);
  auto tiles = GetShown<SurvivalItem>(view);
  ASSERT_EQ(tiles.size(), 2u);
  EXPECT_EQ(tiles[0]->Name->Text + tiles[0]->Num->Text, "Rope7");
  EXPECT_TRUE(tiles[0]->ItemInfo.CanCreate);
  EXPECT_EQ(view.Title->Text + view.Count->Text, "Lamp8");  // the goal is selected first
  auto requests = TakeRequests<GameKa2::Ka2UpdateSurvivalItemCreateRequest>();
  ASSERT_FALSE(requests.empty());
  EXPECT_EQ(requests.back().ItemId, 6);
  EXPECT_EQ(requests.back().TabNo, 1);

  items = {{.Id = 5, .Name = "Rope"}, {.Id = 6, .Count = 3}};
  Play(6);
  EXPECT_EQ(view.Title->Text + view.Count->Text, "Lamp3") << "a thing keeps its name until the core sends another";
}

TEST_F(SurvivalPagesTest, TheMenuAnswersEachTitleInItsWay) {
  auto& view = OpenPage<SurvivalActionSelectView>(SurvivalPage::Home);
  auto press = [&](int id) { view.OnButtonOk(view.GetObject().ResolveName("Menu:" + std::to_string(id))); };
  survival.TutorialStatus = Survival::TutorialStatus::ItemCreateOnly;
  Play(3, 0.5);
  press(2);  // not yet
  Play(5);
  press(1);  // nor this entry
  Play(5, 0.6);
  EXPECT_TRUE(TakeRequests<Game::SurVivalActionSelectRequest>().empty());
  press(2);
  press(2);
  EXPECT_TRUE(TakeRequests<Game::SurVivalActionSelectRequest>().empty());
  Play(5, 0.6);
  auto requests = TakeRequests<Game::SurVivalActionSelectRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].Select, 2);
  EXPECT_EQ(TakeControls(), Controls{CtrlMenuEnter});
  survival.TutorialStatus = {};
  EventSystem::BeginNavigating();
  Play(0, 0.5);
  Play(3, 0.5);
  EXPECT_EQ(EventSystem::GetSelected()->Name, "Menu:2") << "keys and pad begin where they were";
  Play(5);
  press(3);
  Play(5, 0.2);
  for (int mode : {8, 11, 5}) Play(mode, 0.5);  // the handbook came in between
  press(4);
  Play(5, 0.6);
  requests = TakeRequests<Game::SurVivalActionSelectRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].Select, 4);

  auto& other = OpenPage<Ka2SurvivalActionSelectView>(SurvivalPage::Home);
  frame.ScriptCtr.SurvivalMode = 100;
  for (double seconds : {0., 0.5}) {
    SCOPED_TRACE(seconds);
    Play(5, seconds);
    other.OnButtonOk(other.GetObject().ResolveName("Menu:3"));
    EXPECT_EQ(TakeRequests<GameKa2::Ka2UpdateSurvivalActionSelectRequest>().size(), 1u)
        << "a visible menu answers at once";
  }
  Play(6);
  Play(5, 0.5);
  EXPECT_TRUE(other.Contents->IsActive()) << "the menu stays while the core does";
  frame.ScriptCtr.SurvivalMode = 205;  // the core shows something else
  Play(5);
  EXPECT_FALSE(other.Contents->IsActive());
}

/// Title 1's core accepts a choice even while it still reports that help is open.
TEST_F(SurvivalPagesTest, TheMenuAnswersWhileHelpIsOn) {
  auto& view = OpenPage<SurvivalActionSelectView>(SurvivalPage::Home);
  Play(3, 1);
  survival.IsHelpMode = true;
  for (int mode : {15, 16, 5, 8, 11, 12, 5}) {  // the last modes lead through the handbook
    Play(mode, 1);
    EXPECT_FALSE(mode == 12 && view.TopMenu->IsActiveInScene())
        << "the menu stays hidden after the handbook, since help may follow";
  }
  ASSERT_TRUE(view.TopMenu->IsActiveInScene());
  view.MenuButtons[0]->Press();
  Play(5, 1);
  EXPECT_EQ(TakeRequests<Game::SurVivalActionSelectRequest>().size(), 1u);
}

TEST_F(SurvivalPagesTest, AQuestionStaysWhateverOtherPagesDo) {
  auto& stores = OpenPage<Ka2SurvivalItemListView>(SurvivalPage::Inventory);
  frame.Ka2SurvivalItemList.Mode = decltype(frame.Ka2SurvivalItemList.Mode)(9);
  stores.UpdateView(frame);
  auto& tasks = OpenPage<Ka2SurvivalActionSettingView>(SurvivalPage::Tasks);
  for (int mode : {3, 4, 5}) Play(mode, 0.5);
  tasks.OnButtonBeginClick();
  Play(6, 0.5);
  ASSERT_TRUE(ScreenLocker::HasModal());
  frame.Ka2SurvivalItemList.Mode = {};
  stores.UpdateView(frame);
  Play(6, 1);
  EXPECT_TRUE(ScreenLocker::HasModal());
}

/// The core may leave its help in several ways.
TEST_F(SurvivalPagesTest, TheMenuComesBackAfterHelp) {
  struct Case {
    bool IsKa1, TapsBack;
    std::vector<int> Modes;
  };
  const Case cases[] = {{true, true, {3, 5, 15, 16, 5}},
                        {true, false, {3, 15, 5}},
                        {true, false, {3, 5, 15, 16, 12, 5}},
                        {false, false, {5, 12, 13, 14, 5}},
                        {false, false, {5, 12, 13, 14, 5, 6, 8, 9, 10, 5}},  // and through the handbook
                        {false, false, {5, 12, 5}}};
  frame.ScriptCtr.SurvivalMode = 100;
  for (auto& [isKa1, tapsBack, modes] : cases) {
    SCOPED_TRACE(fmt::format("{}", fmt::join(modes, " ")));
    auto& view = isKa1 ? OpenPage<SurvivalActionSelectView>(SurvivalPage::Home)
                       : OpenPage<Ka2SurvivalActionSelectView>(SurvivalPage::Home);
    for (int mode : modes) {
      bool isHelp = mode == 15 || (!isKa1 && mode == 12);
      frame.Ka2SurvivalActionSelect.IsHelpMode |= isHelp;
      Play(mode, 0.6);
      EXPECT_EQ(view.Help->GetObject().IsActive(), isHelp || (!isKa1 && mode == 13));
      if (isHelp && tapsBack) view.GetState().AppBrowserState.ShowBackButton.Value();
    }
    EXPECT_TRUE(view.Contents->IsActive() && view.TopMenu->IsActive());
    frame.Ka2SurvivalActionSelect.IsHelpMode = false;
    Play(0);
  }
}

/// The menu, which had the focus, is hidden while help is open.
TEST_F(SurvivalPagesTest, KeysTurnThePagesOfHelp) {
  EventSystem::BeginNavigating();
  frame.ScriptCtr.SurvivalMode = 100;
  for (bool isKa1 : {true, false}) {
    SCOPED_TRACE(isKa1);
    auto& view = isKa1 ? OpenPage<SurvivalActionSelectView>(SurvivalPage::Home)
                       : OpenPage<Ka2SurvivalActionSelectView>(SurvivalPage::Home);
    Play(3, 0.6);
    Play(5, 0.6);
    frame.Ka2SurvivalActionSelect.IsHelpMode = true;
    for (auto picture : {"HelpMaking", "HelpStores"}) {
      Play(isKa1 ? 15 : 12, 0.6);
      EventSystem::SendMove({1, 0});
      EventSystem::SendSubmit();
      EXPECT_TRUE(view.HelpImage->Equals(picture));
    }
    frame.Ka2SurvivalActionSelect.IsHelpMode = false;
    Play(5, 0.6);
    EXPECT_TRUE(EventSystem::IsWithin(*EventSystem::GetSelected(), *view.TopMenu)) << "the focus is back in the menu";
    Play(0, 0.6);
  }
}

TEST_F(SurvivalPagesTest, CraftingOpensInWhicheverModeTheCoreBegins) {
  for (auto& modes : {std::vector{3, 5}, {4, 5}, {3, 4, 5}}) {
    auto& view = OpenPage<SurvivalItemCreateView>(SurvivalPage::Crafting);
    survival.Items = {{.Id = 4, .Name = "Eighth cloth", .IsClassTarget = true}, {.Id = 5, .Name = "Ninth cloth"}};
    for (int mode : modes) Play(mode, 0.1);
    EXPECT_EQ(GetShown<SurvivalItem>(view).size(), 1u);
    survival.Items[1].IsClassTarget = true;
    Play(5);
    EXPECT_EQ(GetShown<SurvivalItem>(view).size(), 2u) << "a new goal is listed as soon as the core sets it";
    Play(0);
  }
}

/// The first thing is still a secret: it has no name. The selected thing stays selected when more things arrive.
TEST_F(SurvivalPagesTest, ThingsMayComeLaterThanTheirPage) {
  using Item = GameKa2::Ka2Survival::Item;
  auto& view = OpenPage<Ka2SurvivalItemListView>(SurvivalPage::Inventory);
  auto& stores = frame.Ka2SurvivalItemList;
  stores.ItemDiff = stores.CharacterDiff = -1;
  auto play = [&](int mode, std::vector<Item> items) {
    stores.Mode = decltype(stores.Mode)(mode);
    stores.Items = std::move(items);
    Play(mode, 0.5);
    return GetShown<SurvivalItem>(view).size();
  };
  Item secret{.Id = 4, .Count = -1}, rope{.Id = 5, .Name = "Rope"}, lamp{.Id = 6, .Name = "Lamp"};
  EXPECT_EQ(play(3, {}), 0u);
  EXPECT_EQ(TakeRequests<GameKa2::Ka2UpdateSurvivalItemListRequest>().back().ItemId, 20)
      << "the id 20 stands for no thing";
  EXPECT_EQ(play(5, {secret, rope}), 2u);
  view.OnClickItem(view.GetObject().ResolveName("Button:5"));
  EXPECT_EQ(play(4, {secret, lamp, rope}), 3u);
  EXPECT_EQ(view.Title->Text, "Rope");
  EXPECT_EQ(play(9, {}), 0u) << "the list is empty if the core ends the page at once";
}

/// The pad has its own button for beginning the day, and with the setting Skip, the day begins without the player.
TEST_F(SurvivalPagesTest, TheDayAlsoBeginsWithoutItsButton) {
  OpenPage<SurvivalActionSettingView>(SurvivalPage::Tasks);
  Play(3, 0.5);
  Play(5);
  Play(6, 0.5);
  EXPECT_TRUE(ScreenLocker::HasModal());
  Answer(false);
  Play(5, 0.5);
  EXPECT_FALSE(ScreenLocker::HasModal());

  Set(SurvivalActionSettingView::Skip, true);
  TakeControls();
  for (auto [mode, control] : {std::pair(5, CtrlObservingEye), {6, CtrlMenuEnter}}) {
    for (int i = 0; i < 6; ++i) Play(mode);
    EXPECT_EQ(TakeControls(), Controls(2, control)) << "sent again, since the core may have missed it";
  }
  EXPECT_FALSE(ScreenLocker::HasModal());
}

TEST_F(SurvivalPagesTest, TheListScrollsToTheLastCountedThing) {
  auto& view = OpenPage<SurvivalCollectView>(SurvivalPage::Results);
  Play(3);
  Play(7, 0.2);  // the previous day was left while "Finish" was still visible
  Play(3);
  EXPECT_FALSE(view.Banners->GetObject().ResolveName("Finish").IsActive());
  for (int id = 1; id <= 14; ++id) {
    survival.Items.push_back({.Id = id, .Name = "Indigo"});
    survival.CollectItems.push_back({.Id = id, .Count = 1});
    Play(6);
  }
  Play(7, 0.5);
  EXPECT_NEAR(view.Scroll->GetFraction().Y, 0, 0.01);
}

TEST_F(SurvivalPagesTest, NineCountedThingsFitWithoutScrolling) {
  constexpr int maxRows = 9;
  auto& view = OpenPage<SurvivalCollectView>(SurvivalPage::Results);
  Play(3);
  for (int id = 1; id <= maxRows; ++id) {
    survival.Items.push_back({.Id = id, .Name = "Indigo"});
    survival.CollectItems.push_back({.Id = id, .Count = 1});
  }
  Play(6);
  Play(7, 0.5);
  ASSERT_EQ(GetShown<SurvivalCollectRow>(view).size(), size_t(maxRows));
  EXPECT_EQ(view.Scroll->GetRange().Y, 0);
}

TEST_F(SurvivalPagesTest, OnlyKnownThingsAreCounted) {
  auto& view = OpenPage<SurvivalCollectView>(SurvivalPage::Results);
  survival.Items = {{.Id = 1, .Name = "Indigo"}, {.Id = 2, .Name = "－"}};
  survival.CollectItems = {{.Id = 1, .Count = 3}, {.Id = 2, .Count = 1}, {.Id = 9, .Count = 1}};
  Play(3);
  Play(6);
  survival.CollectItems[0].Count = 4;
  Play(6);
  auto rows = GetShown<SurvivalCollectRow>(view);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]->Name->Text + rows[0]->Num->Text, "Indigo4");

  frame.ScriptCtr.GameMode = 0;  // the game returns to the title in the middle of it
  Play(6);
  EXPECT_FALSE(view.Contents->IsActive());
}

/// Title 2's core may send the things' names only once.
TEST_F(SurvivalPagesTest, CountedThingsKeepTheirNames) {
  auto& view = OpenPage<Ka2SurvivalCollectView>(SurvivalPage::Results);
  auto& page = frame.Ka2SurvivalCollect;
  page.Mode = decltype(page.Mode)::ESvCollectStateFrameIn;
  Play(3);
  page.Mode = decltype(page.Mode)::ESvCollectStateMain;
  page.CollectItems = {{.Id = 1, .Count = 3, .Name = "Wood"}};
  Play(6);
  page.CollectItems = {{.Id = 1, .Count = 4}};
  Play(6);
  auto rows = GetShown<SurvivalCollectRow>(view);
  ASSERT_EQ(rows.size(), 1u);
  EXPECT_EQ(rows[0]->Name->Text + rows[0]->Num->Text, "Wood4");
}

}  // namespace Kas
