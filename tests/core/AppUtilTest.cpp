#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/CoreFrame.h"
#include "protocol/game/UpdateFrame.h"
#include "tests/SceneTest.h"

namespace Kas {

using namespace AppUtil;

struct AppUtilTest : SceneTest {};

TEST_F(AppUtilTest, ConvertsBetweenUiAndCorePositions) {
  EXPECT_EQ(NativeToUiPosition(480, 100), Vector2(0, 0));  // no screen is known yet
  CamScaler::CurrentScreenInfo = CamScaler::CalcResolution(1920, 1080);
  const std::pair<Vector2, Vector2> cases[] = {
      {{0, 0}, {480, 272}}, {{540, 540}, {752, 0}}, {{-540, -270}, {208, 408}}};
  for (auto& [ui, native] : cases) {
    EXPECT_EQ(UiToNativePosition(ui.X, ui.Y), native);
    EXPECT_EQ(NativeToUiPosition(native.X, native.Y), ui);
  }

  EXPECT_FALSE(CoreFrame::SendClickPosition(0, 0));  // there is no frame yet
  CoreFrame::UpdateFrameRequest = std::make_shared<Game::UpdateFrameRequest>();
  auto& request = *CoreFrame::UpdateFrameRequest;
  EXPECT_FALSE(CoreFrame::SendClickPosition(961, 0));
  EXPECT_FALSE(request.NeedUpdatePosition);
  EXPECT_TRUE(CoreFrame::SendClickPosition(1080, 0, true));
  EXPECT_TRUE(request.NeedUpdatePosition);
  EXPECT_EQ(request.Position.X, 1024);
}

TEST_F(AppUtilTest, CalculatesTheLayoutForEveryScreenShape) {
  struct Case {
    int Width, Height;
    int UiFullWidth, UiFullHeight, UiViewWidth;
    float FieldOfView;
  };
  const Case cases[] = {{1920, 1080, 1920, 1080, 1920, 1},
                        {2400, 1080, 2400, 1080, 2400, 1},
                        {2560, 1080, 2560, 1080, 2522, 1},
                        {1024, 768, 1908, 1431, 1908, 1431 / 1080.f}};
  for (auto& [width, height, fullWidth, fullHeight, viewWidth, fieldOfView] : cases) {
    SCOPED_TRACE(width);
    auto info = CamScaler::CalcResolution(width, height);
    EXPECT_EQ(info.UiFullWidth, fullWidth);
    EXPECT_EQ(info.UiFullHeight, fullHeight);
    EXPECT_EQ(info.UiViewWidth, viewWidth);
    EXPECT_EQ(info.FieldOfView, fieldOfView);
  }
}

TEST_F(AppUtilTest, PacksColoursAndReadsFlags) {
  const int32_t word = int32_t(0x80FF0000);
  EXPECT_EQ(IntToColor(word), Color(1, 0, 0, 128 / 255.f));
  EXPECT_EQ(IntToColorAbgr(word), Color(0, 0, 1, 128 / 255.f));
  EXPECT_EQ(ColorToInt(White), -1);
  EXPECT_EQ(ColorToIntAbgr(IntToColorAbgr(word)), word);
  EXPECT_EQ(UnicodeToString(std::vector<int32_t>{65, 0, 0x85CD, 0xD83D, 0xDE00}), "A藍😀");
  EXPECT_THROW(UnicodeToString(std::vector<int32_t>{-1}), std::out_of_range);
  EXPECT_THROW(LangToDir(Master::LangType(3)), std::invalid_argument);

  const std::vector<int32_t> words{0, 2};
  EXPECT_TRUE(IsSpfFlgTrue(words, 33));
  EXPECT_FALSE(IsSpfFlgTrue(words, 1));
  EXPECT_FALSE(IsSpfFlgTrue(words, 64));  // the core sent fewer words
  EXPECT_TRUE(IsHsScriptDataStatusTrue(128, Game::SCDATA_STATUS_CONTINUE));
  Game::UpdateFrame frame;
  EXPECT_EQ(GetGrumboMedal(frame), 0);
  frame.ScriptData.WakData.assign(17, 5);
  frame.SavedataGame.ChapterSelectFlag = 8;
  EXPECT_EQ(GetGrumboMedal(frame), 5);
  EXPECT_TRUE(IsChapterClear(frame, 3));
}

}  // namespace Kas
