#include "ui/Fader.h"

#include <algorithm>

#include "core/PromiseEx.h"
#include "core/Util.h"
#include "ui/ScreenLocker.h"

namespace Kas {

REGISTER(Fader);

void Fader::Created() {
  canvasGroup_ = Util::GetComponentSafe<CanvasGroup>(GetObject());
  canvasGroup_->Alpha = currentAlpha_;
}

Promise<> Fader::FadeOut(float duration, const Option& option) {
  Board->Color = option.Color == Color{0, 0, 0, 0} ? Color{0, 0, 0, 1} : option.Color;
  Fade(1, duration);
  if (!std::exchange(locking_, true)) ScreenLocker::Lock();
  return PromiseEx::AsPromise(WaitForEnd());
}

Promise<> Fader::FadeIn(float duration) {
  Fade(0, duration);
  return PromiseEx::AsPromise(WaitForFadeIn());
}

void Fader::Fade(float to, float duration) {
  alphaTo_ = to;
  if (duration > 0) speed_ = 1 / duration;
  else canvasGroup_->Alpha = currentAlpha_ = to;
}

Task Fader::WaitForEnd() {
  while (IsFading()) co_await NextFrame();
}

/// Unlocks input after a fade-in, unless the screen is being covered again by then.
Task Fader::WaitForFadeIn() {
  while (IsFading()) co_await NextFrame();
  if (alphaTo_ == 0) Unlock();
}

void Fader::Unlock() {
  if (std::exchange(locking_, false)) ScreenLocker::Unlock();
}

void Fader::Update() {
  if (!IsFading()) return;
  float step = float(Time::Step) * speed_;
  currentAlpha_ = std::clamp(alphaTo_, currentAlpha_ - step, currentAlpha_ + step);
  canvasGroup_->Alpha = currentAlpha_;
}

void Fader::Destroyed() { Unlock(); }

}  // namespace Kas
