#include <deque>

#include "game/DependencyResolver.h"
#include "game/InitializeServerSelector.h"
#include "game/TitlePage.h"
#include "protocol/Codec.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"
#include "tests/FakePlatform.h"
#include "tests/SceneTest.h"
#include "tests/app/WholeProgram.h"
#include "tests/content/DownloadTest.h"

namespace Kas {

TEST(StartTest, FindsTheContentThatFitsTheProgram) {
  constexpr struct {
    const char *List, *Tag;
  } rows[] = {{"abc kas-1\r\ndef kas-2\nabc kas-3\n", "kas-1"},
              {"\n def kas-2 \r\n  abc kas-3 more\n", "kas-3"},
              {"abcd kas-4", ""}};
  for (auto& [list, tag] : rows) EXPECT_EQ(DependencyResolver::FindFixedTag(list, "abc"), tag) << list;
  for (auto list : {"abc kas-1\n\ndef kas-2", "abc", "<html>\nabc kas-1\n</html>", ""})
    EXPECT_ANY_THROW(DependencyResolver::FindFixedTag(list, "abc")) << list;
}

TEST(StartTest, ReadsOnlyServersThatItCanTrust) {
  auto hosts = InitializeServerSelector::ReadList("Main,main-1\r\n\nno comma\nOther,../../etc\nLast,b_2.0,more");
  ASSERT_EQ(hosts.size(), 2u);
  EXPECT_EQ(hosts[0].Name + "=" + hosts[0].CfsTag, "Main=main-1");
  EXPECT_EQ(hosts[1].Name + "=" + hosts[1].CfsTag, "Last=b_2.0");
}

class ImportTest : public SceneTest {
 protected:
  ~ImportTest() override {
    Scene::Clear();
    platform_.Remove();
  }
  FakePlatform& platform_ = FakePlatform::Install();
};

TEST_F(ImportTest, TakesOnlyRealSaves) {
  auto& saves = Scene::GetRoot().AddChild("Saves").Add<SaveDataManager>();
  saves.Init();
  Game::SaveData record{.Data = "the game's state", .Chapter = 2};
  Game::Compress(record);
  TitlePage::StoreImported(1, Dump(record));
  EXPECT_EQ(saves.Load(1)->Chapter, 2);

  auto damaged = record;
  damaged.Data[4] ^= 1;  // another letter
  record.Data.resize(6);
  for (auto& wrong :
       {Bytes(), Bytes("<!DOCTYPE html><html></html>"), Dump(Game::SaveData{}), Dump(damaged), Dump(record)})
    EXPECT_ANY_THROW(TitlePage::StoreImported(1, wrong)) << wrong;
  EXPECT_EQ(saves.Load(1)->Chapter, 2);
  Log::Lines.clear();
}

/// Chooses title 2 and "Play with a controller" by keys alone. The next start uses both without asking.
TEST(StartTest, RemembersWhatWasChosen) {
  const std::string settings = "InitializeScene.TitleSelectorEnabled = true\n";
  const std::string expectChoice = "expect Game.LoadConfigResponse IsKa1=false TouchEnabled=false HidePadUi=false\n";
  WholeProgram first({.Script = "until StartButton\nwait 0.5s\npress Up\npress S\npress Down\npress Left\n"
                                "press Enter\npress Down\npress Enter\npress Right\npress Enter\n" +
                                expectChoice,
                      .Settings = settings});
  WholeProgram({.Script = expectChoice, .Settings = settings, .PreviousRun = &first});
  // Any press stops the automatic start, even of a button that otherwise starts the game, and so does the stick.
  for (auto input : {"press S", "PadMoved 2 1 0\nwait 5\nPadMoved 2 0 0"})
    WholeProgram({.Script = fmt::format("until StartButton\nwait 0.5s\n{}\nwait 5s\nuntil StartButton\npress S\n{}",
                                        input, expectChoice),
                  .Settings = settings,
                  .PreviousRun = &first});
}

/// Keys choose a title by pressing it, or by going from it straight to "Play", even if the very first press led there.
/// Passing a title on the way to a switch doesn't choose it.
TEST(StartTest, KeysPlayTheTitleThatTheyComeFrom) {
  constexpr std::pair<const char*, const char*> cases[] = {
      {"press Up\npress S\nwait 0.5s", "false"},
      {"press Right\npress S\nwait 0.5s", "false"},
      {"press Right\npress Down", "false"},
      {"press Right\npress Left\npress Down\npress Right", "true"}};
  for (auto& [keys, isKa1] : cases)
    WholeProgram({.Script = fmt::format("until StartButton\nwait 0.5s\n{}\npress S\n"
                                        "expect Game.LoadConfigResponse IsKa1={}\n",
                                        keys, isKa1),
                  .Settings = "InitializeScene.TitleSelectorEnabled = true\n"});
}

/// At each start, the first press on a pad sets "Play with a controller", until the player sets the switch.
TEST(StartTest, TheFirstPressOnAPadChoosesControllerMode) {
  const std::string settings = "InitializeScene.TitleSelectorEnabled = true\n";
  constexpr std::pair<const char*, const char*> starts[] = {{"press B01", "false"},
                                                            {"press Enter", "true"},
                                                            {"press B01", "false"},
                                                            {"touch UsePad\nwait 0.5s\ntouch StartButton", "false"},
                                                            {"press Enter", "false"}};
  std::deque<WholeProgram> runs;
  for (auto& [input, isTouchEnabled] : starts) {
    SCOPED_TRACE(runs.size());
    auto* previous = runs.empty() ? nullptr : &runs.back();
    runs.emplace_back(WholeProgram::Setup{
        .Script = fmt::format("until StartButton\nwait 0.5s\n{}\nexpect Game.LoadConfigResponse TouchEnabled={}\n",
                              input, isTouchEnabled),
        .Settings = settings,
        .PreviousRun = previous});
  }
}

/// The first start downloads the content from a server that a developer chose, and that breaks off at first. The next
/// start needs no server.
TEST(StartTest, DownloadsMissingContentOnlyOnce) {
  const std::string startScript = "until StartButton\nwait 0.5s\ntouch StartButton\nuntil TitleView\n";
  std::string settings;
  std::optional<WholeProgram> first;
  {
    HttpServer server;
    ServeContent(server);
    server.Serve("host_list_kas.txt", {.Body = "Nobody,nowhere\r\nStory team,master\r\n"});
    server.Serve("tag/kas-master-initialpack", {.Body = ReadFile(GetServedContent() / "tag/kas-master-initialpack"),
                                                .Fault = HttpServer::Fault::BreakOff});
    settings = fmt::format(
        "InitializeScene.TitleSelectorEnabled = true\nGameSetting.DebugMenuEnabled = true\n"
        "InitializeDownloadPanel.UseEmbededFile = false\nGameSetting.CfsTag = nowhere\nGameSetting.CfsUrl = {0}\n"
        "InitializeServerSelector.ServerUrl = {0}\n",
        server.GetUrl());
    first.emplace(WholeProgram::Setup{.Script =
                                          "until StartButton\nwait 0.5s\npress Down\npress Left\npress Enter\n"
                                          "until \"Story team\"\npress Escape\nwhile \"Story team\"\n"
                                          "touch ServerButton\nuntil \"Story team\"\n"
                                          "press Down\npress Down\npress Down\npress Enter\n"
                                          "press Down\npress Enter\npress Escape\n"
                                          "touch StartButton\nuntil \"Try again\"\npress Enter\nuntil TitleView\n",
                                      .Settings = settings,
                                      .Language = "en"});
  }
  WholeProgram({.Script = startScript, .Settings = settings, .PreviousRun = &*first});
}

TEST(StartTest, LinksLeadToTheirPlaceOrSayWhyNot) {
  struct Case {
    std::string Link, Script, Settings = "";
  };
  const Case cases[] = {
      {"kas://TitlePage?scene=1:17", "expect Game.SelectMenuRequest Chapter=1 Scene=17\nuntil MessageView/Contents\n"},
      {"kas:TitlePage?scene=1:34", "expect Game.LoadConfigResponse DebugStartChapter=1 DebugStartScene=34\n",
       "GameSetting.IsKa1 = false"},
      {"kas://TitlePage?scene=-1:2", "expect Game.SelectMenuRequest MenuNum=13\n"},
      {"kas://SaveDataSelectPage", "until SaveData:1\nwait 1s\npress Escape\nwhile SaveData:1\nuntil TitleView\n"},
      {"kas://TitlePage?import=http%3A%2F%2Fexample%2Fsave", "until \"Saves can’t be loaded from this address.\"\n"},
      {"kas:TitlePage?import=https:///saves.example/1", "until \"Fetch a save from saves.example\"\n"},
      {"kas:SoundTestPage", "until \"This link can’t be opened.\"\n"},
      {"kas://Popup", "until \"This link can’t be opened.\"\n"},
      {"kas://TitlePage?a=1&a=2", "until \"This link can’t be opened.\"\n"}};
  for (auto& link : cases)
    WholeProgram({.Script = link.Script, .Settings = link.Settings, .Language = "en", .Link = link.Link});
}

/// The scene that the link leads to saves by itself, and would replace the player's own autosave.
TEST(StartTest, ALinkAsksBeforeItReplacesTheAutosave) {
  const std::string link = "kas:TitlePage?scene=1:17";
  std::string reading = "until MessageView/Contents\n";
  for (int line = 0; line < 20; ++line) reading += "wait 0.5s\npress S\n";
  WholeProgram first({.Script = reading, .Link = link});
  WholeProgram({.Script = "until Answer:false\nwait 1s\ntouch Answer:false\nwhile Answer:false\nuntil TitleView\n",
                .PreviousRun = &first,
                .Link = link});
  WholeProgram({.Script = "until Answer:true\nwait 1s\ntouch Answer:true\n"
                          "expect Game.SelectMenuRequest Chapter=1 Scene=17\nuntil MessageView/Contents\n",
                .PreviousRun = &first,
                .Link = link});
}

/// Nothing that is missing or broken ends in a black window.
TEST(StartTest, SaysWhyItCannotContinue) {
  constexpr struct {
    const char *Setting, *Message;
  } rows[] = {{"InitializeDownloadPanel.EmbededFolder = /nowhere", "The game can’t start."},
              {"KasDll.Module = /nowhere/libkas.so", "The game has stopped."},
              {"InitializeScene.StartUrl = NoSuchPage", "This link can’t be opened."}};
  for (auto& [setting, message] : rows)
    WholeProgram({.Script = std::string("until \"") + message + "\"\n", .Settings = setting, .Language = "en"});
}

}  // namespace Kas
