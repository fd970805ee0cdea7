#pragma once

#include "core/Singleton.h"
#include "engine/graphics/Camera.h"
#include "protocol/game/Camera.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/Textures.h"
#include "protocol/game_ka2/Queries.h"
#include "render/PostEffectCamera2D.h"
#include "render/PostEffectCamera3D.h"
#include "render/TouchMaterialRender.h"

namespace Kas {

/// Owns the cameras: the core moves those of the 3D world, splits the screen between them, and fades and captures the
/// picture.
class CameraManager : public MonoSingleton<CameraManager> {
 public:
  SETTING(bool, ShowDebugInfo, false);
  FIELD(std::vector<Ref<Camera>>, Camera3D);  // the main one, and the right half of a split screen
  FIELD(Ref<Camera>, Camera2D);
  FIELD(Ref<Camera>, Camera2DBg);
  FIELD(Ref<TouchMaterialRender>, Camera3DOffscreen);

  void UpdateCamera(const Game::CameraInfo& info);
  void UpdateCameraMode(const Game::CameraModeInfo& info);
  void DrawFrame(const Game::DrawFrame& frame);
  void Set2D(const Game::FadeInfo& fade) { GetPostEffect2D().Set(fade); }
  void Set3D(const Game::OverlayInfo& overlay);
  void ScreenCapture(int number) { GetPostEffect2D().ScreenCapture(number); }
  Game::GetLensflareDepthResult GetLensflareDepth(const Game::GetLensflareDepth& query) const;

  /// Finds what lies at a point of the screen in the 3D world. x and y are fractions of the screen's width and height,
  /// from the bottom left.
  TouchHit HitCheck(float x, float y) const;
  /// Finds only the hit colour at a point, with red in the lowest byte.
  int GetHitColor(float x, float y, int type) const;

  PostEffectCamera2D& GetPostEffect2D() const { return *Camera2D->GetObject().Get<PostEffectCamera2D>(); }
  Camera& GetCamera3d() const { return *Camera3D.at(0); }
  bool Is2DCameraFadeBlack() const { return GetPostEffect2D().IsBlack(); }

  // The edges of the 2D camera's view. Despite their names, Top is the bottom edge, measured downwards from the canvas'
  // bottom edge, and Bottom the top one, measured upwards from there.
  float Camera2dLeft = 0, Camera2dTop = 0, Camera2dRight = 960, Camera2dBottom = 544;

  /// The size of screen captures.
  static Vector2 GetCaptureTextureSize();

  void Update() override;

 private:
  void Split(float lineX);
  double splitChangeStart_ = 0;
};

}  // namespace Kas
