#pragma once

#include "engine/async/Promise.h"
#include "engine/async/Tween.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Component.h"

namespace Kas {

/// Runs tasks that belong to no screen. It exists as long as the program.
class Worker : public Component {
 public:
  static Worker& Instance();

 private:
  static inline Ref<Worker> instance;
};

/// Turns waits, tasks and tweens into promises, and promises into tasks.
struct PromiseEx {
  /// The promise is resolved after some seconds of game time, but never before this function returns, even for 0.
  static Promise<> Delay(double seconds);
  /// The promise is resolved after some frames, or at once for 0 or fewer.
  static Promise<> DelayFrame(int frames);

  /// These wait for another promise first, and then pass on its value.
  static Promise<> Delay(Promise<> promise, double seconds) {
    return promise.Then([=] { return Delay(seconds); });
  }
  static Promise<> DelayFrame(Promise<> promise, int frames) {
    return promise.Then([=] { return DelayFrame(frames); });
  }
  template <class T>
  static Promise<T> Delay(Promise<T> promise, double seconds) {
    return promise.Then([=](const T& value) { return Delay(seconds).Then([value] { return value; }); });
  }
  template <class T>
  static Promise<T> DelayFrame(Promise<T> promise, int frames) {
    return promise.Then([=](const T& value) { return DelayFrame(frames).Then([value] { return value; }); });
  }

  /// Runs a task; its first step runs before this function returns. An error that ends the task rejects the promise.
  static Promise<> AsPromise(Task task);
  static Promise<> AsPromise(Tween tween);
  template <class W>
  requires std::is_base_of_v<Wait, W>
  static Promise<> AsPromise(W wait) {
    Promise<> promise;
    Worker::Instance().Run(Settle(std::move(wait), promise));
    return promise;
  }

  using Request = std::shared_ptr<WebRequest>;
  /// Sends a GET. The promise is resolved with the request when the response is there, and rejected after any error.
  static Promise<Request> StartWWW(const std::string& url);
  /// The same for a request that has been sent.
  static Promise<Request> StartWWW(Request request);
  /// Unlike StartWWW, this ignores an error with an empty message, and settles at once if the request has already
  /// ended.
  static Promise<Request> AsPromise(Request request);

  static Promise<> Resolved() { return Kas::Resolved(); }
  template <class T>
  static Promise<T> Resolved(T value) {
    return Kas::Resolved(std::move(value));
  }

  /// A task that ends once the promise has settled. A rejection is logged, and ends it too.
  template <class T>
  static Task AsFrameTask(Promise<T> promise) {
    promise.Done();
    while (promise.IsPending()) co_await NextFrame();
  }

 private:
  template <class W>
  static Task Settle(W wait, Promise<> promise) {
    try {
      co_await wait;
      promise.Resolve();
    } catch (...) {
      promise.Reject(std::current_exception());
    }
  }
};

}  // namespace Kas
