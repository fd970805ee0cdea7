#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "protocol/game/Adventure.h"
#include "protocol/game/Camera.h"
#include "protocol/game/Link.h"
#include "protocol/game_ka2/Exploration.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// A story about one room. Whoever is through with it comes away, where the story ends.
struct RoomStory {
  std::string Search;                                                          // what there is to do
  std::string Scenes;                                                          // where that leads to
  std::string Things = "model lamp 0 15 20 1 1 1\nmodel cup 1 15 20 1 1 1\n";  // side by side
};

static std::string Tell(const RoomStory& story) {
  return fmt::format(R"(=== Main.txt
scene Start
  room cabin/seat
{}
  room away
  choose
    * Start | Again
{}
=== rooms/cabin
{}
camera seat 0 15 0 0 15 20 45
)",
                     story.Search, story.Scenes, story.Things);
}

/// Scenes that show a picture of their name, and lead back.
static std::string Show(std::initializer_list<const char*> names) {
  std::string scenes;
  for (auto* name : names) scenes += fmt::format("scene {0}\n  show {0}\n  wait 0.1\n  back\n", name);
  return scenes;
}

/// Scenes that lead to a room of their name, where the story ends.
static std::string Leave(std::initializer_list<const char*> names) {
  std::string scenes;
  for (auto* name : names) scenes += fmt::format("scene {0}\n  room {0}\n  choose\n    * Start | Again\n", name);
  return scenes;
}

static const std::string fullRoom = Tell({.Search = R"(
  look until Lamp
    * Lamp lamp
    * NotYet leave door
    * Cups cup-*
    * Ren ren@lamp
)",
                                          .Scenes = Show({"Lamp", "NotYet", "Cups", "Ren"}),
                                          .Things = R"(
model lamp 0 10 20 5 5 5
model door 10 10 20 5 5 5
model cup-1 20 10 20 5 5 5
model cup-2 20 10 20 5 5 5
)"});

/// Things answer a touch by their scenes; the way out leads on once the story has what it wants. Whoever closes the
/// program meanwhile goes on with all that was found.
TEST(RoomTest, ARoomIsLeftOnceItWasSeen) {
  Player player;
  std::deque<int> touched{1, 2, 20, 0, 1};  // the door, a cup of two, a person, the lamp, the door
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (!LooksAround(frame.ScriptData.SpfFlg) || touched.empty()) return -1;
    player.Add(Game::SelectedModelRequest{.Id = touched.front()});
    touched.pop_front();
    return 0;
  };
  player.Play(fullRoom);
  std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });  // there from the beginning
  EXPECT_EQ(player.Seen, (Strings{"NotYet", "Cups", "Ren", "Lamp", "away", "1 answers"}));
  EXPECT_TRUE(std::ranges::any_of(player.AutoSaved, [](auto& save) {
    return save.find("room cabin") != save.npos && save.find("touched Lamp") != save.npos;
  }));
}

/// One control after the other, while somebody looks around, or at something from the shelf of a locked room.
static std::function<int(const Game::UpdateFrame&)> PressInRoom(std::deque<int> hands) {
  return [hands](const Game::UpdateFrame& frame) mutable {
    using Mode = enum GameKa2::Ka2Escape::Mode;
    auto mode = frame.Ka2Escape.Mode;
    bool isLocked =
        mode == Mode::EscapeStartWait || mode == Mode::EscapeItemDetail || mode == Mode::EscapeNumberInputWait;
    if (!(isLocked || LooksAround(frame.ScriptData.SpfFlg)) || hands.empty()) return -1;
    int control = hands.front();
    hands.pop_front();
    return control;
  };
}

