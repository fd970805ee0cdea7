#pragma once

#include "content/Resource.h"
#include "core/FrameHooks.h"
#include "core/Singleton.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/Models.h"
#include "render/GmoInfo.h"
#include "render/TouchMaterialRender.h"

namespace Kas {

/// Keeps the core's models: the files that it has loaded, and the copies of them in the world.
class ModelManager : public MonoSingleton<ModelManager> {
 public:
  SETTING(bool, LogEnabled, false);
  FIELD(Asset<Shader>, UnlitColorShader);           // materials with this shader keep their own colour
  FIELD(Asset<Shader>, BgModelShader);              // for a few backgrounds, by day
  FIELD(Asset<Shader>, BgModelNightShader);         // for the same backgrounds, by night
  static inline constinit Hook<int()> GetTimeMode;  // 1 by day, from 2 on by night

  Game::LoadModelResult LoadModel(int64_t address, int fileNo);
  void UnloadModel(const Game::UnloadModel& request);
  Game::GmoLoadResult GmoLoad(const Game::GmoLoad& request);
  Game::GmoUnloadResult GmoUnload(const Game::GmoUnload& request);
  void ReplaceModelTexture(const Game::ReplaceModelTexture& request);
  void GmoAnimStartDelay(const Game::GmoAnimeStartDelay& request);
  Game::GmoAnimeEndGetResult GmoAnimeEndGet(int modelNo, int clipNo);

  /// Shows what the core lists, and hides the others.
  void DrawModel(const Game::DrawFrame& frame);
  /// Restores the shaders of all characters that glitched.
  void ResetGlitchShader();

  /// Removes all files and models, since another core begins without any.
  void Clear();

  Ref<GmoInfo> FindModel(int modelNo, bool throwIfNotFound) const;

  /// Finds the model or billboard with this hit colour.
  TouchHit HitCheck(Vector3 color) const;

  /// Returns the layer for one of the core's offscreen types. Throws for an unknown type.
  static Layer GetLayerFromOffscreenType(int type);
  static bool IsOffscreenType(int type) { return GetLayerFromOffscreenType(type) == Layer::OffscreenOnly; }
  /// Turns an object towards the main camera, but keeps it upright.
  static void TurnToCamera(Transform& transform);

 private:
  using Entry = Game::DrawFrame::GmoInfo;
  struct GmoFile {
    RcObject<Object> Pack;
    Asset<Clip> Animation;  // the file's extra clip, or none
  };
  void Place(const Entry& entry);
  void SetLook(GmoInfo& model, const Entry& entry, Layer layer) const;
  void StartGlitch(const GmoInfo& model);
  static void StartClip(GmoInfo& model);

  std::map<int, Ref<GmoInfo>> modelList_;
  std::map<int, GmoFile> gmoFileList_;
  std::vector<std::pair<std::weak_ptr<Material>, Asset<Shader>>> shaderBackupList_;
};

}  // namespace Kas
