#include "engine/async/Promise.h"
#include "engine/async/Tween.h"
#include "tests/SceneTest.h"

namespace Kas {

class PromiseTest : public SceneTest {
 protected:
  void ExpectLog(std::vector<std::string> lines) { EXPECT_EQ(std::exchange(Log::Lines, {}), lines); }
};

TEST_F(PromiseTest, HandlersRunInOrderOrAtOnce) {
  std::string received;
  Promise<int> promise;
  promise.Then([&](int value) { received += std::to_string(value); });
  promise.Then([&] { received += "b"; });
  promise.Resolve(3);
  promise.Resolve(4);
  promise.Reject("too late");
  promise.Done([&](int value) { received += std::to_string(value); });
  EXPECT_EQ(received, "3b3");
}

TEST_F(PromiseTest, ChainsPassOnValuesPromisesAndErrors) {
  Promise<int> first;
  Promise<> later;
  std::string received;
  auto last = first.Then([](int value) { return value * 2; })
                  .Then([&](int value) {
                    received += std::to_string(value);
                    return later;
                  })
                  .Then([&] { return std::string("end"); });
  first.Resolve(4);
  EXPECT_TRUE(last.IsPending());
  later.Resolve();
  EXPECT_EQ(received + last.GetValue(), "8end");

  Promise<int> bad;
  int calls = 0;
  auto rescued = bad.Then([&](int) { return ++calls; }).Catch([&](const std::exception& error) {
    received = error.what();
    return 7;
  });
  bad.Reject("no luck");
  EXPECT_EQ(calls, 0);
  EXPECT_EQ(received, "no luck");
  EXPECT_EQ(rescued.GetValue(), 7);
  ExpectLog({});
}

TEST_F(PromiseTest, UnhandledRejectionsAreLoggedOnce) {
  Promise<> promise;
  promise.Then([] {}).Done();
  promise.Reject("nobody cares");
  ExpectLog({"exception: nobody cares"});
  Resolved(3).Done([](int) { throw std::runtime_error("at the end"); });
  ExpectLog({"exception: at the end"});
}

class Waiter : public Component {
 public:
  std::string Received;
  Task WaitFor(Promise<int> promise) {
    try {
      co_await AsWait(promise);
      Received += std::to_string(promise.GetValue());
    } catch (const std::exception& error) {
      Received += error.what();
    }
  }
  Task WaitFor(Tween tween) {
    co_await AsWait(tween);
    Received += "moved";
  }
};
REGISTER(Waiter);

TEST_F(PromiseTest, AHandlerMayReplaceThePromiseWhoseValueItReads) {
  const std::string text = "a text that is long enough for the heap";
  std::string received;
  auto last = Resolved(text);
  last.Then([&](const std::string& value) {
    last = {};
    received = value;
  });
  EXPECT_EQ(received, text);
}

TEST_F(PromiseTest, TasksWaitForPromises) {
  auto& waiter = Scene::GetRoot().AddChild("A").Add<Waiter>();
  Promise<int> promise, bad;
  waiter.Run(waiter.WaitFor(promise));
  waiter.Run(waiter.WaitFor(bad));
  promise.Resolve(5);
  bad.Reject("!");
  EXPECT_EQ(waiter.Received, "");
  Scene::Step();
  EXPECT_EQ(waiter.Received, "5!");
}

TEST_F(PromiseTest, TweensMoveValuesOverGameTime) {
  auto& waiter = Scene::GetRoot().AddChild("A").Add<Waiter>();
  float value = -1;
  auto tween = Tween::Run(
                   waiter, 0, 10, 1, [&](float current) { value = current; }, Ease::Linear)
                   .SetDelay(1);
  tween.OnComplete([&] { waiter.Received += "done "; });
  waiter.Run(waiter.WaitFor(tween));
  Scene::Step(0.5);
  EXPECT_EQ(value, -1);
  Scene::Step(1);
  EXPECT_EQ(value, 5);
  Set(Time::Scale, 10);
  Scene::Step(0.25);
  EXPECT_EQ(value, 10);
  Scene::Step(0.25);
  EXPECT_EQ(waiter.Received, "done moved");

  auto endless = Tween::Run(
                     waiter, 0, 4, 4, [&](float current) { value = current; }, Ease::Linear)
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
