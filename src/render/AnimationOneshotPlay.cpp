#include "render/AnimationOneshotPlay.h"

#include "engine/Log.h"

namespace Kas {

REGISTER(AnimationOneshotPlay);
REGISTER(AnimationEscapeOneshotPlay);

void AnimationOneshotPlay::Log(std::string_view text) const {
  if (LogEnabled) Log::Info("{}: {}", text, GetObject().Name);
}

void AnimationOneshotPlay::Play(double speed, std::string_view log) {
  animation_->Replay(speed);
  Log(log);
}

void AnimationOneshotPlay::Enabled() {
  Play(1, "anime play on");
  isNowReverse_ = false;
}

void AnimationOneshotPlay::ReversePlay() {
  if (std::exchange(isNowReverse_, true)) return;
  Play(-1, "anime reverse play on");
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
  Play(0, "anime reset play on");
  GetObject().GetParent()->SetActive(false);
  Log("anime reset check end");
}

void AnimationEscapeOneshotPlay::Enabled() {
  if (!oneshot_) return;
  GetObject().Get<ClipAnimation>()->Replay();
  Run(Watch());
}

Task AnimationEscapeOneshotPlay::Watch() {
  constexpr int framesUntilSeen = 30;
  int frames = 0;
  for (auto animation = GetObject().Get<ClipAnimation>(); animation->IsPlaying(); ++frames) co_await NextFrame();
  if (frames > framesUntilSeen) oneshot_ = false;
}

}  // namespace Kas
