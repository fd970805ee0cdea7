#include "core/PromiseEx.h"

#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(Worker);

Worker& Worker::Instance() {
  if (!instance || instance->GetObject().IsDestroyed())
    instance = Scene::GetRoot().AddChild("<<PromiseWorker>>").Add<Worker>();
  return *instance;
}

Promise<> PromiseEx::Delay(double seconds) { return AsPromise(Seconds(seconds)); }

static Task CountFrames(int frames, Promise<> promise) {
  for (; frames > 0; --frames) co_await NextFrame();
  promise.Resolve();
}

Promise<> PromiseEx::DelayFrame(int frames) {
  Promise<> promise;
  Worker::Instance().Run(CountFrames(frames, promise));
  return promise;
}

Promise<> PromiseEx::AsPromise(Task task) {
  Promise<> promise;
  Worker::Instance().Run(Settle(std::move(task), promise));
  return promise;
}

Promise<> PromiseEx::AsPromise(Tween tween) {
  Promise<> promise;
  tween.OnComplete([promise] { promise.Resolve(); });
  return promise;
}

}  // namespace Kas
