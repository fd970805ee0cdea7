#pragma once

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Renderer.h"

namespace Kas {

/// Shows a mesh where its object stands, or where its bones are.
class MeshRenderer : public Renderer {
 public:
  FIELD(std::shared_ptr<Kas::Mesh>, Mesh, nullptr);
  FIELD(std::vector<std::shared_ptr<Material>>, Materials);  // for each part; further ones draw the last part again
  FIELD(std::vector<Ref<Transform>>, Bones);                 // in the order in which the mesh counts them

  /// A copy of its own of one that others use too, named "… (Instance)"; made once.
  Material& GetOwnMaterial(size_t index = 0);

  bool IsSeenBy(const Camera& camera) override;
  size_t GetPartCount() const override { return Materials.size(); }
  Kas::Queue GetQueue(size_t part) const override { return Materials[part]->Queue; }
  void DrawPart(const Camera& camera, size_t part) override;
  void Draw(const Camera& camera) override;
  ~MeshRenderer() override;

 private:
  void TakePose();
  void UsePose();
  std::vector<glm::vec4> pose_;  // three rows for each bone, from the mesh to the world
  bool isPoseOnGpu_ = false;
  unsigned poseBuffer_ = 0;
};

}  // namespace Kas
