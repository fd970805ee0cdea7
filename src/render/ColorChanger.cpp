#include "render/ColorChanger.h"

namespace Kas {

REGISTER(ColorChanger);

void ColorChanger::Update() {
  if (shown_ == Color) return;
  shown_ = Color;
  for (auto& renderer : GetObject().GetAllInChildren<MeshRenderer>())
    for (size_t i = 0; renderer->GetObject().IsActiveInScene() && i < renderer->Materials.size(); ++i)
      renderer->GetOwnMaterial(i).SetColor(Color);
}

}  // namespace Kas
