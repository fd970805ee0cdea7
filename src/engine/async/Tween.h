#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace Kas {

enum class Ease { OutQuad, Linear };

/// Moves a value over game time, from the next frame on. It runs while its owner is off too, and ends early when the
/// owner is destroyed.
///   auto tween = Tween::Run(*this, 0, 1, 0.5, [this](float alpha) { Group->SetAlpha(alpha); });
class Tween {
 public:
  using Setter = std::function<void(float value)>;
  static Tween Run(const Component& owner, float from, float to, double seconds, Setter set, Ease ease = Ease::OutQuad);

  Tween() = default;
  Tween& SetDelay(double seconds);
  Tween& SetEndless();  // starts again from the beginning each time
  /// One call, at the end; at once if the tween has ended. Not when it is stopped.
  Tween& OnComplete(std::function<void()> call);
  void Stop();
  bool HasEnded() const;  // also when it was stopped, or never started

 private:
  struct State;
  static void StepAll(double seconds);
  static const bool joined;
  static inline std::vector<std::shared_ptr<State>> running;
  std::shared_ptr<State> state_;
};

/// Calls once, after so much game time, even while the owner is off; not when it was destroyed, or this is stopped.
Tween CallLater(const Component& owner, double seconds, std::function<void()> call);

struct TweenEnd final : Wait {
  explicit TweenEnd(Tween tween) : Awaited(std::move(tween)) {}
  bool IsOver() override { return Awaited.HasEnded(); }
  Tween Awaited;
};

/// co_await AsWait(tween);
inline TweenEnd AsWait(Tween tween) { return TweenEnd(std::move(tween)); }

}  // namespace Kas
