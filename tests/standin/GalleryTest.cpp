#include <fmt/format.h>
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <set>

#include "core/SharedRecords.h"
#include "engine/Text.h"
#include "engine/assets/Files.h"
#include "standin/menus/Gallery.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// A replayed evening leaves out its searches: the player has found everything, and needn't look at an empty room.
TEST(EveningAgainTest, ReplayedScenesSkipTheirGames) {
  Script script(R"(=== Main.txt
person marit | Marit
table evenings
  lamp Car | The lifted lamp
scene Car
  room cabin
  say marit | The lamp again.
  room hut/door
  look until Lamp
    * Lamp lamp | A lamp
  room cabin
  say marit | So I’m lifting mine.
  choose
    * Lamp | Wave
scene Lamp
  say marit | There.
=== rooms/hut
camera door 0 0 0 1 1 1 45
model lamp 0 0 0 1 1 1)");
  std::vector<char> buffer(1000);
  FrontEnd frontEnd{buffer, nullptr};
  Profile profile{""};
  Session session(frontEnd, script, profile, Game::LoadConfigResponse{.Lang = Master::LangType::En},
                  Canvas(SpriteMemBlock, FontControlInfoMemBlock, true));
  std::vector<std::string> played;
  session.PlayLines = [&](auto& lines) {
    for (auto& line : lines) played.emplace_back(line.Command == "say" ? line.Text.back() : line.Get(0));
    return true;
  };
  Belongings belongings(session);
  Gallery(session, belongings, "evenings").Play(0);
  EXPECT_EQ(played, (std::vector<std::string>{"cabin", "The lamp again.", "cabin", "So I’m lifting mine."}));
}

/// A title's tables, without its story.
struct Tables {
  explicit Tables(const std::string& title) : Tables(title, ReadFile("assets/stories/" + title + "/Tables.txt")) {}
  Tables(const std::string& title, const std::string& tables)
      : Script("=== Main.txt\nroom a\nopen drum\n=== Tables.txt\n" + tables),
        Session(FrontEnd, Script, Profile, Game::LoadConfigResponse{.IsKa1 = title == "ka1"},
                Canvas(SpriteMemBlock, FontControlInfoMemBlock, title == "ka1")) {}

  Standin::Script Script;
  std::vector<char> Buffer = std::vector<char>(100'000);
  Standin::FrontEnd FrontEnd{Buffer, nullptr};
  Standin::Profile Profile{""};
  Standin::Session Session;
};

/// The front end has its own table of prices. Things that were bought with touch or with a controller are there with
/// both.
TEST(FinestTest, PricesAndPurchasesMatchTheFrontEnds) {
  constexpr size_t picture = 2, price = 3;  // columns
  for (std::string title : {"ka1", "ka2"}) {
    Tables tables(title);
    auto& session = tables.Session;
    Belongings belongings(session);
    Gallery gallery(session, belongings, "finest");
    auto& state = session.Frames.State;
    auto& flags = title == "ka1" ? state.ScriptData.SuperArtGalleryFlag : state.Ka2ScriptData.SuperArtGalleryFlag;
    std::ifstream rows("assets/texts/" + title + "/finest_SuperArtGallery.txt");
    size_t index = 0;
    for (std::string line; std::getline(rows, line);) {
      auto cells = SplitList(line, '|');
      if (cells.size() <= price || !ToNumber<int>(cells[price])) continue;
      ASSERT_LT(index, gallery.GetCount()) << title;
      EXPECT_EQ(gallery.GetRow(index).Arguments[0], cells[picture]);
      EXPECT_EQ(gallery.GetPrice(index), ToNumber<int>(cells[price])) << cells[picture];
      tables.Profile.Set("beads", gallery.GetPrice(index));
      EXPECT_TRUE(gallery.Buy(index));
      EXPECT_EQ(flags[index], 1) << cells[picture];
      ++index;
    }
    EXPECT_EQ(index, gallery.GetCount());
    EXPECT_GT(index, 0u);
  }
}

/// The front end has its own table of the chest's texts about things.
TEST(ChestTest, TextsMatchTheFrontEndsTable) {
  Tables tables("ka1");
  std::string expected;
  for (auto [id, table] :
       {std::pair{"EVENING", "evenings"}, {"FILM", "films"}, {"MUSIC", "music"}, {"SKETCH", "sketches"}})
    for (int index = 0; auto* row : tables.Script.GetRows(table)) {
      auto& text = tables.Script.FindText(table, *row)->Text;
      expected += fmt::format("{}_{} | {} | {} | {}\n", id, index++, text[0], text[2], text[1]);
    }
  EXPECT_GT(expected.size(), 1000u);
  EXPECT_NE(ReadFile("assets/texts/ka1/chest_I18nMessage.txt").find(expected), std::string::npos) << expected;
}

/// With a controller, too, pictures are small next to the list, and large on their own.
TEST(DrawingsTest, AreSmallBesideAControllersListAndLargeAlone) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  Strings sizes;
  player.ChooseControl = [&](auto&) {
    bool isSeen = player.IsSeen("art_chip_002_001"), isListed = !player.ChosenRow.empty();
    std::string size = !isSeen ? "" : isListed ? "small" : "large";
    if (!size.empty() && (sizes.empty() || sizes.back() != size)) sizes.push_back(size);
    if (sizes.size() == 3) player.Add(Game::TerminateRequest{});
    if (size == "large") return int(CtrlMenuBack);
    bool isOnTheWay = player.ChosenRow == u"Memories" || player.ChosenRow == u"Sketches";
    return int(isSeen || isOnTheWay ? CtrlMenuEnter : CtrlMenuDown);
  };
  player.Play(R"(
rows row 0 0 0 96 0 #000000 #FFFFFF
items item 0 0 0 96 0 #000000 #FFFFFF
scene Start
  title river
table sketches
  first | A cup
  second | A goat
)");
  EXPECT_EQ(sizes, (Strings{"small", "large", "small"}));
}

