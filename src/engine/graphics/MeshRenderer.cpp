#include "engine/graphics/MeshRenderer.h"

#include <GLES3/gl3.h>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Program.h"

namespace Kas {

REGISTER(MeshRenderer);

Material& MeshRenderer::GetOwnMaterial(size_t index) {
  auto& material = Materials.at(index);
  if (!material->Name.ends_with(" (Instance)")) {
    material = std::make_shared<Material>(*material);
    material->Name += " (Instance)";
  }
  return *material;
}

void MeshRenderer::Draw(const Camera& camera) {
  if (!Mesh) return;
  auto place = GetObject().GetAbove<Transform>();
  auto world = place ? place->GetMatrix() : glm::mat4(1);
  auto screen = camera.GetProjection() * camera.GetView() * world;
  for (auto& material : Materials) {
    auto& program = material->Use();
    glUniformMatrix4fv(program.GetPlace("uWorld"), 1, GL_FALSE, &world[0][0]);
    glUniformMatrix4fv(program.GetPlace("uScreen"), 1, GL_FALSE, &screen[0][0]);
    Mesh->Draw();
  }
}

}  // namespace Kas
