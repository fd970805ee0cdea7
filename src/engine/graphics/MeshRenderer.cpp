#include "engine/graphics/MeshRenderer.h"

#include <GLES3/gl3.h>

#include "engine/graphics/Camera.h"
#include "engine/graphics/Program.h"

namespace Kas {

REGISTER(MeshRenderer);

MeshRenderer::~MeshRenderer() {
  if (poseBuffer_) glDeleteBuffers(1, &poseBuffer_);
}

Material& MeshRenderer::GetOwnMaterial(size_t index) {
  auto& material = Materials.at(index);
  if (!material->Name.ends_with(" (Instance)")) {
    material = std::make_shared<Material>(*material);
    material->Name += " (Instance)";
  }
  return *material;
}

static const glm::mat4& GetWorldMatrix(const Object& object) {
  static const glm::mat4 identity(1);
  auto transform = object.GetInParent<Transform>();
  return transform ? transform->GetMatrix() : identity;
}

void MeshRenderer::UpdatePose() {
  auto count = std::min(Bones.size(), Mesh->Bones.size());
  pose_.resize(Mesh->Bones.size() * 3);
  for (size_t i = 0; i < count; ++i) {
    auto rows = glm::transpose(Bones[i]->GetMatrix() * Mesh->Bones[i].FromMesh);
    std::copy_n(&rows[0], 3, &pose_[i * 3]);
  }
  isPoseOnGpu_ = false;
}

bool MeshRenderer::IsSeenBy(const Camera& camera) {
  if (!Mesh || Materials.empty()) return false;
  if (Mesh->Bones.empty()) return camera.Sees(Mesh->GetBounds(), GetWorldMatrix(GetObject()));
  UpdatePose();
  for (size_t i = 0; i < Mesh->Bones.size(); ++i) {
    glm::mat4 rows(pose_[i * 3], pose_[i * 3 + 1], pose_[i * 3 + 2], glm::vec4(0, 0, 0, 1));
    if (camera.Sees(Mesh->GetBoneBounds()[i], glm::transpose(rows))) return true;
  }
  return false;
}

void MeshRenderer::DrawPart(const Camera& camera, size_t part) {
  bool hasBones = !Mesh->Bones.empty();
  auto& program = Materials[part]->Use(hasBones);
  glUniformMatrix4fv(program.GetLocation("uScreen"), 1, GL_FALSE, &camera.GetScreenMatrix()[0][0]);
  glUniform3fv(program.GetLocation("uEye"), 1, &camera.GetEye()[0]);
  if (hasBones) UsePose();
  else glUniformMatrix4fv(program.GetLocation("uWorld"), 1, GL_FALSE, &GetWorldMatrix(GetObject())[0][0]);
  Mesh->Draw(std::min(part, Mesh->GetPartCount() - 1));
  Material::Unbind();
}

void MeshRenderer::UsePose() {
  if (!poseBuffer_) glGenBuffers(1, &poseBuffer_);
  glBindBufferBase(GL_UNIFORM_BUFFER, 0, poseBuffer_);
  if (std::exchange(isPoseOnGpu_, true)) return;
  auto size = GLsizeiptr(MeshData::MaxBones * 3 * sizeof(glm::vec4));  // the shader needs a buffer of full size
  pose_.resize(MeshData::MaxBones * 3);
  glBufferData(GL_UNIFORM_BUFFER, size, pose_.data(), GL_DYNAMIC_DRAW);
}

void MeshRenderer::Draw(const Camera& camera) {
  if (IsSeenBy(camera))
    for (size_t part = 0; part < Materials.size(); ++part) DrawPart(camera, part);
}

}  // namespace Kas