/// Nobody is taken away from what there is still to look at: the story says that one may go, and waits.
TEST(RoomTest, WhoeverHasSeenEnoughMayLookOn) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = PressInRoom({int(CtrlLeaveArea), int(CtrlMenuEnter), int(CtrlMenuEnter), int(CtrlLeaveArea)});
  player.Play(Tell({.Search = R"(
  look until Lamp
    * Lamp lamp
    * Cup cup
    * NotYet leave
    * Enough enough
)",
                    .Scenes = Show({"Lamp", "Cup", "NotYet", "Enough"})}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"NotYet", "Lamp", "Enough", "Cup", "away", "1 answers"}));
}

/// Escape closes the menu over a room; the front end tells the core of it as of a way back from anything.
TEST(RoomTest, EscapeLeadsNobodyOutOfARoom) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = [&, turn = 0](const Game::UpdateFrame& frame) mutable {
    if (!LooksAround(frame.ScriptData.SpfFlg)) return -1;
    bool isEscape = ++turn == 1;
    player.Besides = isEscape ? int(CtrlMenuBack) : -1;
    return int(turn == 2 ? CtrlMenuEnter : CtrlLeaveArea);
  };
  player.Play(Tell({.Search = R"(
  look
    * Lamp lamp
    * right leave
)",
                    .Scenes = Show({"Lamp"})}));
  EXPECT_EQ(player.Seen, (Strings{"cabin", "Lamp", "away", "1 answers"}));
}

/// A finger finds “Leave” only where one stands. On a way, whoever touches again what they know hears what is missing.
TEST(RoomTest, WhoeverSearchesOnAWayHearsWhatIsMissing) {
  constexpr int lamp = 0, cup = 1;
  auto walk = [](std::deque<int> touched) {
    Player player;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (!LooksAround(frame.ScriptData.SpfFlg) || touched.empty()) return -1;
      player.Add(Game::SelectedModelRequest{.Id = touched.front()});
      touched.pop_front();
      return 0;
    };
    player.Play(Tell({.Search = R"(
  walk until Lamp
    en Cabin
    * Lamp lamp
    * Cup cup
    * NotYet leave
)",
                      .Scenes = Show({"Lamp", "Cup", "NotYet"})}));
    std::erase(player.Seen, "cabin");
    return player.Seen;
  };
  EXPECT_EQ(walk({cup, lamp}), (Strings{"Cup", "Lamp", "away", "1 answers"}));
  EXPECT_EQ(walk({cup, cup, lamp}), (Strings{"Cup", "NotYet", "Lamp", "away", "1 answers"}));
}

/// They stand where the way is narrow, one on each side.
TEST(RoomTest, NobodyWalksThroughPeople) {
  using enum Game::KaCtrl;
  constexpr float end = 90, arm = 4.9f;  // in steps of the core, ten to a metre
  constexpr std::pair<float, float> people[] = {{-3.5f, 40}, {7.5f, 51}};
  Player player;
  player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int far = 4000;
    bool isThere = !player.Views.empty() && player.Views.back()[int(Game::CameraInfo::CameraList::PosZ)] > end;
    if (isThere || ++frames > far) player.Add(Game::TerminateRequest{});
    return int(LooksAround(frame.ScriptData.SpfFlg) ? CtrlMenuUp : CtrlMessNext);
  };
  player.Play(R"(=== Main.txt
scene Start
  room pier/shore
  walk
    en Pier
    * Start boat
    * Start ren@boat
    * Start toku@boat
=== rooms/pier
model boat -20 1 40 5 5 5
camera shore -3.5 15 0 -3.5 15 40 45
camera end 7.5 15 100 0 15 120 45
)");
  ASSERT_FALSE(player.Views.empty());
  EXPECT_GT(player.Views.back()[int(Game::CameraInfo::CameraList::PosZ)], end);
  for (auto& view : player.Views)
    for (auto [x, z] : people) ASSERT_GT(std::hypot(view[1] - x, view[3] - z), arm) << view[1] << " " << view[3];
}

