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

/// A story about one room. Once the search is over, it ends in another room.
struct RoomStory {
  std::string Search;                                                          // what there is to do
  std::string Scenes;                                                          // where that leads to
  std::string Things = "model lamp 0 15 20 1 1 1\nmodel cup 1 15 20 1 1 1\n";  // side by side
};

static std::string MakeStory(const RoomStory& story) {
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

/// Returns scenes that show a picture of their name, and lead back.
static std::string MakePictureScenes(std::initializer_list<const char*> names) {
  std::string scenes;
  for (auto* name : names) scenes += fmt::format("scene {0}\n  show {0}\n  wait 0.1\n  back\n", name);
  return scenes;
}

/// Returns scenes that lead to a room of their name, where the story ends.
static std::string MakeRoomScenes(std::initializer_list<const char*> names) {
  std::string scenes;
  for (auto* name : names) scenes += fmt::format("scene {0}\n  room {0}\n  choose\n    * Start | Again\n", name);
  return scenes;
}

static const std::string fullRoom = MakeStory({.Search = R"(
  look until Lamp
    * Lamp lamp
    * NotYet leave door
    * Cups cup-*
    * Ren ren@lamp
)",
                                               .Scenes = MakePictureScenes({"Lamp", "NotYet", "Cups", "Ren"}),
                                               .Things = R"(
model lamp 0 10 20 5 5 5
model door 10 10 20 5 5 5
model cup-1 20 10 20 5 5 5
model cup-2 20 10 20 5 5 5
)"});

/// A touched thing answers with its scene. The way out leads on once the needed scenes were seen. After a restart, the
/// player continues with all that they have found.
TEST(RoomTest, TheDoorLeadsOutOnceTheRoomWasSearched) {
  Player player;
  std::deque<int> thingsToTouch{1, 2, 20, 0, 1};  // the door, a cup of two, a person, the lamp, the door
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (!IsLookingAround(frame.ScriptData.SpfFlg) || thingsToTouch.empty()) return -1;
    player.Add(Game::SelectedModelRequest{.Id = thingsToTouch.front()});
    thingsToTouch.pop_front();
    return 0;
  };
  player.Play(fullRoom);
  std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });  // there from the beginning
  EXPECT_EQ(player.Seen, (Strings{"NotYet", "Cups", "Ren", "Lamp", "away", "1 answers"}));
  EXPECT_TRUE(std::ranges::any_of(player.AutoSaved, [](auto& save) {
    return save.find("room cabin") != save.npos && save.find("touched Lamp") != save.npos;
  }));
}

/// Returns a ChooseControl that presses one control after the other while the player looks around, or at something from
/// the shelf of a locked room.
static std::function<int(const Game::UpdateFrame&)> PressInRoom(std::deque<int> controls) {
  return [controls](const Game::UpdateFrame& frame) mutable {
    using Mode = enum GameKa2::Ka2Escape::Mode;
    auto mode = frame.Ka2Escape.Mode;
    bool isLocked =
        mode == Mode::EscapeStartWait || mode == Mode::EscapeItemDetail || mode == Mode::EscapeNumberInputWait;
    if (!(isLocked || IsLookingAround(frame.ScriptData.SpfFlg)) || controls.empty()) return -1;
    int control = controls.front();
    controls.pop_front();
    return control;
  };
}

/// The search doesn't end by itself: the story says that the player can leave, and waits.
TEST(RoomTest, ARoomStaysOpenOnceEverythingNeededIsSeen) {
  using enum Game::KaCtrl;
  Player player;
  player.ChooseControl = PressInRoom({int(CtrlLeaveArea), int(CtrlMenuEnter), int(CtrlMenuEnter), int(CtrlLeaveArea)});
  player.Play(MakeStory({.Search = R"(
  look until Lamp
    * Lamp lamp
    * Cup cup
    * NotYet leave
    * Enough enough
)",
                         .Scenes = MakePictureScenes({"Lamp", "Cup", "NotYet", "Enough"})}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"NotYet", "Lamp", "Enough", "Cup", "away", "1 answers"}));
}

