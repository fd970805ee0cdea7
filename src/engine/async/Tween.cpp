#include "engine/async/Tween.h"

#include <cmath>

#include "engine/Log.h"
#include "engine/scene/Scene.h"

namespace Kas {

struct Tween::State {
  Ref<const Component> Owner;
  float From, To;
  double Duration;
  Setter Set;
  Kas::Ease Ease;
  double Elapsed = 0;  // below 0 while the delay lasts
  bool IsEndless = false, HasEnded = false, IsComplete = false;
  std::function<void()> OnComplete{};

  void Step(double seconds);
};

const bool Tween::isAdded = Scene::AddCallback(Phase::Tweens, StepAll);

Tween Tween::Run(const Component& owner, float from, float to, double seconds, Setter set, Kas::Ease ease) {
  Tween tween;
  tween.state_ = std::make_shared<State>(State{owner, from, to, seconds, std::move(set), ease});
  running.push_back(tween.state_);
  return tween;
}

Tween& Tween::SetDelay(double seconds) {
  state_->Elapsed = -seconds;
  return *this;
}

Tween& Tween::SetEndless() {
  state_->IsEndless = true;
  return *this;
}

Tween& Tween::OnComplete(std::function<void()> callback) {
  if (state_->IsComplete) callback();
  else state_->OnComplete = std::move(callback);
  return *this;
}

void Tween::Stop() {
  if (state_) state_->HasEnded = true;
}

bool Tween::HasEnded() const { return !state_ || state_->HasEnded; }

void Tween::State::Step(double seconds) {
  Elapsed += seconds;
  if (Elapsed < 0) return;
  if (IsEndless && Duration > 0) Elapsed = std::fmod(Elapsed, Duration);
  double fraction = Elapsed < Duration ? Elapsed / Duration : 1;
  Set(From + (To - From) * float(Ease == Kas::Ease::OutQuad ? fraction * (2 - fraction) : fraction));
  if (fraction < 1 || HasEnded) return;
  HasEnded = IsComplete = true;
  if (auto callback = std::exchange(OnComplete, {})) callback();
}

Tween CallLater(const Component& owner, double seconds, std::function<void()> callback) {
  return Tween::Run(owner, 0, 0, seconds, [](float) {}).OnComplete(std::move(callback));
}

/// Tweens that are started in this loop take their first step in the next frame.
void Tween::StepAll(double seconds) {
  for (size_t i = 0, count = running.size(); i < count; ++i) {
    auto state = running[i];
    if (!state->Owner || state->Owner->GetObject().IsDestroyed()) state->HasEnded = true;
    if (state->HasEnded) continue;
    try {
      state->Step(seconds);
    } catch (const std::exception& error) {
      state->HasEnded = true;
      Log::Error("tween: {}", error.what());
    }
  }
  std::erase_if(running, [](auto& state) { return state->HasEnded; });
}

}  // namespace Kas
