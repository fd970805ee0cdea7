#include <SDL.h>
#include <unistd.h>

#include <fstream>

#include "app/InputScript.h"
#include "engine/platform/InputQueue.h"
#include "engine/platform/SystemEvents.h"
#include "tests/SceneTest.h"

namespace Kas {

class InputQueueTest : public SceneTest {
 protected:
  /// Returns a character for each frame: H if the key was just pressed, h if it is held, and a dot otherwise.
  std::string WatchKey(int frames) {
    std::string seen;
    for (int i = 0; i < frames; ++i) {
      Scene::Step();
      auto& input = Input::Now();
      seen += !input.IsHeld(Key::G) ? '.' : input.IsPressed(Key::G) ? 'H' : 'h';
    }
    return seen;
  }
  std::string WatchTouches(int frames) {
    std::string seen;
    for (int i = 0; i < frames; ++i) {
      Scene::Step();
      for (auto& touch : Input::Now().Touches) seen += "bmhe"[int(touch.Phase)];
      seen += std::to_string(Input::Now().TouchCount);
    }
    return seen;
  }
  void Push(EventType type, int64_t id = int64_t(Key::G), Vector2 position = {}) {
    InputQueue::Push({type, id, position, {}});
  }
};

TEST_F(InputQueueTest, FingersHaveLowNumbersWhateverTheSystemCallsThem) {
  struct Case {
    Uint32 Type;
    SDL_FingerID Finger;
    int64_t Number;
  };
  for (auto& [type, finger, number] : std::vector<Case>{{SDL_FINGERDOWN, 1000, 1},
                                                        {SDL_FINGERDOWN, 1001, 2},
                                                        {SDL_FINGERUP, 1000, 1},
                                                        {SDL_FINGERDOWN, 1002, 1},
                                                        {SDL_FINGERMOTION, 1001, 2},
                                                        {SDL_FINGERUP, 1001, 2},
                                                        {SDL_FINGERUP, 1002, 1}}) {
    SDL_Event event{};
    event.tfinger.type = type;
    event.tfinger.fingerId = finger;
    HandleSystemEvent(event, 1);
    Scene::Step();
    auto& touches = Input::Now().Touches;
    EXPECT_TRUE(std::any_of(touches.begin(), touches.end(), [&](auto& touch) {
      return touch.Id == number && (touch.Phase == TouchPhase::Ended) == (type == SDL_FINGERUP);
    })) << finger;
  }
}

/// The game says "Press the S key" to French, German and Russian keyboards, too.
TEST_F(InputQueueTest, LetterKeysGoByTheirLabel) {
  constexpr SDL_Keycode russianYeru = 0x44B;
  struct Case {
    SDL_Scancode ScanCode;
    SDL_Keycode KeyCode;
    Kas::Key Key;
  };
  for (auto& [scanCode, keyCode, key] :
       {Case{SDL_SCANCODE_Q, SDLK_a, Key::A}, Case{SDL_SCANCODE_Y, SDLK_z, Key::Z},
        Case{SDL_SCANCODE_S, russianYeru, Key::S}, Case{SDL_SCANCODE_1, '&', Key::D1}}) {
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym = {.scancode = scanCode, .sym = keyCode, .mod = 0, .unused = 0};
    HandleSystemEvent(event, 1);
    Scene::Step();
    EXPECT_TRUE(Input::Now().IsPressed(key)) << keyCode;
    event.type = SDL_KEYUP;
    HandleSystemEvent(event, 1);
  }
}

/// On a French keyboard, Z is where English keyboards have W.
TEST_F(InputQueueTest, AHeldKeyIsReleasedAfterAChangeOfLayout) {
  auto sendKey = [](SDL_EventType type, SDL_Keycode keyCode, bool isRepeated = false) {
    SDL_Event event{};
    event.type = type;
    event.key.repeat = isRepeated;
    event.key.keysym = {.scancode = SDL_SCANCODE_W, .sym = keyCode, .mod = 0, .unused = 0};
    HandleSystemEvent(event, 1);
    Scene::Step();
  };
  sendKey(SDL_KEYDOWN, SDLK_z);
  sendKey(SDL_KEYDOWN, SDLK_w, true);
  EXPECT_TRUE(Input::Now().IsHeld(Key::Z));
  EXPECT_FALSE(Input::Now().IsHeld(Key::W));
  sendKey(SDL_KEYUP, SDLK_w);
  EXPECT_FALSE(Input::Now().KeysHeld.any());
  sendKey(SDL_KEYDOWN, SDLK_w);
  EXPECT_TRUE(Input::Now().IsPressed(Key::W));
  sendKey(SDL_KEYUP, SDLK_w);
}

TEST_F(InputQueueTest, AShortPressIsSeen) {
  for (auto type : {EventType::KeyDown, EventType::KeyUp, EventType::KeyDown, EventType::KeyUp}) Push(type);
  EXPECT_EQ(WatchKey(5), "H.H..");
  Push(EventType::KeyDown);
  EXPECT_EQ(WatchKey(2), "Hh");
  Push(EventType::KeyDown);  // the system repeats a held key
  EXPECT_EQ(WatchKey(1), "h");
  EXPECT_TRUE(Input::Now().KeysTyped[size_t(Key::G)]);
}

/// A slow machine's frames are longer than the time between two repeats.
TEST_F(InputQueueTest, KeyRepeatsDontDelayTheRelease) {
  for (int i = 0; i < 9; ++i) Push(EventType::KeyDown);
  EXPECT_EQ(WatchKey(1), "H");
  for (int i = 0; i < 9; ++i) Push(EventType::KeyDown);
  EXPECT_EQ(WatchKey(1), "h");
  for (int i = 0; i < 9; ++i) Push(EventType::KeyDown);
  Push(EventType::KeyUp);
  for (int i = 0; i < 9; ++i) Push(EventType::KeyDown);
  Push(EventType::KeyUp);
  EXPECT_EQ(WatchKey(4), ".H..");
}

TEST_F(InputQueueTest, ALiftedFingerStaysForOneFrame) {
  Push(EventType::TouchBegan, 4, {10, 20});
  Push(EventType::TouchMoved, 4, {30, 40});
  Push(EventType::TouchEnded, 4, {50, 60});
  Scene::Step();
  ASSERT_EQ(Input::Now().Touches.size(), 1u);
  EXPECT_EQ(Input::Now().Touches[0].Position, (Vector2{30, 40}));
  EXPECT_EQ(WatchTouches(2), "e00");

  Push(EventType::MouseDown, 0, {1, 1});
  EXPECT_EQ(WatchTouches(2), "b1h1");
  Push(EventType::MouseMoved, 0, {2, 2});
  Push(EventType::TouchBegan, 1, {9, 9});
  EXPECT_EQ(WatchTouches(1), "mb2");
  EXPECT_TRUE(Input::Now().MouseHeld[0]);
  Push(EventType::MouseUp, 0, {2, 2});
  Push(EventType::MouseMoved, 0, {3, 3});  // in the same frame
  EXPECT_EQ(WatchTouches(2), "eh1h1");
}

TEST_F(InputQueueTest, InvalidNumbersFromAPadAreIgnored) {
  for (int64_t id : {-1, 0, 15, 16, 25, 1000}) {
    Push(EventType::PadMoved, id, {0.5f, 0});
    Push(EventType::PadDown, id);
    Push(EventType::KeyDown, id + int64_t(Key::Count));
  }
  Scene::Step();
  EXPECT_EQ(Input::Now().PadAxes[14], 0.5f);
  EXPECT_EQ(Input::Now().PadButtons.count(), 3u);
}

/// Presses that still wait for their frame are dropped, too.
TEST_F(InputQueueTest, APadThatIsGoneHoldsNothing) {
  for (auto type : {EventType::PadDown, EventType::PadUp, EventType::PadDown}) Push(type, 1);
  Push(EventType::PadMoved, 1, {1, 0});
  Push(EventType::PadGone);
  for (int frame = 0; frame < 3; ++frame) {
    Scene::Step();
    EXPECT_TRUE(Input::Now().PadButtons.none());
    EXPECT_EQ(Input::Now().PadAxes[0], 0);
    EXPECT_FALSE(Input::Now().HasPad);
  }
}

/// The second pad isn't used, but trembles a little, and is then unplugged.
TEST_F(InputQueueTest, ASecondPadTakesNothingFromTheFirst) {
  SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");
  ASSERT_EQ(SDL_Init(SDL_INIT_GAMECONTROLLER), 0) << SDL_GetError();
  if (SDL_NumJoysticks() > 0) {
    SDL_Quit();
    GTEST_SKIP() << "this computer has a pad of its own, which would count, too";
  }
  auto attach = [] {
    return SDL_JoystickOpen(SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                      SDL_CONTROLLER_BUTTON_MAX, 0));
  };
  auto step = [] {
    for (SDL_Event event; SDL_PollEvent(&event);) HandleSystemEvent(event, 1);
    Scene::Step();
  };
  auto *first = attach(), *second = attach();
  step();
  SDL_JoystickSetVirtualAxis(first, SDL_CONTROLLER_AXIS_LEFTX, SDL_JOYSTICK_AXIS_MAX);
  SDL_JoystickSetVirtualButton(first, SDL_CONTROLLER_BUTTON_B, SDL_PRESSED);
  SDL_JoystickSetVirtualButton(second, SDL_CONTROLLER_BUTTON_X, SDL_PRESSED);
  for (Sint16 stickPosition : {3000, 200, 100}) {
    SDL_JoystickSetVirtualAxis(second, SDL_CONTROLLER_AXIS_LEFTX, stickPosition);
    step();
    EXPECT_EQ(Input::Now().PadAxes[0], 1);
  }
  for (bool hasFirstPad : {true, false}) {
    SDL_JoystickDetachVirtual(hasFirstPad);  // by index: first the second pad, then the first
    step();
    EXPECT_EQ(Input::Now().HasPad, hasFirstPad);
    EXPECT_EQ(Input::Now().PadAxes[0], hasFirstPad);
    EXPECT_EQ(Input::Now().PadButtons, hasFirstPad << SDL_CONTROLLER_BUTTON_B);
  }
  SDL_Quit();
}

