#include "save/SaveDataManager.h"
#include "tests/FakePlatform.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class SaveFailureTest : public MainUiTest {
 protected:
  ~SaveFailureTest() override { platform_.Remove(); }

  /// What the player reads, and closes.
  std::string TakeMessage() {
    Play(0.5);
    auto popups = AppBrowser::Instance->GetObject().GetPart("WindowTop").GetAllBelow<Popup>();
    if (popups.empty()) return "none";
    std::string text = popups.back()->MessageObj->Text;
    Popup::SafeForceClose = true;
    Play(1);
    return text;
  }

  FakePlatform& platform_ = FakePlatform::Install();
};

TEST_F(SaveFailureTest, ThePlayerHearsWhy) {
  std::pair<std::errc, const char*> rows[] = {
      {std::errc::no_space_on_device, "空き容量が足りないため、\nセーブできませんでした。"},
      {std::errc::read_only_file_system, "保存先に書き込めないため、\nセーブできませんでした。"},
      {std::errc::permission_denied, "保存先に書き込めないため、\nセーブできませんでした。"},
      {std::errc::io_error, "セーブできませんでした。"},
  };
  for (auto& [code, message] : rows) {
    SaveDataManager::ReportFailure(std::system_error(std::make_error_code(code)));
    EXPECT_EQ(TakeMessage(), message);
  }
}

TEST_F(SaveFailureTest, ASecondCopyOfTheGameTellsThatItCantSave) {
  QuillonCabinet::Cabinet other(std::make_shared<QuillonCabinet::Cabinet::FileStorage>(
      SaveDataManager::GetCabinetPath().string(), 1024, 1024, 8.0f, true));
  other.Put("name", "value");
  other.Commit();

  auto& manager = Scene::GetRoot().AddChild("SaveDataManager").Add<SaveDataManager>();
  manager.Init();
  EXPECT_TRUE(manager.GetCabinet().Exist("name"));
  manager.SetAutoSaveData({.Data = "x"});
  EXPECT_FALSE(manager.CommitAutoSaveData());
  EXPECT_EQ(TakeMessage(), "このゲームがもう一つ開いているため、\nセーブできませんでした。");
}

}  // namespace Kas
