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

}  // namespace Kas
