#pragma once

#include "engine/ui/Image.h"

namespace Kas {

/// Shows a list of pictures in turn on its object, so that the whole list plays AnimationSpeed times a second. Kept for
/// other content; nothing here uses it.
class SpriteAnimation : public Component {
 public:
  FIELD(std::vector<Asset<Sprite>>, Sprites);
  FIELD(float, AnimationSpeed, 1);
  FIELD(float, InitialAnimation, 0);  // where it starts, in pictures: 1.5 is halfway into the second

  void Start() override;
  void Update() override;

 private:
  double curTime_ = 0;  // in pictures
};

}  // namespace Kas
