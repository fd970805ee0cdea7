#include <fmt/format.h>

#include <algorithm>

#include "protocol/game/Adventure.h"
#include "protocol/game/Link.h"
#include "protocol/game_ka2/Trial.h"
#include "standin/Canvas.h"
#include "standin/Sounds.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// Each press takes the car one stop further, also while it rides. Whoever wants to get off then does so at the end.
TEST(GamesTest, TheCarRidesAsFarAsTheButtonWasPressed) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.WinsGames = false;
  player.PlayGame = [presses = 0](const Game::UpdateFrame& frame) mutable {
    auto& state = frame.Ka2Tansaku.TansakuState;
    if (!state.Initialized || state.ScrMode != decltype(state.ScrMode)::ScrDisp || presses == 4) return -1;
    return int(++presses < 4 ? CtrlMenuUp : CtrlMenuEnter);
  };
  player.Play(R"(=== Main.txt
table places
town | The town
bakery | The bakery
loop | The loop
top | The top
scene Start
  ride town
    * Bakery town bakery
    * Bakery loop
    * Top top
scene Bakery
  room bakery
  choose
    * Start | Again
scene Top
  room top
  choose
    * Start | Again
)");
  EXPECT_EQ(player.Seen, (Strings{"top", "1 answers"}));
}

/// It hides the signs alone: neither the punch that is caught in it, nor a list that lies before all.
TEST(GamesTest, ChatterHidesNeitherPunchNorMenu) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = player.HasScreens = false;
  std::u16string row;
  player.PlayGame = [&, hasPunched = false](const Game::UpdateFrame& frame) mutable {
    if (!player.ChosenRow.empty() && frame.IsMenuOpend) {
      row = player.ChosenRow;
      player.Add(Game::TerminateRequest{});
    }
    constexpr int running = 14;
    if (int(frame.Ka2HsTrial.Mode) != running) return int(CtrlMessNext);
    if (auto punch = player.GetOrder("eye")) {
      hasPunched = true;
      EXPECT_GT(*punch, player.GetOrder("fog").value_or(0));
    }
    return int(hasPunched ? CtrlShowHandbook : CtrlTrialShoot);
  };
  player.Play(R"(=== Main.txt
table clues
cup | A cup
scene Start
  debate
    * right cup
    * say lund | [Nobody] was there
    * say | Shut the door
)");
  EXPECT_EQ(row, u"Save");
}

/// Afterwards the car waits at the loop again, wherever the ride was called from.
TEST(GamesTest, TheMapForgetsARideThatIsOver) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.PlayGame = [](const Game::UpdateFrame& frame) {
    return int(frame.Ka2Tansaku.TansakuState.Initialized ? CtrlMenuEnter : CtrlMessNext);
  };
  player.Play(R"(=== Main.txt
table places
halfway-loop | The loop
town | The town
scene Start
  call Trip
  choose
    * Start | Again
scene Trip
  ride town
    * say halfway-loop
    * right town
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"1 answers"}));
  ASSERT_FALSE(player.AutoSaved.empty());
  EXPECT_EQ(player.AutoSaved.back().find("stop"), std::string::npos) << player.AutoSaved.back();
}

/// A stop's name does the same as its dot: the car comes, and there one gets off.
TEST(GamesTest, AStopIsTouchedAtItsNameToo) {
  Player player;
  player.IsKa1 = false;
  player.WinsGames = false;
  player.PlayGame = [&player, frames = 0](const Game::UpdateFrame& frame) mutable {
    auto& state = frame.Ka2Tansaku.TansakuState;
    if (!state.Initialized || state.ScrMode != decltype(state.ScrMode)::ScrDisp) return -1;
    constexpr Place name{1340, 465}, plate{1600, 540};
    player.LastTouch.reset();
    if (++frames == 10) player.LastTouch = Canvas::ToCore(name);
    else if (frames == 400) player.LastTouch = Canvas::ToCore(plate);
    return -1;
  };
  player.Play(R"(=== Main.txt
table places
town | The town
bakery | The bakery
loop | The loop
top | The top
scene Start
  ride town
    * Stops town bakery loop
    * right top
  room top
  choose
    * Start | Again
scene Stops
  room stops
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"top", "1 answers"}));
}

/// As long as one needs to read it, whoever tells it: the story, or a game between two moves.
TEST(GamesTest, TheAutoModeLeavesTimeToReadAlsoInAGame) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  int inStory = 0, inGame = 0;
  player.PlayGame = [&, wantsAuto = true](const Game::UpdateFrame& frame) mutable {
    auto& ride = frame.Ka2Tansaku.TansakuState;
    bool isWritten = player.Speech.ends_with(u"gently.");
    if (isWritten) ++(ride.Initialized ? inGame : inStory);
    else if (inGame > 0) player.Add(Game::TerminateRequest{});
    bool isSpeaking = frame.ScriptCtr.FlashAnimCtr[5] == 1;
    if (isSpeaking && std::exchange(wantsAuto, false)) return int(CtrlMessAuto);
    return int(ride.Initialized && !isWritten ? CtrlMenuEnter : CtrlSquare);
  };
  player.Play(R"(=== Main.txt
table places
town | The town
town. | Rails, and a rope, and at the other end of it somebody who lets us down gently.
top | The top
scene Start
  say | Rails, and a rope, and at the other end of it somebody who lets us down gently.
  ride town
    * Top top
    * say town
scene Top
  choose
    * Start | Again
)");
  EXPECT_GT(inStory, 100);
  EXPECT_NEAR(inGame, inStory, 10);
}

