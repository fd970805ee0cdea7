#pragma once

#include "ui/widgets/PoolBehaviour.h"

namespace Kas {

/// The light under a finger. It returns to its pool after a moment.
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

}  // namespace Kas
