#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Sprite.h"

namespace Kas {

/// A picture of some width, with its description beside it.
class LentPicture {
 public:
  LentPicture(int width, const std::string& ending) {
    auto folder = std::filesystem::path(testing::TempDir());
    auto name = "pictures/test/logo" + ending;
    auto picture = folder / (std::to_string(width) + "logo.png"), lines = folder / (std::to_string(width) + ".sprites");
    Pixels(width, 1).Save(picture);
    std::ofstream(lines) << SpriteInfo{.Name = "logo", .Picture = name, .Width = float(width), .Height = 1}.ToLine();
    auto lend = [](const std::string& path, const std::filesystem::path& file) {
      return std::make_unique<Files::Lend>(path, FileRange{file, 0, std::filesystem::file_size(file)});
    };
    picture_ = lend(name, picture);
    lines_ = lend("pictures/test/logo.sprites", lines);
  }

 private:
  std::unique_ptr<Files::Lend> picture_, lines_;
};

/// Whatever its ending is, and although the first one is still held.
TEST(SpriteTest, APictureOfTheSameNameTakesThePlaceOfOneThatIsShown) {
  LentPicture own(2, ".png");
  auto shown = Asset<Sprite>::Get("test/logo");
  EXPECT_EQ(shown->Texture.GetWidth(), 2);
  {
    LentPicture other(3, ".jpg");
    Asset<Sprite>::Refresh();
    EXPECT_EQ(shown->Texture.GetWidth(), 3);
    EXPECT_EQ(shown->GetSize().X, 3);
    EXPECT_EQ(Asset<Sprite>::Get("test/logo"), shown);
  }
}

/// A picture ends where its file says, also within a letter.
TEST(SpriteTest, LogosAreWholeInEachLanguage) {
  for (auto* name : {"blue/logo", "blue/logoEn", "blue/logoZhTw", "car/logo", "car/logoEn", "car/logoZhTw"}) {
    auto logo = Pixels::Decode(Files::Read(SpriteInfo::Find(name).Picture));
    int cut = 0;
    for (int x = 0; x < logo.Width; ++x)
      for (int y : {0, logo.Height - 1}) cut += logo.At(x, y)[3] > 0;
    for (int y = 0; y < logo.Height; ++y)
      for (int x : {0, logo.Width - 1}) cut += logo.At(x, y)[3] > 0;
    EXPECT_EQ(cut, 0) << name;
  }
}

/// What is drawn beyond a sprite's size is cut off: a straight edge where none was drawn.
TEST(SpriteTest, ThingsAreWhole) {
  auto sprites = SpriteInfo::FindAll("blue/things");
  for (auto& sprite : SpriteInfo::FindAll("car/things")) sprites.push_back(sprite);
  sprites.push_back(SpriteInfo::Find("blue/controls/Bead"));
  for (auto& sprite : sprites) {
    auto picture = Pixels::Decode(Files::Read(sprite.Picture));
    int left = int(sprite.X), bottom = int(sprite.Y), width = int(sprite.Width), height = int(sprite.Height), cut = 0;
    auto isSolid = [&](int x, int y) { return picture.At(left + x, bottom + y)[3] == 0xFF; };
    for (int x = 0; x < width; ++x) cut += isSolid(x, 0) + isSolid(x, height - 1);
    for (int y = 0; y < height; ++y) cut += isSolid(0, y) + isSolid(width - 1, y);
    EXPECT_LE(cut, 4) << sprite.Name;  // the tip of a flame may touch it
  }
}

}  // namespace Kas