/// All that was touched while the first letter was on its way is hit in turn. Whoever has found five letters of a word
/// in another language still misses the last one of this.
TEST(GamesTest, AWordIsSpeltAsQuicklyAsOneTouches) {
  for (std::string found : {"0", "5"}) {
    Player player;
    std::deque<Game::KasVector2> letters{
        {.X = -60, .Y = 358}, {.X = 840, .Y = 270}, {.X = 540, .Y = 194}};  // where the boats begin
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeAnagramGame || letters.empty()) return -1;
      player.Add(Game::UpdateAnagramRequest{.Position = letters.front(), .CharacterShoot = true});
      letters.pop_front();
      return 0;
    };
    player.Play("scene Start\n  set \"game runs\"\n  set \"game found\" " + found + R"(
  spell
    * right | [ABC]
    * Wrong
  room won
  choose
    * Start | Again
scene Wrong
  room wrong
  back
)");
    EXPECT_EQ(player.Seen, (Strings{"suzu", "won", "1 answers"})) << found;
  }
}

/// Suzu hides the letters behind her. On a high screen she stands lower, and the far ones pass above her.
TEST(GamesTest, ALetterIsHiddenOnlyWhereSuzuStands) {
  for (int width : {1560, 960}) {
    Player player;
    std::deque<Game::KasVector2> shots{{.X = 140, .Y = 194}, {.X = 740, .Y = 358}};  // the last letter, and the first
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeAnagramGame || shots.empty()) return -1;
      player.Add(Game::DeviceInfo{.ScreenWidth = width, .ScreenHeight = 720});
      player.Add(Game::UpdateAnagramRequest{.Position = shots.front(), .CharacterShoot = true});
      shots.pop_front();
      return 0;
    };
    player.Play(R"(
scene Start
  spell
    * right | [A]
    * Wrong | BCDEFGHI
  choose
    * Start | Again
scene Wrong
  room wrong
  choose
    * Start | Again
)");
    EXPECT_EQ(player.Seen, width == 960 ? (Strings{"suzu", "wrong", "1 answers"}) : (Strings{"suzu", "1 answers"}));
  }
}

/// None comes or goes before one's eyes, however wide the screen is.
TEST(GamesTest, PaperBoatsSailFromEdgeToEdge) {
  constexpr int width = 3440, height = 1440, frames = 3000;
  constexpr float middle = 480, half = 272.f * width / height, farthest = 3;  // in a frame
  using Boats = std::vector<SpriteMem>;
  auto find = [](const Boats& some, const Boats& others) {
    for (auto& boat : some) {
      float left = boat.Pos[0].X, right = boat.Pos[2].X;
      if (right < middle - half + farthest || left > middle + half - farthest) continue;
      EXPECT_TRUE(std::any_of(others.begin(), others.end(),
                              [&](auto& other) { return std::abs(other.Pos[0].X - left) < farthest; }))
          << "alone at " << left;
    }
  };
  Player player;
  Boats former;
  int frame = 0;
  player.PlayGame = [&](const Game::UpdateFrame& update) {
    if (update.TrialData.Mode != decltype(update.TrialData.Mode)::ModeAnagramGame) return -1;
    if (++frame == 1) player.Add(Game::DeviceInfo{.ScreenWidth = width, .ScreenHeight = height});
    if (frame > frames) player.Add(Game::TerminateRequest{});
    auto boats = player.GetSprites("boat");
    if (frame > 5) find(boats, former), find(former, boats);
    former = std::move(boats);
    return -1;
  };
  player.Play(R"(
scene Start
  spell
    * right | [ABC]
    * Start | DEF
)");
  EXPECT_GT(frame, frames);
}

/// Wrong answers are answered by scenes, after which the game goes on where it was, also from a save. The fifth begins
/// it again.
TEST(GamesTest, AGameGoesOnAfterItsScenes) {
  constexpr const char* game = R"(
scene Start
  pick
    en Whose hand?
    * Toku toku
    * right ren if asked
    * Else ren suzu
    * Lost lost
  if answer-ren Won
  room never
scene Toku
  set asked
  autosave
  room toku
  back
scene Else
  room else
  back
scene Lost
  room lost
  back
scene Won
  if missed Never
  room won
  choose
    * Start
      en Again
scene Never
  room never
)";
  using enum Game::KaCtrl;
  std::deque<Game::KaCtrl> hands;
  auto play = [&](const Game::UpdateFrame& frame) {
    if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame || hands.empty()) return -1;
    auto control = hands.front();
    hands.pop_front();
    return int(control);
  };
  Player player;
  hands = {CtrlMenuRight, CtrlMenuEnter, CtrlMenuLeft, CtrlMenuLeft, CtrlMenuEnter, CtrlMenuRight, CtrlMenuEnter};
  player.PlayGame = play;
  player.Play(game);
  EXPECT_EQ(player.Seen, (Strings{"else", "toku", "won", "1 answers"}));

  Player loser;
  hands = {CtrlMenuRight, CtrlMenuEnter};
  for (int again = 0; again < 5; ++again) hands.insert(hands.end(), {CtrlMenuLeft, CtrlMenuEnter});
  hands.insert(hands.end(), {CtrlMenuRight, CtrlMenuEnter});
  loser.PlayGame = play;
  loser.Play(game);
  EXPECT_EQ(loser.Seen, (Strings{"else", "lost", "toku", "won", "1 answers"}));
}

