#include "core/GameSetting.h"
#include "protocol/game/System.h"
#include "save/OptionManager.h"
#include "tests/FakePlatform.h"
#include "tests/SceneTest.h"

namespace Kas {

class OptionManagerTest : public SceneTest {
 protected:
  ~OptionManagerTest() override { platform_.Remove(); }
  FakePlatform& platform_ = FakePlatform::Install();
};

TEST_F(OptionManagerTest, KeepsTheOptionsAndTellsTheCore) {
  Set(GameSetting::VoiceLang, Master::LangType::En);  // as the start chose it
  auto& options = Scene::GetRoot().AddChild("OptionManager").Add<OptionManager>();
  options.Init();
  auto request = TakeRequests<Game::OptionRequest>().at(0);
  EXPECT_EQ((std::vector{request.BgmVol, request.SeVol, request.VoiceVol, request.TargetSpeed, request.FpsCameraAnime}),
            (std::vector{50, 70, 90, 2, 1}));
  options.VolumeSe = 0;
  options.SaveAllValue();
  options.VolumeSe = 9;

  Set(GameSetting::VoiceLang, Master::LangType::Ja);
  options.LoadAllValue();
  EXPECT_EQ(options.VolumeSe, 0);
  EXPECT_NE(options.VoiceKind, 0);  // moving a slider doesn't change the voices
  options.DefaultAllValue();
  options.LoadAllValue();
  EXPECT_EQ(options.VolumeSe, 7);
  EXPECT_NE(options.VoiceKind, 0);
}

}  // namespace Kas
