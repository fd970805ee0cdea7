#include <fstream>

#include "content/G.h"
#include "core/GameSetting.h"
#include "core/PrefsFormatter.h"
#include "debug/DebugMenu.h"
#include "debug/GameDebugMenuListener.h"
#include "debug/HistoryInfo.h"
#include "tests/FakePlatform.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class DebugMenuTest : public MainUiTest {
 protected:
  DebugMenuTest() {
    PrefsFormatter::DeleteAll();
    Set(GameSetting::DebugMenuEnabled, true);
    Open<DebugMenu>("debug/DebugMenu");
    Press(Key::Tab);  // opens it
  }

  DebugMenu& Menu() { return *DebugMenu::Instance; }
  std::vector<std::string> GetRows() {
    std::vector<std::string> rows;
    Step();
    for (auto& row : Menu().Content->GetChildren())
      if (row->IsActive()) rows.push_back(row->GetBelow<Label>()->Text);
    return rows;
  }
  void Choose(const std::string& text) {
    Step();
    for (auto& row : Menu().Content->GetChildren())
      if (row->IsActive() && row->GetBelow<Label>()->Text == text) return row->Get<Button>()->Press();
    ADD_FAILURE() << "no row " << text;
  }
  DebugMenu::Actions Count(std::vector<const char*> names) {
    DebugMenu::Actions actions;
    for (auto* name : names) actions[name] = [this, name] { ran += name; };
    return actions;
  }
  using Rows = std::vector<std::string>;
  std::string ran;
};

TEST_F(DebugMenuTest, RunsAnEntryByKeysAndAgainFromTheHistory) {
  DebugMenu::Item menu{
      .Name = "tree",
      .Children = {
          {"Folder", "", "", {{"Deep", "a"}, {"Twice", "b"}}}, {"Twice", "a", "Alpha2"}, {"Missing", "c", "F3"}}};
  DebugMenu::Open(menu, Count({"a", "b"}), true);
  EXPECT_EQ(GetRows(), (Rows{"----", "Folder", "Twice[2]", "Missing[F3](未実装)"}));

  Press(Key::Enter);
  EXPECT_EQ(GetRows(), (Rows{"Deep", "Twice"}));
  Press(Key::Enter);
  EXPECT_EQ(std::exchange(ran, ""), "a");
  Press(Key::Escape);
  Choose("Missing[F3](未実装)");
  EXPECT_EQ(ran, "");

  DebugMenu::Open(menu, Count({"a", "b"}), true);  // as after a restart
  EXPECT_EQ(GetRows()[0], "Deep");
  Choose("Deep");
  EXPECT_EQ(std::exchange(ran, ""), "a");
  HistoryInfo::Save("tree", "Twice");
  DebugMenu::Open(menu, Count({"a", "b"}), true);
  Choose("Twice");  // both of that name
  EXPECT_EQ(std::exchange(ran, ""), "ba");

  Press(Key::Escape);  // closes the menu; shortcuts work on
  EXPECT_FALSE(Menu().MenuPanel->IsActive());
  Press(Key::D2);
  EXPECT_EQ(ran, "a");
}

TEST_F(DebugMenuTest, ItsRowsWorkOnWhenAllListsAreClosed) {
  DebugMenu::Open({.Name = "tree", .Children = {{"One", "a"}}}, Count({"a"}), true);
  Menu().CloseAll();
  Choose("One");
  EXPECT_EQ(ran, "a");
}

TEST_F(DebugMenuTest, KeepsTheLatestTen) {
  for (int i = 0; i < 12; ++i) HistoryInfo::Save("key", std::to_string(i));
  HistoryInfo::Save("key", "5");
  auto items = HistoryInfo::Load("key");
  ASSERT_EQ(items.size(), 10u);
  EXPECT_EQ(items[0].Title, "11");
  PrefsFormatter::SetString("DebugMenu.key", "{broken");
  EXPECT_TRUE(HistoryInfo::Load("key").empty());
}

TEST_F(DebugMenuTest, ValuesStayWithinTheirBounds) {
  int told = 0;
  DebugMenu::Open("values",
                  {DebugMenu::ViewItem::ValueBox("Number", 5, 0, 10, [&](auto& item) { told = item.Value; })});
  Step();
  auto& box = *Menu().Content->Find("ValueBox:0");
  auto value = box.GetPart("Value").Get<InputField>();
  box.GetPart("More:10").Get<Button>()->Press();
  EXPECT_EQ(value->Text, "10");
  for (auto [typed, result] : {std::pair("7", 7), {"x", 7}, {"999", 10}, {"-3", 0}}) {
    value->Text = typed;
    Menu().OnEndEditValue(box);
    EXPECT_EQ(told, result) << typed;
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

TEST_F(DebugMenuTest, PathsAreFolders) {
  int chosen = -1;
  DebugMenu::OpenTree(Marker::D("paths"), {"A/B", "A/C", "D"}, [&](int index) { chosen = index; });
  EXPECT_EQ(GetRows(), (Rows{"A", "D"}));
  Choose("A");
  Choose("C");
  EXPECT_EQ(chosen, 1);
}

TEST_F(DebugMenuTest, RowsOfTheTableLieAsDeepAsTheirStars) {
  auto old = std::exchange(G::Table<Master::DebugMenuInfo>,
                           {{"A", "", ""}, {"*B", "b", ""}, {"**C", "c", ""}, {"*D", "d", ""}});
  auto tree = GameDebugMenuListener::MakeDebugMenuTree();
  ASSERT_EQ(tree.Children.size(), 1u);
  EXPECT_EQ(tree.Children[0].Children.size(), 2u);
  EXPECT_EQ(tree.Children[0].Children[0].Children[0].Name, "C");
  G::Table<Master::DebugMenuInfo> = {{"A", "", ""}, {"**E", "", ""}};
  EXPECT_THROW(GameDebugMenuListener::MakeDebugMenuTree(), std::runtime_error);
  G::Table<Master::DebugMenuInfo> = old;
}

TEST_F(DebugMenuTest, EveryActionOfTheTableIsThere) {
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
