#include "core/CamScaler.h"
#include "core/GameSetting.h"
#include "protocol/game/UpdateFrame.h"
#include "tests/engine/ui/UiTest.h"
#include "ui/widgets/BulletWidgets.h"

namespace Kas {

TEST_F(UiTest, BulletsLieWhereTheCoreHasThem) {
  CamScaler::ResetAspect();
  auto& cylinder = Scene::GetRoot().AddChild("Cylinder").Add<CylinderL>();
  for (auto name : {"Bullet:0", "Bullet:1"}) {
    auto& slot = cylinder.GetObject().AddChild(name);
    slot.Add<Rect>().Size = {100, 50};
    cylinder.BulletL.push_back(slot.Add<BulletL>());
  }
  auto& aimed = Scene::GetRoot().AddChild("Aimed").Add<BulletS>();
  aimed.GetObject().Add<Rect>();
  Step();

  Game::UpdateFrame frame;
  Game::Ka1HsTrialBullet::Bullet bullet;
  bullet.Position = 1;
  bullet.DispPosition = {.X = 480, .Y = 272};
  bullet.DispPosition2 = {.X = 580, .Y = 272};
  frame.Ka1HsTrialBullet.Bullets = {bullet};
  frame.Ka1HsTrialBullet.CurrentBullet = bullet;
  frame.Ka2HsTrialBullet.BMode = GameKa2::Ka2HsTrialBullet::BMode::BModeDisp;
  cylinder.Activate(frame);
  aimed.UpdateGame(frame);
  EXPECT_EQ(cylinder.BulletL[0]->GetRect().GetFullSize().X, 0);
  EXPECT_EQ(cylinder.BulletL[1]->GetRect().GetFullSize(), Vector2(150, 50));
  EXPECT_EQ(cylinder.BulletL[1]->GetRect().Position, Vector2());
  EXPECT_EQ(aimed.GetRect().GetFullSize().X, 0);  // title 1's isn't shown in this mode

  frame.Ka1HsTrialBullet.BMode = Game::Ka1HsTrialBullet::BMode::BModeDisp;
  aimed.UpdateGame(frame);
  EXPECT_EQ(aimed.GetRect().GetFullSize().X, 150);
  Set(GameSetting::IsKa1, false);
  aimed.UpdateGame(frame);
  EXPECT_EQ(aimed.GetRect().GetFullSize().X, 0);
}

/// The core may draw bullets higher than their template, up to the next row.
TEST_F(UiTest, BulletsCanBeTouchedUpToTheNextRow) {
  CamScaler::ResetAspect();
  auto& cylinder = Scene::GetRoot().AddChild("Cylinder").Add<CylinderL>();
  for (auto name : {"Bullet:0", "Bullet:1", "Bullet:2"}) {
    auto& slot = cylinder.GetObject().AddChild(name);
    slot.Add<Rect>().Size = {100, 96};
    cylinder.BulletL.push_back(slot.Add<BulletL>());
  }
  Step();
  auto getHeight = [&](float distance, int count) {
    Game::UpdateFrame frame;
    for (int i = 0; i < count; ++i) {
      auto y = 100 + distance * float(i);
      frame.Ka1HsTrialBullet.Bullets.push_back(
          {.Position = i, .DispPosition = {.X = 480, .Y = y}, .DispPosition2 = {.X = 580, .Y = y}});
    }
    cylinder.Activate(frame);
    return cylinder.BulletL[0]->GetRect().GetFullSize().Y;
  };
  EXPECT_GT(getHeight(86, 3), 150);
  EXPECT_EQ(getHeight(50, 2), 96);  // the bullet that was in the third place doesn't count any more
  EXPECT_EQ(getHeight(86, 1), 96);
}

}  // namespace Kas
