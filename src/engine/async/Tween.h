#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/Component.h"

namespace Kas {

enum class Ease { OutQuad, Linear };

/// Changes a value gradually over game time, in each frame's Phase::Tweens. It also runs while its owner is disabled,
/// and ends early if the owner is destroyed.
///   auto tween = Tween::Run(*this, 0, 1, 0.5, [this](float alpha) { Group->Alpha = alpha; });
class Tween {
 public:
  using Setter = std::function<void(float value)>;
  static Tween Run(const Component& owner, float from, float to, double seconds, Setter set, Ease ease = Ease::OutQuad);

  Tween() = default;
  Tween& SetDelay(double seconds);
  Tween& SetEndless();  // starts again from the beginning each time it ends
  /// Sets the callback for the end. It runs at once if the end was reached, and never if the tween is stopped.
  Tween& OnComplete(std::function<void()> callback);
  void Stop();
  bool HasEnded() const;  // also true if it was stopped or never started

 private:
  struct State;
  static void StepAll(double seconds);
  static const bool isAdded;
  static inline std::vector<std::shared_ptr<State>> running;
  std::shared_ptr<State> state_;
};

/// Runs a callback after some seconds of game time, even if the owner is disabled. It doesn't run if the owner is
/// destroyed or the returned tween is stopped.
Tween CallLater(const Component& owner, double seconds, std::function<void()> callback);

struct TweenEnd final : Wait {
  explicit TweenEnd(Tween tween) : Awaited(std::move(tween)) {}
  bool IsOver() override { return Awaited.HasEnded(); }
  Tween Awaited;
};

/// Lets a task wait for a tween's end: co_await AsWait(tween);
inline TweenEnd AsWait(Tween tween) { return TweenEnd(std::move(tween)); }

}  // namespace Kas