/// Escape closes the menu over a room. The front end reports it like other ways back, which could also leave the room.
TEST(RoomTest, EscapeDoesntLeaveARoom) {
  using enum Game::KaCtrl;
  Player player;
  player.ChooseControl = [&, turn = 0](const Game::UpdateFrame& frame) mutable {
    if (!IsLookingAround(frame.ScriptData.SpfFlg)) return -1;
    bool isEscape = ++turn == 1;
    player.SecondControl = isEscape ? int(CtrlMenuBack) : -1;
    return int(turn == 2 ? CtrlMenuEnter : CtrlLeaveArea);
  };
  player.Play(MakeStory({.Search = R"(
  look
    * Lamp lamp
    * right leave
)",
                         .Scenes = MakePictureScenes({"Lamp"})}));
  EXPECT_EQ(player.Seen, (Strings{"cabin", "Lamp", "away", "1 answers"}));
}

/// A finger finds “Leave” only where the player stands still. On a walk, a player who touches a known thing again hears
/// what is missing.
TEST(RoomTest, TouchingAKnownThingOnAWalkTellsWhatIsMissing) {
  constexpr int lamp = 0, cup = 1;
  auto walk = [](std::deque<int> thingsToTouch) {
    Player player;
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
      if (!IsLookingAround(frame.ScriptData.SpfFlg) || thingsToTouch.empty()) return -1;
      player.Add(Game::SelectedModelRequest{.Id = thingsToTouch.front()});
      thingsToTouch.pop_front();
      return 0;
    };
    player.Play(MakeStory({.Search = R"(
  walk until Lamp
    en Cabin
    * Lamp lamp
    * Cup cup
    * NotYet leave
)",
                           .Scenes = MakePictureScenes({"Lamp", "Cup", "NotYet"})}));
    std::erase(player.Seen, "cabin");
    return player.Seen;
  };
  EXPECT_EQ(walk({cup, lamp}), (Strings{"Cup", "Lamp", "away", "1 answers"}));
  EXPECT_EQ(walk({cup, cup, lamp}), (Strings{"Cup", "NotYet", "Lamp", "away", "1 answers"}));
}

/// People stand where the way is narrow, one on each side.
TEST(RoomTest, NobodyWalksThroughPeople) {
  using enum Game::KaCtrl;
  constexpr float pierEnd = 90, minDistance = 4.9f;  // in steps of the core, ten to a metre
  constexpr std::pair<float, float> people[] = {{-3.5f, 40}, {7.5f, 51}};
  Player player;
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int timeout = 4000;
    bool hasArrived = !player.Views.empty() && player.Views.back()[int(Game::CameraInfo::CameraList::PosZ)] > pierEnd;
    if (hasArrived || ++frames > timeout) player.Add(Game::TerminateRequest{});
    return int(IsLookingAround(frame.ScriptData.SpfFlg) ? CtrlMenuUp : CtrlMessNext);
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
  EXPECT_GT(player.Views.back()[int(Game::CameraInfo::CameraList::PosZ)], pierEnd);
  for (auto& view : player.Views)
    for (auto [x, z] : people)
      ASSERT_GT(std::hypot(view[1] - x, view[3] - z), minDistance) << view[1] << " " << view[3];
}

/// With keys or a pad, the player touches the thing nearest to the middle, even if it is lower than they look. How long
/// it takes to turn there depends on the options.
TEST(RoomTest, ARoomIsSearchedByKeys) {
  using enum Game::KaCtrl;
  for (auto [speed, frames] : {std::pair(2, 22), {4, 15}, {0, 44}}) {
    Player player;
    player.Options.TargetSpeed = speed;
    std::deque<int> controls;
    for (auto direction : {CtrlMenuLeft, CtrlMenuRight, CtrlMenuLeft}) {  // to the door, the lamp, and the door
      controls.insert(controls.end(), size_t(frames), int(direction));
      controls.push_back(int(CtrlMenuEnter));
    }
    player.ChooseControl = PressInRoom(controls);
    player.Play(fullRoom);
    std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });
    EXPECT_EQ(player.Seen, (Strings{"NotYet", "Lamp", "away", "1 answers"})) << speed;
  }
}

