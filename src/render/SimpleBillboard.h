#pragma once

#include "engine/graphics/Camera.h"

namespace Kas {

/// Faces each camera that draws it. For other content: nothing here uses it.
class SimpleBillboard : public DrawWatcher {
 public:
  void BeforeDrawing(Camera& camera) override;
  void AfterDrawing(Camera& camera) override;

 private:
  Quaternion backupQuaternion_;
};

/// Turns to the core's main camera once. For other content: nothing here uses it.
class Sprite3dFront : public Component {
 public:
  void Start() override;
};

}  // namespace Kas
