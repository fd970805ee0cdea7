#pragma once

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Renderer.h"

namespace Kas {

/// Shows a mesh where its object stands.
class MeshRenderer : public Renderer {
 public:
  std::shared_ptr<Kas::Mesh> Mesh;
  std::vector<std::shared_ptr<Material>> Materials;  // the mesh is drawn once with each

  /// A copy of its own of one that others use too, named "… (Instance)"; made once.
  Material& GetOwnMaterial(size_t index = 0);

  void Draw(const Camera& camera) override;
};

}  // namespace Kas
