#include "core/GameSetting.h"
#include "game/QuietMoments.h"
#include "protocol/game/ScriptFlags.h"
#include "tests/content/ContentTest.h"

namespace Kas {

using QuietMomentsTest = ContentTest;

TEST_F(QuietMomentsTest, LetGoOfWhatTheStoryNoLongerNeeds) {
  AddBundle("voice", {{"voice.txt", "a line"}});
  Mount();
  QuietMoments moments;
  Game::UpdateFrame frame;
  auto isQuiet = [&] {
    Await(ResourceCache::GetBundle("voice")->OnLoaded);
    Scene::Step(11);
    moments.Update(frame);
    return !ResourceCache::IsExistBundle("voice");
  };
  for (bool isKa1 : {true, false}) {
    Set(GameSetting::IsKa1, isKa1);
    frame = {};
    auto show = [&](bool isShown) {
      frame.ScriptData.SpfFlg = {isShown << Game::SCDATA_SPF_MESS_DRAW};
      frame.IsDisplayMessageWindow = isShown;
      frame.Ka2ScriptData.Status = 1 << Game::SCDATA_STATUS_FONTSET;
    };
    auto countMessages = [&] {
      for (int i = 1;; ++i)
        for (bool isShown : {true, false}) {
          show(isShown);
          if (isQuiet()) return i;
        }
    };
    isQuiet();
    EXPECT_EQ(countMessages(), 10);
    EXPECT_EQ(countMessages(), 10);
    (isKa1 ? frame.ScriptData.MainFilname2 : frame.Ka2ScriptData.MainFilname2) = 5;
    EXPECT_TRUE(isQuiet());
    EXPECT_FALSE(isQuiet());
    frame.Ka2HsTrial.Mode = decltype(frame.Ka2HsTrial.Mode)::ModeHanronTalkIn;
    EXPECT_EQ(isQuiet(), !isKa1);
  }
}

}  // namespace Kas
