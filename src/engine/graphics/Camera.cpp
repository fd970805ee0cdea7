#include "engine/graphics/Camera.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/graphics/Device.h"
#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(Camera);

static const bool joined = Scene::Join(Phase::Draw, [](double) {
  if (Device::IsOpen()) Camera::DrawAll();
});

void Camera::Enabled() { all.push_back(this); }
void Camera::Disabled() { all.erase(std::remove(all.begin(), all.end(), this), all.end()); }

glm::mat4 Camera::GetPlace() const {
  auto transform = GetObject().GetAbove<Transform>();
  return transform ? transform->GetMatrix() : glm::mat4(1);
}

glm::mat4 Camera::GetView() const {
  auto place = GetPlace();
  for (int i = 0; i < 3; ++i) place[i] /= std::max(glm::length(glm::vec3(place[i])), 1e-6f);  // scale doesn't count
  return glm::inverse(place);
}

float Camera::GetAspect() const {
  auto width = float(Target ? Target->GetWidth() : Device::GetWidth());
  auto height = float(Target ? Target->GetHeight() : Device::GetHeight());
  auto viewport = GetSeenViewport();
  return width * viewport.Width / std::max(height * viewport.Height, 1.f);
}

glm::mat4 Camera::GetProjection() const {
  float aspect = std::max(GetAspect(), 0.001f), size = OrthographicSize;
  if (IsOrthographic) return glm::orthoLH_NO(-size * aspect, size * aspect, -size, size, Near, Far);
  return glm::perspectiveLH_NO(glm::radians(std::clamp(FieldOfView, 1.f, 179.f)), aspect, Near, Far);
}

Vector3 Camera::ScreenToWorld(Vector3 point) const {
  auto width = float(Target ? Target->GetWidth() : Device::GetWidth());
  auto height = float(Target ? Target->GetHeight() : Device::GetHeight());
  auto viewport = GetSeenViewport();
  float x = (point.X / width - viewport.X) / viewport.Width * 2 - 1;
  float y = (point.Y / height - viewport.Y) / viewport.Height * 2 - 1;
  float up = IsOrthographic ? OrthographicSize : std::tan(glm::radians(FieldOfView) / 2) * point.Z;
  return ToVector3(glm::vec3(glm::inverse(GetView()) * glm::vec4(x * up * GetAspect(), y * up, point.Z, 1)));
}

Rectangle Camera::GetSeenArea() const {
  auto middle = GetPlace()[3];
  float width = OrthographicSize * GetAspect();
  return {middle.x - width, middle.y - OrthographicSize, width * 2, OrthographicSize * 2};
}

void Camera::ClearTarget() const {
  if (Clear == Clearing::Nothing || (Clear == Clearing::Depth && !HasDrawn())) return;
  glDepthMask(GL_TRUE);
  glClearColor(Background.R, Background.G, Background.B, Background.A);
  glClear(GL_DEPTH_BUFFER_BIT | (Clear == Clearing::Color ? GL_COLOR_BUFFER_BIT : 0));
}

void Camera::FindSeen() {
  seen_.clear();
  auto view = GetView();
  for (auto* renderer : Renderer::GetAll()) {
    if (std::find(Layers.begin(), Layers.end(), renderer->Layer) == Layers.end()) continue;
    auto place = renderer->GetObject().GetAbove<Transform>();
    float distance = place ? (view * place->GetMatrix()[3]).z : 0;
    seen_.push_back({renderer->SortingOrder, distance, renderer->SubOrder, renderer});
  }
  std::stable_sort(seen_.begin(), seen_.end(), [](const Seen& a, const Seen& b) {
    if (a.Order != b.Order) return a.Order < b.Order;
    return a.Distance != b.Distance ? a.Distance > b.Distance : a.SubOrder < b.SubOrder;
  });
}

void Camera::Draw() {
  FindSeen();
  UseTarget();
  ClearTarget();
  glFrontFace(GL_CW);
  for (auto& seen : seen_) Scene::Guard(*seen.Renderer, "Draw", [&] { seen.Renderer->Draw(*this); });
  if (auto step = GetObject().Get<PictureStep>())
    Scene::Guard(*this, "PictureDrawn", [&] { step->PictureDrawn(*this); });
}

void Camera::DrawAll() {
  Device::Clear();
  auto cameras = all;
  std::stable_sort(cameras.begin(), cameras.end(), [](Camera* a, Camera* b) { return a->Order < b->Order; });
  for (auto* camera : cameras) camera->Draw();
  RenderTarget::Use(nullptr);
}

}  // namespace Kas
