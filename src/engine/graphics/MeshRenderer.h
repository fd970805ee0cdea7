#pragma once

#include "engine/graphics/Material.h"
#include "engine/graphics/Mesh.h"
#include "engine/graphics/Renderer.h"

namespace Kas {

/// Shows a mesh at the position of its object or, if it has bones, at theirs.
class MeshRenderer : public Renderer {
 public:
  FIELD(std::shared_ptr<Kas::Mesh>, Mesh, nullptr);
  FIELD(std::vector<std::shared_ptr<Material>>, Materials);  // for each part; further ones draw the last part again
  FIELD(std::vector<Ref<Transform>>, Bones);                 // in the same order as the mesh's bones

  /// A material that only this renderer uses: the first call replaces the shared one with a copy, named "… (Instance)".
  Material& GetOwnMaterial(size_t index = 0);

  bool IsSeenBy(const Camera& camera) override;
  size_t GetPartCount() const override { return Materials.size(); }
  DrawQueue GetQueue(size_t part) const override { return Materials[part]->Queue; }
  void DrawPart(const Camera& camera, size_t part) override;
  void Draw(const Camera& camera) override;
  ~MeshRenderer() override;

 private:
  void UpdatePose();
  void UsePose();
  std::vector<glm::vec4> pose_;  // three rows for each bone, from the mesh to the world
  bool isPoseOnGpu_ = false;
  unsigned poseBuffer_ = 0;
};

}  // namespace Kas
