#include "debug/SaveTools.h"

#include <SDL.h>

#include <algorithm>

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/PromiseEx.h"
#include "debug/DebugMenu.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/assets/Files.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/platform/Platform.h"
#include "game/TitlePage.h"
#include "protocol/Codec.h"
#include "save/SaveDataManager.h"
#include "save/cloud/CloudCabinetAccount.h"
#include "screens/menus/SaveDataSelectPage.h"
#include "ui/Browser.h"
#include "ui/InputDialog.h"
#include "ui/Popup.h"

namespace Kas {

static std::string GetFolder() { return "static/" + AppUtil::GetTitleDir() + "/all/savedata_template/"; }

std::vector<std::string> SaveTools::GetSaveDirs() {
  std::vector<std::string> folders;
  for (auto& file : RogueFileSystem::Instance->GetFiles()) {
    if (!file.starts_with(GetFolder())) continue;
    auto path = std::string_view(file).substr(0, file.rfind('/'));
    std::string folder(path.substr(path.rfind('/') + 1));
    if (std::find(folders.begin(), folders.end(), folder) == folders.end()) folders.push_back(folder);
  }
  return folders;
}

using Records = std::vector<std::pair<int, Bytes>>;  // with their slots

static Records ReadRecords(const std::vector<std::string>& folders) {
  Records records;
  int slot = 0;
  for (auto& folder : folders) {
    if (!GameSetting::IsKa1) ++slot;  // leaves an empty slot between the folders
    for (auto& file : RogueFileSystem::Instance->GetFiles()) {
      if (!file.starts_with(GetFolder() + folder + "/") || file.find(".txt") != file.npos) continue;
      auto record = RogueFileSystem::Instance->ReadAllBytes(file);
      if (!TitlePage::IsRecord(record)) throw std::runtime_error(file + ": this is not a save");
      records.emplace_back(slot++, std::move(record));
    }
  }
  if (records.empty()) throw std::runtime_error(Marker::D("読み込むセーブデータがありません。").Text());
  return records;
}

static void ShowNotice(const std::string& text) {
  Popup::OpenSingle(Marker::RawText(text), Marker::T("閉じる").Text());
}

void SaveTools::DeleteAll() {
  SaveDataManager::Instance->DeleteAllSaveData();
  auto page = Browser::HasInstance() ? Browser::Instance->GetCurrentWindow() : None;
  if (page && page->GetObject().Get<SaveDataSelectPage>()) Browser::Back();
}

void SaveTools::Import(const std::vector<std::string>& folders) try {
  DebugMenu::Ask(Marker::D("セーブデータをすべて置き換えますか？"), [records = ReadRecords(folders)] {
    DeleteAll();
    for (auto& [slot, record] : records) SaveDataManager::Instance->SaveBinary(slot, record);
  });
} catch (const std::exception& error) {
  Log::Warning("{}", error.what());
  ShowNotice(error.what());
}

void SaveTools::AskForFolder() {
  auto folders = GetSaveDirs(), rows = folders;
  rows.insert(rows.begin(), Marker::D("本編全データ").Text());
  DebugMenu::OpenTree(Marker::D("import savedata"), rows, [folders](int chosen) {
    std::vector<std::string> selected;
    if (chosen > 0) selected = {folders.at(size_t(chosen - 1))};
    else
      std::copy_if(folders.begin(), folders.end(), std::back_inserter(selected),
                   [](auto& folder) { return folder.find("Chapter") != folder.npos; });
    Import(selected);
  });
}

static void ImportByNumber(int slot) {
  DebugMenu::Instance->Hide();
  InputDialog::Open({.Message = Marker::D("セーブデータの\nエクスポート番号を入力してください。"),
                     .ButtonText = Marker::D("インポート")})
      .Then([slot](const std::string& text) -> Promise<> {
        auto number = ToNumber<int>(Trim(text));
        if (!number) return Resolved();
        return PromiseEx::StartWWW(fmt::format("{}/export_code/{}", SaveDataManager::ServerUrl, *number))
            .Then([slot](const PromiseEx::Request& response) {
              TitlePage::StoreImported(slot, response->GetData());
              ShowNotice(Marker::D("Import savedata into 'Slot 1'!").Text());
            })
            .Catch([](const std::exception& failure) {
              ShowNotice(Marker::D("Import failed!!\n{0}").Format({std::string(failure.what())}).Text());
            });
      })
      .Done();
}

void SaveTools::AskForExportCode() {
  constexpr int slot = 1;
  if (!SaveDataManager::Instance->Load(slot)) return ImportByNumber(slot);
  DebugMenu::Ask(Marker::D("スロット1を置き換えますか？"), [] { ImportByNumber(slot); });
}

void SaveTools::ExportAll() {
  auto& saves = *SaveDataManager::Instance;
  for (int slot = 0; slot <= saves.GetSlotCount(); ++slot) {
    try {
      if (auto record = saves.Load(slot))
        ReplaceFile(Platform::Get().GetDataFolder() / fmt::format("savedata{}.bin", slot), Dump(*record));
    } catch (const MessageError& error) {  // the others are still worth having
      Log::Error("slot {}: {}", slot, error.what());
    }
  }
}

void SaveTools::OpenServerPage() {
  auto account = CloudCabinetAccount::LoadOrCreate(SaveDataManager::GetCabinetPath().string() + ".cloudsync");
  auto address = fmt::format("{}/u/{}/latest", SaveDataManager::ServerUrl, account.GetId());
  if (SDL_OpenURL(address.c_str()) != 0) Log::Error("{}: {}", address, SDL_GetError());
}

}  // namespace Kas
