#include <fmt/format.h>

#include <algorithm>

#include "protocol/game/Adventure.h"
#include "protocol/game/Link.h"
#include "protocol/game_ka2/Trial.h"
#include "standin/Canvas.h"
#include "standin/Sounds.h"
#include "tests/standin/Player.h"

namespace Kas::Standin {

/// Each press takes the car one stop further, even while it moves. A player who wants to get off on the way does so at
/// the end of the ride.
TEST(GamesTest, TheCarRidesOneStopForEachPress) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.WinsGames = false;
  player.ChooseControl = [presses = 0](const Game::UpdateFrame& frame) mutable {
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

/// Chatter hides only the signs, not the punch that is caught in it, nor a list in front of everything.
TEST(GamesTest, ChatterHidesNeitherPunchNorMenu) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = player.HasScreens = false;
  std::u16string menuRow;
  player.ChooseControl = [&, hasPunched = false](const Game::UpdateFrame& frame) mutable {
    if (!player.ChosenRow.empty() && frame.IsMenuOpend) {
      menuRow = player.ChosenRow;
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
  EXPECT_EQ(menuRow, u"Save");
}

/// After a ride, the car waits at the loop again, wherever the ride was called from.
TEST(GamesTest, TheMapForgetsARideThatIsOver) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.ChooseControl = [](const Game::UpdateFrame& frame) {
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

/// A touch on a stop's name does the same as a touch on its dot: the car goes there; if it is there, the player gets
/// off.
TEST(GamesTest, AStopIsTouchedAtItsNameToo) {
  Player player;
  player.IsKa1 = false;
  player.WinsGames = false;
  player.ChooseControl = [&player, frames = 0](const Game::UpdateFrame& frame) mutable {
    auto& state = frame.Ka2Tansaku.TansakuState;
    if (!state.Initialized || state.ScrMode != decltype(state.ScrMode)::ScrDisp) return -1;
    constexpr Point name{1340, 465}, plate{1600, 540};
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

/// Auto mode waits as long as the text takes to read, in the story and between two moves of a game.
TEST(GamesTest, TheAutoModeLeavesTimeToReadAlsoInAGame) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  int framesInStory = 0, framesInGame = 0;
  player.ChooseControl = [&, wantsAuto = true](const Game::UpdateFrame& frame) mutable {
    auto& ride = frame.Ka2Tansaku.TansakuState;
    bool isWritten = player.Speech.ends_with(u"gently.");
    if (isWritten) ++(ride.Initialized ? framesInGame : framesInStory);
    else if (framesInGame > 0) player.Add(Game::TerminateRequest{});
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
  EXPECT_GT(framesInStory, 100);
  EXPECT_NEAR(framesInGame, framesInStory, 10);
}

/// Letters that were touched while the first letter was on its way are hit in turn. If five letters of a longer word
/// were found in another language, the last letter of this word is still missing.
TEST(GamesTest, AWordIsSpeltAsQuicklyAsOneTouches) {
  for (std::string foundLetters : {"0", "5"}) {
    Player player;
    std::deque<Game::KasVector2> letters{
        {.X = -60, .Y = 358}, {.X = 840, .Y = 270}, {.X = 540, .Y = 194}};  // where the boats begin
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeAnagramGame || letters.empty()) return -1;
      player.Add(Game::UpdateAnagramRequest{.Position = letters.front(), .CharacterShoot = true});
      letters.pop_front();
      return 0;
    };
    player.Play("scene Start\n  set \"game runs\"\n  set \"game found\" " + foundLetters + R"(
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
    EXPECT_EQ(player.Seen, (Strings{"suzu", "won", "1 answers"})) << foundLetters;
  }
}

/// Suzu hides the letters behind her. On a tall screen she stands lower, and the far letters pass above her.
TEST(GamesTest, ALetterIsHiddenOnlyWhereSuzuStands) {
  for (int width : {1560, 960}) {
    Player player;
    std::deque<Game::KasVector2> shots{{.X = 140, .Y = 194}, {.X = 740, .Y = 358}};  // the last letter, and the first
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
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

/// No boat appears or vanishes in view, however wide the screen is.
TEST(GamesTest, PaperBoatsSailFromEdgeToEdge) {
  constexpr int width = 3440, height = 1440, frames = 3000;
  constexpr float middle = 480, halfWidth = 272.f * width / height;
  constexpr float maxStep = 3;  // the greatest distance that a boat sails in a frame
  using Boats = std::vector<SpriteMem>;
  auto expectCounterparts = [](const Boats& boats, const Boats& candidates) {
    for (auto& boat : boats) {
      float left = boat.Pos[0].X, right = boat.Pos[2].X;
      if (right < middle - halfWidth + maxStep || left > middle + halfWidth - maxStep) continue;
      EXPECT_TRUE(std::any_of(candidates.begin(), candidates.end(),
                              [&](auto& other) { return std::abs(other.Pos[0].X - left) < maxStep; }))
          << "no boat appears or vanishes at " << left;
    }
  };
  Player player;
  Boats formerBoats;
  int frame = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& update) {
    if (update.TrialData.Mode != decltype(update.TrialData.Mode)::ModeAnagramGame) return -1;
    if (++frame == 1) player.Add(Game::DeviceInfo{.ScreenWidth = width, .ScreenHeight = height});
    if (frame > frames) player.Add(Game::TerminateRequest{});
    auto currentBoats = player.GetSprites("boat");
    if (frame > 5) expectCounterparts(currentBoats, formerBoats), expectCounterparts(formerBoats, currentBoats);
    formerBoats = std::move(currentBoats);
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

/// After the scene for a wrong answer, the game continues where it was, also from a save. After five wrong answers, it
/// begins again.
TEST(GamesTest, AGameContinuesAfterTheSceneForAWrongAnswer) {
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
  std::deque<Game::KaCtrl> controls;
  auto play = [&](const Game::UpdateFrame& frame) {
    if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame || controls.empty()) return -1;
    auto control = controls.front();
    controls.pop_front();
    return int(control);
  };
  Player player;
  controls = {CtrlMenuRight, CtrlMenuEnter, CtrlMenuLeft, CtrlMenuLeft, CtrlMenuEnter, CtrlMenuRight, CtrlMenuEnter};
  player.ChooseControl = play;
  player.Play(game);
  EXPECT_EQ(player.Seen, (Strings{"else", "toku", "won", "1 answers"}));

  Player loser;
  controls = {CtrlMenuRight, CtrlMenuEnter};
  for (int i = 0; i < 5; ++i) controls.insert(controls.end(), {CtrlMenuLeft, CtrlMenuEnter});
  controls.insert(controls.end(), {CtrlMenuRight, CtrlMenuEnter});
  loser.ChooseControl = play;
  loser.Play(game);
  EXPECT_EQ(loser.Seen, (Strings{"else", "lost", "toku", "won", "1 answers"}));
}

/// The same button continues the text and names somebody.
TEST(GamesTest, ContinuingTheTextNamesNobody) {
  using enum Game::KaCtrl;
  Player player;
  player.ChooseControl = [taps = 0](const Game::UpdateFrame& frame) mutable {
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

/// A game that had to begin again counts and pays as little as a game that was nearly lost. All games of a kind count.
TEST(GamesTest, MistakesLowerTheResultAndTheReward) {
  using enum Game::KaCtrl;
  constexpr int mostMistakes = 5;
  struct {
    std::vector<int> Mistakes;  // wrong answers in each game
    std::u16string Blue, Beads;
  } cases[] = {{{0}, u"Ninth", u"+5"},
               {{mostMistakes}, u"First", u"+1"},
               {{0, mostMistakes}, u"Fifth", u"+6"},
               {{1, 0}, u"Seventh", u"+9"}};
  for (auto& [mistakes, blue, beads] : cases) {
    Player player;
    std::u16string result;
    std::deque<Game::KaCtrl> controls;
    for (int count : mistakes) {
      for (int i = 0; i < count; ++i) controls.insert(controls.end(), {CtrlMenuLeft, CtrlMenuEnter});
      controls.insert(controls.end(), {CtrlMenuRight, CtrlMenuEnter});
    }
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
      if (frame.UpdateResult.Phase == 20) result = player.GameText;
      if (frame.UpdateResult.Phase == 20 && result.find(u'+') != result.npos) return int(CtrlMenuEnter);
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame || controls.empty()) return -1;
      auto control = controls.front();
      controls.pop_front();
      return int(control);
    };
    std::string games;
    for (size_t i = 0; i < mistakes.size(); ++i)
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
    SCOPED_TRACE(mistakes.size());
    EXPECT_NE(result.find(blue), result.npos);
    EXPECT_NE(result.find(beads), result.npos);
  }
}

/// The player may still hold the button that has skipped the story up to here. In some games, it makes time run faster.
TEST(GamesTest, AHeldSkipButtonDoesntSpeedUpTheClock) {
  std::u16string texts[2];
  for (bool isHeld : {false, true}) {
    Player player;
    if (isHeld) player.SecondControl = int(Game::KaCtrl::CtrlTrialSpeedUp);
    player.ChooseControl = [&, frames = 0](auto& frame) mutable {
      if (frame.TrialData.Mode != decltype(frame.TrialData.Mode)::ModeCriminalSelectGame) return -1;
      if (++frames == 200) texts[isHeld] = player.GameText;
      return frames > 200 ? int(frames % 2 ? Game::KaCtrl::CtrlMenuRight : Game::KaCtrl::CtrlMenuEnter) : 0;
    };
    player.Play("scene Start\n  pick | Whose hand?\n    * right ren\n  choose\n    * Start | Again\n");
  }
  EXPECT_NE(texts[0].find(u"4:"), texts[0].npos);
  EXPECT_EQ(texts[0], texts[1]);
}

/// Plays a game in which two pictures have to be laid down, each in its place.
static void PlayPictureGame(Player& player) {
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

/// A player who was steering a mark with keys can drag with a finger at once.
TEST(GamesTest, AFingerTakesOverFromKeys) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  constexpr Point tray{480, 880}, places[] = {{336, 370}, {744, 370}};
  // In each period of frames, keys are pressed first. Then a finger touches a picture, and moves it.
  constexpr int period = 20, touchDown = 10, touchMoved = 15;
  int frames = 0;
  player.ChooseControl = [&](const Game::UpdateFrame&) {
    return frames % period > 2 && frames % period < 8 ? int(CtrlDigitalUp) : -1;
  };
  player.OnFrame = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka2ClimaxInfer.Mode != 6) return;
    int step = frames % period, panel = frames++ / period % 2;
    if (step < touchDown) return;
    Point place = step < touchMoved ? Point{tray.X + 324 * float(panel), tray.Y} : places[panel];
    auto position = Canvas::ToCore(place);
    player.Add(GameKa2::Ka2UpdateClimaxInferRequest{.PosX = int(position.X), .PosY = int(position.Y), .Pushed = true});
  };
  PlayPictureGame(player);
}

/// With a mouse, the player needn't drag a picture. To change their mind, they click another picture, and lay it on the
/// first.
TEST(GamesTest, AClickTakesAPictureAndTheNextLaysItDown) {
  const struct {
    bool IsKa1;
    std::vector<Point> Clicks;
  } games[] = {{false, {{804, 880}, {480, 880}, {336, 370}, {804, 880}, {744, 370}}},
               {true, {{631, 912}, {456, 456}, {403, 912}, {456, 456}, {631, 912}, {960, 456}}}};
  for (auto& [isKa1, clicks] : games) {
    Player player;
    player.IsKa1 = isKa1;
    constexpr int pause = 10, click = 3;  // frames
    size_t frames = 0;
    player.OnFrame = [&](const Game::UpdateFrame& frame) {
      if (frame.Ka2ClimaxInfer.Mode != 6 && frame.ClimaxInfer.Mode != 5) return;
      bool isPushed = frames % pause < click;
      auto position = Canvas::ToCore(clicks[frames++ / pause % clicks.size()]);
      bool isOver = frames > pause * clicks.size();
      if (isKa1)
        player.Add(Game::UpdateClimaxInferRequest{.Touch = isPushed, .ShowEvidence = isOver, .Position = position});
      else if (isPushed)
        player.Add(
            GameKa2::Ka2UpdateClimaxInferRequest{.PosX = int(position.X), .PosY = int(position.Y), .Pushed = true});
    };
    PlayPictureGame(player);
  }
}

/// The screen reports the finger's position all the time. So a touch at the same position isn't reported as a change,
/// even if keys have moved the aim in between.
TEST(GamesTest, AFingerShootsWhereItWasBefore) {
  using enum Game::KaCtrl;
  constexpr int running = 11, steeringTurns = 20;
  Player player;
  int turns = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (int(frame.TrialData.Mode) != running) return -1;
    player.LastTouch = Canvas::ToCore({950, 450});  // on the weak word
    return int(++turns < steeringTurns ? CtrlDigitalDown : CtrlTrialShoot);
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

/// The mark after the weak word belongs to it, even if the rest of the statement needs a row of its own.
TEST(GamesTest, NoRowOfAStatementBeginsWithAComma) {
  Player player;
  std::map<char16_t, float> heights;  // of the letters before and after the break
  player.OnFrame = [&](auto&) {
    for (auto& letter : player.Letters)
      if (letter.CNo == Canvas::Games) heights[char16_t(letter.Code)] = letter.Xy[1];
    if (heights.contains(u',')) player.Add(Game::TerminateRequest{});
  };
  player.Play(R"(
table clues
  light | No light
gain light
debate
  * right light
  * say nao | I came [just now], through the pouring rain.
)");
  constexpr float slant = 30;  // a row isn't level, but lower rows are further down than this
  EXPECT_NEAR(heights[u','], heights[u'w'], slant);
  EXPECT_GT(heights[u'p'], heights[u'w'] + slant);
}

/// Escape only sends its controls to the core together when there is nothing else to close.
TEST(GamesTest, EscapeOpensTheMenuInAGame) {
  Player player;
  player.SecondControl = int(Game::KaCtrl::CtrlMenuBack);
  bool hasOpened = false;
  player.ChooseControl = [&, frames = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int timeout = 400, running = 11;
    hasOpened |= frame.IsMenuOpend;
    if (hasOpened || ++frames > timeout) player.Add(Game::TerminateRequest{});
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

/// In a drawing, a finger touches the same spot as the last time, after keys have moved the aim.
TEST(GamesTest, AFingerTouchesTheSameSpotAgain) {
  constexpr int running = 151, steeringTurns = 20;
  Player player;
  player.IsKa1 = false;
  int turns = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    bool isAsked = int(frame.Ka2HsTrial.Mode) == running;
    bool isSteering = isAsked && player.Seen.size() > 1 && ++turns < steeringTurns;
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
TEST(GamesTest, VeryShortPressesShowTheAimThenTouch) {
  using enum Game::KaCtrl;
  constexpr int running = 151;
  Player player;
  player.IsKa1 = false;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    bool isAsked = int(frame.Ka2HsTrial.Mode) == running;
    player.SecondControl = isAsked ? int(CtrlMenuEnter) : -1;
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

/// Without a handbook, the menu is a list of answers, which a finger couldn't reach behind title 2's games.
TEST(GamesTest, AGameGivesWayToTheMenuOfAStoryWithoutAHandbook) {
  constexpr int resume = 3;
  Player player({resume});
  player.IsKa1 = false;
  int coveredFrames = 0;
  bool wasOpen = false;
  player.OnFrame = [&](const Game::UpdateFrame& frame) {
    bool isRunning = int(frame.Ka2HsTrial.Mode) != 0;
    wasOpen |= frame.IsMenuOpend;
    coveredFrames += frame.IsMenuOpend && isRunning;
    if (wasOpen && isRunning && !frame.IsMenuOpend) player.Add(Game::TerminateRequest{});
  };
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    return !wasOpen && int(frame.Ka2HsTrial.Mode) != 0 ? int(Game::KaCtrl::CtrlShowHandbook) : -1;
  };
  player.Play("scene Start\n  pick house\n    * right 0,0,9,9\n");
  EXPECT_TRUE(wasOpen);
  EXPECT_EQ(coveredFrames, 0);
  EXPECT_EQ(player.Seen.back(), "4 answers") << "the game continues after the menu";
}

/// In a flat picture, the aim begins on a thing, even far from the middle, so that the first press does something.
TEST(GamesTest, TheAimBeginsOnAThing) {
  Player player;
  player.IsKa1 = false;
  int turns = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    bool isLooking = frame.Ka2ScriptData.SpfFlg[0], isSteering = isLooking && turns++ < 2;
    player.Stick = isSteering ? 0.3f : 0;
    return int(isSteering  ? Game::KaCtrl::CtrlCircle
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
  back
)");
  EXPECT_EQ(player.Seen, (Strings{"lamp", "left", "1 answers"}));
}

/// The mouse reports no new position when the game begins, and the last word was hit elsewhere.
TEST(GamesTest, AMouseAtRestShootsWhereItPoints) {
  constexpr int running = 11, misses = 10;
  const Game::KasVector2 word = Canvas::ToCore({950, 450}), beside = Canvas::ToCore({200, 120});
  Player player;
  int shots = 0;  // in the second debate
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    bool isSecond = std::count(player.Seen.begin(), player.Seen.end(), "again") > 0;
    player.LastTouch = isSecond && shots < misses ? beside : word;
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
  EXPECT_GE(shots, misses);
}

/// A finger opens the whole rack, and keys continue there.
TEST(GamesTest, KeysTakeATicketFromTheWholeRack) {
  using enum Game::KaCtrl;
  constexpr int running = 11, wholeRack = 9;
  constexpr auto noControl = CtrlMoveUp;
  for (auto closingControl : {CtrlMenuEnter, CtrlMenuBack}) {
    Player player;
    std::deque keys{noControl, CtrlMenuDown, CtrlMenuDown, CtrlMenuUp, CtrlMenuDown, closingControl};
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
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

/// The very first sign stands still until it's answered, and so does the clock. The same goes for a player who
/// continues at a later row. The signs for keys are hidden from a finger on the screen's own stick, but not from a
/// pad's stick.
TEST(GamesTest, TheTrolleyWaitsForItsFirstSign) {
  constexpr int running = 142, longerThanTheGame = 2500;
  for (auto [isFinger, row] : {std::pair(true, 0), {false, 0}, {false, 1}}) {
    Player player;
    player.IsKa1 = false;
    int turns = 0;
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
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
    EXPECT_EQ(player.SawButtonHelp, !isFinger);
  }
}

/// The button that continues the text also pulls the cord.
TEST(GamesTest, PullingTheCordCostsOnlyStakedBeads) {
  using enum Game::KaCtrl;
  constexpr int open = 20;
  for (bool isKa1 : {true, false})
    for (bool hasScreens : {true, false}) {
      Player player;
      player.IsKa1 = isKa1;
      player.HasScreens = hasScreens;
      std::u16string beadCounts;  // each number of beads that the page has shown
      player.ChooseControl = [&, turns = 0](const Game::UpdateFrame& frame) mutable {
        if ((isKa1 ? int(frame.Lotterbox.Mode) : frame.Ka2Lotterbox.Mode) != open) return -1;
        if (!player.GameText.empty() && (beadCounts.empty() || beadCounts.back() != player.GameText[0]))
          beadCounts += player.GameText[0];
        constexpr int readingTurns = 20;
        player.SecondControl = ++turns < readingTurns ? int(CtrlMenuEnter) : -1;
        if (turns < readingTurns) return -1;
        if (turns == readingTurns) return int(isKa1 ? CtrlMenuDown : CtrlMenuUp);  // as the titles' screens report it
        if (turns > readingTurns + 2) player.Add(Game::TerminateRequest{});
        return int(CtrlMenuEnter);
      };
      player.Play(R"(
table gifts
  flute | A flute
  wool | Grey wool
scene Start
  open drum
)");
      EXPECT_EQ(beadCounts, u"32") << isKa1 << hasScreens;
    }
}

/// The drum's words say that it is empty, too.
TEST(GamesTest, ADrumWhoseGiftsAreWonLooksEmpty) {
  using enum Game::KaCtrl;
  constexpr int open = 20;
  Player player;
  player.IsKa1 = false;
  std::vector<bool> looksFull;
  player.ChooseControl = [&, turns = 0](const Game::UpdateFrame& frame) mutable {
    if (frame.Ka2Lotterbox.Mode != open || !player.IsSeen("drum")) return -1;
    if (bool isFull = player.IsSeen("drum-knots"); looksFull.empty() || looksFull.back() != isFull)
      looksFull.push_back(isFull);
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
TEST(GamesTest, WhatAGameSaysIsInTheLog) {
  using enum Game::KaCtrl;
  Player player;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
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

/// Darkness that the ring has touched continues to melt, however little of it was inside the ring.
TEST(GamesTest, TheRingMeltsWhateverItHasReached) {
  constexpr float minSize = 58;  // smaller pieces may be in the ring from the beginning
  Player player;
  player.IsKa1 = false;
  player.HeldControl = int(Game::KaCtrl::CtrlPomeliMagicalCircle);
  std::vector<float> sizes;  // of the dark, in the last frame
  std::vector<bool> isMelting;
  int meltedCount = 0;
  player.OnFrame = [&](const Game::UpdateFrame&) {
    std::vector<float> newSizes;
    for (auto& dark : player.TakeSprites("moth-dark")) newSizes.push_back(dark.Pos[3].X - dark.Pos[0].X);
    if (newSizes.size() != sizes.size()) isMelting.assign(newSizes.size(), false);
    else
      for (size_t i = 0; i < newSizes.size(); ++i) {
        EXPECT_FALSE(isMelting[i] && newSizes[i] > sizes[i]);
        meltedCount += !isMelting[i] && newSizes[i] < sizes[i] && newSizes[i] > minSize;
        isMelting[i] = newSizes[i] < sizes[i];
      }
    sizes = newSizes;
  };
  for (int night = 0; night < 20 && meltedCount == 0; ++night) player.Play("scene Start\n  open pomeli\n");
  EXPECT_GT(meltedCount, 0);
}

/// On a slow disk, the night's pictures take a while.
TEST(GamesTest, ANightBeginsOnceItCanBeSeen) {
  Player player;
  player.IsKa1 = false;
  player.PictureDelay = 300;
  std::u16string firstText;
  player.OnFrame = [&](auto&) {
    if (firstText.empty() && player.IsSeen("moth-body")) firstText = player.GameText;
  };
  player.Play("scene Start\n  open pomeli\n");
  EXPECT_TRUE(firstText.starts_with(u"1:00")) << std::string(firstText.begin(), firstText.end());
}

/// After a fall into the ink with the stick held, the conductor is back at the lamp, and stays there until it is
/// released.
TEST(GamesTest, OneFallCostsThePaperConductorOneLife) {
  using enum Game::KaCtrl;
  Player player;
  player.IsKa1 = false;
  player.ChooseControl = [](auto&) { return int(CtrlMenuEnter); };  // lights each lamp on his way
  size_t lives = 0;
  player.OnFrame = [&, framesOnSecondPage = 0](const Game::UpdateFrame& frame) mutable {
    constexpr int releasedFrames = 10, lastFrame = 1500;
    if (frame.Ka2Quenfold.Mode == 0) return;
    framesOnSecondPage += player.IsSeen("paper-2");
    player.HeldControl = framesOnSecondPage > 0 && framesOnSecondPage < releasedFrames ? -1 : int(CtrlMenuRight);
    lives = 0;
    for (auto& coat : player.TakeSprites("paper-coat")) lives += coat.Pri > 115 && uint32_t(coat.Color[0]) >> 24 > 200;
    if (framesOnSecondPage > lastFrame) player.Add(Game::TerminateRequest{});
  };
  player.Play("scene Start\n  open paper\n");
  EXPECT_EQ(lives, 2u);
}

/// A player who taps too slowly loses the seam at first, but gets through it in the end.
TEST(GamesTest, MissedBeatsMakeTheGameEasier) {
  constexpr int tapInterval = 17;  // calls between taps; a beat takes 15, since only every other frame calls this
  Player player;
  player.WinsGames = false;
  int turns = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (frame.TrialData.Mode != Game::HsTrial::Mode::ModeMtbGame) return -1;
    return ++turns % tapInterval == 0 ? int(Game::KaCtrl::CtrlTrialShoot) : -1;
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

/// The sound at the end of a row doesn't cover the count of the next row.
TEST(GamesTest, TheCountBeforeEachRowIsHeard) {
  Player player;
  player.ChooseControl = [isDown = false](auto&) mutable {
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
  std::vector<int> sounds;
  for (auto& sound : player.GameSounds) sounds.push_back(sound.first);
  constexpr int hit = Sounds::Hit, word = Sounds::Word, beat = Sounds::Beat;
  ASSERT_EQ(sounds, (std::vector{beat, beat, beat, beat, hit, word, beat, beat, beat, beat, hit, word}));
  auto getTime = [&](size_t sound) { return player.GameSounds[sound].second; };
  EXPECT_NEAR(getTime(6) - getTime(5), getTime(7) - getTime(6), 2) << "the pause before the count is one beat long";
}

/// A resting finger turns the pages as long as it rests. A swipe is too short for that, and doesn't press the lower
/// button.
TEST(GamesTest, ASwipeTurnsNoPageAndOpensNoMenu) {
  using enum Game::KaCtrl;
  using Title = enum GameKa2::Ka2NovelTitle::Mode;
  constexpr int reading = 100, swipes = 4;
  Player player;
  player.IsKa1 = false;
  bool wasRead = false, hadMenu = false;
  int turns = 0, page = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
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

/// The front end's back button is only for players who touch.
TEST(GamesTest, TheBooksEndHasABackButtonOnlyForTouch) {
  using enum Game::KaCtrl;
  constexpr int endWithButton = 200;
  for (bool hasScreens : {true, false}) {
    Player player;
    player.IsKa1 = false;
    player.HasScreens = hasScreens;
    bool hadButton = false, hadEnd = false;
    player.ChooseControl = [&](const Game::UpdateFrame& frame) {
      if (player.Seen == Strings{"closed"}) player.Add(Game::TerminateRequest{});
      hadButton |= frame.Ka2Novel.Mode == endWithButton;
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

/// The list reports in every frame which person is chosen.
TEST(GamesTest, TheBookDescribesTheChosenPerson) {
  using enum Game::KaCtrl;
  using Title = enum GameKa2::Ka2NovelTitle::Mode;
  using People = enum GameKa2::Ka2NovelChara::Mode;
  constexpr int people = 3;
  Player player;
  player.IsKa1 = false;
  std::map<int, std::u16string> textsByPerson;
  int frames = 0;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    if (frame.Ka2NovelTitle.Mode == Title::ENovelTitleStateSelect) {
      if (!textsByPerson.empty()) return int(CtrlMenuBack);
      player.Add(GameKa2::Ka2UpdateNovelTitleRequest{.Select = people});
    }
    if (frame.Ka2NovelChara.Mode != People::ENovelCharaStateMain) return -1;
    int chosen = 1 + frames++ / 10;
    if (chosen > 2) return int(CtrlMenuBack);
    player.Add(GameKa2::Ka2UpdateNovelCharaRequest{.Select = chosen});
    textsByPerson[chosen] = player.GameText;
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
  EXPECT_EQ(textsByPerson,
            (std::map<int, std::u16string>{{1, u"MaritAge：29Conducts."}, {2, u"AnselmAge：63Mindsthewheel."}}));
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
  int nextSkill = 0;
  std::string equipped, description;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    constexpr int count = 6;
    auto& script = frame.ScriptCtr;
    if (script.BriefingState == Main) player.Add(Game::UpdateBriefingRequest{.Selected = nextSkill ? Begin : Thimbles});
    if (script.BriefingState != Skills) return -1;
    equipped.clear();
    for (auto& skill : frame.SkillInfo) equipped += skill.Equiped ? '1' : '0';
    description = frame.SkillInfo.back().Desc;
    bool hasTried = nextSkill == count;
    if (hasTried) player.Add(Game::UpdateBriefingRequest{.CancelRequest = true});
    else player.Add(Game::UpdateBriefingRequest{.SelectedSkill = nextSkill++, .EquipRequest = true});
    return -1;
  };
  player.Play(std::string(sixThimbles) + R"(
  room ready
  choose
    * Start
      en Again
)");
  EXPECT_EQ(equipped, "111110");
  EXPECT_EQ(description, "The last\nAll five fingers are taken.");
}

/// With a controller, too, the list says what the sixth thimble does.
TEST(GamesTest, ASixthThimbleIsStillDescribed) {
  using enum Game::KaCtrl;
  Player player;
  player.HasScreens = false;
  std::vector controls{CtrlMenuDown, CtrlMenuEnter};
  for (int i = 0; i < 5; ++i) controls.insert(controls.end(), {CtrlMenuEnter, CtrlMenuDown});
  player.ChooseControl = [&, frames = 0](auto&) mutable {
    constexpr int pause = 20;
    if (++frames % pause != 0) return 0;
    size_t next = size_t(frames / pause) - 1;
    if (next < controls.size()) return int(controls[next]);
    player.Add(Game::TerminateRequest{});
    return 0;
  };
  player.Play(sixThimbles);
  EXPECT_EQ(player.Speech, u"ThelastAllfivefingersaretaken.");
}

/// A picture that isn't shown for a while is unloaded, and loaded again later.
TEST(GamesTest, TheSpeakerIsShownAgainAfterAGame) {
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
  })) << "the won game is saved, so that it needn't be won again";
}

/// A story may have no scene for a wrong answer. With touch, the player still needs the screen for the next try.
TEST(GamesTest, AWrongAnswerWithoutASceneLeavesTheGameOpen) {
  using enum Game::KaCtrl;
  std::deque controls{CtrlMenuLeft, CtrlMenuEnter, CtrlMenuRight, CtrlMenuEnter};
  Player player;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
    bool isAsked = frame.TrialData.Mode == decltype(frame.TrialData.Mode)::ModeCriminalSelectGame;
    if (!isAsked || controls.empty()) return -1;
    auto control = controls.front();
    controls.pop_front();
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
  pointing.ChooseControl = [&, taps = 0](const Game::UpdateFrame& frame) mutable {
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

/// The next try begins with the statements, not with the rack.
TEST(GamesTest, TheRackClosesWhenTimeRunsOut) {
  using enum Game::KaCtrl;
  constexpr int running = 11, wholeRack = 9;
  Player player;
  bool wasOpen = false, isAgain = false;
  player.ChooseControl = [&](const Game::UpdateFrame& frame) {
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

/// Only the game's own values are forgotten when it ends.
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
