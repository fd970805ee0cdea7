#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/async/Promise.h"
#include "engine/scene/Event.h"
#include "engine/ui/Image.h"

namespace Kas {

/// Functions that play a clip. Their promises are resolved in the first frame in which nothing plays any more.
namespace AnimationEx {
Promise<> PlayAndWait(ClipAnimation& self, std::string_view name = "");
Promise<> ReversePlay(ClipAnimation& self, std::string_view name = "");
/// Plays from the beginning, or with a negative speed backwards from the end.
Promise<> Replay(ClipAnimation& self, double speed = 1, std::string_view name = "");
}  // namespace AnimationEx

/// Reports the end of the clip that its object plays. Kept for other content; nothing here uses it.
class AnimationExtension : public Component {
 public:
  FIELD(bool, DestroyOnFinish, false);
  FIELD(std::vector<std::string>, SoundNames);
  FIELD(Event, OnFinished);

  Promise<> Finished();
  METHOD(FinishEvent);
  METHOD(PlaySound, int number);

  void Created() override { animation_ = GetObject().Get<ClipAnimation>(); }
  void Update() override;

 private:
  bool playing_ = true;
  std::vector<Promise<>> waiting_;
  Ref<ClipAnimation> animation_;
};

/// Shows pictures in turn. Kept for other content; nothing here uses it.
class AnimationImage : public Component {
 public:
  FIELD(std::vector<Asset<Sprite>>, Sprites);
  FIELD(float, Duration, 0.1f);  // seconds for each picture

  void Created() override;
  void Update() override;

 private:
  void Show();
  Ref<Image> image_;
  size_t counter_ = 0;
  double startTime_ = 0;
};

}  // namespace Kas
