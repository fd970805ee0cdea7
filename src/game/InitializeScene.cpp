#include "game/InitializeScene.h"

#include "content/G.h"
#include "content/PreloadResource.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/Configure.h"
#include "core/GameSetting.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "game/GameManager.h"
#include "save/OptionManager.h"
#include "save/SaveDataManager.h"
#include "screens/UnbuiltView.h"
#include "ui/Browser.h"
#include "ui/WindowTemplate.h"

namespace Kas {

REGISTER(InitializeScene);

static void PreloadScreens() {
  WindowTemplate::RegisterAll();
  for (auto& name : GameSetting::IsKa1 ? GameManager::GameViewListKa1 : GameManager::GameViewListKa2) {
    auto path = AppUtil::GetTitleDir() + "/" + name;
    bool isBuilt = Files::Find("templates/" + path + ".xml").has_value();
    PreloadResource::Register(name, isBuilt ? Templates::Load(path) : MakeUnbuiltView(name));
  }
}

Task InitializeScene::Initialize() {
  Configure::Init();
  Templates::Look = GameSetting::IsKa1 ? "blue" : "car";
  Scene::Load("start/Managers");
  SaveDataManager::Instance->Init();
  co_await DownloadPanel->DownloadInitialPack();
  co_await DownloadPanel->DownloadCfs();
  G::FileSystem = RogueFileSystem::Instance;
  G::LoadAll();
  ResourceCache::Init();
  PreloadScreens();
  co_await GameManager::Instance->Init();
  if (GameSetting::IsKa1) OptionManager::Instance->Init();  // the second title does so on its title page
  Browser::GoTo(StartUrl.empty() ? "TitlePage" : StartUrl);
  GetObject().Destroy();
}

}  // namespace Kas