/// The button for it lies where one taps to read on.
TEST(GamesTest, WhoeverReadsOnNamesNobody) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = [taps = 0](const Game::UpdateFrame& frame) mutable {
    if (int(frame.TrialData.Mode) == 0) return -1;
    return int(++taps == 100 ? CtrlMenuRight : CtrlMenuEnter);
  };
  player.Play(R"(
scene Start
  pick | Whose hand?
    * Toku toku
    * right ren
  room right
  choose
    * Start | Again
scene Toku
  room toku
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"right", "1 answers"}));
}

/// One that had to begin anew counts, and pays, as little as one that was nearly lost. Of several, none is forgotten.
TEST(GamesTest, TheResultCountsEachGameAsItWent) {
  using enum Game::KaCtrl;
  constexpr int patience = 5;
  struct {
    std::vector<int> Wrong;  // answers in each game
    std::u16string Blue, Beads;
  } cases[] = {{{0}, u"Ninth", u"+5"},
               {{patience}, u"First", u"+1"},
               {{0, patience}, u"Fifth", u"+6"},
               {{1, 0}, u"Seventh", u"+9"}};
  for (auto& [wrong, blue, beads] : cases) {
    Player player;
    std::u16string result;
    std::deque<Game::KaCtrl> hands;
    for (int answers : wrong) {
      for (int i = 0; i < answers; ++i) hands.insert(hands.end(), {CtrlMenuLeft, CtrlMenuEnter});
      hands.insert(hands.end(), {CtrlMenuRight, CtrlMenuEnter});
    }
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (frame.UpdateResult.Phase == 20) result = player.GameText;
      if (frame.UpdateResult.Phase == 20 && result.find(u'+') != result.npos) return int(CtrlMenuEnter);
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame || hands.empty()) return -1;
      auto control = hands.front();
      hands.pop_front();
      return int(control);
    };
    std::string games;
    for (size_t i = 0; i < wrong.size(); ++i)
      games += R"(
  pick | Whose hand?
    * Wrong toku
    * right ren
    * Wrong lost)";
    player.Play(R"(
table result
  9 | Remark
  pick | Whose hand
  blue-1 | First
  blue-5 | Fifth
  blue-7 | Seventh
  blue-9 | Ninth
scene Start)" + games +
                R"(
  open result
  choose
    * Start | Again
scene Wrong
  back
)");
    SCOPED_TRACE(wrong.size());
    EXPECT_NE(result.find(blue), result.npos);
    EXPECT_NE(result.find(beads), result.npos);
  }
}

/// Whoever has skipped the story up to a game may still hold that button, which hurries others.
TEST(GamesTest, TimeRunsNoFasterWhereNothingCanBeHurried) {
  std::u16string texts[2];
  for (bool isHeld : {false, true}) {
    Player player;
    if (isHeld) player.Besides = int(Game::KaCtrl::CtrlTrialSpeedUp);
    player.PlayGame = [&, frames = 0](auto& frame) mutable {
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame) return -1;
      if (++frames == 200) texts[isHeld] = player.GameText;
      return frames > 200 ? int(frames % 2 ? Game::KaCtrl::CtrlMenuRight : Game::KaCtrl::CtrlMenuEnter) : 0;
    };
    player.Play("scene Start\n  pick | Whose hand?\n    * right ren\n  choose\n    * Start | Again\n");
  }
  EXPECT_NE(texts[0].find(u"4:"), texts[0].npos);
  EXPECT_EQ(texts[0], texts[1]);
}

/// The player has two pictures to lay down, each in its place.
static void LayPictures(Player& player) {
  player.Play(R"(
scene Start
  panels
    * right one | One
    * right two | Two
    * Wrong
  room sewn
  choose
    * Start
      en Again
scene Wrong
  room wrong
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"one", "two", "sewn", "1 answers"}));
}

/// Whoever was steering a mark can drag at once.
TEST(GamesTest, AFingerTakesOverFromKeys) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  constexpr Place tray{480, 880}, places[] = {{336, 370}, {744, 370}};
  constexpr int turn = 20, taken = 10, moved = 15;  // frames in which somebody plays: keys, then a finger
  int at = 0;
  player.PlayGame = [&](const Game::UpdateFrame&) { return at % turn > 2 && at % turn < 8 ? int(CtrlDigitalUp) : -1; };
  player.Touch = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka2ClimaxInfer.Mode != 6) return;
    int step = at % turn, panel = at++ / turn % 2;
    if (step < taken) return;
    Place place = step < moved ? Place{tray.X + 324 * float(panel), tray.Y} : places[panel];
    auto position = Canvas::ToCore(place);
    player.Add(GameKa2::Ka2UpdateClimaxInferRequest{.PosX = int(position.X), .PosY = int(position.Y), .Pushed = true});
  };
  LayPictures(player);
}

/// With a mouse, a picture needn't be dragged. Whoever changes their mind clicks another one, and lays it on the first.
TEST(GamesTest, AClickTakesAPictureAndTheNextLaysItDown) {
  const struct {
    bool IsKa1;
    std::vector<Place> Clicks;
  } games[] = {{false, {{804, 880}, {480, 880}, {336, 370}, {804, 880}, {744, 370}}},
               {true, {{631, 912}, {456, 456}, {403, 912}, {456, 456}, {631, 912}, {960, 456}}}};
  for (auto& [isKa1, clicks] : games) {
    Player player;
    player.IsKa1 = isKa1;
    constexpr int pause = 10, click = 3;  // frames
    size_t at = 0;
    player.Touch = [&](const Game::UpdateFrame& frame) {
      if (frame.Ka2ClimaxInfer.Mode != 6 && frame.ClimaxInfer.Mode != 5) return;
      bool isPushed = at % pause < click;
      auto position = Canvas::ToCore(clicks[at++ / pause % clicks.size()]);
      bool isOver = at > pause * clicks.size();
      if (isKa1)
        player.Add(Game::UpdateClimaxInferRequest{.Touch = isPushed, .ShowEvidence = isOver, .Position = position});
      else if (isPushed)
        player.Add(
            GameKa2::Ka2UpdateClimaxInferRequest{.PosX = int(position.X), .PosY = int(position.Y), .Pushed = true});
    };
    LayPictures(player);
  }
}

