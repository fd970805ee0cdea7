#include <fstream>
#include <set>

#include "content/G.h"
#include "core/GameSetting.h"
#include "core/PrefsFormatter.h"
#include "debug/DebugMenu.h"
#include "debug/GameDebugMenuListener.h"
#include "debug/HistoryInfo.h"
#include "debug/InitializeDebugMenu.h"
#include "protocol/Codec.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"
#include "tests/FakePlatform.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class DebugMenuTest : public MainUiTest {
 protected:
  DebugMenuTest() {
    PrefsFormatter::DeleteAll();
    Set(GameSetting::DebugMenuEnabled, true);
    Open<DebugMenu>("debug/DebugMenu");
    Press(Key::Tab);  // opens the menu
  }

  DebugMenu& Menu() { return *DebugMenu::Instance; }
  std::vector<std::string> GetRows() {
    std::vector<std::string> rows;
    Step();
    for (auto& row : Menu().Content->GetChildren())
      if (row->IsActive()) rows.push_back(row->GetInChildren<Label>()->Text);
    return rows;
  }
  void Choose(const std::string& text) {
    Step();
    for (auto& row : Menu().Content->GetChildren())
      if (row->IsActive() && row->GetInChildren<Label>()->Text == text) return row->Get<Button>()->Press();
    ADD_FAILURE() << "no row " << text;
  }
  DebugMenu::Actions MakeActions(std::vector<const char*> names) {
    DebugMenu::Actions actions;
    for (auto* name : names) actions[name] = [this, name] { ranActions += name; };
    return actions;
  }
  using Rows = std::vector<std::string>;
  std::string ranActions;
};

TEST_F(DebugMenuTest, RunsAnEntryByKeysAndAgainFromTheHistory) {
  DebugMenu::Item menu{
      .Name = "tree",
      .Children = {
          {"Folder", "", "", {{"Deep", "a"}, {"Twice", "b"}}}, {"Twice", "a", "Alpha2"}, {"Missing", "c", "F3"}}};
  DebugMenu::Open(menu, MakeActions({"a", "b"}), true);
  EXPECT_EQ(GetRows(), (Rows{"----", "Folder", "Twice[2]", "Missing[F3](未実装)"}));

  Press(Key::Enter);  // does nothing
  EXPECT_EQ(GetRows()[0], "----");
  Press(Key::Down);
  Press(Key::Enter);
  EXPECT_EQ(GetRows(), (Rows{"Deep", "Twice"}));
  Press(Key::Enter);
  EXPECT_EQ(std::exchange(ranActions, ""), "a");
  Press(Key::Escape);
  Choose("Missing[F3](未実装)");
  EXPECT_EQ(ranActions, "");

  DebugMenu::Open(menu, MakeActions({"a", "b"}), true);  // as after a restart
  EXPECT_EQ(GetRows()[0], "Deep");
  Choose("Deep");
  EXPECT_EQ(std::exchange(ranActions, ""), "a");
  HistoryInfo::Save("tree", "Twice");
  DebugMenu::Open(menu, MakeActions({"a", "b"}), true);
  Choose("Twice");  // both of that name
  EXPECT_EQ(std::exchange(ranActions, ""), "ba");

  Press(Key::Escape);  // closes the menu; shortcuts still work
  EXPECT_FALSE(Menu().MenuPanel->IsActive());
  Press(Key::D2);
  EXPECT_EQ(ranActions, "a");
}

