#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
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
  EXPECT_FALSE(notice.Stopped->IsActive());

  for (int run = 1; run <= 2; ++run) {
    auto reason = "end " + std::to_string(run);
    StepUntil([&] {
      return notice.Stopped->IsActive() && notice.Stopped->GetDescendant("Detail").Get<Label>()->Text == reason;
    });
    EXPECT_FALSE(notice.Silent->IsActive());
    EventSystem::SendSubmit();
  }
  Scene::Quit();
  Log::Lines.clear();
}

}  // namespace Kas