/// With keys or a pad, whatever is nearest to the middle is touched, though it lies lower than one looks. How long it
/// takes to turn there is the player's choice.
TEST(RoomTest, ARoomIsSearchedByKeys) {
  using enum Game::KaCtrl;
  for (auto [speed, frames] : {std::pair(2, 22), {4, 15}, {0, 44}}) {
    Player player;
    player.Options.TargetSpeed = speed;
    std::deque<int> hands;
    for (auto way : {CtrlMenuLeft, CtrlMenuRight, CtrlMenuLeft}) {  // to the door, the lamp, and the door
      hands.insert(hands.end(), size_t(frames), int(way));
      hands.push_back(int(CtrlMenuEnter));
    }
    player.PlayGame = PressInRoom(hands);
    player.Play(fullRoom);
    std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });
    EXPECT_EQ(player.Seen, (Strings{"NotYet", "Lamp", "away", "1 answers"})) << speed;
  }
}

/// The button that opens the log while somebody speaks is a finger's as well as a pad's, and whoever opens the map by a
/// key may go on with the mouse.
TEST(RoomTest, OnlyWhoSteersIsToldTheKeys) {
  using enum Game::KaCtrl;
  for (bool steers : {true, false}) {
    Player player;
    int presses = 0;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (!LooksAround(frame.ScriptData.SpfFlg)) return -1;
      bool isFirst = ++presses <= 2, opensMap = isFirst && !steers;
      player.Besides = opensMap ? int(CtrlTriangle) : -1;
      player.Held = opensMap ? int(CtrlShowEvidence) : -1;
      if (isFirst) return int(steers ? CtrlMenuLeft : CtrlShowMap);
      if (presses == 6) player.SawHands = false;
      if (presses == 9) player.Seen.push_back(player.SawHands ? "signs" : "no signs");
      return int(presses < 9 ? CtrlSelect : CtrlLeaveArea);
    };
    player.Play(Tell({.Search = R"(
  look
    * right leave
)",
                      .Scenes = "table hands\nlook right | Touch\n"}));
    EXPECT_EQ(player.Seen, (Strings{"cabin", steers ? "signs" : "no signs", "away", "1 answers"}));
  }
}

/// What lies in the middle has a name before it's touched, also where it is too far away for a mark.
TEST(RoomTest, TheRingNamesWhatTheButtonTouches) {
  using enum Game::KaCtrl;
  Player player;
  player.InMiddle = 255;  // the first model
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (!LooksAround(frame.ScriptData.SpfFlg)) return -1;
    return int(player.GameText == u"Lamp" ? CtrlMenuEnter : CtrlMenuDown);
  };
  player.Play(Tell({.Search = "look\n* right lamp | Lamp\n", .Things = "model lamp 0 15 500 5 5 5\n"}));
  EXPECT_EQ(player.Seen, (Strings{"cabin", "away", "1 answers"}));
}

/// Of two things side by side, the button takes the one that wasn't touched yet, also after a way through other rooms.
TEST(RoomTest, ARoomIsAsItWasForWhoeverComesBack) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = PressInRoom({int(CtrlMenuEnter), int(CtrlLeaveArea), int(CtrlMenuEnter), int(CtrlLeaveArea)});
  player.Play(Tell({.Search = "call Cabin\ncall Cabin", .Scenes = Show({"Lamp", "Cup"}) + R"(
scene Cabin
  room cabin/seat
  look
    * Lamp lamp
    * Cup cup
    * right leave
  room away
  back
)"}));
  std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "away"; });
  EXPECT_EQ(player.Seen, (Strings{"Lamp", "Cup", "1 answers"}));
}

