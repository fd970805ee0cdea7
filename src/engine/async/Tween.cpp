#include "engine/async/Tween.h"

#include <cmath>

#include "engine/Log.h"
#include "engine/scene/Scene.h"

namespace Kas {

struct Tween::State {
  Ref<const Component> Owner;
  float From, To;
  double Length;
  Setter Set;
  Kas::Ease Ease;
  double Passed = 0;  // below 0 while the delay lasts
  bool IsEndless = false, HasEnded = false, IsComplete = false;
  std::function<void()> Completed{};

  void Step(double seconds);
};

const bool Tween::joined = Scene::Join(Phase::Tweens, StepAll);

Tween Tween::Run(const Component& owner, float from, float to, double seconds, Setter set, Kas::Ease ease) {
  Tween tween;
  tween.state_ = std::make_shared<State>(State{owner, from, to, seconds, std::move(set), ease});
  running.push_back(tween.state_);
  return tween;
}

Tween& Tween::SetDelay(double seconds) {
  state_->Passed = -seconds;
  return *this;
}

Tween& Tween::SetEndless() {
  state_->IsEndless = true;
  return *this;
}

Tween& Tween::OnComplete(std::function<void()> call) {
  if (state_->IsComplete) call();
  else state_->Completed = std::move(call);
  return *this;
}

void Tween::Stop() {
  if (state_) state_->HasEnded = true;
}

bool Tween::HasEnded() const { return !state_ || state_->HasEnded; }

void Tween::State::Step(double seconds) {
  Passed += seconds;
  if (Passed < 0) return;
  if (IsEndless && Length > 0) Passed = std::fmod(Passed, Length);
  double part = Passed < Length ? Passed / Length : 1;
  Set(From + (To - From) * float(Ease == Kas::Ease::OutQuad ? part * (2 - part) : part));
  if (part < 1 || HasEnded) return;
  HasEnded = IsComplete = true;
  if (auto call = std::exchange(Completed, {})) call();
}

Tween CallLater(const Component& owner, double seconds, std::function<void()> call) {
  return Tween::Run(owner, 0, 0, seconds, [](float) {}).OnComplete(std::move(call));
}

/// Those that begin meanwhile take their first step in the next frame.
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
