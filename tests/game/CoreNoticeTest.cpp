#include "game/CoreNotice.h"
#include "engine/ui/EventSystem.h"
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
    auto reason = "end " + std::to_string(run);
    StepUntil([&] { return notice.Reason->Text == reason && notice.RestartButton->IsActive(); });
    EXPECT_FALSE(notice.Message->Text.empty());
    EXPECT_TRUE(notice.Contents->IsActive());
    EventSystem::SendSubmit();
  }
  Scene::Quit();
  Log::Lines.clear();
}

}  // namespace Kas