/// Also at words behind a search, in another place that answers a touch, and where they have only turned.
TEST(RoomTest, WhoeverGoesOnSeesWhatTheySaw) {
  using enum Game::KaCtrl;
  constexpr int goOn = 1, newStory = 2;
  for (auto hand : {CtrlLeaveArea, CtrlMenuEnter, CtrlMenuLeft}) {
    std::vector<float> views[2];
    for (int button : {newStory, goOn}) {
      Player player;
      player.TitleButton = button;
      player.KeepsFile = button == newStory;
      std::deque<int> hands;
      if (button == newStory) hands = {int(CtrlMenuLeft), int(hand)};
      player.PlayGame = [&, press = PressInRoom(hands), looked = 0](auto& frame) mutable {
        looked += LooksAround(frame.ScriptData.SpfFlg);
        if (!player.Speech.empty() || looked > 30) player.Add(Game::TerminateRequest{});
        return std::max(press(frame), 0);  // nobody reads on
      };
      player.Play("scene Title\n  title river\n" + Tell({.Search = R"(
  look
    * Lamp lamp
    * right leave
  say | Behind it.
)",
                                                         .Scenes = R"(
scene Lamp
  room cabin/lamp
  say | Beside it.
  back
)",
                                                         .Things = R"(
model lamp 0 15 20 1 1 1
camera lamp 5 15 0 0 15 20 45
)"}));
      ASSERT_FALSE(player.Views.empty());
      views[button == goOn] = player.Views.back();
    }
    EXPECT_EQ(views[0], views[1]) << int(hand);
  }
}

/// Where nobody can leave yet, somebody says so.
TEST(RoomTest, ThePressThatClosesWordsTouchesNothing) {
  using enum Game::KaCtrl;
  Player player;
  player.Held = int(CtrlCircle);  // the button that does both
  int looked = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    bool looks = LooksAround(frame.ScriptData.SpfFlg);
    player.Besides = looks ? -1 : int(CtrlMenuEnter);
    if (!looks) return -1;
    if (++looked == 3) player.Seen.push_back("room again");
    return int(looked == 1 ? CtrlMenuLeft : looked == 2 ? CtrlLeaveArea : CtrlMenuEnter);
  };
  player.Play(Tell({.Search = "look\n* right lamp"}));
  EXPECT_EQ(player.Seen, (Strings{"cabin", "room again", "away", "1 answers"}));
}

/// The button that one reads on with is the one that touches, too. It leads nobody out by a door at the side.
TEST(RoomTest, WhoeverReadsOnComesToEverythingNew) {
  using enum Game::KaCtrl;
  Player player;
  std::deque<int> hands(5, int(CtrlMenuEnter));
  hands.push_back(int(CtrlLeaveArea));
  player.PlayGame = PressInRoom(hands);
  player.Play(Tell({.Search = R"(
  look
    * Lamp lamp
    * Cup cup
    * Bell bell
    * Window window
    * right leave door
)",
                    .Scenes = R"(
scene Lamp
  room lamp
  room cabin/seat
  back
scene Cup
  room cup
  room cabin/seat
  back
scene Bell
  room bell
  room cabin/seat
  back
scene Window
  room window
  room cabin/seat
  back
)",
                    .Things = R"(
model lamp 0 15 20 1 1 1
model cup 3 15 20 1 1 1
model bell -4 15 20 1 1 1
model window 9 15 20 1 1 1
model door -9 15 20 1 1 1
)"}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"lamp", "cup", "bell", "window", "lamp", "away", "1 answers"}));
}

/// Though it was touched already, and the lamp wasn't.
TEST(RoomTest, NothingIsAimedAtThroughWhatStandsBeforeIt) {
  using enum Game::KaCtrl;
  for (std::string before : {"ren@lamp", "cloth"}) {
    Player player;
    player.PlayGame = PressInRoom({int(CtrlMenuEnter), int(CtrlMenuEnter), int(CtrlLeaveArea)});
    player.Play(Tell({.Search = fmt::format(R"(
  look
    * Lamp lamp
    * Before {}
    * right leave
)",
                                            before),
                      .Scenes = Show({"Before", "Lamp"}),
                      .Things = R"(
model lamp 0 15 80 2 2 2
model cloth 0 15 40 30 30 2
camera end 0 15 40 0 15 80 45
)"}));
    std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });
    EXPECT_EQ(player.Seen, (Strings{"Before", "away", "1 answers"})) << before;
  }
}