/// Its place is told all the time: nothing changes in it when keys have moved the aim meanwhile.
TEST(GamesTest, AFingerShootsWhereItWasBefore) {
  using enum Game::KaCtrl;
  constexpr int running = 11, moved = 20;
  Player player;
  int turns = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (int(frame.TrialData.Mode) != running) return -1;
    player.LastTouch = Canvas::ToCore({950, 450});  // on the weak word
    return int(++turns < moved ? CtrlDigitalDown : CtrlTrialShoot);
  };
  player.Play(R"(
table clues
  light | No light
scene Start
  gain light
  debate
    * right light
    * say nao | [It was very dark]
  room answered
  choose
    * Start
      en Again
)");
  EXPECT_EQ(player.Seen, (Strings{"nao", "notice", "answered", "1 answers"}));
}

/// Its controls reach the core together only when Escape has nothing else to close.
TEST(GamesTest, EscapeStopsTheTime) {
  Player player;
  player.Besides = int(Game::KaCtrl::CtrlMenuBack);
  bool hasOpened = false;
  player.PlayGame = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int far = 400, running = 11;
    hasOpened |= frame.IsMenuOpend;
    if (hasOpened || ++frames > far) player.Add(Game::TerminateRequest{});
    return int(frame.TrialData.Mode) == running ? int(Game::KaCtrl::CtrlLeaveArea) : -1;
  };
  player.Play(R"(
table clues
  light | No light
scene Start
  gain light
  debate
    * right light
    * say nao | [It was very dark]
)");
  EXPECT_TRUE(hasOpened);
}

/// In a drawing, on the very spot that it showed the last time, after keys have moved the aim.
TEST(GamesTest, AFingerShowsTheSameSpotAgain) {
  constexpr int running = 151, moved = 20;
  Player player;
  player.IsKa1 = false;
  int turns = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    bool isAsked = int(frame.Ka2HsTrial.Mode) == running;
    bool isSteering = isAsked && player.Seen.size() > 1 && ++turns < moved;
    player.LastTouch.reset();
    if (isAsked && !isSteering) player.LastTouch = Canvas::ToCore({490, 166});
    player.Stick = isSteering;
    return isSteering ? int(Game::KaCtrl::CtrlCircle) : -1;
  };
  player.Play(R"(
scene Start
  pick house
    en Who?
    * right 0,0,120,120
    * Wrong
  room first
  pick house
    en Who?
    * right 0,0,120,120
    * Wrong
  room second
  choose
    * Start
      en Again
scene Wrong
  room wrong
)");
  EXPECT_EQ(player.Seen, (Strings{"house", "first", "house", "second", "1 answers"}));
}

/// On a slow machine each press is over within one frame. The first shows the aim, the second touches.
TEST(GamesTest, ShortTapsOfAKeyBringTheAim) {
  using enum Game::KaCtrl;
  constexpr int running = 151;
  Player player;
  player.IsKa1 = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    bool isAsked = int(frame.Ka2HsTrial.Mode) == running;
    player.Besides = isAsked ? int(CtrlMenuEnter) : -1;
    return isAsked ? int(CtrlCircle) : -1;
  };
  player.Play(R"(
scene Start
  pick house
    en Who?
    * right 0,0,1000,800
    * Wrong
  room picked
  choose
    * Start
      en Again
scene Wrong
  room wrong
)");
  EXPECT_EQ(player.Seen, (Strings{"house", "picked", "1 answers"}));
}

/// There a finger couldn't reach the menu: the second title's games lie above answers.
TEST(GamesTest, AGameGivesWayToTheMenuOfAStoryWithoutAHandbook) {
  constexpr int goOn = 3;
  Player player({goOn});
  player.IsKa1 = false;
  int covered = 0;
  bool wasOpen = false;
  player.Touch = [&](const Game::UpdateFrame& frame) {
    bool isRunning = int(frame.Ka2HsTrial.Mode) != 0;
    wasOpen |= frame.IsMenuOpend;
    covered += frame.IsMenuOpend && isRunning;
    if (wasOpen && isRunning && !frame.IsMenuOpend) player.Add(Game::TerminateRequest{});
  };
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    return !wasOpen && int(frame.Ka2HsTrial.Mode) != 0 ? int(Game::KaCtrl::CtrlShowHandbook) : -1;
  };
  player.Play("scene Start\n  pick house\n    * right 0,0,9,9\n");
  EXPECT_TRUE(wasOpen);
  EXPECT_EQ(covered, 0);
  EXPECT_EQ(player.Seen.back(), "4 answers") << "the game goes on";
}

