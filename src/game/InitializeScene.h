#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// The start of the program: brings content and master data, then the game manager to life.
class InitializeScene : public Component {
 public:
  void Start() override { Run(Initialize()); }

 private:
  Task Initialize();
};

}  // namespace Kas
