#include "game/CoreNotice.h"
#include "game/GameManager.h"
#include "tests/content/ContentTest.h"

namespace Kas {

TEST_F(ContentTest, TheCoreNoticeOffersARestart) {
  AddFile("static/ka1/all/dependency.txt", "");
  Mount();
  int starts = 0;
  Set(GameManager::Core, [&](auto...) -> int32_t { throw std::runtime_error("end " + std::to_string(++starts)); });
  auto& notice = Open<CoreNotice>("system/CoreNotice");
  auto& manager = Scene::GetRoot().AddChild("GameManager").Add<GameManager>();
  manager.Run(manager.Init());
  EXPECT_FALSE(notice.Contents->IsActive());

  for (int run = 1; run <= 2; ++run) {
    for (int i = 0; i < 100'000 && !notice.RestartButton->IsActiveInScene(); ++i) Scene::Step();
    EXPECT_EQ(notice.Reason->Text, "end " + std::to_string(run));
    EXPECT_FALSE(notice.Message->Text.empty());
    notice.RestartButton->Get<Button>()->Press();
    for (int i = 0; i < 100'000 && notice.Contents->IsActive(); ++i) Scene::Step();
    EXPECT_FALSE(notice.Contents->IsActive());
  }
  Scene::Quit();
  Log::Lines.clear();
}

}  // namespace Kas