/// The log's button may be a finger's or a pad's, and a player who opens the map by a key may continue with the mouse:
/// these buttons neither show nor hide the signs for keys.
TEST(RoomTest, SignsForKeysAppearOnlyWhenKeysAreUsed) {
  using enum Game::KaCtrl;
  for (bool usesKeys : {true, false}) {
    Player player;
    int presses = 0;
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
      if (!IsLookingAround(frame.ScriptData.SpfFlg)) return -1;
      bool isFirst = ++presses <= 2, opensMap = isFirst && !usesKeys;
      player.SecondControl = opensMap ? int(CtrlTriangle) : -1;
      player.HeldControl = opensMap ? int(CtrlShowEvidence) : -1;
      if (isFirst) return int(usesKeys ? CtrlMenuLeft : CtrlShowMap);
      if (presses == 6) player.SawButtonHelp = false;
      if (presses == 9) player.Seen.push_back(player.SawButtonHelp ? "signs" : "no signs");
      return int(presses < 9 ? CtrlSelect : CtrlLeaveArea);
    };
    player.Play(MakeStory({.Search = R"(
  look
    * right leave
)",
                           .Scenes = "table hands\nlook right | Touch\n"}));
    EXPECT_EQ(player.Seen, (Strings{"cabin", usesKeys ? "signs" : "no signs", "away", "1 answers"}));
  }
}

/// The thing in the middle shows its name before it's touched, even if it is too far away for a mark.
TEST(RoomTest, TheRingNamesWhatTheButtonTouches) {
  using enum Game::KaCtrl;
  Player player;
  player.MiddleColor = 255;  // the first model
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (!IsLookingAround(frame.ScriptData.SpfFlg)) return -1;
    return int(player.GameText == u"Lamp" ? CtrlMenuEnter : CtrlMenuDown);
  };
  player.Play(MakeStory({.Search = "look\n* right lamp | Lamp\n", .Things = "model lamp 0 15 500 5 5 5\n"}));
  EXPECT_EQ(player.Seen, (Strings{"cabin", "away", "1 answers"}));
}

