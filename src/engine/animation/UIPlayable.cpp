#include "engine/animation/UIPlayable.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Log.h"
#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(UIPlayable);

const bool UIPlayable::isAdded = Scene::AddCallback(Phase::Animation, AnimateAll);

const Type& TypeOf(const StateEvents*) {
  static const Type type{"events of states",
                         [](void* value, std::string_view text, const Object& from) {
                           auto& events = *static_cast<StateEvents*>(value);
                           events.clear();
                           Event* event = nullptr;
                           std::string calls;
                           auto read = [&] {
                             if (event) TypeOf(event).Read(event, calls, from);
                             calls.clear();
                           };
                           for (auto call : SplitList(text, ';')) {
                             if (auto colon = call.find(':'); colon < call.find('(')) {
                               read();
                               event = &events[std::string(call.substr(0, colon))];
                               call = Trim(call.substr(colon + 1));
                             }
                             if (!event)
                               throw std::invalid_argument(fmt::format(
                                   "'{}' needs the name of a state before it: 'Close: Page.OnClosed'", call));
                             calls += fmt::format("{};", call);
                           }
                           read();
                         },
                         [](void* to, const void* from) {
                           auto& events = *static_cast<StateEvents*>(to);
                           events.clear();
                           for (auto& [name, event] : *static_cast<const StateEvents*>(from))
                             TypeOf(&event).Copy(&events[name], &event);
                         },
                         true};
  return type;
}

void UIPlayable::Play(std::string_view name, std::function<void()> onEnded) {
  auto* state = States->Find(name);
  if (!state) {
    Log::Warning("{}: there is no state '{}' to play", GetObject().GetPath(), name);
    if (onEnded) onEnded();
    return;
  }
  if (onEnded) callbacks_[state->Name].push_back(std::move(onEnded));
  if (!GetObject().IsActiveInScene() || !IsEnabled()) return;
  state_ = state;
  isLooping_ = false;
  player_.Play(*this, state->Clip, 0, state->Speed);
  CheckEnd();
}

void UIPlayable::PlayState(std::string_view name) { Play(name); }

void UIPlayable::Enabled() {
  playing.push_back(*this);
  auto* state = States->Find(DefaultState);
  if (!state) return;
  if (DefaultStateAnimation == StateAnimationType::Enter) return Play(state->Name);
  state_ = state;
  player_.Play(*this, state->Clip, state->Clip->Length);
  StartLoop();
}

void UIPlayable::Stop() {
  state_ = nullptr;
  player_.Stop();
}

void UIPlayable::Disabled() {
  Stop();
  std::replace(playing.begin(), playing.end(), Ref<UIPlayable>(*this), Ref<UIPlayable>());
}

void UIPlayable::AnimateAll(double seconds) {
  for (size_t i = 0; i < playing.size(); ++i) {
    auto playable = playing[i];
    if (!playable || !playable->state_ || playable->GetObject().IsDestroyed()) continue;
    Scene::Guard(*playable, "Animate", [&] {
      playable->player_.Advance(seconds);
      playable->CheckEnd();
    });
  }
  std::erase(playing, Ref<UIPlayable>());
}

void UIPlayable::CheckEnd() {
  if (!state_ || isLooping_) return;
  if (player_.IsPlaying() && player_.GetTime() < state_->Clip->Length) return;
  auto& state = *state_;
  StartLoop();
  OnPlay(state);
}

void UIPlayable::StartLoop() {
  isLooping_ = true;
  if (auto* next = States->Find(state_->Next)) player_.Play(*this, next->Clip, 0, next->Speed);
}

void UIPlayable::OnPlay(const State& state) {
  if (auto event = Ended.find(state.Name); event != Ended.end()) event->second.Fire(*this);
  if (auto callbacks = callbacks_.extract(state.Name))
    for (auto& action : callbacks.mapped()) Scene::Guard(*this, state.Name, action);
}

}  // namespace Kas