/// All lists share their rows, so a selection could stay on the wrong row. The selected row also has to be in view.
TEST_F(DebugMenuTest, BackSelectsTheFolderThatWasOpen) {
  std::vector<DebugMenu::Item> folders;
  for (int i = 0; i < 30; ++i)
    folders.push_back({std::to_string(i), "", "", {{fmt::format("{} first", i), "a"}, {"last", "a"}}});
  DebugMenu::Open({.Name = "tree", .Children = folders}, MakeActions({"a"}), true);
  auto getSelected = [this] {
    for (int i = 0; i < 60; ++i) Step();  // the list glides there
    auto row = EventSystem::GetSelected();
    auto view = Menu().List->GetRect().GetRectangle();
    auto middle = Menu().List->GetRect().ToLocal(row->Get<Rect>()->GetWorldCenter());
    EXPECT_TRUE(middle.Y > view.Y && middle.Y < view.Y + view.Height) << row->GetInChildren<Label>()->Text;
    return row->GetInChildren<Label>()->Text;
  };
  Step();
  Press(Key::Down);
  for (auto* folder : {"0", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12", "13", "14", "15", "16"}) {
    EXPECT_EQ(getSelected(), folder);
    Press(Key::Enter);
    EXPECT_EQ(getSelected(), folder + std::string(" first"));
    Press(Key::Down);
    Press(Key::Escape);
    EXPECT_EQ(getSelected(), folder);
    Press(Key::Down);
  }
  EXPECT_EQ(ranActions, "");
}

/// For players who use keys, "no" is selected at first.
TEST_F(DebugMenuTest, ActionsThatDeleteAskFirst) {
  auto& platform = FakePlatform::Install();
  Ref<SaveDataManager> saves = Scene::GetRoot().AddChild("Saves").Add<SaveDataManager>();
  saves->Init();
  Game::SaveData record{.Data = "state"};
  Game::Compress(record);
  saves->SaveBinary(1, Dump(record));
  auto actions = GameDebugMenuListener::GetActions();
  actions.merge(InitializeDebugMenu::GetActions());
  for (auto* name : {"StartWithInitialize", "DataClear", "DeleteSaveData", "ImportSaveDataByExportCode"}) {
    DebugMenu::Open({.Name = name, .Children = {{name, name}}}, actions, true);
    Choose(name);
    EXPECT_EQ(GetRows(), (Rows{"いいえ", "はい"})) << name;
    Press(Key::Enter);
    EXPECT_EQ(GetRows(), (Rows{"----", name}));
  }
  EXPECT_TRUE(saves->Load(1));
  DebugMenu::Open({.Name = "again", .Children = {{"all", "DeleteSaveData"}}}, actions, true);
  Choose("all");
  Choose("はい");
  EXPECT_FALSE(saves->Load(1));
  platform.Remove();
}

/// A question that is already open doesn't keep the menu from opening; a later question is answered first.
TEST_F(DebugMenuTest, TheWindowOpenedLastLiesOnTop) {
  DebugMenu::Open({.Name = "tree", .Children = {{"Entry", "a"}}}, MakeActions({"a"}), true);
  Press(Key::Tab);
  auto earlier = Popup::Open(Marker::D("earlier"));
  Play(1);
  Press(Key::Tab);
  Press(Key::Down);
  Press(Key::Enter);
  EXPECT_EQ(ranActions, "a");
  EXPECT_EQ(Menu().MenuPanel->Get<CanvasGroup>()->Alpha, 1);

  auto later = Popup::Open(Marker::D("later"));
  Play(1);
  EXPECT_EQ(Menu().MenuPanel->Get<CanvasGroup>()->Alpha, 0);
  for (auto areOpen : {std::tuple(false, true, true), {false, false, true}, {false, false, false}}) {
    Press(Key::Escape);
    Step();
    EXPECT_EQ(std::tuple(later.IsPending(), Menu().MenuPanel->IsActive(), earlier.IsPending()), areOpen);
  }
}

TEST_F(DebugMenuTest, ClosingAllListsLeadsToTheFirst) {
  DebugMenu::Open({.Name = "tree", .Children = {{"Outer", "", "", {{"Inner", "", "", {{"One", "a"}}}}}}},
                  MakeActions({"a"}), true);
  for (int i = 0; i < 2; ++i) {
    for (auto* name : {"Outer", "Inner", "One"}) Choose(name);
    Menu().CloseAll();
    EXPECT_EQ(GetRows().back(), "Outer");
  }
  EXPECT_EQ(ranActions, "aa");
}

TEST_F(DebugMenuTest, TheHistoryKeepsTheLatestTenEntries) {
  for (int i = 0; i < 12; ++i) HistoryInfo::Save("key", std::to_string(i));
  HistoryInfo::Save("key", "5");
  auto items = HistoryInfo::Load("key");
  ASSERT_EQ(items.size(), 10u);
  EXPECT_EQ(items[0].Title, "11");
  PrefsFormatter::SetString("DebugMenu.key", "{broken");
  EXPECT_TRUE(HistoryInfo::Load("key").empty());
}

TEST_F(DebugMenuTest, ValuesStayWithinTheirBounds) {
  int reported = 0;
  DebugMenu::Open("values",
                  {DebugMenu::ViewItem::ValueBox("Number", 5, 0, 10, [&](auto& item) { reported = item.Value; })});
  Step();
  auto& box = *Menu().Content->Find("ValueBox:0");
  auto value = box.GetDescendant("Value").Get<InputField>();
  box.GetDescendant("More:10").Get<Button>()->Press();
  EXPECT_EQ(value->Text, "10");
  for (auto [typed, result] : {std::pair("7", 7), {"x", 7}, {"999", 10}, {"-3", 0}}) {
    value->Text = typed;
    Menu().OnEndEditValue(box);
    EXPECT_EQ(reported, result) << typed;
    EXPECT_EQ(value->Text, std::to_string(result));
  }
}

TEST_F(DebugMenuTest, LongListsShowWhatWasChosenBefore) {
  Rows choices;
  for (int i = 0; i < 11; ++i) choices.push_back("choice " + std::to_string(i));
  auto answer = DebugMenu::OpenAndSelect("long", choices);
  Choose("choice 4");
  EXPECT_EQ(answer.GetValue(), 4);
  DebugMenu::OpenAndSelect("long", choices);
  auto rows = GetRows();
  rows.resize(4);
  EXPECT_EQ(rows, (Rows{"ヒストリー", "choice 4", "メニュー", "choice 0"}));
}

TEST_F(DebugMenuTest, PathsBecomeSubmenus) {
  int chosen = -1;
  DebugMenu::OpenTree(Marker::D("paths"), {"A/B", "A/C", "D"}, [&](int index) { chosen = index; });
  EXPECT_EQ(GetRows(), (Rows{"A", "D"}));
  Choose("A");
  Choose("C");
  EXPECT_EQ(chosen, 1);
}

TEST_F(DebugMenuTest, StarsInTheTableNestItsRows) {
  auto old =
      std::exchange(G::Table<Master::DebugMenuInfo>, {{.Name = "A"}, {.Name = "*B"}, {.Name = "**C"}, {.Name = "*D"}});
  auto tree = GameDebugMenuListener::MakeDebugMenuTree();
  ASSERT_EQ(tree.Children.size(), 1u);
  EXPECT_EQ(tree.Children[0].Children.size(), 2u);
  EXPECT_EQ(tree.Children[0].Children[0].Children[0].Name, "C");
  G::Table<Master::DebugMenuInfo> = {{.Name = "A"}, {.Name = "**E"}};
  EXPECT_THROW(GameDebugMenuListener::MakeDebugMenuTree(), std::runtime_error);
  G::Table<Master::DebugMenuInfo> = old;
}

/// "Scenes" lists each chapter of the stories that we bring, and nothing else. The menu opens only if all of them have
/// names.
TEST_F(DebugMenuTest, TheTablesListEveryChapterAndScene) {
  using Rows = std::set<std::vector<int>>;
  for (std::string title : {"ka1", "ka2"}) {
    Rows chapters, scenes;
    std::ifstream story("assets/stories/" + title + "/Story.txt");
    for (std::string line; std::getline(story, line);) {
      auto words = Split(Trim(line), ' ');
      if (words.size() < 3 || words[0] != "chapter") continue;
      int chapter = ToNumber<int>(words[1]).value(), scene = ToNumber<int>(words[2]).value();
      chapters.insert({chapter});
      scenes.insert({chapter, scene});
    }
    auto read = [&](const std::string& name, int first, int count) {
      Rows rows;
      std::ifstream table("assets/texts/" + title + "/scenes_" + name + ".txt");
      for (std::string line; std::getline(table, line);) {
        std::vector<int> cells;
        for (auto& cell : Split(line, '|')) cells.push_back(ToNumber<int>(Trim(cell)).value_or(-1));
        if (cells[0] >= 0) rows.insert({cells.begin() + first, cells.begin() + first + count});
      }
      return rows;
    };
    EXPECT_EQ(read("SceneSummary", 1, 2), scenes) << title;
    EXPECT_EQ(read("SceneDesc", 0, 2), scenes) << title;
    EXPECT_EQ(read("ChapterDesc", 0, 1), chapters) << title;
    EXPECT_GT(scenes.size(), 5u);
  }
}

TEST_F(DebugMenuTest, EveryActionOfTheTableExists) {
  auto actions = GameDebugMenuListener::GetActions();
  std::ifstream table("assets/texts/debug_DebugMenuInfo.txt");
  ASSERT_TRUE(table);
  for (std::string line; std::getline(table, line);) {
    auto cells = Split(line, '|');
    if (line.starts_with('#') || line.starts_with("Name") || cells.size() < 3) continue;
    auto action = std::string(Trim(cells[1]));
    EXPECT_TRUE(action.empty() || actions.contains(action)) << action;
  }
}

}  // namespace Kas
