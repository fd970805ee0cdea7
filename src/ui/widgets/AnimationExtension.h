#pragma once

#include "engine/animation/ClipAnimation.h"
#include "engine/async/Promise.h"
#include "engine/scene/Event.h"
#include "engine/ui/Image.h"

namespace Kas {

/// Plays a clip, and tells in the first frame in which nothing plays.
namespace AnimationEx {
Promise<> PlayAndWait(ClipAnimation& self, std::string_view name = "");
Promise<> ReversePlay(ClipAnimation& self, std::string_view name = "");
/// From the beginning, or at a speed below 0 backwards from the end.
Promise<> Replay(ClipAnimation& self, double speed = 1, std::string_view name = "");
}  // namespace AnimationEx

/// Reports the end of the clip that its object plays. For other content: nothing here uses it.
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

/// Shows pictures in turn. For other content: nothing here uses it.
class AnimationImage : public Component {
 public:
  FIELD(std::vector<Asset<Sprite>>, Sprites);
  FIELD(float, Duration, 0.1f);  // of each

  void Created() override;
  void Update() override;

 private:
  void Show();
  Ref<Image> image_;
  size_t counter_ = 0;
  double startTime_ = 0;
};

}  // namespace Kas