/// Far from the middle of a flat picture, so that the first press already does something.
TEST(GamesTest, KeysBeginOnAThing) {
  Player player;
  player.IsKa1 = false;
  int turns = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    bool isLooking = frame.Ka2ScriptData.SpfFlg[0], isTakenUp = isLooking && turns++ < 2;
    player.Stick = isTakenUp ? 0.3f : 0;
    return int(isTakenUp   ? Game::KaCtrl::CtrlCircle
               : isLooking ? Game::KaCtrl::CtrlMenuEnter
                           : Game::KaCtrl::CtrlMessNext);
  };
  player.Play(R"(
scene Start
  look until Lamp
    * Lamp 1400,100,200,200 | A lamp
  room left
  choose
    * Start
      en Again
scene Lamp
  room lamp
)");
  EXPECT_EQ(player.Seen, (Strings{"lamp", "left", "1 answers"}));
}

/// It tells nothing new when the game begins, and the last word was hit elsewhere.
TEST(GamesTest, AMouseThatLiesStillShootsWhereItLies) {
  constexpr int running = 11, still = 10;
  const Game::KasVector2 word = Canvas::ToCore({950, 450}), beside = Canvas::ToCore({200, 120});
  Player player;
  int shots = 0;  // in the second debate
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    bool isSecond = std::count(player.Seen.begin(), player.Seen.end(), "again") > 0;
    player.LastTouch = isSecond && shots < still ? beside : word;
    if (int(frame.TrialData.Mode) != running) return -1;
    shots += isSecond;
    return int(Game::KaCtrl::CtrlTrialShoot);
  };
  player.Play(R"(
table clues
  light | No light
scene Start
  gain light
  debate one
    * right light
    * say nao | [It was very dark]
  room again
  say | Once more.
  debate two
    * right light
    * say nao | [It was very dark]
  room answered
  choose
    * Start
      en Again
)");
  EXPECT_EQ(player.Seen, (Strings{"nao", "notice", "again", "nao", "answered", "1 answers"}));
  EXPECT_GE(shots, still);
}

/// A finger opens the whole rack, and keys go on there.
TEST(GamesTest, KeysTakeATicketFromTheWholeRack) {
  using enum Game::KaCtrl;
  constexpr int running = 11, wholeRack = 9;
  constexpr auto none = CtrlMoveUp;
  for (auto close : {CtrlMenuEnter, CtrlMenuBack}) {
    Player player;
    std::deque keys{none, CtrlMenuDown, CtrlMenuDown, CtrlMenuUp, CtrlMenuDown, close};
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (int(frame.TrialData.Mode) != running) return -1;
      player.LastTouch = Canvas::ToCore({950, 450});  // on the weak word
      bool isOpen = int(frame.Ka1HsTrialBullet.Mode) == wholeRack;
      if (!keys.empty() && !isOpen) return int(CtrlTrialPrevBullet);
      if (!keys.empty()) {
        int key = int(keys.front());
        keys.pop_front();
        return key;
      }
      return int(CtrlTrialShoot);
    };
    player.Play(R"(
table clues
  dark | No moon
  light | No light
  song | A song
scene Start
  gain dark
  gain light
  debate
    * right song
    * Wrong dark light
    * say nao | [It was very dark]
  room answered
  choose
    * Start
      en Again
scene Wrong
  room wrong
  back
)");
    EXPECT_EQ(player.Seen, (Strings{"nao", "notice", "nao", "answered", "1 answers"}));
  }
}

/// The first sign of all stands still until it's answered, and so does the clock. So it is for whoever goes on with a
/// later row. A finger on the screen's own stick needs no signs for keys; a pad's stick does.
TEST(GamesTest, TheTrolleyWaitsForItsFirstSign) {
  constexpr int running = 142, longerThanTheGame = 2500;
  for (auto [isFinger, row] : {std::pair(true, 0), {false, 0}, {false, 1}}) {
    Player player;
    player.IsKa1 = false;
    int turns = 0;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (int(frame.Ka2HsTrial.Mode) != running) return -1;
      player.Stick = ++turns > longerThanTheGame && turns % 20 == 0 ? -1 : 0;
      return isFinger ? int(Game::KaCtrl::CtrlMessNext) : int(Game::KaCtrl::CtrlRun);
    };
    player.Play(fmt::format(R"(
table hands
  track left | Other track
scene Start
  set "game row" {}
  beat track
    * right <{}
    * Late late
  room below
  choose
    * Start
      en Again
scene Late
  room late
  back
)",
                            row, row > 0 ? "\n    * right <" : ""));
    EXPECT_EQ(player.Seen, (Strings{"below", "1 answers"}));
    EXPECT_EQ(player.SawHands, !isFinger);
  }
}

/// The button that one reads on with pulls the cord, too.
TEST(GamesTest, ADrumTakesOnlyWhatWasPutIntoIt) {
  using enum Game::KaCtrl;
  constexpr int open = 20;
  for (bool isKa1 : {true, false})
    for (bool hasScreens : {true, false}) {
      Player player;
      player.IsKa1 = isKa1;
      player.HasScreens = hasScreens;
      std::u16string purse;  // as it was seen there
      player.PlayGame = [&, turns = 0](const Game::UpdateFrame& frame) mutable {
        if ((isKa1 ? int(frame.Lotterbox.Mode) : frame.Ka2Lotterbox.Mode) != open) return -1;
        if (!player.GameText.empty() && (purse.empty() || purse.back() != player.GameText[0]))
          purse += player.GameText[0];
        constexpr int reading = 20;
        player.Besides = ++turns < reading ? int(CtrlMenuEnter) : -1;
        if (turns < reading) return -1;
        if (turns == reading) return int(isKa1 ? CtrlMenuDown : CtrlMenuUp);  // as their screens tell it
        if (turns > reading + 2) player.Add(Game::TerminateRequest{});
        return int(CtrlMenuEnter);
      };
      player.Play(R"(
table gifts
  flute | A flute
  wool | Grey wool
scene Start
  open drum
)");
      EXPECT_EQ(purse, u"32") << isKa1 << hasScreens;
    }
}

