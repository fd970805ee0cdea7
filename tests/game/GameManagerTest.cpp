#include <fstream>
#include <map>

#include "content/PreloadResource.h"
#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "engine/platform/InputQueue.h"
#include "engine/platform/Screen.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "game/GameManager.h"
#include "input/CommandRequesters.h"
#include "media/AudioManager.h"
#include "protocol/game/Link.h"
#include "render/CameraManager.h"
#include "render/SpriteManager.h"
#include "tests/content/ContentTest.h"
#include "tests/core/CoreRecords.h"
#include "tests/media/Tone.h"
#include "tests/render/CorePicture.h"
#include "ui/AppBrowser.h"
#include "ui/GameViews.h"
#include "ui/WindowTemplate.h"

namespace Kas {

using namespace std::chrono_literals;

static const std::string frameStart = MakeRecord(Game::FrameInfo{.Type = Game::FrameInfo::Type::FrameStart});

/// A screen that sends a request in each core frame.
class RequestingView : public Component, public IGameView {
 public:
  GameViewState& GetState() override { return state_; }
  void UpdateView(const Game::UpdateFrame& frame) override {
    Frames.push_back(frame.FuncName);
    if (frame.FuncName == "fail") throw std::runtime_error("no idea");
    WriteMessage(Game::WaitFinishRequest{.WaitType = int(Frames.size())});
  }
  static inline std::vector<std::string> Frames;

 private:
  GameViewState state_;
};
REGISTER(RequestingView);

/// Gives the test the sprites that would be drawn.
class WatchedManager : public GameManager {
 public:
  static inline std::function<void(const SpriteLists&)> Draw;  // none if the test doesn't look at pictures

