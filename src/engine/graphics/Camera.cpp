#include "engine/graphics/Camera.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/graphics/Device.h"
#include "engine/graphics/PictureEffect.h"
#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(Camera);

static const bool joined = Scene::Join(Phase::Draw, [](double) {
  if (Device::IsOpen()) Camera::DrawAll();
});

void DrawWatcher::Enabled() { all.push_back(*this); }
void DrawWatcher::Disabled() { std::erase(all, Ref<DrawWatcher>(*this)); }

void Camera::Enabled() { all.push_back(this); }
void Camera::Disabled() { std::erase(all, this); }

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

bool Camera::Sees(const Bounds& bounds, const glm::mat4& place) const {
  glm::vec3 middle(place * glm::vec4(ToGlm(bounds.Middle), 1)), half = ToGlm(bounds.Half);
  return std::all_of(sides_.begin(), sides_.end(), [&](const glm::vec4& side) {
    glm::vec3 inwards(side);
    float reach = 0;
    for (int i = 0; i < 3; ++i) reach += std::abs(glm::dot(inwards, glm::vec3(place[i]))) * half[i];
    return glm::dot(inwards, middle) + side.w >= -reach;
  });
}

bool Camera::Seen::operator<(const Seen& other) const {
  if (IsSeeThrough != other.IsSeeThrough) return other.IsSeeThrough;
  if (Order != other.Order) return Order < other.Order;
  if (Queue != other.Queue) return Queue < other.Queue;
  if (Distance != other.Distance) return IsSeeThrough ? Distance > other.Distance : Distance < other.Distance;
  return SubOrder < other.SubOrder;
}

void Camera::FindSeen() {
  seen_.clear();
  auto view = GetView();
  screenMatrix_ = GetProjection() * view;
  eye_ = GetPlace()[3];
  auto rows = glm::transpose(screenMatrix_);
  for (int i = 0; i < 6; ++i) sides_[size_t(i)] = rows[3] + rows[i / 2] * (i % 2 ? -1.f : 1.f);
  for (auto* renderer : Renderer::GetAll()) {
    if (std::find(Layers.begin(), Layers.end(), renderer->Layer) == Layers.end()) continue;
    bool isSeen = false;
    Scene::Guard(*renderer, "IsSeenBy", [&] { isSeen = renderer->IsSeenBy(*this); });
    if (!isSeen) continue;
    auto place = renderer->GetObject().GetAbove<Transform>();
    float distance = place ? (view * place->GetMatrix()[3]).z : 0;
    for (size_t part = 0; part < renderer->GetPartCount(); ++part) {
      auto queue = renderer->GetQueue(part);
      seen_.push_back(
          {queue > Queue::CutOut, renderer->SortingOrder, queue, distance, renderer->SubOrder, renderer, part});
    }
  }
  std::stable_sort(seen_.begin(), seen_.end());
}

void Camera::DrawSeen() {
  glFrontFace(GL_CW);
  for (auto& seen : seen_) Scene::Guard(*seen.Renderer, "Draw", [&] { seen.Renderer->DrawPart(*this, seen.Part); });
}

void Camera::DrawSmooth() {
  auto viewport = GetSeenViewport();
  int width = int(std::lround(viewport.Width * float(Target ? Target->GetWidth() : Device::GetWidth())));
  int height = int(std::lround(viewport.Height * float(Target ? Target->GetHeight() : Device::GetHeight())));
  if (seen_.empty() || width <= 0 || height <= 0) return smooth_.reset();
  if (!smooth_ || smooth_->GetWidth() != width || smooth_->GetHeight() != height)
    smooth_ = std::make_unique<RenderTarget>("3D", width, height, true, Sampling::Exact, 4);
  RenderTarget::Use(smooth_.get());
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_DEPTH_BUFFER_BIT | GL_COLOR_BUFFER_BIT);
  DrawSeen();
  smooth_->Resolve();
  UseTarget();
  PictureEffect::Cover(smooth_->GetTexture());
}

void Camera::Draw() {
  auto tell = [this](auto hook) {
    for (size_t i = 0; i < DrawWatcher::all.size(); ++i)
      if (auto watcher = DrawWatcher::all[i]) Scene::Guard(*watcher, "Drawing", [&] { ((*watcher).*hook)(*this); });
  };
  tell(&DrawWatcher::BeforeDrawing);
  FindSeen();
  UseTarget();
  ClearTarget();
  if (IsSmooth) DrawSmooth();
  else DrawSeen();
  tell(&DrawWatcher::AfterDrawing);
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
