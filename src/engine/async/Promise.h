#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/async/Task.h"

namespace Kas {

template <class T = void>
class Promise;

/// The part of a promise that doesn't depend on its type: whether it has settled, and which handlers wait for that.
/// Main thread only. A handler may destroy the last promise that uses this state.
class PromiseState : public std::enable_shared_from_this<PromiseState> {
 public:
  ~PromiseState();

  bool IsPending() const { return !isResolved_ && !error_; }
  bool IsResolved() const { return isResolved_; }
  bool IsRejected() const { return bool(error_); }
  /// Returns the error. The caller has to deal with it, as it is no longer logged.
  std::exception_ptr TakeError() {
    isErrorTaken_ = true;
    return error_;
  }

  void Resolve();
  void Reject(std::exception_ptr error);
  /// Runs one of the two callbacks once the promise settles, or at once if it has.
  void Handle(std::function<void()> resolved, std::function<void(std::exception_ptr)> rejected);

 private:
  struct Handler {
    std::function<void()> Resolved;
    std::function<void(std::exception_ptr)> Rejected;
  };
  void Settle();

  std::vector<Handler> handlers_;
  std::exception_ptr error_;
  bool isResolved_ = false, isErrorTaken_ = false;
};

std::exception_ptr MakeError(std::string message);

namespace Promises {

template <class T>
struct Value {
  using Type = T;
};
template <class T>
struct Value<Promise<T>> {
  using Type = T;
};

template <class T>
struct Stored : PromiseState {
  std::optional<T> Value;
};
template <>
struct Stored<void> : PromiseState {};

/// Settles the next promise of a chain with what a continuation returns: nothing, a value, or a promise to wait for.
template <class Next, class Call>
void Continue(const Next& next, Call call) {
  using Result = std::invoke_result_t<Call>;
  try {
    if constexpr (std::is_void_v<Result>) {
      call();
      next.Resolve();
    } else if constexpr (std::is_same_v<Result, Next>) {
      call().PassTo(next);
    } else {
      next.Resolve(call());
    }
  } catch (...) {
    next.Reject(std::current_exception());
  }
}

}  // namespace Promises

/// A result that comes later, as a value or an error. Copies share it. Only the first Resolve or Reject counts.
template <class T>
class Promise {
 public:
  bool IsPending() const { return state_->IsPending(); }
  bool IsResolved() const { return state_->IsResolved(); }
  bool IsRejected() const { return state_->IsRejected(); }

  void Resolve() const requires std::is_void_v<T> { state_->Resolve(); }
  template <class U = T>
  requires(!std::is_void_v<T>) void Resolve(U&& value) const {
    if (!IsPending()) return;
    state_->Value.emplace(std::forward<U>(value));
    state_->Resolve();
  }
  void Reject(std::string message) const { Reject(MakeError(std::move(message))); }
  void Reject(std::exception_ptr error) const { state_->Reject(std::move(error)); }

  /// Returns the value. Throws the error of a rejected promise.
  std::add_lvalue_reference_t<const T> GetValue() const {
    if (IsRejected()) std::rethrow_exception(state_->TakeError());
    if (state_->IsPending()) throw std::logic_error("the promise has no result yet");
    if constexpr (!std::is_void_v<T>) return *state_->Value;
  }

  /// Runs the callback when the promise is resolved, or at once if it already is. Returns a promise for the callback's
  /// result, which may be nothing, a value, or another promise to wait for. If the callback throws, or if this promise
  /// is rejected, the returned promise is rejected, too.
  template <class Call>
  auto Then(Call call) const {
    Promise<typename Promises::Value<std::decay_t<decltype(CallWith(*state_, call))>>::Type> next;
    state_->Handle(
        [next, call, state = state_.get()] { Promises::Continue(next, [&] { return CallWith(*state, call); }); },
        [next](std::exception_ptr error) { next.Reject(error); });
    return next;
  }

  /// Runs the callback if the promise is rejected. The returned promise is then resolved with the callback's result,
  /// unless it throws.
  template <class Call>
  Promise Catch(Call call) const {
    Promise next;
    state_->Handle([next, state = state_.get()] { Pass(state, next); },
                   [next, call](std::exception_ptr error) {
                     Promises::Continue(next, [&] {
                       try {
                         std::rethrow_exception(error);
                       } catch (const std::exception& caught) {
                         return call(caught);
                       }
                     });
                   });
    return next;
  }

  /// Ends a chain: if this promise is rejected or the callback throws, the error is logged.
  template <class Call>
  void Done(Call call) const {
    Then(std::move(call));
  }
  void Done() const {
    Then([] {});
  }

  /// Settles another promise as soon as this one has settled, with the same value or error.
  void PassTo(const Promise& next) const {
    state_->Handle([next, state = state_.get()] { Pass(state, next); },
                   [next](std::exception_ptr error) { next.Reject(error); });
  }

 private:
  using State = Promises::Stored<T>;
  template <class Call>
  static decltype(auto) CallWith(const State& state, Call& call) {
    if constexpr (std::is_invocable_v<Call&>) return call();
    else return call(*state.Value);
  }
  static void Pass(const State* state, const Promise& next) {
    if constexpr (std::is_void_v<T>) next.Resolve();
    else next.Resolve(*state->Value);
  }

  std::shared_ptr<State> state_ = std::make_shared<State>();
};

template <class T>
Promise<T> Resolved(T value) {
  Promise<T> promise;
  promise.Resolve(std::move(value));
  return promise;
}
inline Promise<> Resolved() {
  Promise<> promise;
  promise.Resolve();
  return promise;
}

/// Waits until a promise has settled, at least until the next frame. A rejection is thrown in the waiting task.
template <class T>
struct PromiseEnd final : Wait {
  explicit PromiseEnd(Promise<T> promise) : Awaited(std::move(promise)) {}
  bool IsOver() override {
    if (Awaited.IsPending()) return false;
    Awaited.GetValue();
    return true;
  }
  Promise<T> Awaited;
};

/// Lets a task wait for a promise: co_await AsWait(promise);
template <class T>
PromiseEnd<T> AsWait(Promise<T> promise) {
  return PromiseEnd<T>(std::move(promise));
}

}  // namespace Kas