/// In a replayed evening, a controller's lower button leads back, and opens no menu.
TEST(EveningAgainTest, ShowsAHintForTheWayBack) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  Strings hints;
  player.ChooseControl = [&, frames = 0](auto&) mutable {
    for (auto hint : {"hint-read@pad", "hint-again@pad"})
      if (player.IsSeen(hint) && (hints.empty() || hints.back() != hint)) hints.push_back(hint);
    if (hints.size() == 2 || ++frames > 1000) player.Add(Game::TerminateRequest{});
    if (player.ChosenRow.empty()) return int(CtrlMessNext);
    bool isOtherRow = player.ChosenRow == u"Newstory" || player.ChosenRow == u"Load" || player.ChosenRow == u"Quit";
    return int(isOtherRow ? CtrlMenuDown : CtrlMenuEnter);
  };
  player.Play(R"(
hints 1680 696 1824
rows row 0 0 0 96 0 #000000 #FFFFFF
items item 0 0 0 96 0 #000000 #FFFFFF
scene Lamp
  say | It shines.
scene Start
  title river
table evenings
  lamp Lamp | The lamp
)");
  EXPECT_EQ(hints, (Strings{"hint-read@pad", "hint-again@pad"}));
}

/// Each further gift leads to new words, for as many evenings as the front end lists with that person.
TEST(FriendshipTest, EachEveningWithSomebodyEndsInItsOwnWords) {
  std::map<std::string, std::vector<int>> evenings{{"ka1", {4, 5, 4, 3, 5}}, {"ka2", {5, 5, 5, 5, 5}}};
  for (auto& [title, counts] : evenings) {
    Tables tables(title);
    auto& session = tables.Session;
    std::string lastWords;
    session.PlayLines = [&](auto& lines) { return lastWords = lines.back().Text.back(), true; };
    Belongings belongings(session);
    auto people = tables.Script.GetRows("friendships");
    ASSERT_EQ(people.size(), counts.size()) << title;
    for (size_t i = 0; i < people.size(); ++i) {
      auto& person = people[i]->Arguments[0];
      for (auto* gift : tables.Script.GetRows("gifts")) belongings.Give(*gift, person);
      std::set<std::string> endings;
      for (int number = 1; number <= counts[i]; ++number) {
        belongings.PlayEvening(person, number);
        EXPECT_TRUE(endings.insert(lastWords).second) << person << " " << number << ": " << lastWords;
      }
    }
  }
}

