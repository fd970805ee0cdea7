#include "game/InitializeScene.h"

#include <algorithm>
#include <filesystem>

#include "content/G.h"
#include "content/PreloadResource.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/Configure.h"
#include "core/GameSetting.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/scene/Template.h"
#include "game/GameManager.h"

namespace Kas {

REGISTER(InitializeScene);

/// The packs of the running title, which lie beside the program.
static void MountContent() {
  auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packs" / AppUtil::GetTitleDir();
  std::vector<std::filesystem::path> packs;
  for (auto& file : std::filesystem::directory_iterator(folder)) packs.push_back(file.path());
  std::sort(packs.begin(), packs.end());
  UnionFileSystem::Members members;
  for (auto& pack : packs) members.push_back(std::make_shared<PackFileSystem>(pack));
  RogueFileSystem::Init(std::move(members));
}

static void PreloadScreens() {
  for (auto& name : GameSetting::IsKa1 ? GameManager::GameViewListKa1 : GameManager::GameViewListKa2) {
    auto path = AppUtil::GetTitleDir() + "/" + name;
    if (Files::Find("templates/" + path + ".xml")) PreloadResource::Register(name, Templates::Load(path));
  }
}

Task InitializeScene::Initialize() {
  Configure::Init();
  MountContent();
  G::FileSystem = RogueFileSystem::Instance;
  G::LoadAll();
  ResourceCache::Init();
  PreloadScreens();
  co_await GameManager::Instance->Init();
  GetObject().Destroy();
}

}  // namespace Kas
