#include "game/InitializeDebugView.h"

#include "content/ResourceCache.h"
#include "core/GameSetting.h"
#include "engine/Log.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(InitializeDebugView);

void InitializeDebugView::Redraw() {
  GetObject().SetActive(GameSetting::DebugMenuEnabled);
  if (!GameSetting::DebugMenuEnabled) return;
  Scene::Guard(*this, "Redraw", [this] {
    auto device = Platform::Get().GetUniqueId();
    Log::Info("UID={}", device);
    DebugText->Text =
        fmt::format("ビルドタイプ: {}\nビルド番号: {}\nコミットID: {}\nアセバン使用: {}\n接続系: {}\nデバイスID: {}\n",
                    GameSetting::BuildType, GameSetting::BuildNumber, GameSetting::CommitId,
                    ResourceCache::EnableLoadDirect ? "False" : "True", GameSetting::CfsTag, device);
  });
}

}  // namespace Kas
