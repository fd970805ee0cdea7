#include "engine/graphics/Camera.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/graphics/Device.h"
#include "engine/graphics/PictureEffect.h"
#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(Camera);

static const bool isAdded = Scene::AddCallback(Phase::Draw, [](double) {
  if (Device::IsOpen()) Camera::DrawAll();
});

void DrawWatcher::Enabled() { all.push_back(*this); }
void DrawWatcher::Disabled() { std::erase(all, Ref<DrawWatcher>(*this)); }

void Camera::Enabled() { all.push_back(this); }
void Camera::Disabled() { std::erase(all, this); }

glm::mat4 Camera::GetWorldMatrix() const {
  auto transform = GetObject().GetInParent<Transform>();
  return transform ? transform->GetMatrix() : glm::mat4(1);
}

glm::mat4 Camera::GetView() const {
  auto world = GetWorldMatrix();
  for (int i = 0; i < 3; ++i) world[i] /= std::max(glm::length(glm::vec3(world[i])), 1e-6f);  // scale doesn't count
  return glm::inverse(world);
}

float Camera::GetAspect() const {
  auto width = float(Target ? Target->GetWidth() : Device::GetWidth());
  auto height = float(Target ? Target->GetHeight() : Device::GetHeight());
  auto viewport = GetVisibleViewport();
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
  auto viewport = GetVisibleViewport();
  float x = (point.X / width - viewport.X) / viewport.Width * 2 - 1;
  float y = (point.Y / height - viewport.Y) / viewport.Height * 2 - 1;
  float halfHeight = IsOrthographic ? OrthographicSize : std::tan(glm::radians(FieldOfView) / 2) * point.Z;
  return ToVector3(
      glm::vec3(glm::inverse(GetView()) * glm::vec4(x * halfHeight * GetAspect(), y * halfHeight, point.Z, 1)));
}

Rectangle Camera::GetVisibleArea() const {
  auto middle = GetWorldMatrix()[3];
  float halfWidth = OrthographicSize * GetAspect();
  return {middle.x - halfWidth, middle.y - OrthographicSize, halfWidth * 2, OrthographicSize * 2};
}

void Camera::ClearTarget() const {
  if (Clear == Clearing::Nothing || (Clear == Clearing::Depth && !HasDrawn())) return;
  glDepthMask(GL_TRUE);
  glClearColor(Background.R, Background.G, Background.B, Background.A);
  glClear(GL_DEPTH_BUFFER_BIT | (Clear == Clearing::Color ? GL_COLOR_BUFFER_BIT : 0));
}

bool Camera::Sees(const Bounds& bounds, const glm::mat4& world) const {
  glm::vec3 center(world * glm::vec4(ToGlm(bounds.Center), 1)), half = ToGlm(bounds.HalfSize);
  return std::all_of(frustumPlanes_.begin(), frustumPlanes_.end(), [&](const glm::vec4& plane) {
    glm::vec3 normal(plane);
    float radius = 0;
    for (int i = 0; i < 3; ++i) radius += std::abs(glm::dot(normal, glm::vec3(world[i]))) * half[i];
    return glm::dot(normal, center) + plane.w >= -radius;
  });
}

bool Camera::VisiblePart::operator<(const VisiblePart& other) const {
  if (IsTransparent != other.IsTransparent) return other.IsTransparent;
  if (Order != other.Order) return Order < other.Order;
  if (Queue != other.Queue) return Queue < other.Queue;
  if (Distance != other.Distance) return IsTransparent ? Distance > other.Distance : Distance < other.Distance;
  return SubOrder < other.SubOrder;
}

void Camera::FindVisibleParts() {
  visibleParts_.clear();
  auto view = GetView();
  screenMatrix_ = GetProjection() * view;
  eye_ = GetWorldMatrix()[3];
  auto rows = glm::transpose(screenMatrix_);
  for (int i = 0; i < 6; ++i) frustumPlanes_[size_t(i)] = rows[3] + rows[i / 2] * (i % 2 ? -1.f : 1.f);
  for (auto* renderer : Renderer::GetAll()) {
    if (std::find(Layers.begin(), Layers.end(), renderer->Layer) == Layers.end()) continue;
    bool isSeen = false;
    Scene::Guard(*renderer, "IsSeenBy", [&] { isSeen = renderer->IsSeenBy(*this); });
    if (!isSeen) continue;
    auto transform = renderer->GetObject().GetInParent<Transform>();
    float distance = transform ? (view * transform->GetMatrix()[3]).z : 0;
    for (size_t part = 0; part < renderer->GetPartCount(); ++part) {
      auto queue = renderer->GetQueue(part);
      visibleParts_.push_back(
          {queue > DrawQueue::CutOut, renderer->SortingOrder, queue, distance, renderer->SubOrder, renderer, part});
    }
  }
  std::stable_sort(visibleParts_.begin(), visibleParts_.end());
}

void Camera::DrawVisibleParts() {
  glFrontFace(GL_CW);
  for (auto& part : visibleParts_)
    Scene::Guard(*part.Renderer, "Draw", [&] { part.Renderer->DrawPart(*this, part.Part); });
}

void Camera::DrawSmooth() {
  auto viewport = GetVisibleViewport();
  int width = int(std::lround(viewport.Width * float(Target ? Target->GetWidth() : Device::GetWidth())));
  int height = int(std::lround(viewport.Height * float(Target ? Target->GetHeight() : Device::GetHeight())));
  if (visibleParts_.empty() || width <= 0 || height <= 0) return smoothTarget_.reset();
  if (!smoothTarget_ || smoothTarget_->GetWidth() != width || smoothTarget_->GetHeight() != height)
    smoothTarget_ = std::make_unique<RenderTarget>("3D", width, height, true, Sampling::Exact, 4);
  RenderTarget::Use(smoothTarget_.get());
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_DEPTH_BUFFER_BIT | GL_COLOR_BUFFER_BIT);
  DrawVisibleParts();
  smoothTarget_->Resolve();
  UseTarget();
  PictureEffect::Cover(smoothTarget_->GetTexture());
}

void Camera::Draw() {
  auto notify = [this](auto hook) {
    for (size_t i = 0; i < DrawWatcher::all.size(); ++i)
      if (auto watcher = DrawWatcher::all[i]) Scene::Guard(*watcher, "Drawing", [&] { ((*watcher).*hook)(*this); });
  };
  notify(&DrawWatcher::BeforeDrawing);
  FindVisibleParts();
  UseTarget();
  ClearTarget();
  if (IsSmooth) DrawSmooth();
  else DrawVisibleParts();
  notify(&DrawWatcher::AfterDrawing);
  if (auto postProcessor = GetObject().Get<PostProcessor>())
    Scene::Guard(*this, "PictureDrawn", [&] { postProcessor->PictureDrawn(*this); });
}

void Camera::DrawAll() {
  Device::Clear();
  auto cameras = all;
  std::stable_sort(cameras.begin(), cameras.end(), [](Camera* a, Camera* b) { return a->Order < b->Order; });
  for (auto* camera : cameras) camera->Draw();
  RenderTarget::Use(nullptr);
}

}  // namespace Kas
