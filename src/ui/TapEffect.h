#pragma once

#include "engine/async/Tween.h"
#include "ui/PoolBehaviour.h"

namespace Kas {

/// What lights up under a finger. It goes back to its pool after a moment.
class TapEffect : public Component {
 public:
  void Init(PoolBehaviour& pool);
  void Update() override;

 private:
  double startAt_ = 0;
  Ref<PoolBehaviour> pool_;
};

/// Shows an effect for each new touch.
class TapEffectManager : public Component {
 public:
  FIELD(Ref<PoolBehaviour>, Pool);
  void Update() override;

 private:
  bool pushed_ = false;
};

/// Glides to what is chosen, and takes its size.
class KaCursor : public Component {
 public:
  void Move(Object& target, double seconds);
};

/// Turns on and on.
class ZRotation : public Component {
 public:
  FIELD(float, Dulation, 1);  // seconds for each turn
  FIELD(bool, Flip, false);
  bool StartRotation();
  void Start() override { StartRotation(); }

 private:
  bool isRunning_ = false;
};

}  // namespace Kas
