#include "core/CamScaler.h"
#include "engine/assets/Asset.h"
#include "save/Thumbnail.h"
#include "tests/render/CorePicture.h"

namespace Kas {

struct ThumbnailTest : CorePictureTest {};

TEST_F(ThumbnailTest, ShowsTheScreenWithTheLogoOverIt) {
  auto logo = Sprite::Load("blue/saveLogoEn");
  auto thumbnail = Pixels::Decode(MakeThumbnail(LoadPicture("river"), &logo));
  EXPECT_EQ(thumbnail.Width, CamScaler::CurrentScreenInfo->UiFullWidth / 5);
  auto plain = Pixels::Decode(MakeThumbnail(LoadPicture("river"), nullptr));
  EXPECT_EQ(thumbnail.GetColor(300, 50), plain.GetColor(300, 50));
  constexpr uint32_t cotton = 0xFFDDEEF6;
  EXPECT_EQ(thumbnail.GetColor(16, 200), cotton);
  thumbnail.Save(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() /
                 "pictures/thumbnail.png");
}

TEST(LogoCropTest, FollowsTheScreensShape) {
  struct {
    int width, height;
    Rectangle crop;
  } rows[] = {{384, 216, {25, 15, 160, 90}}, {480, 216, {5, 15, 200, 90}}, {288, 216, {25, 0, 160, 120}}};
  for (auto& [width, height, crop] : rows) EXPECT_EQ(GetLogoCrop(width, height), crop) << width;
}

}  // namespace Kas