/// A recording gives the same input again.
TEST_F(InputQueueTest, ScriptPlaysARecording) {
  auto file = std::filesystem::temp_directory_path() / fmt::format("kas-script-{}.txt", getpid());
  auto play = [&](std::string_view text) {
    std::vector<std::string> seen;
    InputScript script("test", text);
    while (!script.HasEnded() || Input::Now().TouchCount > 0) {
      script.Advance();
      Scene::Step();
      for (auto& touch : Input::Now().Touches)
        seen.push_back(fmt::format("{} {} {}", touch.Position.X, touch.Position.Y, int(touch.Phase)));
      if (!Input::Now().TypedText.empty()) seen.push_back(Input::Now().TypedText);
      if (Input::Now().PadButtons[3]) seen.push_back("B03");
    }
    return seen;
  };
  std::vector<std::string> first;
  {
    InputRecorder recorder(file);
    first = play("touch 100 200\nwait 3 # a moment\n\ntype \"a b\"\npress B03\ndrag 0 0 100 100 4");
  }
  std::ifstream stream(file);
  auto second = play(std::string(std::istreambuf_iterator(stream), {}));
  std::filesystem::remove(file);
  EXPECT_EQ(first, second);
  EXPECT_EQ(first.size(), 2 + 1 + 1 + 6u);
}

