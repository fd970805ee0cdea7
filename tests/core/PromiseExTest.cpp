#include "core/PromiseEx.h"
#include "core/Singleton.h"
#include "tests/HttpServer.h"
#include "tests/SceneTest.h"

namespace Kas {

class Sleeper : public Component {
 public:
  static Task Sleep(int frames) {
    for (; frames > 0; --frames) co_await NextFrame();
  }
  static Task Fail() {
    co_await NextFrame();
    throw std::runtime_error("it failed");
  }
};
REGISTER(Sleeper);

class PromiseExTest : public SceneTest {
 protected:
  /// Returns how many frames a promise takes to settle. Each frame lasts an eighth of a second.
  static int CountFrames(const Promise<>& promise) {
    int frames = 0;
    for (; promise.IsPending() && frames < 100; ++frames) Scene::Step(0.125);
    return frames;
  }
};

TEST_F(PromiseExTest, DelaysHaveTheRightLength) {
  struct Case {
    const char* Description;
    std::function<Promise<>()> Make;
    int Frames;
  };
  for (auto& [description, make, frames] : std::vector<Case>{
           {"no frames", [] { return PromiseEx::DelayFrame(0); }, 0},
           {"less than none", [] { return PromiseEx::DelayFrame(-5); }, 0},
           {"one frame", [] { return PromiseEx::DelayFrame(1); }, 1},
           {"five frames", [] { return PromiseEx::DelayFrame(5); }, 5},
           {"no seconds", [] { return PromiseEx::Delay(0); }, 1},
           {"a second", [] { return PromiseEx::Delay(1); }, 8},
           {"one after the other", [] { return PromiseEx::Delay(PromiseEx::Delay(0.5), 0.5); }, 8},
           {"a wait", [] { return PromiseEx::AsPromise(Seconds(0.25)); }, 2},
           {"a task that ends at once", [] { return PromiseEx::AsPromise(Sleeper::Sleep(0)); }, 1},
           {"a task", [] { return PromiseEx::AsPromise(Sleeper::Sleep(2)); }, 3},
           {"a tween", [] { return PromiseEx::AsPromise(Tween::Run(Worker::Instance(), 0, 1, 0.5, [](float) {})); }, 4},
       })
    EXPECT_EQ(CountFrames(make()), frames) << description;
  Set(Time::Scale, 4);
  EXPECT_EQ(CountFrames(PromiseEx::Delay(1)), 2);
}

TEST_F(PromiseExTest, PassesValuesAndErrorsOn) {
  Promise<std::string> first;
  auto delayedValue = PromiseEx::Delay(first, 0.25);
  first.Resolve("value");
  EXPECT_TRUE(delayedValue.IsPending());
  Scene::Step(0.25);
  EXPECT_EQ(delayedValue.GetValue(), "value");

  Promise<int> bad;
  auto delayedError = PromiseEx::DelayFrame(bad, 3);
  bad.Reject("no");
  EXPECT_THROW(delayedError.GetValue(), std::runtime_error);

  auto failed = PromiseEx::AsPromise(Sleeper::Fail());
  Scene::Step();
  Scene::Step();
  EXPECT_THROW(failed.GetValue(), std::runtime_error);
}

TEST_F(PromiseExTest, WebRequestsSettlePromises) {
  HttpServer server;
  server.Serve("good", {.Body = "some text"});
  auto finish = [&](auto promise) {
    while (promise.IsPending()) {
      WebRequest::Deliver();
      Scene::Step();
      std::this_thread::yield();
    }
    return promise;
  };
  auto good = finish(PromiseEx::StartWWW(server.GetUrl("good"))).GetValue();
  EXPECT_EQ(good->GetData(), "some text");
  EXPECT_TRUE(PromiseEx::AsPromise(good).IsResolved());
  EXPECT_TRUE(PromiseEx::StartWWW(good).IsPending());
  auto bad = std::make_shared<WebRequest>(server.GetUrl("none"));
  bad->Send();
  auto getError = [&](auto promise) {
    try {
      finish(promise).GetValue();
    } catch (const std::exception& error) {
      return std::string(error.what());
    }
    return std::string();
  };
  auto error = getError(PromiseEx::StartWWW(bad));
  EXPECT_EQ(error, *bad->GetError());
  EXPECT_EQ(getError(PromiseEx::AsPromise(bad)), "www access failed, ur=" + bad->Url + ", error=" + error);
}

TEST_F(PromiseExTest, FrameTasksEndWithTheirPromise) {
  auto& sleeper = Scene::GetRoot().AddChild("A").Add<Sleeper>();
  Promise<int> promise, bad;
  auto good = PromiseEx::AsPromise(PromiseEx::AsFrameTask(promise)),
       refused = PromiseEx::AsPromise(PromiseEx::AsFrameTask(bad));
  sleeper.GetObject().Destroy();
  Scene::Step();
  EXPECT_TRUE(good.IsPending());
  promise.Resolve(1);
  bad.Reject("refused");
  Scene::Step();
  Scene::Step();
  EXPECT_TRUE(good.IsResolved() && refused.IsResolved());
  EXPECT_EQ(std::exchange(Log::Lines, {}), std::vector<std::string>{"exception: refused"});
}

class Manager : public MonoSingleton<Manager> {};
REGISTER(Manager);

TEST_F(PromiseExTest, ASecondManagerDestroysItself) {
  EXPECT_FALSE(Manager::HasInstance());
  auto& first = Scene::GetRoot().AddChild("A");
  first.Add<Manager>();
  Object original("B");
  original.Add<Manager>();
  auto& second = original.Copy(Scene::GetRoot());
  EXPECT_TRUE(second.IsDestroyed());
  Scene::Step();
  EXPECT_EQ(&Manager::Instance->GetObject(), &first);
  first.Destroy();
  EXPECT_TRUE(Manager::Instance && Manager::IsAlive());
  EXPECT_FALSE(Manager::HasInstance());
  Scene::Step();
  EXPECT_FALSE(Manager::Instance || Manager::IsAlive());
  original.Copy(Scene::GetRoot());
  EXPECT_TRUE(Manager::HasInstance());
}

}  // namespace Kas