/// Its words say so, too.
TEST(GamesTest, ADrumWhoseGiftsAreWonLooksEmpty) {
  using enum Game::KaCtrl;
  constexpr int open = 20;
  Player player;
  player.IsKa1 = false;
  std::vector<bool> looksFull;
  player.PlayGame = [&, turns = 0](const Game::UpdateFrame& frame) mutable {
    if (frame.Ka2Lotterbox.Mode != open || !player.IsSeen("drum")) return -1;
    if (bool now = player.IsSeen("drum-knots"); looksFull.empty() || looksFull.back() != now)
      looksFull.push_back(now);
    if (++turns > 20) player.Add(Game::TerminateRequest{});
    return int(turns < 3 ? CtrlMenuUp : CtrlMenuEnter);
  };
  player.Play(R"(
table gifts
  flute | A flute
scene Start
  open drum
)");
  EXPECT_EQ(looksFull, (std::vector{true, false}));
}

/// The window's own buttons do the same over a game's words as over the story's.
TEST(GamesTest, WhatAGameSaysStandsInTheLog) {
  using enum Game::KaCtrl;
  Player player;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (std::count(player.Seen.begin(), player.Seen.end(), "1 lines")) player.Add(Game::TerminateRequest{});
    return int(frame.IsDisplayMessageWindow ? CtrlSelect : CtrlMenuEnter);
  };
  player.Play(R"(
handbook
table gifts
  flute | A flute
scene Start
  open drum
)");
  EXPECT_EQ(player.Seen, Strings{"1 lines"});
}

/// However little of the dark is within the ring: what pales goes on melting.
TEST(GamesTest, TheRingMeltsWhateverItHasReached) {
  constexpr float high = 58;  // what is smaller may be in the ring from its beginning
  Player player;
  player.IsKa1 = false;
  player.Held = int(Game::KaCtrl::CtrlPomeliMagicalCircle);
  std::vector<float> sizes;  // of the dark, in the last frame
  std::vector<bool> melts;
  int melted = 0;
  player.Touch = [&](const Game::UpdateFrame&) {
    std::vector<float> now;
    for (auto& dark : player.TakeSprites("moth-dark")) now.push_back(dark.Pos[3].X - dark.Pos[0].X);
    if (now.size() != sizes.size()) melts.assign(now.size(), false);
    else
      for (size_t i = 0; i < now.size(); ++i) {
        EXPECT_FALSE(melts[i] && now[i] > sizes[i]);
        melted += !melts[i] && now[i] < sizes[i] && now[i] > high;
        melts[i] = now[i] < sizes[i];
      }
    sizes = now;
  };
  for (int nights = 0; nights < 20 && melted == 0; ++nights) player.Play("scene Start\n  open pomeli\n");
  EXPECT_GT(melted, 0);
}

/// On a slow disk its pictures take a while.
TEST(GamesTest, ANightBeginsOnceItCanBeSeen) {
  Player player;
  player.IsKa1 = false;
  player.PicturesTake = 300;
  std::u16string first;
  player.Touch = [&](auto&) {
    if (first.empty() && player.IsSeen("moth-body")) first = player.GameText;
  };
  player.Play("scene Start\n  open pomeli\n");
  EXPECT_TRUE(first.starts_with(u"1:00")) << std::string(first.begin(), first.end());
}

/// Who falls into the ink with the stick held is back at the lamp, and stays there until it is let go.
TEST(GamesTest, OneFallCostsThePaperConductorOneLife) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.PlayGame = [](auto&) { return int(CtrlMenuEnter); };  // lights each lamp on his way
  size_t lives = 0;
  player.Touch = [&, onSecondPage = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int letGo = 10, over = 1500;
    if (frame.Ka2Quenfold.Mode == 0) return;
    onSecondPage += player.IsSeen("paper-2");
    player.Held = onSecondPage > 0 && onSecondPage < letGo ? -1 : int(CtrlMenuRight);
    lives = 0;
    for (auto& coat : player.TakeSprites("paper-coat")) lives += coat.Pri > 115 && uint32_t(coat.Color[0]) >> 24 > 200;
    if (onSecondPage > over) player.Add(Game::TerminateRequest{});
  };
  player.Play("scene Start\n  open paper\n");
  EXPECT_EQ(lives, 2u);
}

/// Who taps too slowly loses the seam, and comes through it in the end.
TEST(GamesTest, WhoCantKeepTheBeatGetsMoreRoom) {
  constexpr int tap = 17;  // where a beat is 15: asked in every other frame
  Player player;
  player.WinsGames = false;
  int turns = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (frame.TrialData.Mode != Game::HsTrial::Mode::ModeMtbGame) return -1;
    return ++turns % tap == 0 ? int(Game::KaCtrl::CtrlTrialShoot) : -1;
  };
  player.Play(R"(
scene Start
  beat seam
    * right ooooooooo. | It was Ren
    * Late late
    * Lost lost
    * Missed
  room free
  choose
    * Start | Again
scene Missed
  room tight
  back
scene Lost
  room dark
  back
scene Late
  room late
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"tight", "dark", "free", "1 answers"}));
}

