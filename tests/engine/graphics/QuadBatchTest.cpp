#include <GLES3/gl3.h>

#include "engine/assets/Files.h"
#include "engine/graphics/GlyphMaker.h"
#include "engine/graphics/QuadBatch.h"
#include "engine/platform/Platform.h"
#include "engine/ui/Image.h"
#include "engine/ui/UiTree.h"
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
  if (batch_.LacksGlyphs()) {  // unless another test has drawn them
    GlyphMaker::WaitForGlyphs();
    gather();
  }
  EXPECT_FALSE(batch_.LacksGlyphs());
  batch_.Draw(screen);
  EXPECT_EQ(batch_.GetDrawCalls(), 1);
  EXPECT_EQ(GetColor(10, 10), green);
  EXPECT_EQ(GetColor(30, 10), red);
  EXPECT_EQ(GetColor(50, 150), green);
  EXPECT_EQ(GetColor(150, 150), red);
}

/// Cores scroll clouds in this way.
TEST_F(QuadBatchTest, AScrolledPictureRepeats) {
  Pixels halves(8, 1);
  for (int i = 0; i < 32; ++i) halves.Bytes[size_t(i)] = uint8_t((i < 16 ? red : green) >> (i % 4 * 8));
  batch_.Add(Texture("halves", halves), {0.5f, 0, 1, 1}, {0, 0, 200, 100}, {}, 0xFFFFFFFF);
  batch_.Draw(screen);
  EXPECT_EQ(GetColor(50, 50), green);
  EXPECT_EQ(GetColor(150, 50), red);
}

/// Two red pictures in files: the small one fits into the shared pages, the large one doesn't.
class PictureFileTest : public PictureTest {
 protected:
  PictureFileTest() {
    for (auto [name, width, height] : {std::tuple("small", 600, 600), {"large", 1920, 1080}}) {
      Pixels pixels(width, height);
      for (size_t i = 0; i < pixels.Bytes.size(); ++i) pixels.Bytes[i] = i % 4 == 0 || i % 4 == 3 ? 255 : 0;
      pixels.Save(folder_ / "pictures" / (std::string(name) + ".png"));
    }
    Files::MountFolder(folder_);
  }
  ~PictureFileTest() override {
    UiTree::DecodesInBackground = false;
    Scene::Clear();
  }
  const std::filesystem::path folder_ = Platform::Get().GetDataFolder() / "picture-files";
};

TEST_F(PictureFileTest, TheOldScreenStaysUntilTheNewPictureIsDecoded) {
  UiTree::DecodesInBackground = true;
  int frames = 0;
  for (auto name : {"small", "large"}) {
    SCOPED_TRACE(name);
    auto& first = Scene::GetRoot().AddChild("First");
    first.Add<Rect>().Size = {4000, 4000};
    first.Add<Image>().Color = {0, 1, 0, 1};
    Scene::Step();
    EXPECT_EQ(GetColor(10, 10), green);
    auto& second = Scene::GetRoot().AddChild("Second");
    second.Add<Rect>().Size = {4000, 4000};
    second.Add<RawImage>().Texture = Texture::Load(name);
    first.Destroy();
    for (uint32_t color = green; color == green; ++frames) {
      Device::Clear();
      Scene::Step();
      color = GetColor(10, 10);
      EXPECT_TRUE(color == green || color == red) << color;
    }
    EXPECT_EQ(bool(Texture::Load(name).GetSpot()), name == std::string("small"));
    second.Destroy();
  }
  EXPECT_GT(frames, 2);  // on a busy machine, the small picture may be there at once
}

/// A movie changes its picture in this way. A batch that was filled before shows the new picture, too.
TEST_F(PictureFileTest, AChangingPictureKeepsItsTexture) {
  auto fill = [](uint32_t color) {
    Pixels pixels(64, 64);
    for (size_t i = 0; i < pixels.Bytes.size(); ++i) pixels.Bytes[i] = uint8_t(color >> i % 4 * 8);
    return pixels;
  };
  auto& object = Scene::GetRoot().AddChild("Movie");
  object.Add<Rect>().Size = {4000, 4000};
  auto texture = Texture::MakeDynamic("movie", fill(green));
  object.Add<RawImage>().Texture = texture;
  Scene::Step();
  EXPECT_EQ(GetColor(10, 10), green);
  auto gpuName = texture.GetGpuName();
  texture.Change(fill(0xFF000000));  // never drawn
  texture.Change(fill(red));
  Scene::Step();
  EXPECT_EQ(GetColor(10, 10), red);
  EXPECT_EQ(texture.ReadColor(5, 5), red);
  EXPECT_EQ(texture.GetGpuName(), gpuName);
}

TEST_F(PictureFileTest, ATextureUnseenForAMinuteIsFreedAndLoadedAgain) {
  auto texture = Texture::Load("large");
  auto gpuName = texture.GetGpuName();
  EXPECT_TRUE(glIsTexture(gpuName));
  for (int frame = 0; frame < 3660; ++frame) Scene::Step();
  EXPECT_FALSE(glIsTexture(gpuName));
  EXPECT_EQ(texture.ReadColor(5, 5), red);
  EXPECT_TRUE(glIsTexture(texture.GetGpuName()));
}

TEST_F(QuadBatchTest, ClipsRotatedPicturesToo) {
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
