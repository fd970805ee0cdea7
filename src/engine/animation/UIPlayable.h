#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Event.h"

namespace Kas {

/// Events for the ends of single states. A template writes them as Ended="Open: Page.OnOpened; Close: Page.OnClosed".
using StateEvents = std::map<std::string, Event, std::less<>>;
const Type& TypeOf(const StateEvents*);

/// Plays named states, and reports when they end. Each state plays its clip once. If it has a "next" state, the clip of
/// that state follows, but GetCurrentState still returns the first one.
class UIPlayable : public Component {
 public:
  enum class StateAnimationType { Enter, Loop };
  using State = AnimatorStates::State;

  FIELD(Asset<AnimatorStates>, States);
  FIELD(std::string, DefaultState, "");  // played when the component is enabled; empty: none
  FIELD(StateAnimationType, DefaultStateAnimation, StateAnimationType::Enter);  // Loop: begins at the clip's end
  FIELD(StateEvents, Ended);

  /// Starts a state, but only while this component is enabled and its object active. The callback runs once, the next
  /// time that the state ends; a state that is interrupted doesn't end. If there is no such state, the callback runs
  /// immediately, so that nobody waits for ever.
  void Play(std::string_view name, std::function<void()> onEnded = nullptr);
  METHOD(PlayState, std::string_view name);
  void Stop();  // calls neither Ended nor the callbacks
  /// Returns the state that was started last, even if it has ended. Null if there is none, or after Stop.
  const State* GetCurrentState() const { return state_; }
  std::string_view GetCurrentStateName() const { return state_ ? std::string_view(state_->Name) : ""; }

  void Enabled() override;
  void Disabled() override;

 protected:
  virtual void OnPlay(const State& state);

 private:
  static void AnimateAll(double seconds);
  void CheckEnd();
  void StartLoop();

  const State* state_ = nullptr;
  ClipPlayer player_;
  bool isLooping_ = false;
  std::map<std::string, std::vector<std::function<void()>>, std::less<>> callbacks_;
  static const bool isAdded;
  static inline std::vector<Ref<UIPlayable>> playing;
};

}  // namespace Kas
