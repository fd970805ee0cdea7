#include "engine/graphics/GlyphMaker.h"
#include "engine/graphics/QuadBatch.h"
#include "tests/Picture.h"

namespace Kas {

namespace {

constexpr uint32_t red = 0xFF0000FF, green = 0xFF00FF00, black = 0xFF000000;
const Rectangle screen{0, 0, 480, 272};

Texture MakeTexture(int size, uint32_t color) {
  Pixels pixels(size, size);
  for (int i = 0; i < size * size * 4; ++i) pixels.Bytes[size_t(i)] = uint8_t(color >> (i % 4 * 8));
  return {"test", std::move(pixels)};
}

}  // namespace

class QuadBatchTest : public PictureTest {
 protected:
  QuadBatch batch_;
};

TEST_F(QuadBatchTest, SmallPicturesAndLettersShareOneDrawCall) {
  TextLayout text("<color=#00FF00>■</color>■", {.Font = Asset<Font>::Get("jp"), .Size = 100, .LineHeight = 100});
  auto first = MakeTexture(8, red), second = MakeTexture(16, green);
  auto gather = [&] {
    batch_.Clear();
    for (int i = 0; i < 10; ++i)
      batch_.Add(i % 2 ? first : second, {0, 0, 1, 1}, {float(i) * 20, 0, 20, 20}, {}, 0xFFFFFFFF);
    batch_.Add(text, Placement::Of({0, 200}), {.Face = {1, 0, 0, 1}});
  };
  gather();
  EXPECT_TRUE(batch_.LacksGlyphs());
  GlyphMaker::Finish();
  gather();
  EXPECT_FALSE(batch_.LacksGlyphs());
  batch_.Draw(screen);
  EXPECT_EQ(batch_.GetDrawCalls(), 1);
  EXPECT_EQ(GetColor(10, 10), green);
  EXPECT_EQ(GetColor(30, 10), red);
  EXPECT_EQ(GetColor(50, 150), green);
  EXPECT_EQ(GetColor(150, 150), red);
}

TEST_F(QuadBatchTest, ClipsWhatIsTurnedToo) {
  auto texture = MakeTexture(8, red);
  Rectangle clip{100, 100, 100, 50};
  batch_.Add(texture, {0, 0, 1, 1}, {-100, -100, 200, 200}, Placement::Of({150, 125}, 45), 0xFFFFFFFF, &clip);
  batch_.Draw(screen);
  for (auto [x, y, color] : {std::tuple(101, 101, red),
                             {198, 148, red},
                             {150, 125, red},
                             {99, 120, black},
                             {201, 120, black},
                             {150, 98, black},
                             {150, 151, black}})
    EXPECT_EQ(GetColor(x, y), color) << x << "," << y;
}

}  // namespace Kas
