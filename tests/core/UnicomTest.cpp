#include <atomic>

#include "core/LogOnce.h"
#include "core/Requests.h"
#include "core/Unicom.h"
#include "core/UnicomSerializer.h"
#include "engine/assets/Files.h"
#include "protocol/Handlers.h"
#include "protocol/game/Link.h"
#include "tests/FakePlatform.h"
#include "tests/SceneTest.h"
#include "tests/core/CoreRecords.h"

namespace Kas {

using namespace std::chrono_literals;
constexpr auto longTimeout = 20s;  // far more than any test takes

static const std::string frameStart = MakeRecord(Game::FrameInfo{.Type = Game::FrameInfo::Type::FrameStart});

/// These tests' core sends Game.Wait, which nothing else handles.
static std::vector<int> handled;
static const bool onWait = Handlers::On<Game::Wait>([](const Game::Wait& wait) {
  handled.push_back(wait.WaitType);
  if (wait.WaitType < 0) throw std::runtime_error("a handler fails");
  WriteMessage(Game::WaitFinishRequest{.WaitType = wait.WaitType});
});

class UnicomTest : public SceneTest {
 protected:
  UnicomTest() {
    handled.clear();
    LoggedOnce::Clear();
  }
  ~UnicomTest() override {
    StepUntil([] { return !CoreThread::IsAnyRunning(); });  // a slow core takes a moment to end
  }

  /// Returns a core that sends these batches and records the answers.
  std::function<CoreEntry> MakeCore(std::vector<std::string> batches) {
    return [this, batches = std::move(batches)](uint8_t* buffer, int32_t, auto send, auto...) {
      for (auto& batch : batches) {
        batch.copy(reinterpret_cast<char*>(buffer), batch.size());
        int32_t size = send(int32_t(batch.size()));
        answers_.push_back(size < 0 ? "closed" : Describe(ReadAnswer(buffer, size)));
        if (size < 0) break;
      }
      std::this_thread::sleep_for(10ms);  // as if it were saving
      return 0;
    };
  }
  std::vector<std::string> GetAnswers(Unicom& link) {
    link.Dispose();
    link.WaitForEnd(0ms);
    EXPECT_TRUE(link.HasCoreEnded(0ms));
    return std::exchange(answers_, {});
  }
  std::vector<std::string> TakeLog() { return std::exchange(Log::Lines, {}); }

 private:
  static std::string Describe(const std::vector<AnswerRecord>& records) {
    std::string text;
    for (auto& [name, body] : records) {
      text += text.empty() ? "" : ", ";
      if (name == "Game.WaitFinishRequest") text += std::to_string(ParseFrom<Game::WaitFinishRequest>(body).WaitType);
      else text += name.substr(5);
    }
    return text;
  }

  std::vector<std::string> answers_;
};

TEST_F(UnicomTest, WritesEachMessageWithItsLengths) {
  char buffer[64];
  EXPECT_EQ(UnicomSerializer::SerializeMessageList(buffer, {}), 0);
  ASSERT_EQ(UnicomSerializer::SerializeMessageList(buffer, {AnyMessage::Copy(Game::WaitForAckRequest{})}), 34);
  EXPECT_EQ(std::string(buffer, 34), std::string("\x1E\0\0\0\x16\0\0\0Game.WaitForAckRequest\0\0\0\0", 34));

  auto tooLong = AnyMessage::Copy(Game::TerminateRequest{.Reason = std::string(64, 'x')});
  auto fits = AnyMessage::Copy(Game::WaitForAckRequest{});
  EXPECT_EQ(UnicomSerializer::SerializeMessageList(buffer, {tooLong, fits}), 34);
  EXPECT_EQ(TakeLog().size(), 1);
}

TEST_F(UnicomTest, SkipsDamagedRecords) {
  const auto wait = MakeRecord(Game::Wait{.WaitType = 1});
  const std::string longest(BatchReader::MaxLength - 4, 'x');
  struct Case {
    const char* Description;
    std::string Batch;
    int Messages, Errors;
  };
  const Case cases[] = {
      {"nothing", "", 0, 0},
      {"two of a kind", wait + wait, 2, 0},
      {"an unknown name", MakeRecord("Game.Nothing", "") + wait, 1, 1},
      {"a body that is no message", MakeRecord("Game.Wait", "\xFF\xFF") + wait, 1, 1},
      {"the longest body", MakeRecord(Game::FreeMessage{.Message = longest}) + wait, 2, 0},
      {"a longer one", MakeRecord(Game::FreeMessage{.Message = longest + 'x'}) + wait, 1, 1},
      {"a name that goes on beyond the end", wait + "\1\1\1\1Game.Wait", 1, 1},
      {"a negative length", wait + "\xFF\xFF\xFF\xFF" + wait, 1, 1},
      {"a body that is cut off", wait + wait.substr(0, wait.size() - 1), 1, 1},
      {"a length that is cut off", wait + "\1\1", 1, 1},
  };
  for (auto& [description, batch, messages, errors] : cases) {
    SCOPED_TRACE(description);
    BatchReader reader(batch);
    int count = 0;
    while (reader.Read()) ++count;
    EXPECT_EQ(count, messages);
    EXPECT_EQ(TakeLog().size(), errors);
  }
}

TEST_F(UnicomTest, AnswersInLockStep) {
  auto wait = [](int type) { return MakeRecord(Game::Wait{.WaitType = type}); };
  Unicom link(MakeCore({wait(1), wait(2) + wait(-3) + wait(4), wait(5) + frameStart + wait(6), frameStart, wait(7)}));
  ASSERT_TRUE(link.Start(longTimeout));
  EXPECT_EQ(handled, std::vector<int>());

  auto changedLater = std::make_shared<Game::WaitFinishRequest>();
  WriteMessage(changedLater);
  changedLater->WaitType = 10;
  ASSERT_TRUE(link.OnUpdate(longTimeout));
  EXPECT_EQ(handled, (std::vector<int>{2, -3, 4, 5, 6}));
  WriteMessage(Game::WaitFinishRequest{.WaitType = 11});
  ASSERT_TRUE(link.OnUpdate(longTimeout));
  EXPECT_EQ(link.GetStatistics().Count, 4);

  EXPECT_EQ(GetAnswers(link), (std::vector<std::string>{"10", "2, 4", "5, 6, 11", "TerminateRequest", "closed"}));
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"info: KasDll started", "exception: Game.Wait: a handler fails"}));
  WriteMessage(*changedLater);
  EXPECT_EQ(TakeRequests<Game::WaitFinishRequest>().size(), 0);
}

