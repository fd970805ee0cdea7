#include "render/AnimationOneshotPlay.h"

#include "engine/Log.h"

namespace Kas {

REGISTER(AnimationOneshotPlay);
REGISTER(AnimationEscapeOneshotPlay);

static void Prepare(ClipAnimation& animation, bool isFromEnd, double speed) {
  for (auto& state : animation.GetStates()) {
    state.Time = isFromEnd ? state.GetLength() : 0;
    state.Speed = speed;
  }
}

void AnimationOneshotPlay::Log(std::string_view text) const {
  if (LogEnabled) Log::Info("{}: {}", text, GetObject().Name);
}

void AnimationOneshotPlay::Play(bool isFromEnd, double speed, std::string_view log) {
  Prepare(*animation_, isFromEnd, speed);
  animation_->Play();
  Log(log);
}

void AnimationOneshotPlay::Enabled() {
  Play(false, 1, "anime play on");
  isNowReverse_ = false;
}

void AnimationOneshotPlay::ReversePlay() {
  if (std::exchange(isNowReverse_, true)) return;
  Play(true, -1, "anime reverse play on");
  Run(HideAtEnd());
}

Task AnimationOneshotPlay::HideAtEnd() {
  Log("anime reverse check start");
  while (animation_->IsPlaying()) co_await NextFrame();
  isNowReverse_ = false;
  Log("anime reverse check end");
  GetObject().GetParent()->SetActive(false);
}

void AnimationOneshotPlay::ResetPlay() {
  if (isNowReverse_) return;
  Play(false, 0, "anime reset play on");
  GetObject().GetParent()->SetActive(false);
  Log("anime reset check end");
}

void AnimationEscapeOneshotPlay::Enabled() {
  if (!oneshot_) return;
  auto& animation = *GetObject().Get<ClipAnimation>();
  Prepare(animation, false, 1);
  animation.Play();
  Run(Watch());
}

Task AnimationEscapeOneshotPlay::Watch() {
  constexpr int seen = 30;
  int frames = 0;
  for (auto animation = GetObject().Get<ClipAnimation>(); animation->IsPlaying(); ++frames) co_await NextFrame();
  if (frames > seen) oneshot_ = false;
}

}  // namespace Kas
