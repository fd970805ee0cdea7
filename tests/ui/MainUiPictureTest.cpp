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

  /// Returns the colour at a point, counted from the top left.
  std::string GetColor(int x, int y) {
    return fmt::format("{:06X}", __builtin_bswap32(Device::ReadScreen().GetColor(x, Screen::Height - 1 - y)) >> 8);
  }

  void Draw(const std::string& name) {
    UiTree::Gather();
    GlyphMaker::WaitForGlyphs();
    Device::Clear();
    UiTree::Draw();
    SavePicture("." + Templates::Look + "-" + name);
  }
};

TEST_F(MainUiPictureTest, UsesTheColoursOfEachTitle) {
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

/// If a window fills half of a screen, a page's background still reaches its edges, and a popup darkens all of it.
TEST_F(MainUiPictureTest, FillsAWindowThatIsTallerThanWide) {
  Device::OpenOffscreen(960, 1050);
  CamScaler::ResetAspect();
  for (std::string look : {"blue", "car"}) {
    Scene::Clear();
    OpenUi(look);
    Templates::Get(look + "/Page").Copy(*AppBrowser::Instance->ViewHolder);
    Play(0.1);
    Draw("high-page");
    std::string colors[] = {GetColor(5, 5), GetColor(954, 714)};
    for (auto& color : colors) EXPECT_NE(color, "000000") << look;
    Popup::Open(Marker::T("はい"));
    Play(0.6);
    Draw("high-popup");
    EXPECT_LT(GetColor(5, 5), colors[0]) << look;
    EXPECT_LT(GetColor(954, 714), colors[1]) << look;
    ScreenLocker::Unmodal();
  }
}

/// A page's background has an opening as large as the book: the core's picture is visible there, but not beside it.
TEST_F(MainUiPictureTest, APagesOpeningIsAsLargeAsTheBook) {
  constexpr int left = 96, top = 168, right = 1824, bottom = 1032, near = 4;  // in a screen of 1920 x 1080
  for (int width : {1920, 2580}) {
    Device::OpenOffscreen(width, 1080);
    CamScaler::ResetAspect();
    for (std::string look : {"blue", "car"}) {
      Scene::Clear();
      OpenUi(look);
      auto& page = Templates::Get(look + "/Page").Copy(*AppBrowser::Instance->ViewHolder);
      page.Get<Image>()->FillsMiddle = false;
      Play(0.1);
      Draw("window-" + std::to_string(width));
      SCOPED_TRACE(look + std::to_string(width));
      int edge = (width - 1920) / 2;
      for (auto [x, y] : {std::pair{left, top}, {right, top}, {left, bottom}, {right, bottom}}) {
        int inwards = x == left ? near : -near, inside = y == top ? y + near : y - near;
        EXPECT_EQ(GetColor(edge + x + inwards, inside), "000000") << x << ' ' << y;
        EXPECT_NE(GetColor(edge + x - inwards, inside), "000000") << x << ' ' << y;
        EXPECT_NE(GetColor(edge + x + inwards, 2 * y - inside), "000000") << x << ' ' << y;
      }
      for (int x : {2, width - 3}) EXPECT_NE(GetColor(x, 540), "000000") << x;
    }
  }
}

}  // namespace Kas