/// Whoever comes into a room again, later in the story, needn't touch again what is known.
TEST(RoomTest, WhatWasTouchedIsKnownInALaterSearch) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = PressInRoom({int(CtrlMenuEnter), int(CtrlLeaveArea), int(CtrlMenuEnter)});
  player.Play(Tell({.Search = R"(
  look
    * Lamp lamp
    * right leave
  room cabin/seat
  look until Lamp Cup
    * Lamp lamp
    * Cup cup
)",
                    .Scenes = Show({"Lamp", "Cup"})}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Lamp", "Cup", "away", "1 answers"}));
}

TEST(RoomTest, ALockedDoorOpensByItsNumber) {
  using Request = GameKa2::Ka2EscapeRequest;
  using Mode = enum GameKa2::Ka2Escape::Mode;
  constexpr int door = int(0xFF0000FF);  // the colour of the first thing in the room
  Player player;
  player.IsKa1 = false;
  std::deque<AnyMessage> hands;
  auto add = [&](const auto& message) { hands.push_back(AnyMessage::Copy(message)); };
  add(Request{.Open = true, .SelectId = 1});
  add(Request{.Useon = true, .SelectId = 0});
  add(Request{.Useoff = true, .SelectId = 1});
  add(Request{.Open = true, .SelectId = 7});  // there is no such thing
  add(Request{.Useon = true, .SelectId = 2});
  add(Request{.Useoff = true, .SelectId = 0});  // the cup has nothing to do with the pencil, and that is said
  add(Request{.Useon = true, .SelectId = 2});
  add(Request{.Useoff = true, .SelectId = -1});  // back on the shelf
  add(Game::SelectedModelRequest{.Id = -1});     // beside what is open
  add(Game::SelectedModelRequest{.Id = -1, .Color = door});
  add(Request{.Enter = true});
  add(Request{.SelectId = 3, .UpCursor = true});
  add(Request{.Enter = true});
  std::set<Mode> modes;
  int spoken = 0;
  player.PlayGame = [&, last = Mode()](const Game::UpdateFrame& frame) mutable {
    auto before = std::exchange(last, frame.Ka2Escape.Mode);
    spoken += last == Mode::EscapeScriptWait1 && before != last;
    modes.insert(frame.Ka2Escape.Mode);
    if (int(frame.Ka2Escape.Mode) == 0 || frame.Ka2Escape.Mode == Mode::EscapeScriptWait1 || hands.empty()) return -1;
    player.Add(hands.front());
    hands.pop_front();
    return 0;
  };
  player.Play(Tell({.Search = R"(
  look
    * right 1901 door
    * Wrong
    * Pencil pencil
    * Shaded ticket if shaded
    * Unreadable ticket
    * Shaded pencil+ticket
    * Cup cup
)",
                    .Scenes = Show({"Wrong", "Pencil", "Unreadable"}) + R"(
scene Cup
  back
scene Shaded
  set shaded
  show readable
  wait 0.1
  back
)",
                    .Things = "model door 10 10 20 5 5 5"}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Unreadable", "readable", "Wrong", "away", "1 answers"}));
  EXPECT_EQ(spoken, 4);
  EXPECT_EQ(modes, (std::set{Mode::EscapeDefault, Mode::EscapeStartWait, Mode::EscapeItemDetail,
                             Mode::EscapeScriptWait1, Mode::EscapeNumberInputWait}));
}

/// The button takes what one sees: the shelf lies before the mat, which is nearer to the middle than the lamp.
TEST(RoomTest, WhatLiesBehindTheShelfIsNotTouchedByKeys) {
  Player player;
  player.IsKa1 = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    return LooksAround(frame.Ka2ScriptData.SpfFlg) ? int(Game::KaCtrl::CtrlMenuEnter) : -1;
  };
  player.Play(Tell({.Search = R"(
  look
    * right 1901 door
    * Mat mat
    * Lamp lamp
    * Pencil pencil
)",
                    .Scenes = Leave({"Mat", "Lamp"}) + Show({"Pencil"}),
                    .Things = R"(
model door 0 15 -50 2 2 2
model mat 0 1 50 2 2 2
model lamp 9 15 50 2 2 2
)"}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Lamp", "1 answers"}));
}

