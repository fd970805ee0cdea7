#include <fstream>

#include "core/GameSetting.h"
#include "protocol/Codec.h"
#include "save/SaveDataManager.h"
#include "tests/FakePlatform.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class SaveFailureTest : public MainUiTest {
 protected:
  ~SaveFailureTest() override { platform_.Remove(); }

  /// Returns the message that the player sees, and closes it.
  std::string TakeMessage() {
    Play(0.5);
    auto popups = AppBrowser::Instance->GetObject().GetDescendant("WindowTop").GetAllInChildren<Popup>();
    if (popups.empty()) return "none";
    std::string text = popups.back()->MessageObj->Text;
    Press(Key::Escape);
    Play(1);
    EXPECT_EQ(TakeControls().size(), 0u) << "the page below stays open";
    return text;
  }

  static SaveDataManager& StartManager() {
    auto& manager = Scene::GetRoot().AddChild("SaveDataManager").Add<SaveDataManager>();
    manager.Init();
    return manager;
  }

  /// Opens the saves as another copy of the game would.
  static std::shared_ptr<QuillonCabinet::Cabinet::FileStorage> OpenStorage() {
    return std::make_shared<QuillonCabinet::Cabinet::FileStorage>(SaveDataManager::GetCabinetPath().string(), 1024,
                                                                  1024, 8.0f, true);
  }

  FakePlatform& platform_ = FakePlatform::Install();
};

TEST_F(SaveFailureTest, ThePlayerIsToldWhySavingFailed) {
  std::pair<std::errc, const char*> rows[] = {
      {std::errc::no_space_on_device, "空き容量が足りないため、\nセーブできませんでした。"},
      {std::errc::read_only_file_system, "保存先に書き込めないため、\nセーブできませんでした。"},
      {std::errc::permission_denied, "保存先に書き込めないため、\nセーブできませんでした。"},
      {std::errc::io_error, "セーブできませんでした。"},
  };
  Browser::GoTo("EmptyPage");
  for (auto& [code, message] : rows) {
    SaveDataManager::ReportFailure(std::system_error(std::make_error_code(code)));
    EXPECT_EQ(TakeMessage(), message);
  }
}

TEST_F(SaveFailureTest, ASlotStaysAsItWasWhenItCantBeWritten) {
  StartManager().Save(1, {.Chapter = 1});
  Scene::Find("SaveDataManager")->Destroy();
  Scene::Step();
  auto other = std::make_unique<QuillonCabinet::Cabinet>(OpenStorage());
  auto& manager = StartManager();
  for (int slot : {1, 2}) EXPECT_THROW(manager.Save(slot, {.Chapter = 2}), std::system_error);
  EXPECT_EQ(manager.Load(1)->Chapter, 1);
  EXPECT_FALSE(manager.Has(2));

  auto key = SaveDataManager::KeyGen::SaveDataKey(GameSetting::Lang, 1);
  other->Put(key, Dump(Game::SaveData{.Chapter = 3}));
  other->Commit();
  other.reset();
  manager.Save(3, {});
  EXPECT_EQ(manager.Load(1)->Chapter, 3) << "a failed save isn't written later over a newer one";
  EXPECT_FALSE(manager.Has(2));
}

TEST_F(SaveFailureTest, ASecondCopyOfTheGameSavesOnceTheFirstIsClosed) {
  auto other = std::make_unique<QuillonCabinet::Cabinet>(OpenStorage());
  other->Put("name", "value");
  other->Commit();

  auto& manager = StartManager();
  Browser::GoTo("EmptyPage");
  EXPECT_TRUE(manager.GetCabinet().Exist("name"));
  manager.SetAutoSaveData({.Data = "x"});
  EXPECT_FALSE(manager.CommitAutoSaveData());
  EXPECT_EQ(TakeMessage(), "このゲームがもうひとつ開いているため、\nセーブできませんでした。");
  other->Put("name", "last words");
  other->Commit();
  other.reset();
  Play(1);
  EXPECT_EQ(manager.GetCabinet().Get("name").Text(), "last words");
  EXPECT_TRUE(manager.CommitAutoSaveData());
}

TEST_F(SaveFailureTest, TwoCopiesNeverWriteOverEachOtherWhenTheirFolderWasReplaced) {
  auto& manager = StartManager();
  manager.Save(1, {});
  Browser::GoTo("EmptyPage");
  Play(1);
  for (bool savesMeanwhile : {true, false}) {
    std::filesystem::remove_all(platform_.GetDataFolder());
    std::filesystem::create_directories(platform_.GetDataFolder());
    auto next = std::make_unique<QuillonCabinet::Cabinet>(OpenStorage());
    auto value = savesMeanwhile ? "first" : "second";
    next->Put("name", value);
    next->Commit();
    if (savesMeanwhile) EXPECT_THROW(manager.Save(2, {}), std::system_error);
    else Play(1);
    next.reset();
    manager.Save(3, {});
    EXPECT_EQ(manager.GetCabinet().Get("name").Text(), value);
    EXPECT_FALSE(manager.Load(2));
    EXPECT_FALSE(std::filesystem::exists(SaveDataManager::GetCabinetPath().string() + ".foreign"));
  }
  EXPECT_EQ(TakeMessage(), "none");
}

TEST_F(SaveFailureTest, ThePlayerIsToldOfDamageOnceInTheGame) {
  auto path = SaveDataManager::GetCabinetPath();
  StartManager().Save(1, {});
  Scene::Find("SaveDataManager")->Destroy();
  Scene::Step();
  std::fstream(path).seekp(20).put('#');

  auto& manager = StartManager();
  EXPECT_EQ(TakeMessage(), "none");  // not yet: it would vanish with the page
  Browser::GoTo("EmptyPage");
  Play(1);
  EXPECT_EQ(TakeMessage(), "セーブデータの一部が壊れていました。\n古い状態のセーブがあるかもしれません。");
  for (int i = 0; i < 2; i++) {
    std::filesystem::remove(path);
    manager.Save(1, {});
    EXPECT_TRUE(std::filesystem::exists(path));
    EXPECT_EQ(TakeMessage(), i ? "none" : "セーブデータが外から変更されたため、\n今のセーブで書き直しました。");
  }
}

TEST_F(SaveFailureTest, TheStartFailsIfThereIsNoFolderForSaves) {
  EXPECT_NO_THROW(SaveDataManager::CheckStorage());
  auto folder = platform_.GetDataFolder();
  std::filesystem::remove_all(folder);
  std::ofstream(folder) << "no folder";
  EXPECT_THROW(SaveDataManager::CheckStorage(), SaveDataManager::NoStorage);
}

}  // namespace Kas