/// A story may list somebody without an evening. The way back from that evening must not outlast the gallery: in the
/// next game that the menu offers, it would end the core.
TEST(FriendshipTest, AGameCanBePlayedAfterAMissingEvening) {
  constexpr const char* story = R"(
table people
ann | Ten
scene Start
  title river
scene One
  choose
    * Two | On
scene Two
  end
scene Games
  open pomeli
)";
  Player first({1});
  first.IsKa1 = false;
  first.KeepsProfile = true;
  first.Play(story);  // only an ending opens the friendships

  using enum Game::KaCtrl;
  using MenuMode = enum GameKa2::Ka2HsMainMenu::Mode;
  using enum MenuMode;
  constexpr int memories = 3, pomeli = 2, special = 5, friendships = 7, waiting = 1;
  Player player({1});
  player.IsKa1 = false;
  player.Ka2TitleRow = memories;
  bool hasAsked = false, hasReturned = false, isInGame = false;
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    auto& menu = frame.Ka2HsMainMenu;
    if (int(frame.Ka2FriendshipGallery.Mode) == waiting) {
      if (std::exchange(hasAsked, true)) {
        player.Add(GameKa2::Ka2UpdateFriendshipGalleryRequest{.Exit = true});
        hasReturned = true;
      } else {
        player.Add(Game::PlayScriptRequest{.Progress = 1, .Move = 1});
      }
    } else if (menu.Mode == EMainMenuStateMainSelect) {
      int entry = hasReturned ? pomeli : special;
      if (int(menu.MainMenuState) == entry) return int(CtrlMenuEnter);
      player.Add(GameKa2::Ka2UpdateMainMenuRequest{.SelectMainMenu = entry + 1});
    } else if (menu.Mode == EMainMenuStateSpecial) {
      if (hasReturned) return int(CtrlMenuBack);
      if (menu.SpecialSelectCursor == friendships) return int(CtrlMenuEnter);
      player.Add(GameKa2::Ka2UpdateMainMenuRequest{.SelectSpecialMenu = friendships + 1});
    }
    isInGame = player.IsSeen("moth-body");
    if (isInGame || ++frames > 3000) player.Add(Game::TerminateRequest{});
    return -1;
  };
  player.Play(story);
  EXPECT_TRUE(isInGame);
}

/// The drum often gives the same thing again. A person who has it refuses it; somebody else may still want it.
TEST(FriendshipTest, ASecondGiftOfAKindIsKeptForSomebodyElse) {
  Tables tables("ka1");
  tables.Session.PlayLines = [](auto&) { return true; };
  auto& gift = *tables.Script.GetRows("gifts")[0];
  auto& profile = tables.Session.Profile;
  profile.Set("gift " + gift.Arguments[0], 3);
  Belongings belongings(tables.Session);
  std::vector<int> counts;
  EXPECT_NE(belongings.GetWish(gift), "") << "Sawa wants the gift";
  for (auto* person : {"sawa", "sawa", "ren"}) {
    belongings.Give(gift, person);
    counts.push_back(profile.Get("gift " + gift.Arguments[0]));
  }
  EXPECT_EQ(counts, (std::vector{2, 2, 1}));
  EXPECT_EQ(belongings.GetWish(gift), "") << "Sawa has the gift, and doesn't want it again";
}

/// In title 2, the front end opens most of the notebook only if the player knows at least one person.
TEST(FriendshipTest, GiftsWorkWithoutATableOfPeople) {
  for (auto* title : {"ka1", "ka2"}) {
    Tables tables(title, "table gifts\nwool ren | Wool\n");
    Belongings belongings(tables.Session);
    EXPECT_NE(belongings.GetAdvice(*tables.Script.GetRows("gifts")[0]), "");
    belongings.UpdateFrameState();
    auto& levels = tables.Session.Frames.State.Ka2Savedata.Ka2AdventureData.ProfLevel;
    EXPECT_EQ(!levels.empty() && levels[0] > 0, !tables.Session.IsKa1);
  }
}

TEST(ChestTest, TheDrumStaysOnceTheLastBeadIsSpent) {
  Tables tables("ka1");
  Belongings belongings(tables.Session);
  auto& hasDrum = tables.Session.Frames.State.UpdateSequence.LotterboxFlag;
  belongings.UpdateFrameState();
  EXPECT_FALSE(hasDrum);
  tables.Session.Profile.Set("has pulled", 1);
  belongings.UpdateFrameState();
  EXPECT_TRUE(hasDrum);
}

