#include "game/ResourceCleanup.h"

#include <utility>

#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "render/ModelManager.h"
#include "ui/FrameState.h"

namespace Kas {

static bool ShowsMessage(const Game::UpdateFrame& frame) {
  if (GameSetting::IsKa1) return AppUtil::IsSpfFlgTrue(frame.ScriptData.SpfFlg, Game::SCDATA_SPF_MESS_DRAW);
  return Ka2State::IsMessage(frame);
}

bool ResourceCleanup::IsCleanupDue(const Game::UpdateFrame& frame) {
  auto getPlace = [](auto& script) { return Place{script.MainFilname0, script.MainFilname1, script.MainFilname2}; };
  auto place = GameSetting::IsKa1 ? getPlace(frame.ScriptData) : getPlace(frame.Ka2ScriptData);
  bool wasMessageShown = std::exchange(isMessageShown_, ShowsMessage(frame));
  auto old = std::exchange(place_, place);
  if (!GameSetting::IsKa1 && place.Progress != old.Progress && ModelManager::HasInstance())
    ModelManager::Instance->ResetGlitchShader();
  if (place != old) return true;
  if (wasMessageShown && !isMessageShown_) return ++messages_ == 10;

  using Mode = enum GameKa2::Ka2HsTrial::Mode;
  auto mode = frame.Ka2HsTrial.Mode;
  bool hasModeChanged = !GameSetting::IsKa1 && std::exchange(trialMode_, mode) != mode;
  return hasModeChanged && (mode == Mode::ModeHanronIn || mode == Mode::ModeHanronTalkIn);
}

void ResourceCleanup::Update(const Game::UpdateFrame& frame) {
  if (!IsCleanupDue(frame)) return;
  messages_ = 0;
  ResourceCache::ReleaseAll();
}

}  // namespace Kas
