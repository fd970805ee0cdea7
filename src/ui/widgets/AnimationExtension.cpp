#include "ui/widgets/AnimationExtension.h"

#include "core/Marker.h"
#include "core/PromiseEx.h"
#include "engine/Log.h"

namespace Kas {

REGISTER(AnimationExtension);
REGISTER(AnimationImage);

static Task WaitForEnd(Ref<ClipAnimation> animation) {
  while (animation && animation->IsPlaying()) co_await NextFrame();
}

Promise<> AnimationEx::PlayAndWait(ClipAnimation& self, std::string_view name) {
  self.Play(name);
  return PromiseEx::AsPromise(WaitForEnd(self));
}

Promise<> AnimationEx::ReversePlay(ClipAnimation& self, std::string_view name) {
  if (auto& states = self.GetStates(); !states.empty()) {
    auto* state = name.empty() ? &states[0] : self.Find(name);
    if (state) {
      state->Time = state->GetLength();
      state->Speed = -1;
    }
  }
  return PlayAndWait(self);
}

Promise<> AnimationEx::Replay(ClipAnimation& self, double speed, std::string_view name) {
  self.Replay(speed, name);
  return PromiseEx::AsPromise(WaitForEnd(self));
}

// ---- the end of a clip

Promise<> AnimationExtension::Finished() {
  playing_ = true;
  Promise<> promise;
  waiting_.push_back(promise);
  return promise;
}

void AnimationExtension::FinishEvent() {
  playing_ = false;
  OnFinished.Fire(*this);
  for (auto& promise : std::exchange(waiting_, {})) promise.Resolve();
}

void AnimationExtension::PlaySound(int number) {
  if (number < 0 || size_t(number) >= SoundNames.size())
    throw std::out_of_range(
        Marker::D("アニメーション {0} の音番号{1}は範囲外です").Format({GetObject().Name, number}).Text());
  Log::Warning("Animation PlaySound");
}

void AnimationExtension::Update() {
  if (!animation_ || animation_->IsPlaying()) return;
  if (playing_) FinishEvent();
  if (DestroyOnFinish) GetObject().Destroy();
}

// ---- pictures in turn

void AnimationImage::Created() {
  image_ = GetObject().Get<Image>();
  Show();
}

void AnimationImage::Update() {
  if (!image_ || Sprites.empty() || Time::Game <= startTime_ + Duration) return;
  counter_ = (counter_ + 1) % Sprites.size();
  Show();
}

void AnimationImage::Show() {
  if (image_ && counter_ < Sprites.size()) image_->Sprite = Sprites[counter_];
  startTime_ = Time::Game;
}

}  // namespace Kas
