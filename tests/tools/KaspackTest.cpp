#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/assets/PackFileSystem.h"
#include "engine/assets/SpriteInfo.h"

namespace Kas {
namespace {

namespace fs = std::filesystem;

/// Packs a small folder of assets with the tool that the build uses.
class KaspackTest : public testing::Test {
 protected:
  KaspackTest() : folder_(fs::path(testing::TempDir()) / fmt::format("kaspack-{}", getpid())) {}
  ~KaspackTest() override { fs::remove_all(folder_); }

  void Write(const std::string& name, std::string_view text) {
    auto file = folder_ / "assets" / name;
    fs::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }

  /// Gives what the tool says.
  std::string Run(const std::string& out) {
    auto tool = fs::read_symlink("/proc/self/exe").parent_path() / "kaspack";
    auto log = folder_ / "log";
    int status = std::system(fmt::format("'{}' '{}' '{}' '{}' 2>'{}'", tool.string(), (folder_ / "assets").string(),
                                         (folder_ / out).string(), (folder_ / out / "work").string(), log.string())
                                 .c_str());
    auto text = FileRange{log, 0, fs::file_size(log)}.Read();
    EXPECT_EQ(status == 0, text.empty()) << text;
    return text;
  }

  const fs::path folder_;
};

TEST_F(KaspackTest, PicturesBecomeSpritesInThreeLanguages) {
  Write("pictures/parts/words.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><defs>
    <g id="word"><switch><rect systemLanguage="ja" width="1" height="1"/><rect width="2" height="2"/></switch></g></defs></svg>)");
  Write("pictures/a/atlas.svg",
        R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xi="http://www.w3.org/2001/XInclude" data-scale="2">
    <xi:include href="parts/words.svg"/>
    <svg id="Plain" width="10" height="20" data-border="1 2 3 4" data-pivot="0 1"><rect width="10" height="20"/></svg>
    <svg id="Word" width="30" height="8"><use href="#word"/></svg></svg>)");
  Write("pictures/a/one.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>)");
  Write("config/text.txt", "as it is");
  ASSERT_EQ(Run("first"), "");

  PackFileSystem pack(folder_ / "first" / "base.tp");
  EXPECT_EQ(pack.ReadAllBytes("config/text.txt"), "as it is");
  EXPECT_EQ(pack.ReadAllBytes("pictures/a/one.sprites"), "one pictures/a/one.png 0 0 7 5 0 0 0 0 0.5 0.5 1\n");
  auto sprites = SpriteInfo::Parse(pack.ReadAllBytes("pictures/a/atlas.sprites"));
  ASSERT_EQ(sprites.size(), 4u);
  EXPECT_EQ(sprites[0].Name, "Plain");
  EXPECT_EQ(sprites[0].Width, 20);
  EXPECT_EQ(sprites[0].Top, 8);
  EXPECT_EQ(sprites[0].PivotY, 1);
  EXPECT_EQ(sprites[3].Name, "WordZhTw");
  for (auto& sprite : sprites) EXPECT_TRUE(pack.Exists(sprite.Picture));

  // Made anew elsewhere, the pack is the same byte for byte.
  ASSERT_EQ(Run("second"), "");
  EXPECT_EQ(FileRange({folder_ / "second" / "base.tp", 0, fs::file_size(folder_ / "second" / "base.tp")}).Read(),
            FileRange({folder_ / "first" / "base.tp", 0, fs::file_size(folder_ / "first" / "base.tp")}).Read());
}

TEST_F(KaspackTest, WhatIsWrongIsNamed) {
  Write("pictures/a.svg", "<svg>\n<rect></svg>");
  Write("pictures/b.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><svg id="b" height="3"/></svg>)");
  auto text = Run("out");
  EXPECT_NE(text.find("a.svg"), text.npos) << text;
  EXPECT_NE(text.find("b.svg"), text.npos) << text;
  EXPECT_FALSE(fs::exists(folder_ / "out" / "base.tp"));
}

}  // namespace
}  // namespace Kas