/// The lamp hangs in a locked room, the pencil lies on the shelf.
static const std::string lampAndPencil = Tell({.Search = R"(
  look
    * Lamp lamp
    * right 1901 door
    * Owner pencil
)",
                                               .Scenes = Leave({"Lamp"}) + Show({"Owner"}),
                                               .Things = R"(
model lamp 0 15 50 2 2 2
model door 0 15 -50 2 2 2
)"});

/// A short push down is enough to come to the shelf, and one up to come back: there the same lamp is aimed at.
TEST(RoomTest, AShortPushLeadsToTheShelf) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.PlayGame =
      PressInRoom({int(CtrlMenuDown), int(CtrlMenuEnter), int(CtrlMenuBack), int(CtrlMenuUp), int(CtrlMenuEnter)});
  player.Play(lampAndPencil);
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Owner", "Lamp", "1 answers"}));
}

TEST(RoomTest, ATouchInTheRoomCountsWhileKeysAreAtTheShelf) {
  constexpr int lamp = int(0xFF0000FF);  // the colour of the first thing in the room
  Player player;
  player.IsKa1 = false;
  player.PlayGame = [&, presses = 0](const Game::UpdateFrame& frame) mutable {
    if (!LooksAround(frame.Ka2ScriptData.SpfFlg) || ++presses > 3) return -1;
    if (presses == 3) player.Add(Game::SelectedModelRequest{.Id = -1, .Color = lamp});
    return presses == 1 ? int(Game::KaCtrl::CtrlMenuDown) : 0;
  };
  player.Play(lampAndPencil);
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Lamp", "1 answers"}));
}

/// Both are in the middle of the picture, also for whoever has closed the program meanwhile.
TEST(RoomTest, WhoeverSpeaksOfAThingStandsBeforeIt) {
  constexpr int newStory = 1, goOn = 2;
  for (int row : {newStory, goOn}) {
    SCOPED_TRACE(row);
    Player player;
    player.IsKa1 = false;
    player.Ka2TitleRow = row;
    player.KeepsFile = row == newStory;
    std::optional<int> thing, owner;
    player.Touch = [&, hasTaken = row == goOn](const Game::UpdateFrame& frame) mutable {
      thing = player.GetOrder("lock"), owner = player.GetOrder("Owner");
      player.TakeSprites("");  // the next frame has its own
      if (thing && owner) player.Add(Game::TerminateRequest{});
      else if (LooksAround(frame.Ka2ScriptData.SpfFlg) && !std::exchange(hasTaken, true))
        player.Add(GameKa2::Ka2EscapeRequest{.Open = true, .SelectId = 0});
    };
    player.Play("scene Title\n  title river\n" + lampAndPencil);
    ASSERT_TRUE(thing && owner);
    EXPECT_LT(*thing, *owner);
  }
}

/// In a locked room there's no lamp to lift: fingers find what they can touch all the same, however long they look.
TEST(RoomTest, ALockedRoomKeepsItsMarks) {
  Player player;
  player.IsKa1 = false;
  bool isMarked = false;
  player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int longEnough = 300;
    if (!LooksAround(frame.Ka2ScriptData.SpfFlg) || ++frames < longEnough) return -1;
    isMarked = player.IsSeen("mark");
    player.Add(Game::TerminateRequest{});
    return -1;
  };
  player.Play(lampAndPencil);
  EXPECT_TRUE(isMarked);
}

