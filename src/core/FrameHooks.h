#pragma once

namespace Kas {

/// A function that its owner, in a later folder, puts in place, mostly before main; until then a call does nothing, or
/// what the hook was made with:
///   static const bool isSet = FrameHooks::IsVideoPlaying.Set([] { return ...; });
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

/// The calls to later folders; a few that belong to one class are declared there.
struct FrameHooks {
  static inline constinit Hook<void(int control)> PushKeyControl;  // for the core's next two frames
  static inline constinit Hook<bool()> IsVideoPlaying;
  static inline constinit Hook<void(int bank, int number)> PlaySound;  // one of the screens' own
};

}  // namespace Kas