/// A script's seconds don't depend on the frame rate: movies, too, continue while frames are slow.
TEST_F(InputQueueTest, ScriptCountsSecondsAtAnyFrameRate) {
  for (double frame : {1 / 60., 1 / 7.}) {
    InputScript script("test", "wait 1s\npress S 0.5s\ndrag 0 0 100 100 0.5s\nwait 1s\npress S until Nobody");
    double start = Time::Real, held = 0, dragged = 0;
    int presses = 0;
    while (Time::Real < start + 7) {
      script.Advance();
      Scene::Step(frame);
      if (Time::Real > start + 2.5) presses += Input::Now().IsPressed(Key::S);
      else held += Input::Now().IsHeld(Key::S) * frame;
      dragged += (Input::Now().TouchCount > 0) * frame;
    }
    EXPECT_NEAR(held, 0.5, 2 * frame);
    EXPECT_NEAR(dragged, 0.5, 2 * frame);
    EXPECT_NEAR(presses, 8, 1);
  }
}

TEST_F(InputQueueTest, ScriptErrorsNameTheirLine) {
  struct Case {
    const char* Text;
    const char* Error;
  };
  const Case cases[] = {
      {"wait 1\nsing", "test:2: sing: 'sing' is not one of"},
      {"touch Nobody", "test:1: touch Nobody: 'Nobody' isn't shown"},
      {"touch 1 x", "test:1: touch 1 x: 'x' is not a number"},
      {"press", "test:1: press: a word is missing"},
      {"picture ../x", "test:1: picture ../x: a picture's name can't contain '/'"},
      {"picture x", "test:1: picture x: give a folder with --pictures FOLDER"},
  };
  for (auto& [text, error] : cases) {
    InputScript script("test", text);
    try {
      for (int i = 0; i < 5; ++i) script.Advance();
      ADD_FAILURE() << text;
    } catch (const std::exception& thrown) {
      EXPECT_EQ(std::string(thrown.what()).substr(0, strlen(error)), error);
    }
  }
}

}  // namespace Kas
