#include "render/CameraManager.h"

#include <glm/gtc/matrix_transform.hpp>

#include "core/CamScaler.h"
#include "engine/Log.h"
#include "engine/graphics/Device.h"
#include "protocol/Handlers.h"
#include "render/ModelManager.h"
#include "render/TransformUtil.h"

namespace Kas {

REGISTER(CameraManager);

using Value = enum Game::CameraInfo::CameraList;

static const CamScaler::ResolutionInfo& GetScreen() {
  if (!CamScaler::CurrentScreenInfo) CamScaler::ResetAspect();
  return *CamScaler::CurrentScreenInfo;
}

// ---- The core moves a camera

void CameraManager::UpdateCamera(const Game::CameraInfo& info) {
  using Mode = enum Game::CameraInfo::Mode;
  if (info.Mode < Mode::CameraModeRoll || info.Mode > Mode::CameraModePosRot) throw std::runtime_error("Unknown mode");
  for (float value : info.CameraList)
    if (!std::isfinite(value)) throw std::runtime_error("a camera's values aren't all finite");
  auto& camera = *Camera3D.at(size_t(info.Index));
  auto& transform = *camera.GetObject().Get<Transform>();
  auto get = [&](Value value) { return info.CameraList.at(size_t(value)); };
  Vector3 position{-get(Value::PosX), get(Value::PosY), get(Value::PosZ)};
  Vector3 target{-get(Value::Pos2X), get(Value::Pos2Y), get(Value::Pos2Z)};
  Vector3 up{-get(Value::UpposX), get(Value::UpposY), get(Value::UpposZ)};
  position = position * 0.1f;
  target = target * 0.1f;
  bool isRoll = info.Mode == Mode::CameraModeRoll;
  transform.Position = isRoll ? Vector3{0, 0, 5} : position;
  transform.LookAt(isRoll ? Vector3() : target, up);
  camera.FieldOfView = get(Value::Fovy) / 3.1415927f * 180 * GetScreen().FieldOfView;

  if (!isRoll) return;
  auto cameraMatrix = glm::translate(glm::mat4(1), ToGlm(position));
  cameraMatrix = glm::rotate(cameraMatrix, glm::radians(get(Value::RotX)), {1, 0, 0});
  cameraMatrix = glm::rotate(cameraMatrix, glm::radians(-get(Value::RotY)), {0, 1, 0});
  cameraMatrix = glm::rotate(cameraMatrix, glm::radians(-get(Value::RotZ)), {0, 0, 1});
  TransformUtil::SetMatrixToTransform(transform, glm::inverse(cameraMatrix) * transform.GetMatrix());
}

void CameraManager::UpdateCameraMode(const Game::CameraModeInfo&) {
  if (ShowDebugInfo) Log::Info("[UpdateCameraMode] Camera2D.ClearFlags:{}", int(Camera2D->Clear));
}

// ---- Once a frame

void CameraManager::DrawFrame(const Game::DrawFrame& frame) {
  if (frame.CameraDisplaySplit) return Split(float(frame.CameraGameScissorLinePosX));
  Camera3D.at(1)->GetObject().SetActive(false);
  Camera3D[0]->Viewport = {0, 0, 1, 1};
}

/// lineX is an x coordinate on the core's screen, which is centred in ours.
void CameraManager::Split(float lineX) {
  constexpr double delay = 0.2;
  if (Time::Game < splitChangeStart_ + delay) return;
  splitChangeStart_ = Time::Game;
  auto& screen = GetScreen();
  float scale = screen.NativeToEngineScale * 0.5f, width = float(screen.Width);
  float leftShare = (scale * lineX + (width - scale * 960) * 0.5f) / width;
  Camera3D.at(1)->GetObject().SetActive(true);
  Camera3D[0]->Viewport = {0, 0, leftShare, 1};
  Camera3D[1]->Viewport = {leftShare, 0, 1, 1};
}

void CameraManager::Update() {
  auto bottomLeft = Camera2D->ScreenToWorld({0, 0, 0});
  auto topRight = Camera2D->ScreenToWorld({float(Device::GetWidth()), float(Device::GetHeight()), 0});
  Camera2dLeft = bottomLeft.X;
  Camera2dTop = -bottomLeft.Y;
  Camera2dRight = topRight.X;
  Camera2dBottom = topRight.Y;
  constexpr float halfHeight = 272;
  auto& screen = GetScreen();
  float size = screen.AspectRatio <= 0.5625f ? halfHeight : float(screen.UiFullHeight) / 1080 * halfHeight;
  Camera2D->OrthographicSize = Camera2DBg->OrthographicSize = size;
}

// ---- Effects and queries

void CameraManager::Set3D(const Game::OverlayInfo& overlay) {
  for (auto& camera : Camera3D) camera->GetObject().Get<PostEffectCamera3D>()->Set(overlay);
}

Vector2 CameraManager::GetCaptureTextureSize() {
  auto& screen = GetScreen();
  return {float(screen.UiFullWidth * 960 / 1906), float(screen.UiFullHeight * 544 / 1080)};
}

Game::GetLensflareDepthResult CameraManager::GetLensflareDepth(const Game::GetLensflareDepth& query) const {
  auto& capture = GetCamera3d().GetObject().Get<PostEffectCamera3D>()->GetCaptureTexture();
  int x = query.X / 4, y = query.Y / 4;
  if (!capture || x < 0 || y < 0 || x >= capture->GetWidth() || y >= capture->GetHeight()) return {};
  auto color = UnpackColor(capture->Read(x, y, 1, 1).GetColor(0, 0));
  return {.IsSky = 0.299f * color.R + 0.587f * color.G + 0.114f * color.B >= 0.25f};
}

TouchHit CameraManager::HitCheck(float x, float y) const {
  auto color = Camera3DOffscreen->GetHitColor(0, x, y);
  auto getByte = [](float channel) { return std::round(channel * 255); };
  auto hit = ModelManager::Instance->HitCheck({getByte(color.R), getByte(color.G), getByte(color.B)});
  hit.Color = color;
  return hit;
}

int CameraManager::GetHitColor(float x, float y, int type) const {
  return int(PackColor(Camera3DOffscreen->GetHitColor(type, x, y)) | 0xFF000000);
}

// ---- Messages

static const bool onCamera =
    Handlers::On<Game::CameraInfo>([](auto& info) { CameraManager::Instance->UpdateCamera(info); });
static const bool onCameraMode =
    Handlers::On<Game::CameraModeInfo>([](auto& info) { CameraManager::Instance->UpdateCameraMode(info); });
static const bool onFade = Handlers::On<Game::FadeInfo>([](auto& fade) { CameraManager::Instance->Set2D(fade); });
static const bool onOverlay =
    Handlers::On<Game::OverlayInfo>([](auto& overlay) { CameraManager::Instance->Set3D(overlay); });
static const bool onCapture =
    Handlers::On<Game::ScreenCapture>([](auto& capture) { CameraManager::Instance->ScreenCapture(capture.TexNo); });
static const bool onLensflare = Handlers::Answer<Game::GetLensflareDepth>(
    [](auto& query) { return CameraManager::Instance->GetLensflareDepth(query); }, Game::GetLensflareDepthResult{});
static const bool onOffscreenColor = Handlers::Answer<GameKa2::GetOffscreenColor>(
    [](auto& query) {
      constexpr float width = 120, height = 68;  // the size that the core assumes for the hidden picture
      auto color = CameraManager::Instance->GetHitColor(float(query.X) / width, float(query.Y) / height, query.Type);
      return GameKa2::GetOffscreenColorResult{.Color = color};
    },
    GameKa2::GetOffscreenColorResult{.Color = int(0xFF000000)});

}  // namespace Kas
