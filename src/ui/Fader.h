#pragma once

#include "engine/async/Promise.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"

namespace Kas {

/// Fades the whole screen out to a colour, and in again. Input is locked until the screen is uncovered.
class Fader : public Component {
 public:
  struct Option {
    Kas::Color Color{0, 0, 0, 0};  // transparent means black
  };
  FIELD(Ref<Image>, Board);

  bool IsFading() const { return alphaTo_ != currentAlpha_; }
  Promise<> FadeOut(float duration, const Option& option);
  Promise<> FadeOut(float duration) { return FadeOut(duration, Option()); }
  Promise<> FadeIn(float duration);  // from the colour of the last fade-out

  void Created() override;
  void Update() override;
  void Destroyed() override;

 private:
  void Fade(float to, float duration);
  Task WaitForEnd();
  Task WaitForFadeIn();
  void Unlock();

  Ref<CanvasGroup> canvasGroup_;
  float alphaTo_ = 0, currentAlpha_ = 0, speed_ = 0;
  bool locking_ = false;
};

}  // namespace Kas