 private:
  void DrawPicture(const SpriteLists& sprites, const Game::DrawFrame*) override {
    if (Draw) Draw(sprites);
  }
};
REGISTER(WatchedManager);

class GameManagerTest : public ContentTest {
 protected:
  GameManagerTest() {
    AddFile("static/ka1/all/dependency.txt", "");
    AddFile("static/ka1/all/ka1_data.wad", "a story");
    Mount();
    Set(GameManager::Patience, 20'000);
    Set(Screen::Width, 1280);
    Set(Screen::Height, 720);
    RequestingView::Frames.clear();
  }
  ~GameManagerTest() override {
    WatchedManager::Draw = nullptr;
    GameViews::Clear();
  }

  /// Starts the manager with a core that sends one batch a call, and records the names of the messages that it gets.
  void Play(std::vector<std::string> batches) {
    Set(GameManager::Core, [this, batches = std::move(batches)](uint8_t* buffer, int32_t, auto send, auto...) {
      int32_t size = 0;
      for (size_t i = 0; size >= 0 && i < batches.size(); ++i) {
        batches[i].copy(reinterpret_cast<char*>(buffer), batches[i].size());
        size = send(int32_t(batches[i].size()));
        for (auto& record : ReadAnswer(buffer, size)) answers.push_back(record);
      }
      return 0;
    });
    auto& manager = Scene::GetRoot().AddChild("GameManager").Add<WatchedManager>();
    manager.Run(manager.Init());
  }
  void StepUntilIdle() {
    StepUntil([] { return !GameManager::Instance->GetFailure().empty(); });
    StepUntil([] { return GameManager::Instance->CanRestart(); });
  }
  template <class M>
  M GetAnswer(const char* name) {
    for (auto& answer : answers)
      if (answer.Name == name) return ParseFrom<M>(answer.Body);
    ADD_FAILURE() << name << " didn't reach the core";
    return {};
  }

  std::vector<AnswerRecord> answers;
};

TEST(GameManagerTimeTest, CountsTheFramesThatAreDue) {
  struct Case {
    const char* Description;
    double Seconds;
    int Count;
    double Remainder;  // of the time, in frames
  };
  const Case cases[] = {
      {"less than half a frame", 0.005, 1, 0.3},
      {"more than half", 0.010, 1, -0.4},
      {"one", 1 / 60., 1, 0},
      {"three", 3 / 60., 3, 0},
      {"the most that is made up for", 4.4 / 60, 4, 0.4},
      {"a stall", 0.2, 4, 0},
  };
  for (auto& [description, seconds, count, remainder] : cases) {
    SCOPED_TRACE(description);
    double last = 100;
    EXPECT_EQ(GameManager::GetProcessFrameCount(100 + seconds, last, 4), count);
    EXPECT_NEAR((100 + seconds - last) * 60, remainder, 0.01);
  }
}

TEST_F(GameManagerTest, AnswersTheHandshake) {
  struct Case {
    int Width, Height, CoreWidth, CoreHeight;
    float OverflowX, OverflowY;
  };
  const Case cases[] = {{1920, 1080, 968, 544, 4, 0}, {2340, 1080, 1180, 544, 110, 0}, {1024, 768, 962, 721, 1, 88}};
  for (auto& [width, height, coreWidth, coreHeight, overflowX, overflowY] : cases) {
    SCOPED_TRACE(width);
    CamScaler::CurrentScreenInfo = CamScaler::CalcResolution(width, height);
    answers.clear();
    Play({frameStart, MakeRecord(Game::LoadConfig{.CommitId = GameSetting::CommitId}) + frameStart});
    StepUntilIdle();
    auto response = GetAnswer<Game::LoadConfigResponse>("Game.LoadConfigResponse");
    EXPECT_EQ(response.ScreenWidth, coreWidth);
    EXPECT_EQ(response.ScreenHeight, coreHeight);
    EXPECT_EQ(AppUtil::GScreenOverFlowX, overflowX);
    EXPECT_EQ(AppUtil::GScreenOverFlowY, overflowY);
    ASSERT_EQ(response.FileMappings.size(), 1);
    EXPECT_EQ(response.FileMappings[0].Filename, "ka1_data.wad");
    std::string archive;
    EXPECT_TRUE(std::getline(std::ifstream(response.FileMappings[0].LocalPath), archive));
    EXPECT_EQ(archive, "a story");
    Scene::Clear();
    Log::Lines.clear();
  }
}

/// Frames that are rendered late alternate with early ones.
TEST_F(GameManagerTest, UnevenFramesKeepTheGamesSpeed) {
  auto& object = Scene::GetRoot().AddChild("RequestingView");
  object.Add<RequestingView>();
  GameViews::Add("RequestingView", object);
  Play(std::vector<std::string>(200, MakeRecord(Game::UpdateFrame{}) + frameStart));
  StepUntil([] { return !RequestingView::Frames.empty(); });
  auto before = RequestingView::Frames.size();
  for (int i = 0; i < 30; ++i)
    for (double seconds : {0.029, 1 / 30. - 0.029}) Scene::Step(seconds);
  EXPECT_NEAR(double(RequestingView::Frames.size() - before), 60, 2);
  StepUntilIdle();  // the core writes down the answers
  Log::Lines.clear();
}

TEST_F(GameManagerTest, HandsEachFrameToTheScreensAndAnswersIt) {
  auto makeUpdate = [](const char* name) { return MakeRecord(Game::UpdateFrame{.FuncName = name}); };
  auto ack = MakeRecord(Game::WaitForAck{});
  for (int i = 0; i < 2; ++i) {
    auto& object = Scene::GetRoot().AddChild("RequestingView");
    object.Add<RequestingView>();
    GameViews::Add("RequestingView", object);
  }
  Set(GameSetting::TrialClearOnce, true);
  Play({frameStart, ack + makeUpdate("one") + ack + frameStart, makeUpdate("fail") + frameStart,
        makeUpdate("two") + frameStart, frameStart});
  StepUntilIdle();
  EXPECT_EQ(RequestingView::Frames, (std::vector<std::string>{"one", "one", "fail", "fail", "two", "two"}));
  std::vector<std::string> names;
  for (auto& answer : answers) names.push_back(answer.Name);
  EXPECT_EQ(names,
            (std::vector<std::string>{"Game.DeviceInfo", "Game.WaitForAckRequest", "Game.WaitFinishRequest",
                                      "Game.WaitFinishRequest", "Game.UpdateFrameRequest", "Game.WaitForAckRequest",
                                      "Game.UpdateFrameRequest",  // whatever fails
                                      "Game.WaitFinishRequest", "Game.WaitFinishRequest", "Game.UpdateFrameRequest"}));
  auto first = ParseFrom<Game::UpdateFrameRequest>(answers[4].Body);
  EXPECT_EQ(first.CtrlList.size(), 81);
  EXPECT_TRUE(first.TrialClear);
  EXPECT_FALSE(ParseFrom<Game::UpdateFrameRequest>(answers.back().Body).TrialClear);
  EXPECT_EQ(CoreFrame::LastUpdateFrame->FuncName, "two");
  EXPECT_EQ(std::erase(Log::Lines, "exception: RequestingView: no idea"), 1);
  EXPECT_EQ(std::erase(Log::Lines, "error: [Unicom] KasDll finished, result = 0"), 1);
}

TEST_F(GameManagerTest, TellsTheCoreOfItsCurtainInTheNextFrame) {
  std::vector<std::string> batches{frameStart};
  for (bool showsCurtain : {true, false, true, true, false}) {
    Game::UpdateFrame frame;
    frame.ScriptCtr.ShowCurtain = showsCurtain;
    batches.push_back(MakeRecord(frame) + frameStart);
  }
  for (int coreFrames : {1, 4}) {
    SCOPED_TRACE(coreFrames);
    Open<AppBrowser>("system/MainUi");
    answers.clear();
    Play(batches);
    StepUntil([&] {
      Scene::Step((coreFrames - 1) / 60.);  // with the next step, coreFrames frames are due
      return !GameManager::Instance->GetFailure().empty();
    });
    StepUntilIdle();
    std::string reported;
    for (auto& answer : answers)
      if (answer.Name == "Game.UpdateFrameRequest")
        reported += ParseFrom<Game::UpdateFrameRequest>(answer.Body).ShowCurtain ? "shown " : "- ";
    EXPECT_EQ(reported, "- shown - shown shown ");
    Scene::Clear();
    Log::Lines.clear();
  }
}

TEST_F(GameManagerTest, TapsAndKeysReachTheCoreOnce) {
  std::vector<std::string> batches{frameStart};
  for (int i = 0; i < 120; ++i) batches.push_back(MakeRecord(Game::UpdateFrame{}) + frameStart);
  for (int coreFrames : {1, 4}) {
    SCOPED_TRACE(coreFrames);
    auto& window = Scene::GetRoot().AddChild("Window");
    window.Add<Rect>().Size = {400, 400};
    window.Add<InvisibleTarget>();
    auto& requester = window.Add<MessageCommandRequester>();
    auto& trigger = window.Add<EventTrigger>();
    trigger.Down.Add([&] { requester.OnTouchStart(); });
    trigger.Up.Add([&] { requester.OnTouchEnd(); });
    answers.clear();
    Play(batches);
    StepUntil([] { return bool(CoreFrame::LastUpdateFrame); });

    auto stepWithEvents = [&](std::vector<OutsideEvent> events) {
      for (auto& event : events) InputQueue::Push(event);
      Scene::Step(coreFrames / 60.);
    };
    Vector2 middle{640, 360};
    stepWithEvents({{EventType::TouchBegan, 1, middle, ""}, {EventType::KeyDown, int64_t(Key::D), {}, ""}});
    stepWithEvents({{EventType::TouchEnded, 1, middle, ""}});
    stepWithEvents({{EventType::KeyUp, int64_t(Key::D), {}, ""}});
    stepWithEvents({{EventType::KeyDown, int64_t(Key::F), {}, ""}, {EventType::KeyUp, int64_t(Key::F), {}, ""}});
    stepWithEvents({});
    StepUntilIdle();

    std::map<Game::KaCtrl, int> controls;
    for (auto& answer : answers)
      if (answer.Name == "Game.UpdateFrameRequest")
        for (auto request = ParseFrom<Game::UpdateFrameRequest>(answer.Body);
             auto control : {Game::KaCtrl::CtrlMessNext, Game::KaCtrl::CtrlSelect, Game::KaCtrl::CtrlStart})
          controls[control] += request.CtrlList[size_t(control)];
    EXPECT_EQ(controls[Game::KaCtrl::CtrlMessNext], 2);             // a tap, whatever the speed
    EXPECT_EQ(controls[Game::KaCtrl::CtrlSelect], 2 * coreFrames);  // held for two frames
    EXPECT_EQ(controls[Game::KaCtrl::CtrlStart], coreFrames);       // too short to be seen as held
    Scene::Clear();
    Log::Lines.clear();
  }
}

TEST_F(GameManagerTest, DrawsWhatTheCoreSentLast) {
  std::vector<std::pair<int, int>> drawn;  // number of sprites of each kind, -1 if there was no list
  WatchedManager::Draw = [&](const SpriteLists& lists) {
    drawn.emplace_back(lists[0] ? lists[0]->SpriteCount : -1, lists[1] ? lists[1]->SpriteCount : -1);
  };
  auto makeList = [](int kind, int count) { return MakeRecord(Game::SpriteList{.Kind = kind, .SpriteCount = count}); };
  Play({frameStart, makeList(0, 1) + makeList(0, 2) + makeList(1, 3) + frameStart, makeList(1, 4) + frameStart,
        makeList(2, 1) + makeList(0, 5) + frameStart});
  StepUntilIdle();
  EXPECT_EQ(drawn, (std::vector<std::pair<int, int>>{{2, 3}, {-1, 4}, {5, -1}}));
  Log::Lines.clear();
}

TEST_F(GameManagerTest, KeepsDrawingWhileTheCoreIsSlow) {
  std::atomic<bool> isWorking = false, isOver = false;
  int drawn = 0;
  WatchedManager::Draw = [&](const SpriteLists&) {
    EXPECT_FALSE(isWorking);
    drawn += SpriteMemBlock[0].Pri;
  };
  std::atomic<int> frames = 0;
  Set(GameManager::Patience, 1);
  Set(GameManager::Core, [&](uint8_t* buffer, int32_t, auto send, auto...) {
    for (int32_t size = 0; size >= 0;) {
      isWorking = true;
      for (int started = frames; frames < started + 3 && !isOver;) std::this_thread::yield();
      SpriteMemBlock[0].Pri = 1;
      frameStart.copy(reinterpret_cast<char*>(buffer), frameStart.size());
      isWorking = false;
      size = send(int32_t(frameStart.size()));
    }
    return 0;
  });
  auto& manager = Scene::GetRoot().AddChild("GameManager").Add<WatchedManager>();
  manager.Run(manager.Init());
  StepUntil([&] { return ++frames, drawn >= 5; });
  EXPECT_EQ(drawn, 5);
  EXPECT_GE(frames, 15);
  isOver = true;
  Scene::Quit();
  Log::Lines.clear();
}

using GameManagerPictureTest = CorePictureTest;

/// The core turns the screen dark, and then works on its next picture for long. Until that arrives, the old picture
/// stays as it was.
TEST_F(GameManagerPictureTest, AFadeWaitsForItsPicture) {
  AddFile("static/ka1/all/dependency.txt", "");
  AddFile("static/ka1/all/ka1_data.wad", "a story");
  Mount();
  Add(1, 0, 0, 960, 544, -1).AlphaMode = Game::CoreBlendMode::BlendColor;
  std::atomic<bool> isSeen = false, isDark = false, isOver = false;
  Set(GameManager::Core, [&](uint8_t* buffer, int32_t, auto send, auto...) {
    auto sendBatch = [&](const std::string& batch) {
      batch.copy(reinterpret_cast<char*>(buffer), batch.size());
      return send(int32_t(batch.size()));
    };
    sendBatch(frameStart);
    while (!isSeen) sendBatch(MakeRecord(Game::SpriteList{.Kind = 1, .SpriteCount = 1}) + frameStart);
    sendBatch(MakeRecord(Game::FadeInfo{.TexNo = -1, .FinalDisp = true, .FinalColor = int(0xFF000000)}));
    for (isDark = true; !isOver;) std::this_thread::yield();
    return 0;
  });
  auto& manager = Scene::GetRoot().AddChild("GameManager").Add<GameManager>();
  manager.Run(manager.Init());
  StepUntil([&] { return GetColor(480, 272) == 0xFFFFFFFF; });
  isSeen = true;
  StepUntil([&] { return bool(isDark); });
  Scene::Step();
  EXPECT_EQ(GetColor(480, 272), 0xFFFFFFFF);
  isOver = true;
  Scene::Quit();
  Log::Lines.clear();
}

/// A core that is behind also works while the program waits for its next rendered frame.
TEST_F(GameManagerTest, ACoreThatIsBehindWorksOnBetweenPictures) {
  std::atomic<int> allowedFrames = 2;
  std::atomic<bool> isOver = false;
  Set(GameManager::Core, [&](uint8_t* buffer, int32_t, auto send, auto...) {
    int32_t size = 0;
    for (int frame = 0; size >= 0; ++frame) {
      while (frame >= allowedFrames && !isOver) std::this_thread::yield();
      frameStart.copy(reinterpret_cast<char*>(buffer), frameStart.size());
      size = send(int32_t(frameStart.size()));
    }
    return 0;
  });
  int drawn = 0;
  WatchedManager::Draw = [&](const SpriteLists&) { ++drawn; };
  auto& manager = Scene::GetRoot().AddChild("GameManager").Add<WatchedManager>();
  manager.Run(manager.Init());
  StepUntil([&] { return drawn == 1; });
  Set(GameManager::Patience, 1);
  for (int i = 0; i < 3; ++i) Scene::Step();
  EXPECT_EQ(drawn, 1);

  auto deadline = std::chrono::steady_clock::now() + 20s;
  manager.CatchUp(std::chrono::steady_clock::now() + 5ms);
  EXPECT_EQ(drawn, 1);
  allowedFrames = 100;
  manager.CatchUp(deadline);
  EXPECT_EQ(drawn, 4);  // what was due, and no more
  manager.CatchUp(deadline);
  EXPECT_EQ(drawn, 4);
  isOver = true;
  Scene::Quit();
}

TEST_F(GameManagerTest, RestartsTheCoreWithoutLeftovers) {
  std::atomic<int> starts = 0;
  Set(GameManager::Core, [&](auto... arguments) {
    if (++starts == 1) throw std::runtime_error("no core here");
    return KasDll::Find("libplaincore", "DllTest")(arguments...);
  });
  auto& manager = Scene::GetRoot().AddChild("GameManager").Add<GameManager>();
  Set(GameSetting::IsKa1, false);  // its content is missing
  manager.Run(manager.Init());
  StepUntilIdle();
  EXPECT_EQ(starts, 0);
  GameSetting::IsKa1 = true;
  manager.Restart();
  StepUntil([&] { return starts == 1; });
  StepUntilIdle();
  EXPECT_EQ(manager.GetFailure(), "no core here");
  Set(GameSetting::CommitId, "plaincor");
  auto screen = std::make_unique<Object>("TitleView");
  screen->Add<RequestingView>();
  PreloadResource::Register("TitleView", std::move(screen));
  AddBundle("ka1/all/se/se0_000", {{"rain.wav", MakeTone(1)}});
  Mount();
  Set(ResourceCache::LoadsWithinFrame, true);
  Open<AudioManager>("system/Audio").SeSet(0, 0);
  Scene::Step();
  auto& sound = *AudioManager::Instance->AudioSeList[0];
  auto& sprites = *Open<CameraManager>("CorePicture").GetObject().Get<SpriteManager>();
  for (int run = 2; run <= 3; ++run) {
    using Audio = AudioManager;
    Audio::Instance->Play(Audio::FileType::Se, Audio::Mode::ModeExecPlay, 0, 0, 0, run == 2);
    Audio::Instance->SetMixer(1, {1, 0, 0, 0});
    EXPECT_TRUE(sound.IsRealPlay());
    if (run == 3) Audio::Instance->Play(Audio::FileType::Se, Audio::Mode::ModeExecPause, 0, 0);
    Ref<IGameView> before = GameViews::GetAll().empty() ? None : GameViews::GetAll()[0].View;
    CoreFrame::PushKeyControl(Game::KaCtrl::CtrlReact);
    sprites.CreateScreenCapture({.TexNo = 1});
    if (before) {
      before->GetState().Active = true;
      before->GetState().AppBrowserState.ShowBackButton = [] {};
      AppBrowser::ShowCurtain(true);  // also asks the screens, as in each core frame
      EXPECT_TRUE(AppBrowser::IsBackButton());
    }
    manager.Restart();
    manager.Restart();
    StepUntil([] { return !CoreFrame::LastUpdateFrame; });
    EXPECT_FALSE(AppBrowser::IsBackButton()) << "the back button doesn't call a screen that is gone";
    StepUntil([] { return bool(CoreFrame::LastUpdateFrame); });
    EXPECT_FALSE(CoreFrame::IsPressed(Game::KaCtrl::CtrlReact))
        << "the next core doesn't get a press that was meant for the previous core";
    EXPECT_FALSE(sound.IsRealPlay() || sound.IsPause()) << "the previous core's sound is stopped";
    EXPECT_EQ(sound.BaseVolume, 1) << "the volume is restored for the next core";
    EXPECT_FALSE(sprites.GetTexture(1)) << "the previous core's textures are removed";
    EXPECT_EQ(manager.GetFailure(), "");
    EXPECT_EQ(starts, run);
    ASSERT_EQ(GameViews::GetAll().size(), 1u);
    EXPECT_TRUE(GameViews::GetAll()[0].View && !before) << "each core has screens of its own";
  }
  ResourceCache::ReleaseForce("TitleView");
  Scene::Quit();
  EXPECT_FALSE(CoreThread::IsAnyRunning());
  std::erase(Log::Lines, "error: [Unicom] no core here");
  // Both plain cores also send these invalid messages with each frame, among valid ones.
  EXPECT_EQ(std::erase(Log::Lines, "error: [Unicom] the core sent the unknown message 'Game.Unheard'"), 2);
  EXPECT_EQ(std::erase(Log::Lines, "error: [Unicom] Game.DrawFrame is skipped: the message is cut off"), 2);
}

/// The core may stop so soon that the title page, which has sent the request, is still open.
TEST_F(GameManagerTest, ARestartedCoreIsAskedForTheTitleAgain) {
  Open<Browser>("system/MainUi");
  WindowTemplate::RegisterAll();
  std::atomic<int> titleRequests = 0;
  Set(GameManager::Core, [&](uint8_t* buffer, int32_t, auto send, auto...) -> int32_t {
    for (int32_t size = 0; size >= 0;) {
      frameStart.copy(reinterpret_cast<char*>(buffer), frameStart.size());
      size = send(int32_t(frameStart.size()));
      for (auto& record : ReadAnswer(buffer, size))
        if (record.Name == "Game.SelectMenuRequest") return ++titleRequests;
    }
    return 0;
  });
  auto& manager = Scene::GetRoot().AddChild("GameManager").Add<WatchedManager>();
  manager.Run(manager.Init());
  StepUntil([&] { return manager.IsCoreRunning(); });
  Browser::GoTo("TitlePage");
  for (int expected : {1, 2}) {
    StepUntil([&] { return titleRequests == expected; });
    StepUntilIdle();
    manager.Restart();
  }
  Scene::Quit();
  Log::Lines.clear();
}

}  // namespace Kas
