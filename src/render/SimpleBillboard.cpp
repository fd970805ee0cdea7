#include "render/SimpleBillboard.h"

#include "render/ModelManager.h"

namespace Kas {

REGISTER(SimpleBillboard);
REGISTER(Sprite3dFront);

void SimpleBillboard::BeforeDrawing(Camera& camera) {
  auto& transform = *GetObject().Get<Transform>();
  backupQuaternion_ = transform.Rotation;
  auto axes = glm::inverse(camera.GetView());
  transform.SetWorldRotation(Transform::GetLookRotation(glm::vec3(axes[2]), glm::vec3(axes[1])));
}

void SimpleBillboard::AfterDrawing(Camera&) { GetObject().Get<Transform>()->Rotation = backupQuaternion_; }

void Sprite3dFront::Start() { ModelManager::TurnToCamera(*GetObject().Get<Transform>()); }

}  // namespace Kas
