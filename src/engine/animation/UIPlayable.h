#pragma once

#include "engine/animation/Animator.h"
#include "engine/scene/Event.h"

namespace Kas {

/// What a template binds to the end of single states: Ended="Open: Page.OnOpened; Close: Page.OnClosed".
using StateEvents = std::map<std::string, Event, std::less<>>;
const Type& TypeOf(const StateEvents*);

/// Plays named states that tell when they have ended. Each plays its clip once; the clip of its "next" state, if there
/// is one, then goes on under the same name.
class UIPlayable : public Component {
 public:
  enum class StateAnimationType { Enter, Loop };
  using State = AnimatorStates::State;

  FIELD(Asset<AnimatorStates>, States);
  FIELD(std::string, DefaultState, "");  // played when the component is switched on; empty: none
  FIELD(StateAnimationType, DefaultStateAnimation, StateAnimationType::Enter);
  FIELD(StateEvents, Ended);

  /// Starts within the call. The action runs once, when the state next ends, which may be after an interrupted try.
  /// Without such a state it runs at once, so that nobody waits for ever.
  void Play(std::string_view name, std::function<void()> onEnded = nullptr);
  METHOD(PlayState, std::string_view name);
  void Stop();  // nobody is told of an end
  /// None when nothing plays.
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
  std::map<std::string, std::vector<std::function<void()>>, std::less<>> endings_;
  static const bool joined;
  static inline std::vector<Ref<UIPlayable>> playing;
};

}  // namespace Kas
