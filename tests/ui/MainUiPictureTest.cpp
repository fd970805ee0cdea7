#include "core/CamScaler.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/ui/UiTree.h"
#include "tests/Picture.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class MainUiPictureTest : public MainUiTest {
 protected:
  MainUiPictureTest() {
    Device::OpenOffscreen(1920, 1080);
    CamScaler::ResetAspect();
  }

  /// Counted from the top left.
  std::string GetColor(int x, int y) {
    return fmt::format("{:06X}", __builtin_bswap32(Device::ReadScreen().GetColor(x, Screen::Height - 1 - y)) >> 8);
  }

  void Draw(const std::string& name) {
    UiTree::Gather();
    GlyphMaker::Finish();
    Device::Clear();
    UiTree::Draw();
    SavePicture("." + Templates::Look + "-" + name);
  }
};

TEST_F(MainUiPictureTest, WearsTheTitlesLook) {
  struct Case {
    const char *Look, *Strip, *Window, *SafeAnswer, *Button;
  };
  const Case cases[] = {
      {"blue", "294C7B", "141F45", "F6EEDD", "294C7B"},
      {"car", "123B36", "F8F0DA", "FFC65A", "1D4F48"},
  };
  for (auto& [look, strip, window, safeAnswer, button] : cases) {
    SCOPED_TRACE(look);
    Scene::Clear();
    OpenUi(look);
    Templates::Get(look + std::string("/Page")).Copy(*AppBrowser::Instance->ViewHolder);
    auto& top = AppBrowser::GetStatByTopLevel();
    top.ShowMenuButton = top.ShowBacklogButton = true;
    AppBrowser::ShowBackButton();
    AppBrowser::ShowCurtain(false);
    Play(0.6);
    Draw("frame");
    EXPECT_EQ(GetColor(1040, 702), strip);

    Popup::Open(Marker::T("はい"));
    Play(0.6);
    Draw("popup");
    EXPECT_EQ(GetColor(520, 700), window);
    EXPECT_EQ(GetColor(720, 618), safeAnswer);
    ScreenLocker::Unmodal();

    if (!PreloadResource::Find("movingpage")) PreloadResource::Register("MovingPage", Templates::Load("ui/MovingPage"));
    Browser::GoTo("MovingPage");
    Play(0.12);
    Draw("page-comes");
    Play(1);
    Draw("page");
    EXPECT_EQ(GetColor(850, 500), button);
    PreloadResource::Find("movingpage")->Dispose();
  }
}

/// In half a screen's window a page's ground goes on to the edges, and a popup darkens all of it.
TEST_F(MainUiPictureTest, FillsAWindowThatIsHigherThanWide) {
  Device::OpenOffscreen(960, 1050);
  CamScaler::ResetAspect();
  for (std::string look : {"blue", "car"}) {
    Scene::Clear();
    OpenUi(look);
    Templates::Get(look + "/Page").Copy(*AppBrowser::Instance->ViewHolder);
    Play(0.1);
    Draw("high-page");
    std::string light[] = {GetColor(5, 5), GetColor(954, 1044)};
    for (auto& color : light) EXPECT_NE(color, "000000") << look;
    Popup::Open(Marker::T("はい"));
    Play(0.6);
    Draw("high-popup");
    EXPECT_LT(GetColor(5, 5), light[0]) << look;
    EXPECT_LT(GetColor(954, 1044), light[1]) << look;
    ScreenLocker::Unmodal();
  }
}

}  // namespace Kas
