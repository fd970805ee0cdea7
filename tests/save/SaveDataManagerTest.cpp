#include "core/GameSetting.h"
#include "protocol/Codec.h"
#include "protocol/Handlers.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"
#include "tests/FakePlatform.h"
#include "tests/SceneTest.h"
#include "tests/content/MasterTables.h"
#include "tests/save/cloud/SaveServer.h"

namespace Kas {

class SaveDataManagerTest : public SceneTest {
 protected:
  SaveDataManagerTest() { Start(); }
  ~SaveDataManagerTest() override { platform_.Remove(); }

  /// Starts everything again, as the next start of the program would.
  void Start() {
    Scene::Clear();
    manager_ = Scene::GetRoot().AddChild("SaveDataManager").Add<SaveDataManager>();
    manager_->Init();
  }

  FakePlatform& platform_ = FakePlatform::Install();
  Ref<SaveDataManager> manager_;
};

TEST_F(SaveDataManagerTest, ASaveComesBackInItsTitleAndLanguageOnly) {
  Game::WriteSaveData message{.SlotNumber = 3,
                              .Data = {.Data = std::string(5000, 'x'), .ImagePng = "older", .Chapter = 2}};
  Handlers::Find(message.GetMessageType())->Process(AnyMessage::Copy(message));
  Start();
  auto record = manager_->Load(3);
  ASSERT_TRUE(record);
  EXPECT_EQ(record->Chapter, 2);
  EXPECT_EQ(record->ImagePng, "") << "without a picture of the screen, the save has none";
  EXPECT_LT(record->Data.size(), 100u);
  EXPECT_EQ(Game::GetDecompressedData(*record), std::string(5000, 'x'));
  EXPECT_FALSE(manager_->Load(4));
  {
    Set(GameSetting::Lang, Master::LangType::En);
    EXPECT_FALSE(manager_->Load(3));
    Set(GameSetting::Lang, Master::LangType::Ja);
    Set(GameSetting::IsKa1, false);
    EXPECT_FALSE(manager_->Load(3));
    EXPECT_FALSE(manager_->HasSaves());
    manager_->SaveBinary(45, Dump(*record));
    EXPECT_EQ(manager_->GetSlotCount(), 45);
    manager_->DeleteAllSaveData();
    Set(GameSetting::IsKa1, true);
  }
  EXPECT_EQ(manager_->GetSlotCount(), 30);
  EXPECT_TRUE(manager_->Load(3));
  EXPECT_TRUE(manager_->HasSaves());
  Set(GameSetting::Lang, Master::LangType::En);
  EXPECT_FALSE(manager_->HasSaves());
}

TEST_F(SaveDataManagerTest, AutoSavesAreWrittenEachMinuteAndWhenThePlayerLeaves) {
  auto setAutoSave = [&](int chapter) { manager_->SetAutoSaveData({.Data = "x", .Chapter = chapter}); };
  auto getSavedChapter = [&] {
    auto record = manager_->Load(0);
    return record ? record->Chapter : 0;
  };
  Scene::Step(61);
  setAutoSave(1);
  setAutoSave(2);
  Scene::Step(1);
  EXPECT_EQ(getSavedChapter(), 2);
  setAutoSave(3);
  Scene::Step(58);
  EXPECT_EQ(getSavedChapter(), 2);
  Scene::Step(2);
  EXPECT_EQ(getSavedChapter(), 3);

  setAutoSave(4);
  manager_->ApplicationFocused(false);
  EXPECT_EQ(getSavedChapter(), 4);
  EXPECT_FALSE(manager_->CommitAutoSaveData());
  Set(SaveDataManager::AutoSaveEnabled, false);
  setAutoSave(5);
  manager_->ApplicationQuit();
  EXPECT_EQ(getSavedChapter(), 4);
  Set(SaveDataManager::AutoSaveEnabled, true);
  setAutoSave(6);  // with the core's last frame
  EXPECT_EQ(getSavedChapter(), 6);
}

TEST_F(SaveDataManagerTest, AnUnreadableRecordLeavesOtherSlotsIntact) {
  manager_->Save(1, {.Chapter = 1});
  auto key = SaveDataManager::KeyGen::SaveDataKey(GameSetting::Lang, 2);
  manager_->GetCabinet().Put(key, "\x0A\x7F");
  EXPECT_THROW(manager_->Load(2), MessageError);
  EXPECT_EQ(manager_->Load(1)->Chapter, 1);
  EXPECT_THROW(manager_->SaveBinary(1, "\x0A\x7F"), MessageError);
  for (int slot : {-1, 65536}) EXPECT_THROW(manager_->Save(slot, {}), std::out_of_range);
  EXPECT_EQ(manager_->Load(1)->Chapter, 1);
}

TEST_F(SaveDataManagerTest, SavesReachTheServerThatIsConfigured) {
  QuillonCabinet::SaveServer server;
  Set(SaveDataManager::ServerUrl, server.GetUrl());
  Start();
  manager_->Save(7, {.Chapter = 4});
  auto hasArrived = [&] {
    auto accounts = server.GetAccounts();
    return !accounts.empty() && accounts.begin()->second.GetLastCommit().CommitId == 1;
  };
  StepUntil(hasArrived);
  QuillonCabinet::Cabinet copy(std::make_shared<QuillonCabinet::Bytes>(server.GetAccounts().begin()->second.Log));
  auto key = SaveDataManager::KeyGen::SaveDataKey(GameSetting::Lang, 7);
  EXPECT_EQ(copy.Get(key), manager_->GetCabinet().Get(key));
}

TEST_F(SaveDataManagerTest, NamesSavesByTheirPlaceInTheStory) {
  std::vector<Master::I18nMessage> names;
  for (std::string name : {"CHAPTER_PROLOGUE", "CHAPTER_CHAPTER", "CHAPTER_EPILOGUE", "CHAPTER_3", "CHAPTER_4",
                           "MODE_2", "MODE_8", "MODE_10", "MODE_11", "TIME_1", "TIME_2", "PHASE", "SURVIVAL"})
    names.push_back({.Id = "SAVEDATA_" + name, .Text = name + " ", .Tag = "T"});
  MasterTables().Add(names).Load();
  struct {
    bool isKa1;
    Game::SaveData record;
    const char* title;
  } rows[] = {
      {true, {.Subtitle = "as stored", .IsSmartphone = false, .Chapter = 2}, "as stored"},
      {true, {.Part = 15}, "CHAPTER_PROLOGUE "},
      {true, {.Chapter = 9, .Part = 18, .GameTime = 2}, "MODE_2 TIME_2 "},
      {true, {.Chapter = 7, .Part = 26}, "CHAPTER_EPILOGUE MODE_10 "},
      {true, {.Chapter = 5, .Part = 24, .Phase = 14}, "CHAPTER_CHAPTER MODE_8 PHASE "},
      {true, {.Chapter = 2, .Part = 17, .GameTime = 1}, "CHAPTER_CHAPTER TIME_1 "},  // without a name
      {false, {.Chapter = 4, .Part = 40}, "CHAPTER_4 "},
      {false, {.Chapter = 3, .Part = 44}, "CHAPTER_3 MODE_11 "},
      {false, {.Chapter = 8, .Part = 34}, ""},
      {false, {.GameMode = 1, .Chapter = 8}, "SURVIVAL "},
  };
  for (auto& [isKa1, record, title] : rows) {
    Set(GameSetting::IsKa1, isKa1);
    record.IsSmartphone = record.Subtitle.empty();
    EXPECT_EQ(Game::GetDisplayTitle(record), title);
    EXPECT_LE(record.Phase, 11);
  }
  Set(GameSetting::IsKa1, true);

  setenv("TZ", "UTC", 1);
  tzset();
  EXPECT_EQ(Game::GetDisplayDateTime({.SavedAt = 131'962'684'200'000'000, .IsSmartphone = true}),
            "2019年03月05日 14:07");
}

}  // namespace Kas
