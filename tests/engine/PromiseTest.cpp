#include "engine/async/Promise.h"
#include "engine/async/Tween.h"
#include "tests/SceneTest.h"

namespace Kas {

class PromiseTest : public SceneTest {
 protected:
  void ExpectLog(std::vector<std::string> lines) { EXPECT_EQ(std::exchange(Log::Lines, {}), lines); }
};

TEST_F(PromiseTest, HandlersRunInOrderOrAtOnce) {
  std::string heard;
  Promise<int> promise;
  promise.Then([&](int value) { heard += std::to_string(value); });
  promise.Then([&] { heard += "b"; });
  promise.Resolve(3);
  promise.Resolve(4);
  promise.Reject("too late");
  promise.Done([&](int value) { heard += std::to_string(value); });
  EXPECT_EQ(heard, "3b3");
}

TEST_F(PromiseTest, ChainsGiveValuesPromisesAndErrors) {
  Promise<int> first;
  Promise<> later;
  std::string heard;
  auto last = first.Then([](int value) { return value * 2; })
                  .Then([&](int value) {
                    heard += std::to_string(value);
                    return later;
                  })
                  .Then([&] { return std::string("end"); });
  first.Resolve(4);
  EXPECT_TRUE(last.IsPending());
  later.Resolve();
  EXPECT_EQ(heard + last.GetValue(), "8end");

  Promise<int> bad;
  int ran = 0;
  auto rescued = bad.Then([&](int) { return ++ran; }).Catch([&](const std::exception& error) {
    heard = error.what();
    return 7;
  });
  bad.Reject("no luck");
  EXPECT_EQ(ran, 0);
  EXPECT_EQ(heard, "no luck");
  EXPECT_EQ(rescued.GetValue(), 7);
  ExpectLog({});
}

TEST_F(PromiseTest, UntakenRejectionsAreLoggedOnce) {
  Promise<> promise;
  promise.Then([] {}).Done();
  promise.Reject("nobody cares");
  ExpectLog({"exception: nobody cares"});
  Resolved(3).Done([](int) { throw std::runtime_error("at the end"); });
  ExpectLog({"exception: at the end"});
}

class Waiter : public Component {
 public:
  std::string Heard;
  Task WaitFor(Promise<int> promise) {
    try {
      co_await AsWait(promise);
      Heard += std::to_string(promise.GetValue());
    } catch (const std::exception& error) {
      Heard += error.what();
    }
  }
  Task WaitFor(Tween tween) {
    co_await AsWait(tween);
    Heard += "moved";
  }
};
REGISTER(Waiter);

TEST_F(PromiseTest, AHandlerMayReplaceThePromiseWhoseValueItReads) {
  const std::string text = "a text that is long enough for the heap";
  std::string heard;
  auto last = Resolved(text);
  last.Then([&](const std::string& value) {
    last = {};
    heard = value;
  });
  EXPECT_EQ(heard, text);
}

TEST_F(PromiseTest, TasksWaitForThem) {
  auto& waiter = Scene::GetRoot().AddChild("A").Add<Waiter>();
  Promise<int> promise, bad;
  waiter.Run(waiter.WaitFor(promise));
  waiter.Run(waiter.WaitFor(bad));
  promise.Resolve(5);
  bad.Reject("!");
  EXPECT_EQ(waiter.Heard, "");
  Scene::Step();
  EXPECT_EQ(waiter.Heard, "5!");
}

TEST_F(PromiseTest, TweensMoveValuesOverGameTime) {
  auto& waiter = Scene::GetRoot().AddChild("A").Add<Waiter>();
  float value = -1;
  auto tween = Tween::Run(
                   waiter, 0, 10, 1, [&](float now) { value = now; }, Ease::Linear)
                   .SetDelay(1);
  tween.OnComplete([&] { waiter.Heard += "done "; });
  waiter.Run(waiter.WaitFor(tween));
  Scene::Step(0.5);
  EXPECT_EQ(value, -1);
  Scene::Step(1);
  EXPECT_EQ(value, 5);
  Set(Time::Scale, 10);
  Scene::Step(0.25);
  EXPECT_EQ(value, 10);
  Scene::Step(0.25);
  EXPECT_EQ(waiter.Heard, "done moved");

  auto endless = Tween::Run(
                     waiter, 0, 4, 4, [&](float now) { value = now; }, Ease::Linear)
                     .SetEndless();
  Scene::Step(0.5);
  EXPECT_EQ(value, 1);
  waiter.GetObject().SetActive(false);
  int calls = 0;
  CallLater(waiter, 5, [&] { ++calls; });
  CallLater(waiter, 20, [&] { ++calls; });
  Scene::Step(0.5);
  EXPECT_EQ(calls, 1);
  waiter.GetObject().Destroy();
  Scene::Step(2);
  Scene::Step(2);
  EXPECT_TRUE(endless.HasEnded());
  EXPECT_EQ(calls, 1);
}

}  // namespace Kas
