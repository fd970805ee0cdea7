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

static Task FinishWWW(PromiseEx::Request request, Promise<PromiseEx::Request> promise) {
  do co_await NextFrame();
  while (!request->IsDone());
  if (request->GetError()) promise.Reject(*request->GetError());
  else promise.Resolve(request);
}

Promise<PromiseEx::Request> PromiseEx::StartWWW(const std::string& url) {
  auto request = std::make_shared<WebRequest>(url);
  request->Send();
  return StartWWW(request);
}

Promise<PromiseEx::Request> PromiseEx::StartWWW(Request request) {
  Promise<Request> promise;
  Worker::Instance().Run(FinishWWW(request, promise));
  return promise;
}

static Task Poll(PromiseEx::Request request, Promise<PromiseEx::Request> promise) {
  while (!request->IsDone()) co_await NextFrame();
  auto error = request->GetError().value_or("");
  if (error.empty()) promise.Resolve(request);
  else promise.Reject("www access failed, ur=" + request->Url + ", error=" + error);
}

Promise<PromiseEx::Request> PromiseEx::AsPromise(Request request) {
  Promise<Request> promise;
  Worker::Instance().Run(Poll(request, promise));
  return promise;
}

Promise<> PromiseEx::AsPromise(Tween tween) {
  Promise<> promise;
  tween.OnComplete([promise] { promise.Resolve(); });
  return promise;
}

}  // namespace Kas
