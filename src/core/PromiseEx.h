#pragma once

#include "engine/async/Promise.h"
#include "engine/async/Tween.h"
#include "engine/net/WebRequest.h"
#include "engine/scene/Component.h"

namespace Kas {

/// Runs waits that belong to no screen, for as long as the program lasts.
class Worker : public Component {
 public:
  static Worker& Instance();

 private:
  static inline Ref<Worker> instance;
};

/// Turns waits, tasks and tweens into promises, and promises into tasks.
struct PromiseEx {
  /// Seconds of game time; later than now even for 0.
  static Promise<> Delay(double seconds);
  /// Resolved at once for 0 frames or fewer.
  static Promise<> DelayFrame(int frames);

  /// The same after another promise, whose value is passed on.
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

  /// Runs the task, its first step at once. An error that ends it rejects the promise.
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
  /// Sends a GET, and resolves with the request when the answer is there. Any error rejects.
  static Promise<Request> StartWWW(const std::string& url);
  /// The same for a request that has been sent.
  static Promise<Request> StartWWW(Request request);
  /// Here an error with an empty text counts as none, and a request that has ended settles the promise at once.
  static Promise<Request> AsPromise(Request request);

  static Promise<> Resolved() { return Kas::Resolved(); }
  template <class T>
  static Promise<T> Resolved(T value) {
    return Kas::Resolved(std::move(value));
  }

  /// Ends in the first step at which the promise has settled. A rejection is logged, and ends it too.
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
