#include <gtest/gtest.h>

#include <atomic>
#include <cstring>

#include "core/CoreThread.h"
#include "engine/Log.h"
#include "engine/async/Finally.h"

namespace Kas {

using Turn = CoreThread::Turn;
constexpr int longTimeout = 20'000;  // milliseconds, far more than any test takes

TEST(CoreThreadTest, CoreAndMainThreadAlternate) {
  std::vector<int32_t> results;
  CoreThread core([&results](uint8_t* buffer, int32_t size, auto send, SpriteMem* sprites, FontControlInfoMem*) {
    EXPECT_EQ(size, 33'554'432);
    EXPECT_EQ(send(0), 0);  // nothing to hand over: the main thread isn't asked
    EXPECT_EQ(send(-1), -1);
    EXPECT_EQ(send(size + 1), -1);
    for (int batch = 1; batch <= 3; ++batch) {
      std::memset(buffer, batch, batch);
      sprites[0].Pri = batch;
      results.push_back(send(batch));
      if (results.back() > 0) results.push_back(buffer[0]);
    }
    results.push_back(send(1));
    return 7;
  });
  for (int batch = 1; batch <= 3; ++batch) {
    ASSERT_EQ(core.Wait(longTimeout), Turn::Main);
    ASSERT_EQ(core.GetBatch().size(), batch);
    EXPECT_EQ(core.GetBatch().back(), batch);
    EXPECT_EQ(SpriteMemBlock[0].Pri, batch);
    if (batch == 3) break;
    core.GetBuffer()[0] = uint8_t(10 * batch);
    core.Answer(batch - 1);
  }
  core.Close();
  ASSERT_EQ(core.Wait(longTimeout), Turn::Over);
  EXPECT_EQ(core.GetEndReason(), "KasDll finished, result = 7");
  EXPECT_EQ(results, (std::vector<int32_t>{0, 1, 20, -1, -1}));
  for (auto* size : {"-1", "33554433"})
    EXPECT_EQ(
        std::erase(Log::Lines,
                   fmt::format("error: [Unicom] the core sent a batch of {} bytes; 0 to 33554432 are allowed", size)),
        1);
  EXPECT_FALSE(CoreThread::IsAnyRunning());
}

TEST(CoreThreadTest, ACoreMayEndItsThread) {
  CoreThread core([](auto...) -> int32_t { pthread_exit(nullptr); });
  ASSERT_EQ(core.Wait(longTimeout), Turn::Over);
  EXPECT_EQ(core.GetEndReason(), "the core ended its thread");
}

TEST(CoreThreadTest, NoSecondCoreStartsWhileOneHangs) {
  std::atomic<bool> mayEnd = false;
  std::atomic<int32_t> result = 1;
  {
    CoreThread core([&](uint8_t*, int32_t, auto send, auto...) {
      mayEnd.wait(false);
      result = send(0);  // it sends nothing, and is told that it has to end
      result.notify_one();
      return 0;
    });
    EXPECT_EQ(core.Wait(0), Turn::Core);
  }
  EXPECT_THROW(CoreThread([](auto...) { return 0; }), std::runtime_error);
  mayEnd = true;
  mayEnd.notify_one();
  result.wait(1);
  EXPECT_EQ(result, -1);
  while (CoreThread::IsAnyRunning()) std::this_thread::yield();
  CoreThread next([](auto...) -> int32_t { throw std::runtime_error("no core here"); });
  EXPECT_EQ(next.Wait(longTimeout), Turn::Over);
  EXPECT_EQ(next.GetEndReason(), "no core here");
}

TEST(CoreThreadTest, TheCoreGivesUpOnASilentMainThread) {
  Finally restore(
      [timeout = std::exchange(CoreThread::TimeoutMilliseconds, 30)] { CoreThread::TimeoutMilliseconds = timeout; });
  std::atomic<bool> isPaused = false;
  std::atomic<int> answer = 0;
  CoreThread core([&](uint8_t*, int32_t, auto send, auto...) {
    while (!isPaused) std::this_thread::yield();
    answer = send(1);  // paused: the answer comes late, and counts
    answer = send(1);  // no answer comes
    return 0;
  });
  core.SetPaused(true);
  isPaused = true;
  ASSERT_EQ(core.Wait(longTimeout), Turn::Main);
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  EXPECT_EQ(answer, 0);
  core.Answer(5);
  ASSERT_EQ(core.Wait(longTimeout), Turn::Main);
  EXPECT_EQ(answer, 5);
  core.SetPaused(false);
  while (CoreThread::IsAnyRunning()) std::this_thread::yield();
  EXPECT_EQ(answer, -1);
  core.Close();
  EXPECT_EQ(core.Wait(longTimeout), Turn::Over);
}

}  // namespace Kas
