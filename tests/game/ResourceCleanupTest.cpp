#include "core/GameSetting.h"
#include "game/ResourceCleanup.h"
#include "protocol/game/ScriptFlags.h"
#include "tests/content/ContentTest.h"

namespace Kas {

using ResourceCleanupTest = ContentTest;

TEST_F(ResourceCleanupTest, UnusedBundlesAreFreed) {
  AddBundle("voice", {{"voice.txt", "a line"}});
  Mount();
  ResourceCleanup cleanup;
  Game::UpdateFrame frame;
  auto isFreedByUpdate = [&] {
    Await(ResourceCache::GetBundle("voice")->OnLoaded);
    Scene::Step(11);
    cleanup.Update(frame);
    return !ResourceCache::IsExistBundle("voice");
  };
  for (bool isKa1 : {true, false}) {
    Set(GameSetting::IsKa1, isKa1);
    frame = {};
    auto setMessage = [&](bool isShown) {
      frame.ScriptData.SpfFlg = {isShown << Game::SCDATA_SPF_MESS_DRAW};
      frame.IsDisplayMessageWindow = isShown;
      frame.Ka2ScriptData.Status = 1 << Game::SCDATA_STATUS_FONTSET;
    };
    auto countMessagesUntilFreed = [&] {
      for (int i = 1;; ++i)
        for (bool isShown : {true, false}) {
          setMessage(isShown);
          if (isFreedByUpdate()) return i;
        }
    };
    isFreedByUpdate();
    EXPECT_EQ(countMessagesUntilFreed(), 10);
    EXPECT_EQ(countMessagesUntilFreed(), 10);
    (isKa1 ? frame.ScriptData.MainFilname2 : frame.Ka2ScriptData.MainFilname2) = 5;
    EXPECT_TRUE(isFreedByUpdate());
    EXPECT_FALSE(isFreedByUpdate());
    frame.Ka2HsTrial.Mode = decltype(frame.Ka2HsTrial.Mode)::ModeHanronTalkIn;
    EXPECT_EQ(isFreedByUpdate(), !isKa1);
  }
}

}  // namespace Kas