/// Opens the drum from title 1's memories, and presses a button on the page "System" of the handbook there.
static int PressInHandbookAtDrum(Player& player, const Game::UpdateFrame& frame, const Game::SystemRequest& press) {
  using Page = enum Game::PbRequest::PbMode;
  constexpr int memories = 3, drum = 4, open = 20;
  player.TitleButton = memories;
  bool isInMenu = frame.Ka1MainMenu.Mode == Game::Ka1MainMenu::Mode::ModeMainMenuMain,
       isInChest = frame.Ka1ExtraMain.Mode == Game::Ka1ExtraMain::Mode::ModeExtraMainMain;
  if (isInMenu || isInChest)
    player.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = isInMenu ? memories : drum});
  if (frame.PbState.Current == int(Page::Top)) player.Add(Game::PbRequest{.Mode = Page::System});
  if (frame.PbState.Current == int(Page::System)) player.Add(press);
  bool isAtDrum = int(frame.Lotterbox.Mode) == open && frame.PbState.Current == Frames::NoPage;
  return isAtDrum ? int(Game::KaCtrl::CtrlShowHandbook) : -1;
}

static constexpr const char* lampStory = R"(
handbook
table gifts
  wool | Wool
scene Start
  title river
scene One
  set lamp 1
  choose
    * Two | On
scene Two
  if lamp Lit
  room dark
scene Lit
  room lit
  choose
    * One | Again
scene Chest
  open drum
)";

/// A save that is loaded at the drum brings its own progress, which that of the title must not replace.
TEST(ChestTest, ASaveLoadedAtTheDrumKeepsItsProgress) {
  Player first;
  first.Play(lampStory);
  ASSERT_FALSE(first.AutoSaved.empty());
  Player player({1}, {}, [&](const std::string&) {
    return Game::SaveDataSelectRequest{.Selected = true, .Data = first.AutoSaved.back()};
  });
  player.ChooseControl = [&, frames = 0](auto& frame) mutable {
    if (++frames > 3000) player.Add(Game::TerminateRequest{});
    return PressInHandbookAtDrum(player, frame, {.LoadButtonClicked = true});
  };
  player.Play(lampStory);
  EXPECT_TRUE(std::ranges::count(player.Seen, "lit"));
  EXPECT_FALSE(std::ranges::count(player.Seen, "dark"));
}

/// There is no place to save at the title: "Continue" would lead back to it, and no longer into the evening.
TEST(ChestTest, NothingIsSavedAtTheDrum) {
  Player player({}, {}, [](const std::string&) { return Game::SaveDataSelectRequest{.Selected = true}; });
  int presses = 0;
  player.ChooseControl = [&](auto& frame) {
    presses += frame.PbState.Current == int(Game::PbRequest::PbMode::System);
    if (presses > 100) player.Add(Game::TerminateRequest{});
    return PressInHandbookAtDrum(player, frame, {.SaveButtonClicked = true});
  };
  player.Play(lampStory);
  EXPECT_GT(presses, 100);
  EXPECT_EQ(player.Saved, "");
}

/// The machine's last words belong to the platform, which the player has left by loading a save.
TEST(VendingMachineTest, ItSaysNothingInALoadedPlace) {
  using enum Game::KaCtrl;
  using Mode = enum GameKa2::Ka2AdvVending::Mode;
  using Page = enum GameKa2::Ka2PbRequest::PbMode;
  Player player({}, {}, [](const std::string&) {
    return Game::SaveDataSelectRequest{.Selected = true, .Data = "scene Later\nline 1\n"};
  });
  player.IsKa1 = false;
  bool hasBought = false, hasSpoken = false;
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    if (++frames > 3000) player.Add(Game::TerminateRequest{});
    hasSpoken |= !player.Speech.empty();
    hasBought |= frame.Ka2AdvVending.Mode == Mode::EVendingStateGet;
    if (frame.ScriptCtr.MenuState == int(Page::Top)) player.Add(GameKa2::Ka2PbRequest{.Mode = Page::System});
    if (frame.ScriptCtr.MenuState == int(Page::System))
      player.Add(GameKa2::Ka2SystemRequest{.LoadButtonClicked = true});
    bool isAtMachine = frame.Ka2AdvVending.Mode == Mode::EVendingStateMain;
    return int(hasBought && isAtMachine ? CtrlShowHandbook : CtrlMenuEnter);
  };
  player.Play(R"(
handbook
table gifts
  wool | Wool
scene Start
  room platform
  open machine
scene Later
  choose
    * Start | Again
)");
  EXPECT_TRUE(hasBought);
  EXPECT_EQ(player.Seen.back(), "1 answers");
  EXPECT_FALSE(hasSpoken);
}