/// Not below the sound of the row before.
TEST(GamesTest, EachRowsCountIsHeard) {
  Player player;
  player.PlayGame = [isDown = false](auto&) mutable {
    return std::exchange(isDown, !isDown) ? -1 : int(Game::KaCtrl::CtrlTrialShoot);
  };
  player.Play(R"(
scene Start
  beat seam
    * right o.
    * right o.
    * Start
  choose
    * Start | Again
)");
  std::vector<int> signals;
  for (auto& signal : player.Signals) signals.push_back(signal.first);
  constexpr int hit = Sounds::Hit, word = Sounds::Word, beat = Sounds::Beat;
  ASSERT_EQ(signals, (std::vector{beat, beat, beat, beat, hit, word, beat, beat, beat, beat, hit, word}));
  auto getTime = [&](size_t signal) { return player.Signals[signal].second; };
  EXPECT_NEAR(getTime(6) - getTime(5), getTime(7) - getTime(6), 2) << "a beat";
}

/// A finger that stays turns the pages as long as it does; a swipe is too short for that, and is no lower button.
TEST(GamesTest, ASwipeLeavesTheBookAsItIs) {
  using enum Game::KaCtrl;
  using Title = enum GameKa2::Ka2NovelTitle::Mode;
  constexpr int reading = 100, swipes = 4;
  Player player;
  player.IsKa1 = false;
  bool wasRead = false, hadMenu = false;
  int turns = 0, page = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    hadMenu |= int(frame.Ka2NovelMenu.Mode) != 0;
    if (frame.Ka2NovelTitle.Mode == Title::ENovelTitleStateSelect) {
      if (std::exchange(wasRead, true)) return int(CtrlMenuBack);
      player.Add(GameKa2::Ka2UpdateNovelTitleRequest{.Select = 1});
    }
    if (frame.Ka2Novel.Mode != reading || ++turns > swipes) return -1;
    page = frame.Ka2Novel.CurrentPage;
    return int(CtrlMessSkip);
  };
  player.Play(R"(
table novel
  one | One
  two | Two
scene Start
  open novel
  room closed
  choose
    * Start
      en Again
)");
  EXPECT_EQ(player.Seen, (Strings{"closed", "1 answers"}));
  EXPECT_FALSE(hadMenu);
  EXPECT_EQ(page, 1);
}

/// The front end's button for the way back is for those who touch.
TEST(GamesTest, TheBooksEndHasAButtonOnlyWhereThereAreOthers) {
  using enum Game::KaCtrl;
  constexpr int withButton = 200;
  for (bool hasScreens : {true, false}) {
    Player player;
    player.IsKa1 = false;
    player.HasScreens = hasScreens;
    bool hadButton = false, hadEnd = false;
    player.PlayGame = [&](const Game::UpdateFrame& frame) {
      if (player.Seen == Strings{"closed"}) player.Add(Game::TerminateRequest{});
      hadButton |= frame.Ka2Novel.Mode == withButton;
      hadEnd |= player.GameText.ends_with(u"Theend12");  // the pages' numbers are last
      if (frame.Ka2NovelTitle.Mode == GameKa2::Ka2NovelTitle::Mode::ENovelTitleStateSelect) {
        if (hadEnd) return int(CtrlMenuBack);
        player.Add(GameKa2::Ka2UpdateNovelTitleRequest{.Select = 1});
      }
      return -1;
    };
    player.Play(R"(
table novel
  one | One
scene Start
  open novel
  room closed
  wait 1
)");
    EXPECT_TRUE(hadEnd) << hasScreens;
    EXPECT_EQ(hadButton, hasScreens);
  }
}

/// The list tells in every frame where the player is in it.
TEST(GamesTest, TheBookShowsWhoeverIsChosen) {
  using enum Game::KaCtrl;
  using Title = enum GameKa2::Ka2NovelTitle::Mode;
  using People = enum GameKa2::Ka2NovelChara::Mode;
  constexpr int people = 3;
  Player player;
  player.IsKa1 = false;
  std::map<int, std::u16string> shown;
  int frames = 0;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka2NovelTitle.Mode == Title::ENovelTitleStateSelect) {
      if (!shown.empty()) return int(CtrlMenuBack);
      player.Add(GameKa2::Ka2UpdateNovelTitleRequest{.Select = people});
    }
    if (frame.Ka2NovelChara.Mode != People::ENovelCharaStateMain) return -1;
    int chosen = 1 + frames++ / 10;
    if (chosen > 2) return int(CtrlMenuBack);
    player.Add(GameKa2::Ka2UpdateNovelCharaRequest{.Select = chosen});
    shown[chosen] = player.GameText;
    return 0;
  };
  player.Play(R"(
person marit | Marit
person anselm | Anselm
table people
  marit | 29
  marit-1 Start | Conducts.
  anselm | 63
  anselm-1 Start | Minds the wheel.
table novel
  one | One
scene Start
  open novel
  room closed
  choose
    * Start
      en Again
)");
  EXPECT_EQ(player.Seen, (Strings{"closed", "1 answers"}));
  EXPECT_EQ(shown, (std::map<int, std::u16string>{{1, u"MaritAge：29Conducts."}, {2, u"AnselmAge：63Mindsthewheel."}}));
}

constexpr const char* sixThimbles = R"(
table news
  one | News
table skills
  a | A
  b | B
  c | C
  d | D
  e | E
  f | F
  f. | The last
scene Start
  open briefing
)";

