#include "tests/app/WholeProgram.h"

namespace Kas {

/// Pictures of tests/assets/stories/Picture.txt, which shows all that the core can put on the screen.
class CorePictureStoryTest : public testing::Test {
 protected:
  /// Continues from scene to scene, up to the last scene whose picture is wanted.
  static WholeProgram Play(std::vector<std::string> wantedScenes, const std::string& language = "ja",
                           const std::string& size = "1280x720") {
    std::string script = "until GameManager\nwait 1s\n";
    for (std::string scene : {"sprites", "blend", "text", "fade", "black", "capture", "split", "bad"}) {
      if (std::erase(wantedScenes, scene)) script += "picture " + scene + "\n";
      if (wantedScenes.empty()) break;
      script += "press S\nwait 1s\n";
    }
    return WholeProgram(
        {.Script = script, .Story = "tests/assets/stories/Picture.txt", .Size = size, .Language = language});
  }

  /// Returns the colour at a point of the core's screen: red, green, blue.
  static std::array<int, 3> GetColor(const Pixels& picture, float x, float y) {
    float scale = float(picture.Height) / 544;
    auto* pixel =
        picture.At(int((float(picture.Width) - 960 * scale) / 2 + x * scale), picture.Height - 1 - int(y * scale));
    return {pixel[0], pixel[1], pixel[2]};
  }

  /// Returns how many thousandths of an area are nearly white.
  static int GetWhitePerMille(const Pixels& picture, float left, float top, float width, float height) {
    int white = 0;
    for (float y = top; y < top + height; ++y)
      for (float x = left; x < left + width; ++x) {
        auto color = GetColor(picture, x, y);
        white += color[0] > 200 && color[1] > 200 && color[2] > 200;
      }
    return int(float(white) * 1000 / (width * height));
  }
};

TEST_F(CorePictureStoryTest, DrawsSpritesInAllModesAndSkipsBadOnes) {
  auto program = Play({"sprites", "blend", "black", "capture", "split", "bad"});
  struct {
    const char *Description, *Picture;
    float X, Y;
    std::array<int, 3> Color;
  } rows[] = {
      {"the higher one lies above", "sprites", 430, 330, {255, 255, 0}},
      {"the lower one shows beside it", "sprites", 490, 370, {255, 0, 255}},
      {"background of the blends", "blend", 860, 440, {32, 128, 64}},
      {"half covered", "blend", 60, 440, {144, 64, 32}},
      {"half added", "blend", 160, 440, {160, 128, 64}},
      {"added, red and blue swapped", "blend", 260, 440, {32, 128, 255}},
      {"subtracted", "blend", 360, 440, {0, 64, 0}},
      {"difference", "blend", 460, 440, {223, 127, 191}},
      {"one colour", "blend", 560, 440, {255, 0, 0}},
      {"its opposite", "blend", 660, 440, {0, 255, 255}},
      {"faded to black", "black", 400, 400, {0, 0, 0}},
      {"frame of the capture", "capture", 490, 270, {255, 198, 90}},
      {"a blend mode that doesn't exist", "bad", 70, 70, {255, 255, 0}},
      {"a priority beyond all others", "bad", 190, 70, {255, 255, 0}},
  };
  for (auto& row : rows) {
    auto color = GetColor(program.GetPicture(row.Picture), row.X, row.Y);
    for (size_t i = 0; i < 3; ++i) EXPECT_NEAR(color[i], row.Color[i], 1) << row.Description << ", channel " << i;
  }

  auto capture = program.GetPicture("capture");  // a smaller copy of the picture around it
  auto copy = GetColor(capture, 500 + 408 * 0.2f, 280 + 220 * 0.2f), original = GetColor(capture, 192, 109);
  for (size_t i = 0; i < 3; ++i) EXPECT_NEAR(copy[i], original[i], 3);

  auto split =
      program.GetPicture("split");  // each camera shows the whole gradient: no colour on the left, green on the right
  for (float left : {0.f, 322.f}) {
    float right = left == 0 ? 310.f : 950.f;
    EXPECT_GT(GetColor(split, right, 500)[1], GetColor(split, left + 5, 500)[1] + 100);
  }

  auto bad = program.GetPicture("bad");
  EXPECT_GT(GetWhitePerMille(bad, 50, 200, 400, 30), 50);                                 // glyphs among bad sprites
  EXPECT_EQ(GetColor(bad, 600, 500), GetColor(program.GetPicture("sprites"), 600, 500));  // nothing covers the room
}

TEST_F(CorePictureStoryTest, ShowsTextInThreeLanguages) {
  Pixels pictures[3];
  constexpr const char* languages[] = {"en", "ja", "zh_TW"};
  for (int i = 0; i < 3; ++i) {
    pictures[i] = Play({"text"}, languages[i]).GetPicture("text");
    auto& text = pictures[i];
    EXPECT_GT(GetWhitePerMille(text, 50, 30, 300, 30), 60) << languages[i];
    EXPECT_GT(GetWhitePerMille(text, 350, 230, 100, 30), 60) << languages[i] << ": the moved box is visible";
    EXPECT_GT(GetWhitePerMille(text, 50, 300, 90, 30), 60)
        << languages[i] << ": the box whose origin is above the screen is visible";
    EXPECT_EQ(GetWhitePerMille(text, 40, 225, 200, 40), 0)
        << languages[i] << ": the half-transparent box isn't white, and the hidden box isn't visible";
  }
  // The same three characters have other forms in Japanese and Chinese.
  int different = 0;
  for (float y = 420; y < 452; ++y)
    for (float x = 50; x < 150; ++x) different += GetColor(pictures[1], x, y) != GetColor(pictures[2], x, y);
  EXPECT_GT(different, 100);
}

TEST_F(CorePictureStoryTest, FillsScreensOfOtherShapes) {
  for (auto* size : {"1024x768", "2340x1080"}) {
    auto picture = Play({"sprites"}, "ja", size).GetPicture("sprites");
    for (int x : {0, picture.Width - 1})
      for (int y : {0, picture.Height - 1}) EXPECT_NE(picture.GetColor(x, y), 0xFF000000) << size;
  }
}

}  // namespace Kas