TEST_F(UnicomTest, CoreFailuresAreReported) {
  const auto wait = MakeRecord(Game::Wait{.WaitType = 1});
  const auto error = MakeRecord(Game::RuntimeError{.Reason = "out of ideas"});
  auto missing = [](const char* module, const char* entry) -> std::function<CoreEntry> {
    return [=](auto... arguments) { return KasDll::Find(module, entry)(arguments...); };
  };
  struct Case {
    const char* Description;
    std::function<CoreEntry> Core;
    const char* Failure;
    std::vector<int> Handled;
  };
  const Case cases[] = {
      {"no library", missing("libnothing", "DllTest"), "libnothing.so", {}},
      {"no entry", missing("libplaincore", "Nothing"), "Nothing", {}},
      {"ends at once", MakeCore({}), "KasDll finished, result = 0", {}},
      {"ends in the game", MakeCore({wait, wait}), "KasDll finished, result = 0", {1}},
      {"reports an error", MakeCore({wait, wait + error + wait + frameStart}), "RuntimeError reson=out of ideas", {1}},
      {"falls silent",
       [this](auto... arguments) {
         MakeCore({"x"})(arguments...);
         std::this_thread::sleep_for(200ms);
         return 0;
       },
       "the core doesn't answer",
       {}},
      {"talks on and on without a frame",
       [](uint8_t* buffer, int32_t, auto send, auto...) {
         const auto message = MakeRecord(Game::WaitForAck{});
         for (int32_t size = 0; size >= 0; std::this_thread::sleep_for(1ms)) {
           message.copy(reinterpret_cast<char*>(buffer), message.size());
           size = send(int32_t(message.size()));
         }
         return 0;
       },
       "the core doesn't answer",
       {}},
  };
  for (auto& [description, core, failure, expected] : cases) {
    SCOPED_TRACE(description);
    bool isSilent = failure == std::string_view("the core doesn't answer");
    Set(CoreThread::TimeoutMilliseconds, isSilent ? 100 : 20'000);
    handled.clear();
    Unicom link(core);
    EXPECT_TRUE(link.Start(longTimeout));
    try {
      EXPECT_TRUE(link.OnUpdate(longTimeout));
    } catch (const std::runtime_error& error) {
      EXPECT_EQ(error.what(), link.GetFailure());
    }
    EXPECT_TRUE(link.IsFinished());
    EXPECT_TRUE(link.OnUpdate(longTimeout));
    EXPECT_NE(link.GetFailure().find(failure), std::string::npos) << link.GetFailure();
    EXPECT_EQ(handled, expected);
    EXPECT_TRUE(link.HasCoreEnded(longTimeout));
    TakeLog();
  }
}

TEST_F(UnicomTest, TellsWhyALibraryCantBeOpened) {
  auto find = [](const std::string& module) -> std::string {
    try {
      KasDll::Find(module, "DllTest");
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  };
  auto library = ReadFile(std::filesystem::read_symlink("/proc/self/exe").replace_filename("libplaincore.so"));
  library.at(18) ^= 1;  // the processor
  auto& device = FakePlatform::Install();
  ReplaceFile(device.GetDataFolder() / "libforeign.so", library);

  auto before = std::filesystem::current_path();
  std::filesystem::current_path(device.GetDataFolder());
  EXPECT_TRUE(find("./libforeign.so").ends_with("another processor"));
  EXPECT_TRUE(find("libforeign").ends_with("No such file or directory"))
      << "a name without a path isn't searched for in the current folder";
  std::filesystem::current_path(before);
  device.Remove();
}

TEST_F(UnicomTest, DoesNotWaitForASlowCore) {
  std::atomic<bool> mayGoOn = false;
  Unicom link([&](uint8_t* buffer, int32_t, auto send, auto...) {
    frameStart.copy(reinterpret_cast<char*>(buffer), frameStart.size());
    for (send(int32_t(frameStart.size())); !mayGoOn;) std::this_thread::yield();
    frameStart.copy(reinterpret_cast<char*>(buffer), frameStart.size());
    SpriteMemBlock[0].Pri = 5;
    return send(int32_t(frameStart.size()));
  });
  ASSERT_TRUE(link.Start(longTimeout));
  for (int frame = 0; frame < 3; ++frame) EXPECT_FALSE(link.OnUpdate(1ms));
  WriteMessage(Game::WaitForAckRequest{});  // stays for the next answer
  mayGoOn = true;
  EXPECT_TRUE(link.OnUpdate(longTimeout));
  EXPECT_EQ(SpriteMemBlock[0].Pri, 5);
  EXPECT_EQ(TakeRequests<Game::WaitForAckRequest>().size(), 1);
}

}  // namespace Kas
