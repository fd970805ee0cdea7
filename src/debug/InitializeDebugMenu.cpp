#include "debug/InitializeDebugMenu.h"

#include <cstdlib>
#include <filesystem>

#include "content/G.h"
#include "core/GameSetting.h"
#include "debug/GameDebugMenuListener.h"
#include "engine/Log.h"
#include "engine/platform/InputQueue.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(InitializeDebugMenu);

/// Deletes the folder only at exit, so that files that the program writes while it ends are deleted, too.
static void DeleteAndQuit(const std::filesystem::path& folder) {
  static std::filesystem::path folderToDelete;
  auto* home = std::getenv("HOME");
  if (!folder.is_absolute() || folder == folder.root_path() || (home && folder == home))
    return Log::Error("{} isn't the program's own folder", folder.string());
  folderToDelete = folder;
  std::atexit([] {
    std::error_code failure;
    std::filesystem::remove_all(folderToDelete, failure);
  });
  InputQueue::Push({EventType::Quit, 0, {}, ""});
}

static void AskToDelete(const char* question, const std::filesystem::path& folder) {
  DebugMenu::Ask(Marker::D(question), [folder] { DeleteAndQuit(folder); });
}

DebugMenu::Actions InitializeDebugMenu::GetActions() {
  auto folder = Platform::Get().GetDataFolder();
  return {{"StartWithInitialize", [=] { AskToDelete("セーブデータと設定を削除して終了しますか？", folder); }},
          {"DataClear", [=] { AskToDelete("ダウンロードしたデータを削除して終了しますか？", folder / "cfs"); }},
          {"SetupController", [] { Scene::Load("debug/HidControllerSetting"); }},
          {"TestController", [] { Scene::Load("debug/TestHidController"); }},
          {"DisableDebugMenu", DebugMenu::Disable},
          {"ShowVirtualPad", [] {}}};
}

void InitializeDebugMenu::Init() {
  if (!GameSetting::DebugMenuEnabled) return;
  G::LoadOwnTexts();
  Scene::Load("debug/DebugMenu");
  DebugMenu::Item menu;
  for (auto [name, action] : {std::pair("初期化して起動", "StartWithInitialize"),
                              {"デバッグメニューの無効化", "DisableDebugMenu"},
                              {"仮想コントローラを表示", "ShowVirtualPad"},
                              {"プローブテスト1", "ProbeTest1"}})
    menu.Children.push_back({Marker::D(name).Text(), action});
  DebugMenu::Open(menu, GetActions(), true);
}

void InitializeDebugMenu::OpenGameMenu() {
  if (GameSetting::DebugMenuEnabled) GameDebugMenuListener::Init();
}

}  // namespace Kas
