#include "core/GameSetting.h"
#include "debug/DebugMenu.h"
#include "debug/SaveTools.h"
#include "engine/assets/UnionFileSystem.h"
#include "protocol/Codec.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"
#include "tests/FakePlatform.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class SaveToolsTest : public MainUiTest {
 protected:
  SaveToolsTest() {
    Set(GameSetting::DebugMenuEnabled, true);
    Open<DebugMenu>("debug/DebugMenu");
    DebugMenu::Open("saves", {DebugMenu::ViewItem::Button("import", nullptr)});
    manager_->Init();
    Set(RogueFileSystem::Instance, std::make_shared<UnionFileSystem>(UnionFileSystem::Members{files_}));
  }
  ~SaveToolsTest() override { platform_.Remove(); }

  struct MemoryFileSystem : IFileSystem {
    std::vector<std::pair<std::string, std::string>> Files;
    std::vector<std::string> GetFiles() const override {
      std::vector<std::string> names;
      for (auto& [name, bytes] : Files) names.push_back(name);
      return names;
    }
    std::optional<Game::FileInfo> GetFileInfo(std::string_view path) const override {
      return Exists(path) ? std::optional<Game::FileInfo>(Game::FileInfo{}) : std::nullopt;
    }
    std::unique_ptr<InputStream> OpenRead(std::string_view) const override { return nullptr; }
    std::string ReadAllBytes(std::string_view path) const override {
      for (auto& [name, bytes] : Files)
        if (name == path) return bytes;
      throw std::runtime_error("missing");
    }
    bool Exists(std::string_view path) const override {
      return std::any_of(Files.begin(), Files.end(), [&](auto& file) { return file.first == path; });
    }
  };
  void AddSave(const std::string& path, int chapter) {
    Game::SaveData record{.Data = "state", .Chapter = chapter};
    Game::Compress(record);
    files_->Files.emplace_back("static/ka2/all/savedata_template/" + path, Dump(record));
  }
  /// Imports saves, and answers yes if a question appears. Returns whether a question appeared.
  bool Import(const std::vector<std::string>& folders) {
    SaveTools::Import(folders);
    Step();
    auto yesButton = DebugMenu::Instance->Content->Find("Button:1");
    if (yesButton) yesButton->Get<Button>()->Press();
    return bool(yesButton);
  }
  int GetChapter(int slot) {
    auto record = manager_->Load(slot);
    return record ? record->Chapter : 0;
  }

  FakePlatform& platform_ = FakePlatform::Install();
  std::shared_ptr<MemoryFileSystem> files_ = std::make_shared<MemoryFileSystem>();
  Ref<SaveDataManager> manager_ = Scene::GetRoot().AddChild("SaveDataManager").Add<SaveDataManager>();
};

TEST_F(SaveToolsTest, AnEmptySlotSeparatesFoldersAndAFailedImportKeepsTheOldSaves) {
  Set(GameSetting::IsKa1, false);
  for (int i = 1; i <= 3; ++i) AddSave("Chapter1/" + std::to_string(i), i);
  AddSave("Chapter2/1", 7);
  EXPECT_EQ(SaveTools::GetSaveDirs(), (std::vector<std::string>{"Chapter1", "Chapter2"}));
  EXPECT_TRUE(Import({"Chapter1", "Chapter2"}));
  for (auto [slot, chapter] : {std::pair(0, 0), {1, 1}, {3, 3}, {4, 0}, {5, 7}}) EXPECT_EQ(GetChapter(slot), chapter);

  files_->Files.emplace_back("static/ka2/all/savedata_template/Chapter2/2", "<html>");
  for (auto& folders : {std::vector<std::string>{"Chapter2"}, {}}) {
    EXPECT_FALSE(Import(folders));
    EXPECT_TRUE(ScreenLocker::HasModal());  // a popup says why
    EXPECT_EQ(GetChapter(3), 3);
  }
}

TEST_F(SaveToolsTest, TheLastSlotIsExportedToo) {
  manager_->Save(SaveDataManager::MaxSlot, {.Data = "state"});
  SaveTools::ExportAll();
  EXPECT_TRUE(std::filesystem::exists(platform_.GetDataFolder() / "savedata30.bin"));
}

}  // namespace Kas