/// Title 1's screens show the drum's buttons in front of the help.
TEST(DrumTest, ItHidesItsButtonsWhileTheHelpIsOpen) {
  using enum Game::KaCtrl;
  constexpr int open = 20;
  Player player;
  bool wantsHelp = false, isHelpOpen = false, hasButtons = false;
  player.OnFrame = [&](const Game::UpdateFrame& frame) {
    isHelpOpen = wantsHelp && frame.Ka1HsSystemGuideFra.IsActive;
    hasButtons |= isHelpOpen && int(frame.Lotterbox.Mode) == open;
  };
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    if (isHelpOpen || ++frames > 3000) player.Add(Game::TerminateRequest{});
    bool isInBook = frame.PbState.Current == int(Game::PbRequest::PbMode::Top);
    if (isInBook && !std::exchange(wantsHelp, true)) player.Add(Game::HelpRequest{.Open = true});
    return int(frame.Lotterbox.Mode) == open ? int(CtrlShowHandbook) : int(CtrlMenuEnter);
  };
  player.Play(R"(
handbook
table gifts
  wool | Wool
scene Start
  room river
  open drum
)");
  EXPECT_TRUE(isHelpOpen);
  EXPECT_FALSE(hasButtons);
}

/// A game closes its screens when the player has loaded a save. Until then, its picture must not come back.
TEST(DrumTest, ItIsNotSeenInALoadedPlace) {
  using enum Game::KaCtrl;
  using Page = enum GameKa2::Ka2PbRequest::PbMode;
  constexpr int open = 20;
  Player player({}, {}, [](const std::string&) {
    return Game::SaveDataSelectRequest{.Selected = true, .Data = "scene Later\nline 1\n"};
  });
  player.IsKa1 = false;
  bool isSeenBefore = false, isSeenAfter = false;
  player.OnFrame = [&](const Game::UpdateFrame& frame) {
    bool isLoaded = frame.UpdateSequence.Mode == int(Game::SequenceMenuInfo::SequenceMode::LoadGame);
    (isLoaded ? isSeenAfter : isSeenBefore) |= !player.TakeSprites("drum").empty();
  };
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    if (++frames > 3000) player.Add(Game::TerminateRequest{});
    if (frame.ScriptCtr.MenuState == int(Page::Top)) player.Add(GameKa2::Ka2PbRequest{.Mode = Page::System});
    if (frame.ScriptCtr.MenuState == int(Page::System))
      player.Add(GameKa2::Ka2SystemRequest{.LoadButtonClicked = true});
    return frame.Ka2Lotterbox.Mode == open ? int(CtrlShowHandbook) : -1;
  };
  player.Play(R"(
handbook
table gifts
  wool | Wool
scene Start
  room platform
  open drum
scene Later
  choose
    * Start | Again
)");
  EXPECT_EQ(player.Seen.back(), "1 answers");
  EXPECT_TRUE(isSeenBefore);
  EXPECT_FALSE(isSeenAfter);
}

/// The player can give something to the people in the picture or, if it shows only the player's character, to the
/// person with whom she speaks.
TEST(FriendshipTest, PeopleInThePictureCanBeGivenSomething) {
  const struct {
    const char* Title;
    std::vector<std::string> Pictures, Companions;
  } cases[] = {{"ka2", {"marit-corin"}, {"corin"}},
               {"ka2", {"anselm-evasive", "marit", "marit-curious"}, {"anselm"}},
               {"ka2", {"anselm", "", "marit"}, {}},
               {"ka1", {"toku-ren"}, {"toku", "ren"}},
               {"ka1", {"fumi", "nao-sawa"}, {"sawa"}}};
  for (auto& [title, pictures, companions] : cases) {
    Tables tables(title);
    for (auto& picture : pictures) tables.Session.Stage.SetPerson(picture);
    EXPECT_EQ(Belongings(tables.Session).GetCompanions(), companions) << pictures.back();
  }

  Tables jetty("ka1");  // where people stand in the room itself
  jetty.Script.Lines[jetty.Session.Progress.CurrentLine] = {.Command = "say", .Arguments = {"ren"}};
  EXPECT_EQ(Belongings(jetty.Session).GetCompanions(), Strings());
  jetty.Session.Stage.World.People = {{"people/toku", {}}, {"people/ren", {}}};
  EXPECT_EQ(Belongings(jetty.Session).GetCompanions(), Strings{"ren"});
}

}  // namespace Kas::Standin
