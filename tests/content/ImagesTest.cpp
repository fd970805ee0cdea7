#include "content/Images.h"
#include "tests/content/ContentTest.h"

namespace Kas {

TEST_F(ContentTest, PicturesAreLoadedFromTheContent) {
  AddFile("static/picture.png", Pixels(3, 2).EncodePng());
  AddFile("static/text.png", "no picture");
  Mount();
  EXPECT_EQ(AppUtil::LoadImageAsSprite("static/picture.png").GetSize(), Vector2(3, 2));
  EXPECT_THROW(AppUtil::LoadImage("static/text.png"), std::runtime_error);
  EXPECT_THROW(AppUtil::LoadImage("static/nothing.png"), FileNotFound);
}

}  // namespace Kas
