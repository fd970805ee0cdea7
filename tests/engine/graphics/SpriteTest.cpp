#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/Asset.h"
#include "engine/assets/Files.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Sprite.h"

namespace Kas {

/// The picture "test/logo" with its description, which can be found as long as this object exists.
class TemporaryPicture {
 public:
  TemporaryPicture(int width, const std::string& extension) {
    auto folder = std::filesystem::path(testing::TempDir());
    auto name = "pictures/test/logo" + extension;
    auto picture = folder / (std::to_string(width) + "logo.png"),
         description = folder / (std::to_string(width) + ".sprites");
    Pixels(width, 1).Save(picture);
    std::ofstream(description)
        << SpriteInfo{.Name = "logo", .Picture = name, .Width = float(width), .Height = 1}.ToLine();
    auto addFile = [](const std::string& path, const std::filesystem::path& file) {
      return std::make_unique<Files::ScopedFile>(path, FileRange{file, 0, std::filesystem::file_size(file)});
    };
    picture_ = addFile(name, picture);
    description_ = addFile("pictures/test/logo.sprites", description);
  }

 private:
  std::unique_ptr<Files::ScopedFile> picture_, description_;
};

/// The new file may have another extension, while the old picture is still in use.
TEST(SpriteTest, AShownPictureIsReplacedByOneOfTheSameName) {
  TemporaryPicture own(2, ".png");
  auto shown = Asset<Sprite>::Get("test/logo");
  EXPECT_EQ(shown->Texture.GetWidth(), 2);
  {
    TemporaryPicture other(3, ".jpg");
    Asset<Sprite>::Refresh();
    EXPECT_EQ(shown->Texture.GetWidth(), 3);
    EXPECT_EQ(shown->GetSize().X, 3);
    EXPECT_EQ(Asset<Sprite>::Get("test/logo"), shown);
  }
}

/// A logo that is larger than its picture would be cut off within a letter.
TEST(SpriteTest, NoLogoIsCutOffInAnyLanguage) {
  for (auto* name : {"blue/logo", "blue/logoEn", "blue/logoZhTw", "car/logo", "car/logoEn", "car/logoZhTw"}) {
    auto logo = Pixels::Decode(Files::Read(SpriteInfo::Find(name).Picture));
    int edgePixels = 0;
    for (int x = 0; x < logo.Width; ++x)
      for (int y : {0, logo.Height - 1}) edgePixels += logo.At(x, y)[3] > 0;
    for (int y = 0; y < logo.Height; ++y)
      for (int x : {0, logo.Width - 1}) edgePixels += logo.At(x, y)[3] > 0;
    EXPECT_EQ(edgePixels, 0) << name;
  }
}

/// A drawing that is larger than its sprite is cut off, which leaves a straight edge.
TEST(SpriteTest, NoThingIsCutOff) {
  auto sprites = SpriteInfo::FindAll("blue/things");
  for (auto& sprite : SpriteInfo::FindAll("car/things")) sprites.push_back(sprite);
  sprites.push_back(SpriteInfo::Find("blue/controls/Bead"));
  for (auto& sprite : sprites) {
    auto picture = Pixels::Decode(Files::Read(sprite.Picture));
    int left = int(sprite.X), bottom = int(sprite.Y), width = int(sprite.Width), height = int(sprite.Height),
        edgePixels = 0;
    auto isSolid = [&](int x, int y) { return picture.At(left + x, bottom + y)[3] == 0xFF; };
    for (int x = 0; x < width; ++x) edgePixels += isSolid(x, 0) + isSolid(x, height - 1);
    for (int y = 0; y < height; ++y) edgePixels += isSolid(0, y) + isSolid(width - 1, y);
    EXPECT_LE(edgePixels, 4) << sprite.Name;  // the tip of a flame may touch the edge
  }
}

}  // namespace Kas
