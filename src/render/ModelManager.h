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
  FIELD(Asset<Shader>, UnlitColorShader);           // the core doesn't colour what has it
  FIELD(Asset<Shader>, BgModelShader);              // of a few backgrounds by day
  FIELD(Asset<Shader>, BgModelNightShader);         // and by night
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
  /// Gives the characters that glitched their own looks back.
  void ResetGlitchShader();

  /// Forgets all files and models: another core begins without any.
  void Clear();

  Ref<GmoInfo> FindModel(int modelNo, bool throwIfNotFound) const;

  /// What has a colour that was picked out of the hidden picture.
  TouchHit HitCheck(Vector3 color) const;

  /// Where the core wants something to be seen. Throws for a type that doesn't exist.
  static Layer GetLayerFromOffscreenType(int type);
  static bool IsOffscreenType(int type) { return GetLayerFromOffscreenType(type) == Layer::OffscreenOnly; }
  /// Upright.
  static void TurnToCamera(Transform& transform);

 private:
  using Entry = Game::DrawFrame::GmoInfo;
  struct GmoFile {
    RcObject<Object> Pack;
    Asset<Clip> Animation;  // an extra one, or none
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