/// Whoever hears of the lock for the first time has it before them.
TEST(RoomTest, TheDoorShowsItsLockWithTheFirstTouch) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.PlayGame = PressInRoom({int(CtrlMenuEnter), int(CtrlMenuEnter)});
  player.Play(Tell({.Search = R"(
  look
    * Door door unless told
    * right 1900 door
)",
                    .Scenes = R"(
scene Door
  set told
  show told
  wait 0.1
  back
)",
                    .Things = "model door 0 15 50 2 2 2"}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"told", "away", "1 answers"}));
}

/// After a wrong number, a controller's player mends the dial that was turned last.
TEST(RoomTest, AWrongNumberLeavesTheDialInHand) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = player.HasScreens = false;
  auto press = PressInRoom({int(CtrlMenuEnter), int(CtrlMenuRight), int(CtrlMenuRight), int(CtrlMenuRight),
                            int(CtrlMenuUp), int(CtrlMenuEnter), int(CtrlMenuUp), int(CtrlMenuEnter)});
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (player.Seen.back() == "away") player.Add(Game::TerminateRequest{});
    return press(frame);
  };
  player.Play(Tell({.Search = R"(
  look
    * right 1902 door
    * Wrong
)",
                    .Scenes = Show({"Wrong"}),
                    .Things = "model door 0 15 50 2 2 2"}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Wrong", "away"}));
}

/// Keys look at the pencil and at the ticket, and choose the pencil again, or a finger lays one of them on the other,
/// whether the screen knows that this one is open or not. The ticket, which the pencil has changed, lies open after
/// that: keys go on there.
TEST(RoomTest, ShowsWhatAToolHasChanged) {
  using enum Game::KaCtrl;
  using Request = GameKa2::Ka2EscapeRequest;
  using Touches = std::deque<std::vector<AnyMessage>>;  // in each frame
  auto story = Tell({.Search = R"(
  look
    * right 1901 door
    * Pencil pencil
    * Ticket ticket
    * Cup cup
    * Shaded pencil+ticket
)",
                     .Scenes = Show({"Pencil", "Shaded", "Ticket"}) + Leave({"Cup"}),
                     .Things = "model door 10 10 20 5 5 5"});
  auto play = [&](std::deque<int> hands, Touches touches = {}) {
    Player player;
    player.IsKa1 = false;
    player.PlayGame = [&, press = PressInRoom(hands)](const Game::UpdateFrame& frame) mutable {
      if (!LooksAround(frame.Ka2ScriptData.SpfFlg) || touches.empty()) return press(frame);
      for (auto& touch : touches.front()) player.Add(touch);
      touches.pop_front();
      return 0;
    };
    player.Play(story);
    std::erase(player.Seen, "cabin");
    return player.Seen;
  };
  auto touch = [](const Request& request) { return AnyMessage::Copy(request); };
  std::deque<int> next{int(CtrlMenuRight), int(CtrlMenuEnter)}, all{int(CtrlMenuDown), int(CtrlMenuEnter)};
  all.insert(all.end(), {next[0], next[1], int(CtrlMenuLeft), next[1], next[0], next[1]});
  EXPECT_EQ(play(all), (Strings{"Pencil", "Ticket", "Shaded", "Cup", "1 answers"}));
  for (int laid : {0, 1}) {
    auto take = touch({.Useon = true, .SelectId = laid}), lay = touch({.Useoff = true, .SelectId = 1 - laid});
    EXPECT_EQ(play(next, {{take, lay}}), (Strings{"Shaded", "Cup", "1 answers"})) << laid;
  }
  auto open = touch({.Open = true}), take = touch({.Useon = true, .SelectId = 1, .PosX = 480, .PosY = 200});
  auto lay = touch({.Useoff = true, .SelectId = -1}), beside = AnyMessage::Copy(Game::SelectedModelRequest{.Id = -1});
  EXPECT_EQ(play(next, {{open}, {take}, {lay, beside}}), (Strings{"Pencil", "Shaded", "Cup", "1 answers"}));
}

}  // namespace Kas::Standin