TEST(GamesTest, AHandWearsAThimbleOnEachFinger) {
  enum { Main = 2, Skills = 10, Thimbles = 1, Begin = 3 };
  Player player;
  int next = 0;
  std::string worn, described;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    constexpr int count = 6;
    auto& script = frame.ScriptCtr;
    if (script.BriefingState == Main) player.Add(Game::UpdateBriefingRequest{.Selected = next ? Begin : Thimbles});
    if (script.BriefingState != Skills) return -1;
    worn.clear();
    for (auto& skill : frame.SkillInfo) worn += skill.Equiped ? '1' : '0';
    described = frame.SkillInfo.back().Desc;
    bool hasTried = next == count;
    if (hasTried) player.Add(Game::UpdateBriefingRequest{.CancelRequest = true});
    else player.Add(Game::UpdateBriefingRequest{.SelectedSkill = next++, .EquipRequest = true});
    return -1;
  };
  player.Play(std::string(sixThimbles) + R"(
  room ready
  choose
    * Start
      en Again
)");
  EXPECT_EQ(worn, "111110");
  EXPECT_EQ(described, "The last\nAll five fingers are taken.");
}

/// The same in a controller's list.
TEST(GamesTest, WhatTheSixthThimbleDoesCanStillBeRead) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  std::vector hands{CtrlMenuDown, CtrlMenuEnter};
  for (int i = 0; i < 5; ++i) hands.insert(hands.end(), {CtrlMenuEnter, CtrlMenuDown});
  player.PlayGame = [&, frames = 0](auto&) mutable {
    constexpr int pause = 20;
    if (++frames % pause != 0) return 0;
    size_t next = size_t(frames / pause) - 1;
    if (next < hands.size()) return int(hands[next]);
    player.Add(Game::TerminateRequest{});
    return 0;
  };
  player.Play(sixThimbles);
  EXPECT_EQ(player.Speech, u"ThelastAllfivefingersaretaken.");
}

/// A picture that isn't shown for a while is let go, and loaded again.
TEST(GamesTest, WhoeverSpokeBeforeAGameIsThereAfterIt) {
  Player player;
  player.WinsGames = true;
  player.Play(R"(
scene Start
  room landing
  show toku
  say
    en Spell it.
  spell
    * right | DA[RK]
  say
    en He is still there.
  choose
    * Start | Again
)");
  EXPECT_EQ(player.Seen, (Strings{"landing", "toku", "suzu", "toku", "1 answers"}));  // suzu belongs to the game
  EXPECT_TRUE(std::ranges::any_of(player.AutoSaved, [](auto& save) {
    return save.starts_with("scene Start\nline 5\n");
  })) << "whoever closes the program now needn't win it again";
}

/// A story may leave a wrong answer without a scene. Whoever plays by touch still needs the screen that takes the next.
TEST(GamesTest, AWrongAnswerWithoutASceneLeavesTheGameOpen) {
  using enum Game::KaCtrl;
  std::deque hands{CtrlMenuLeft, CtrlMenuEnter, CtrlMenuRight, CtrlMenuEnter};
  Player player;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    bool isAsked = frame.TrialData.Mode == decltype(frame.TrialData.Mode)::ModeCriminalSelectGame;
    if (!isAsked || hands.empty()) return -1;
    auto control = hands.front();
    hands.pop_front();
    return int(control);
  };
  player.Play(R"(
scene Start
  pick | Whose hand?
    * Late toku if never
    * right ren
    * Late late
  room right
  choose
    * Start | Again
scene Late
  room late
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"right", "1 answers"}));

  constexpr int asked = 151;
  Player pointing;
  pointing.IsKa1 = false;
  pointing.PlayGame = [&, taps = 0](const Game::UpdateFrame& frame) mutable {
    pointing.LastTouch.reset();
    bool isAsked = int(frame.Ka2HsTrial.Mode) == asked && pointing.Seen.size() > 0;
    if (isAsked) pointing.LastTouch = Canvas::ToCore({++taps < 3 ? 530.f : 490.f, 166});
    return -1;
  };
  pointing.Play(R"(
scene Start
  pick house | Who?
    * right 0,0,120,120
  room right
  choose
    * Start | Again
)");
  EXPECT_EQ(pointing.Seen, (Strings{"house", "right", "1 answers"}));
}

/// The next try begins with what is said.
TEST(GamesTest, TimeThatRunsOutOverTheWholeRackClosesIt) {
  using enum Game::KaCtrl;
  constexpr int running = 11, wholeRack = 9;
  Player player;
  bool wasOpen = false, isAgain = false;
  player.PlayGame = [&](const Game::UpdateFrame& frame) {
    wasOpen |= int(frame.Ka1HsTrialBullet.Mode) == wholeRack;
    isAgain |= wasOpen && player.GameText.find(u"5:00") != player.GameText.npos;
    if (int(frame.TrialData.Mode) != running) return -1;
    player.LastTouch = Canvas::ToCore({950, 450});  // on the weak word
    return wasOpen ? isAgain ? int(CtrlTrialShoot) : -1 : int(CtrlTrialPrevBullet);
  };
  player.Play(R"(
table clues
  song | A song
scene Start
  set "game time" 53600
  debate
    * right song
    * say nao | [It was very dark]
  room answered
  choose
    * Start | Again
)");
  EXPECT_TRUE(isAgain);
  EXPECT_EQ(player.Seen, (Strings{"nao", "nao", "answered", "1 answers"}));
}

/// Only the game's own count is forgotten with it.
TEST(GamesTest, AGameLeavesTheStorysValuesAlone) {
  Player player;
  player.WinsGames = true;
  player.Play(R"(
scene Start
  set missed-boat
  pick | Whose hand?
    * right ren
  if missed-boat Walks
  room forgotten
scene Walks
  room walks
  choose
    * Start | Again
)");
  EXPECT_EQ(player.Seen, (Strings{"walks", "1 answers"}));
}

}  // namespace Kas::Standin
