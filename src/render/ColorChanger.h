#pragma once

#include "engine/graphics/MeshRenderer.h"

namespace Kas {

/// Gives one colour to all meshes on and below its object. Kept for other content; nothing here uses it.
class ColorChanger : public Component {
 public:
  FIELD(Kas::Color, Color, White);
  void Update() override;

 private:
  std::optional<Kas::Color> shown_;
};

}  // namespace Kas
