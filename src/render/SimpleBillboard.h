#pragma once

#include "engine/graphics/Camera.h"

namespace Kas {

/// Turns its object to each camera that draws it. Kept for other content; nothing here uses it.
class SimpleBillboard : public DrawWatcher {
 public:
  void BeforeDrawing(Camera& camera) override;
  void AfterDrawing(Camera& camera) override;

 private:
  Quaternion backupQuaternion_;
};

/// Turns its object to the core's main camera once, at the start. Kept for other content; nothing here uses it.
class Sprite3dFront : public Component {
 public:
  void Start() override;
};

}  // namespace Kas
