#include "engine/animation/ClipAnimation.h"

#include <algorithm>

#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(ClipAnimation);

const bool ClipAnimation::isAdded = Scene::AddCallback(Phase::Animation, AnimateAll);

static std::string GetName(const Clip& clip) { return clip.Name.substr(clip.Name.rfind('/') + 1); }

std::vector<ClipAnimation::State>& ClipAnimation::GetStates() {
  if (states_.empty())
    for (auto& clip : Clips) states_.push_back({GetName(*clip), clip.GetShared()});
  return states_;
}

ClipAnimation::State* ClipAnimation::Find(std::string_view name) {
  auto& states = GetStates();
  auto found =
      std::find_if(states.begin(), states.end(), [&](auto& state) { return name.empty() || state.Name == name; });
  return found == states.end() ? nullptr : &*found;
}

bool ClipAnimation::Play(std::string_view name) {
  auto* state = Find(name);
  if (!state || !GetObject().IsActiveInScene()) return false;
  if (current_ != state) Stop();
  current_ = state;
  isPlaying_ = true;
  player_.Play(*this, state->Clip, state->Time, state->Speed);
  return true;
}

bool ClipAnimation::Replay(double speed, std::string_view name) {
  if (auto* state = Find(name)) {
    state->Time = speed < 0 ? state->GetLength() : 0;
    state->Speed = speed;
  }
  return Play(name);
}

void ClipAnimation::CrossFade(const Asset<Clip>& clip, double seconds) {
  if (!GetObject().IsActiveInScene()) return;
  auto name = GetName(*clip);
  auto* state = Find(name);
  if (isPlaying_) current_->Time = 0;
  current_ = state ? state : &states_.emplace_back(State{name, nullptr});
  current_->Clip = clip.GetShared();
  isPlaying_ = true;
  player_.Play(*this, current_->Clip, 0, current_->Speed, seconds);
}

void ClipAnimation::PlayClip(std::string_view name) { Play(name); }

void ClipAnimation::Stop() {
  player_.Stop();
  if (std::exchange(isPlaying_, false)) current_->Time = 0;
}

bool ClipAnimation::IsPlaying(std::string_view name) const { return isPlaying_ && current_->Name == name; }

void ClipAnimation::Enabled() {
  playing.push_back(*this);
  if (PlaysOnEnable) Play();
}

void ClipAnimation::Disabled() {
  Stop();
  std::replace(playing.begin(), playing.end(), Ref<ClipAnimation>(*this), Ref<ClipAnimation>());
}

void ClipAnimation::AnimateAll(double seconds) {
  for (size_t i = 0; i < playing.size(); ++i)
    if (auto animation = playing[i]) Scene::Guard(*animation, "Animate", [&] { animation->Animate(seconds); });
  std::erase(playing, Ref<ClipAnimation>());
}

void ClipAnimation::Animate(double seconds) {
  if (!isPlaying_) return;
  if (!player_.IsPlaying()) return Stop();
  player_.Speed = current_->Speed;
  player_.Advance(seconds);
  if (isPlaying_) current_->Time = player_.IsPlaying() ? player_.GetTime() : 0;
}

}  // namespace Kas
