#include "core/GameSetting.h"
#include "game/DependencyResolver.h"
#include "screens/story/MessageView.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

using enum Game::KaCtrl;
using Controls = std::vector<Game::KaCtrl>;

class DependencyResolverTest : public MainUiTest {
 protected:
  ~DependencyResolverTest() override { GameViews::Clear(); }

  Controls PressBack() {
    DependencyResolver::BackKeyHandler();
    Play(2);
    return TakeControls();
  }
};

TEST_F(DependencyResolverTest, TheBackKeyLeavesPagesBeforeItReachesTheCore) {
  auto& messages = Open<MessageView>("story/MessageView");
  GameViews::Add("MessageView", messages.GetObject());
  for (auto page : {"EmptyPage", "SaveDataSelectPage"}) Browser::GoTo(page), Play(2);
  auto& history = Browser::Instance->GetHistory();
  messages.IsActive = true;  // behind the page
  PressBack();
  EXPECT_EQ(history.size(), 1u);
  EXPECT_EQ(PressBack(), Controls());
  AppBrowser::ShowBackButton();  // as the help does, which lies over the messages
  AppBrowser::ShowCurtain(false);
  EXPECT_EQ(PressBack(), (Controls{CtrlMenuBack}));
  AppBrowser::ReleaseBackButton();
  AppBrowser::ShowCurtain(false);

  messages.IsActive = false;
  EXPECT_EQ(PressBack(), (Controls{CtrlMenuBack, CtrlCross, CtrlLeaveArea, CtrlRun, CtrlHideWindow}));
  Set(GameSetting::IsKa1, false);
  EXPECT_EQ(PressBack(), (Controls{CtrlMenuBack, CtrlCross, CtrlLeaveArea, CtrlRun}));
}

TEST_F(DependencyResolverTest, RoomsWithWordsNeedTexturesOfTheirLanguage) {
  using enum Master::LangType;
  const struct {
    Master::LangType Language;
    std::string Bundle, Needed;
  } rows[] = {{En, "ka2/data/all/modelbg/bg_012.ab", "ka1/data/us/bgtexture/bg_012"},
              {ZhTw, "ka1/data/all/modelbg/bg_007", "ka1/data/ch/bgtexture/bg_007"},
              {Ja, "ka1/data/all/modelbg/bg_012.ab", ""},
              {En, "ka1/data/all/modelbg/bgx.ab", ""},
              {En, "ka1/data/all/modelbg/bg_1", ""},
              {En, "ka1/data/all/model/bg_012.ab", ""}};
  for (auto& [language, bundle, needed] : rows) {
    Set(GameSetting::Lang, language);
    auto found = DependencyResolver::GetAdditionalDependency(bundle);
    EXPECT_EQ(found.empty() ? "" : found[0], needed) << bundle;
  }
}

}  // namespace Kas
