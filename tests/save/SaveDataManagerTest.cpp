#include "core/GameSetting.h"
#include "protocol/Codec.h"
#include "protocol/Handlers.h"
#include "save/SaveData.h"
#include "save/SaveDataManager.h"
#include "tests/FakePlatform.h"
#include "tests/SceneTest.h"

namespace Kas {

class SaveDataManagerTest : public SceneTest {
 protected:
  SaveDataManagerTest() { Start(); }
  ~SaveDataManagerTest() override { platform_.Remove(); }

  /// As at the next start of the program.
  void Start() {
    Scene::Clear();
    manager_ = Scene::GetRoot().AddChild("SaveDataManager").Add<SaveDataManager>();
    manager_->Init();
  }

  FakePlatform& platform_ = FakePlatform::Install();
  Ref<SaveDataManager> manager_;
};

TEST_F(SaveDataManagerTest, ASaveComesBackInItsTitleAndLanguageOnly) {
  manager_->Save(3, {.Data = std::string(5000, 'x'), .Chapter = 2});
  Start();
  auto record = manager_->Load(3);
  ASSERT_TRUE(record);
  EXPECT_EQ(record->Chapter, 2);
  EXPECT_LT(record->Data.size(), 100u);
  EXPECT_EQ(Game::GetDecompressedData(*record), std::string(5000, 'x'));
  EXPECT_FALSE(manager_->Load(4));
  {
    Set(GameSetting::Lang, Master::LangType::En);
    EXPECT_FALSE(manager_->Load(3));
    Set(GameSetting::Lang, Master::LangType::Ja);
    Set(GameSetting::IsKa1, false);
    EXPECT_FALSE(manager_->Load(3));
    manager_->SaveBinary(45, Dump(*record));
    EXPECT_EQ(manager_->GetSlotCount(), 45);
    manager_->DeleteAllSaveData();
    Set(GameSetting::IsKa1, true);
  }
  EXPECT_EQ(manager_->GetSlotCount(), 30);
  EXPECT_TRUE(manager_->Load(3));
}

}  // namespace Kas
