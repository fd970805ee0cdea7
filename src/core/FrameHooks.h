#pragma once

namespace Kas {

/// A function that a higher layer fills in (src/README.md), mostly before main:
///   static const bool isSet = FrameHooks::IsVideoPlaying.Set([] { return ...; });
/// Until then, a call does nothing, or runs the function that the hook was made with.
template <class Signature>
class Hook;
template <class Result, class... Arguments>
class Hook<Result(Arguments...)> {
 public:
  constexpr Hook(Result (*function)(Arguments...) = nullptr) : function_(function) {}
  bool Set(Result (*function)(Arguments...)) {
    function_ = function;
    return true;
  }
  Result operator()(Arguments... arguments) const { return function_ ? function_(arguments...) : Result(); }

 private:
  Result (*function_)(Arguments...);
};

/// Calls to higher layers. A hook that belongs to one class is declared there instead.
struct FrameHooks {
  static inline constinit Hook<void(int control)> PushKeyControl;  // presses a control for the core's next two frames
  static inline constinit Hook<bool()> IsVideoPlaying;
  static inline constinit Hook<void(int bank, int number)> PlaySound;  // plays a sound for a screen, not for the core
};

}  // namespace Kas