/// Of two things side by side, the button takes the thing that wasn't touched yet, also after the player has been in
/// other rooms.
TEST(RoomTest, ARoomRemembersWhatWasTouched) {
  using enum Game::KaCtrl;
  Player player;
  player.ChooseControl = PressInRoom({int(CtrlMenuEnter), int(CtrlLeaveArea), int(CtrlMenuEnter), int(CtrlLeaveArea)});
  player.Play(MakeStory({.Search = "call Cabin\ncall Cabin", .Scenes = MakePictureScenes({"Lamp", "Cup"}) + R"(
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

/// The view is also restored at the words after a search, in another place to which a touch leads, and after the player
/// has only turned.
TEST(RoomTest, ContinueRestoresTheView) {
  using enum Game::KaCtrl;
  constexpr int continueStory = 1, newStory = 2;
  for (auto control : {CtrlLeaveArea, CtrlMenuEnter, CtrlMenuLeft}) {
    std::vector<float> views[2];
    for (int button : {newStory, continueStory}) {
      Player player;
      player.TitleButton = button;
      player.KeepsProfile = button == newStory;
      std::deque<int> controls;
      if (button == newStory) controls = {int(CtrlMenuLeft), int(control)};
      player.ChooseControl = [&, press = PressInRoom(controls), framesInRoom = 0](auto& frame) mutable {
        framesInRoom += IsLookingAround(frame.ScriptData.SpfFlg);
        if (!player.Speech.empty() || framesInRoom > 30) player.Add(Game::TerminateRequest{});
        return std::max(press(frame), 0);  // -1 would continue the text
      };
      player.Play("scene Title\n  title river\n" + MakeStory({.Search = R"(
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
      views[button == continueStory] = player.Views.back();
    }
    EXPECT_EQ(views[0], views[1]) << int(control);
  }
}

/// Where the player can't leave yet, their character says so.
TEST(RoomTest, ThePressThatClosesTheSpeechTouchesNothing) {
  using enum Game::KaCtrl;
  Player player;
  player.HeldControl = int(CtrlCircle);  // the button that does both
  int framesInRoom = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    bool isLooking = IsLookingAround(frame.ScriptData.SpfFlg);
    player.SecondControl = isLooking ? -1 : int(CtrlMenuEnter);
    if (!isLooking) return -1;
    if (++framesInRoom == 3) player.Seen.push_back("room again");
    return int(framesInRoom == 1 ? CtrlMenuLeft : framesInRoom == 2 ? CtrlLeaveArea : CtrlMenuEnter);
  };
  player.Play(MakeStory({.Search = "look\n* right lamp"}));
  EXPECT_EQ(player.Seen, (Strings{"cabin", "room again", "away", "1 answers"}));
}

/// The button that continues the text also touches things. It doesn't lead out by a door at the side.
TEST(RoomTest, TheContinueButtonTouchesEachNewThing) {
  using enum Game::KaCtrl;
  Player player;
  std::deque<int> controls(5, int(CtrlMenuEnter));
  controls.push_back(int(CtrlLeaveArea));
  player.ChooseControl = PressInRoom(controls);
  player.Play(MakeStory({.Search = R"(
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

/// The thing in front is aimed at, though it was touched already and the lamp behind it wasn't.
TEST(RoomTest, TheAimStopsAtTheThingInFront) {
  using enum Game::KaCtrl;
  for (std::string obstacle : {"ren@lamp", "cloth"}) {
    Player player;
    player.ChooseControl = PressInRoom({int(CtrlMenuEnter), int(CtrlMenuEnter), int(CtrlLeaveArea)});
    player.Play(MakeStory({.Search = fmt::format(R"(
  look
    * Lamp lamp
    * Before {}
    * right leave
)",
                                                 obstacle),
                           .Scenes = MakePictureScenes({"Before", "Lamp"}),
                           .Things = R"(
model lamp 0 15 80 2 2 2
model cloth 0 15 40 30 30 2
camera end 0 15 40 0 15 80 45
)"}));
    std::erase_if(player.Seen, [](auto& seen) { return seen == "cabin" || seen == "ren"; });
    EXPECT_EQ(player.Seen, (Strings{"Before", "away", "1 answers"})) << obstacle;
  }
}

/// In a later search of the same room, the player needn't touch known things again.
TEST(RoomTest, WhatWasTouchedIsKnownInALaterSearch) {
  using enum Game::KaCtrl;
  Player player;
  player.ChooseControl = PressInRoom({int(CtrlMenuEnter), int(CtrlLeaveArea), int(CtrlMenuEnter)});
  player.Play(MakeStory({.Search = R"(
  look
    * Lamp lamp
    * right leave
  room cabin/seat
  look until Lamp Cup
    * Lamp lamp
    * Cup cup
)",
                         .Scenes = MakePictureScenes({"Lamp", "Cup"})}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Lamp", "Cup", "away", "1 answers"}));
}

TEST(RoomTest, ALockedDoorOpensByItsNumber) {
  using Request = GameKa2::Ka2EscapeRequest;
  using Mode = enum GameKa2::Ka2Escape::Mode;
  constexpr int door = int(0xFF0000FF);  // the colour of the first thing in the room
  Player player;
  player.IsKa1 = false;
  std::deque<AnyMessage> requests;
  auto add = [&](const auto& message) { requests.push_back(AnyMessage::Copy(message)); };
  add(Request{.Open = true, .SelectId = 1});
  add(Request{.Useon = true, .SelectId = 0});
  add(Request{.Useoff = true, .SelectId = 1});
  add(Request{.Open = true, .SelectId = 7});  // there is no such thing
  add(Request{.Useon = true, .SelectId = 2});
  add(Request{.Useoff = true, .SelectId = 0});  // the cup has nothing to do with the pencil, and that is said
  add(Request{.Useon = true, .SelectId = 2});
  add(Request{.Useoff = true, .SelectId = -1});  // back on the shelf
  add(Game::SelectedModelRequest{.Id = -1});     // next to what is open
  add(Game::SelectedModelRequest{.Id = -1, .Color = door});
  add(Request{.Enter = true});
  add(Request{.SelectId = 3, .UpCursor = true});
  add(Request{.Enter = true});
  std::set<Mode> modes;
  int speechCount = 0;
  player.ChooseControl = [&, last = Mode()](const Game::UpdateFrame& frame) mutable {
    auto before = std::exchange(last, frame.Ka2Escape.Mode);
    speechCount += last == Mode::EscapeScriptWait1 && before != last;
    modes.insert(frame.Ka2Escape.Mode);
    if (int(frame.Ka2Escape.Mode) == 0 || frame.Ka2Escape.Mode == Mode::EscapeScriptWait1 || requests.empty())
      return -1;
    player.Add(requests.front());
    requests.pop_front();
    return 0;
  };
  player.Play(MakeStory({.Search = R"(
  look
    * right 1901 door
    * Wrong
    * Pencil pencil
    * Shaded ticket if shaded
    * Unreadable ticket
    * Shaded pencil+ticket
    * Cup cup
)",
                         .Scenes = MakePictureScenes({"Wrong", "Pencil", "Unreadable"}) + R"(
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
  EXPECT_EQ(speechCount, 4);
  EXPECT_EQ(modes, (std::set{Mode::EscapeDefault, Mode::EscapeStartWait, Mode::EscapeItemDetail,
                             Mode::EscapeScriptWait1, Mode::EscapeNumberInputWait}));
}

/// The button takes what is seen: the shelf hides the mat, which is nearer to the middle than the lamp.
TEST(RoomTest, WhatLiesBehindTheShelfIsNotTouchedByKeys) {
  Player player;
  player.IsKa1 = false;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    return IsLookingAround(frame.Ka2ScriptData.SpfFlg) ? int(Game::KaCtrl::CtrlMenuEnter) : -1;
  };
  player.Play(MakeStory({.Search = R"(
  look
    * right 1901 door
    * Mat mat
    * Lamp lamp
    * Pencil pencil
)",
                         .Scenes = MakeRoomScenes({"Mat", "Lamp"}) + MakePictureScenes({"Pencil"}),
                         .Things = R"(
model door 0 15 -50 2 2 2
model mat 0 1 50 2 2 2
model lamp 9 15 50 2 2 2
)"}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Lamp", "1 answers"}));
}

/// The lamp hangs in a locked room, the pencil lies on the shelf.
static const std::string lampAndPencil = MakeStory({.Search = R"(
  look
    * Lamp lamp
    * right 1901 door
    * Owner pencil
)",
                                                    .Scenes = MakeRoomScenes({"Lamp"}) + MakePictureScenes({"Owner"}),
                                                    .Things = R"(
model lamp 0 15 50 2 2 2
model door 0 15 -50 2 2 2
)"});

/// A short push down is enough to reach the shelf, and a short push up to come back, where the aim is at the same lamp
/// again.
TEST(RoomTest, AShortPushLeadsToTheShelf) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.ChooseControl =
      PressInRoom({int(CtrlMenuDown), int(CtrlMenuEnter), int(CtrlMenuBack), int(CtrlMenuUp), int(CtrlMenuEnter)});
  player.Play(lampAndPencil);
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Owner", "Lamp", "1 answers"}));
}

TEST(RoomTest, ATouchInTheRoomCountsWhileKeysAreAtTheShelf) {
  constexpr int lamp = int(0xFF0000FF);  // the colour of the first thing in the room
  Player player;
  player.IsKa1 = false;
  player.ChooseControl = [&, presses = 0](const Game::UpdateFrame& frame) mutable {
    if (!IsLookingAround(frame.Ka2ScriptData.SpfFlg) || ++presses > 3) return -1;
    if (presses == 3) player.Add(Game::SelectedModelRequest{.Id = -1, .Color = lamp});
    return presses == 1 ? int(Game::KaCtrl::CtrlMenuDown) : 0;
  };
  player.Play(lampAndPencil);
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Lamp", "1 answers"}));
}

/// Speaker and thing both stand in the middle of the picture, also after a restart.
TEST(RoomTest, TheSpeakerStandsInFrontOfTheThing) {
  constexpr int newStory = 1, continueStory = 2;
  for (int row : {newStory, continueStory}) {
    SCOPED_TRACE(row);
    Player player;
    player.IsKa1 = false;
    player.Ka2TitleRow = row;
    player.KeepsProfile = row == newStory;
    std::optional<int> thing, owner;
    player.OnFrame = [&, hasOpened = row == continueStory](const Game::UpdateFrame& frame) mutable {
      thing = player.GetOrder("lock"), owner = player.GetOrder("Owner");
      player.TakeSprites("");  // the next frame has its own
      if (thing && owner) player.Add(Game::TerminateRequest{});
      else if (IsLookingAround(frame.Ka2ScriptData.SpfFlg) && !std::exchange(hasOpened, true))
        player.Add(GameKa2::Ka2EscapeRequest{.Open = true, .SelectId = 0});
    };
    player.Play("scene Title\n  title river\n" + lampAndPencil);
    ASSERT_TRUE(thing && owner);
    EXPECT_LT(*thing, *owner);
  }
}

/// A locked room has no eye button, so its marks stay: fingers find what they can touch, however long the player looks.
TEST(RoomTest, ALockedRoomKeepsItsMarks) {
  Player player;
  player.IsKa1 = false;
  bool isMarked = false;
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int longEnough = 300;
    if (!IsLookingAround(frame.Ka2ScriptData.SpfFlg) || ++frames < longEnough) return -1;
    isMarked = player.IsSeen("mark");
    player.Add(Game::TerminateRequest{});
    return -1;
  };
  player.Play(lampAndPencil);
  EXPECT_TRUE(isMarked);
}

/// When the player is first told about the lock, it is in view.
TEST(RoomTest, TheDoorShowsItsLockWithTheFirstTouch) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.ChooseControl = PressInRoom({int(CtrlMenuEnter), int(CtrlMenuEnter)});
  player.Play(MakeStory({.Search = R"(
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

/// After a wrong number, the dial that was turned last is still chosen for a player with a controller.
TEST(RoomTest, AWrongNumberKeepsTheLastDialSelected) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = player.HasScreens = false;
  auto press = PressInRoom({int(CtrlMenuEnter), int(CtrlMenuRight), int(CtrlMenuRight), int(CtrlMenuRight),
                            int(CtrlMenuUp), int(CtrlMenuEnter), int(CtrlMenuUp), int(CtrlMenuEnter)});
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (player.Seen.back() == "away") player.Add(Game::TerminateRequest{});
    return press(frame);
  };
  player.Play(MakeStory({.Search = R"(
  look
    * right 1902 door
    * Wrong
)",
                         .Scenes = MakePictureScenes({"Wrong"}),
                         .Things = "model door 0 15 50 2 2 2"}));
  std::erase(player.Seen, "cabin");
  EXPECT_EQ(player.Seen, (Strings{"Wrong", "away"}));
}

/// The pencil changes the ticket if keys choose it while the ticket is open, or if a finger lays one of them on the
/// other, whether or not the screen knows that the other is open. Then keys continue at the changed ticket, which is
/// open.
TEST(RoomTest, ShowsWhatAToolHasChanged) {
  using enum Game::KaCtrl;
  using Request = GameKa2::Ka2EscapeRequest;
  using Touches = std::deque<std::vector<AnyMessage>>;  // in each frame
  auto story = MakeStory({.Search = R"(
  look
    * right 1901 door
    * Pencil pencil
    * Ticket ticket
    * Cup cup
    * Shaded pencil+ticket
)",
                          .Scenes = MakePictureScenes({"Pencil", "Shaded", "Ticket"}) + MakeRoomScenes({"Cup"}),
                          .Things = "model door 10 10 20 5 5 5"});
  auto play = [&](std::deque<int> controls, Touches touches = {}) {
    Player player;
    player.IsKa1 = false;
    player.ChooseControl = [&, press = PressInRoom(controls)](const Game::UpdateFrame& frame) mutable {
      if (!IsLookingAround(frame.Ka2ScriptData.SpfFlg) || touches.empty()) return press(frame);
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
  for (int dragged : {0, 1}) {
    auto takeRequest = touch({.Useon = true, .SelectId = dragged}),
         layRequest = touch({.Useoff = true, .SelectId = 1 - dragged});
    EXPECT_EQ(play(next, {{takeRequest, layRequest}}), (Strings{"Shaded", "Cup", "1 answers"})) << dragged;
  }
  auto openRequest = touch({.Open = true}),
       takeRequest = touch({.Useon = true, .SelectId = 1, .PosX = 480, .PosY = 200});
  auto layRequest = touch({.Useoff = true, .SelectId = -1}),
       touchBeside = AnyMessage::Copy(Game::SelectedModelRequest{.Id = -1});
  EXPECT_EQ(play(next, {{openRequest}, {takeRequest}, {layRequest, touchBeside}}),
            (Strings{"Pencil", "Shaded", "Cup", "1 answers"}));
}

}  // namespace Kas::Standin
