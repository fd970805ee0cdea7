#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <fstream>

#include "content/PbFile.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/SpriteInfo.h"
#include "protocol/master/Master.h"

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

  /// Gives what the tool says. The program's own assets are packed with an option.
  std::string Run(const std::string& out, const std::string& option = "", const std::string& work = "") {
    auto tool = fs::read_symlink("/proc/self/exe").parent_path() / "kaspack";
    auto log = folder_ / "log";
    int status = std::system(fmt::format("'{}' {} '{}' '{}' '{}' 2>'{}'", tool.string(), option,
                                         (folder_ / "assets").string(), (folder_ / out).string(),
                                         (folder_ / (work.empty() ? out : work) / "work").string(), log.string())
                                 .c_str());
    auto text = ReadFile(log);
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
  ASSERT_EQ(Run("first", "--program"), "");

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
  ASSERT_EQ(Run("second", "--program"), "");
  EXPECT_EQ(FileRange({folder_ / "second" / "base.tp", 0, fs::file_size(folder_ / "second" / "base.tp")}).Read(),
            FileRange({folder_ / "first" / "base.tp", 0, fs::file_size(folder_ / "first" / "base.tp")}).Read());
}

std::vector<std::string> GetTexts(const PackFileSystem& pack, const std::string& title) {
  std::vector<Master::I18nMessage> rows;
  PbFile::ReadPbList(pack.ReadAllBytes("static/" + title + "/all/content_I18nMessage.pb"), rows);
  std::vector<std::string> texts;
  for (auto& row : rows)
    if (row.Lang != Master::LangType::ZhTw) texts.push_back(row.Text);
  return texts;
}

TEST_F(KaspackTest, ContentGoesIntoThePacksOfItsTitle) {
  Write("pictures/a/word.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"><switch>
    <rect systemLanguage="en" width="1" height="1"/><rect width="2" height="2"/></switch></svg>)");
  Write("sounds/one.txt", "1");
  Write("sounds/two.txt.sh", "printf 2 > $1");
  Write("bundles.txt",
        "ka1/all/se/se0_000 = sounds/two -2 sounds/one sounds/two\nka1/data/lang/cg/* = pictures/a/* needs "
        "ka1/all/se/se0_000\n"
        "ka1/data/all/model/room.pak = templates/wall clips/fall templates/door\n"
        "ka1/data/lang/late/* = sounds/t* additional\n");
  for (auto file : {"templates/wall.xml", "templates/door.xml", "clips/fall.xml"}) Write(file, "<object/>");
  Write("texts/ui_I18nMessage.txt", "Id | Variant | En\nはい | f | Yes\\nYes\n# a comment\nid | |\n");
  Write("texts/ka2/ui_I18nMessage.txt", "\xEF\xBB\xBFId | En\nはい | Yeah\n");
  Write("texts/ka2/x_ShinmitsuGallery.txt", "Id | ScriptIds\n7 | 3, 5, 8\n");
  Write("stories/ka1/start.txt", "say hello");
  ASSERT_EQ(Run("out"), "");

  PackFileSystem bundles(folder_ / "out/packs/ka1/android-ka1-all.tp"),
      english(folder_ / "out/packs/ka1/android-ka1-us.tp");
  PackFileSystem sounds(*bundles.GetRange("Android/ka1/all/se/se0_000.ab"));
  EXPECT_EQ(sounds.GetFiles(), (std::vector<std::string>{"two.txt", "1.gap", "2.gap", "one.txt", "4-two.txt"}));
  EXPECT_EQ(sounds.ReadAllBytes("two.txt"), "2");
  PackFileSystem room(*bundles.GetRange("Android/ka1/data/all/model/room.ab"));
  EXPECT_EQ(room.GetFiles(), (std::vector<std::string>{"room.pak", "wall.template", "fall.clip", "door.template"}));
  EXPECT_EQ(room.ReadAllBytes("room.pak"), "wall fall\ndoor\n");
  PackFileSystem picture(*english.GetRange("Android/ka1/data/us/cg/word.ab"));
  EXPECT_EQ(picture.GetFiles(), (std::vector<std::string>{"word.png", "word.sprites"}));
  EXPECT_EQ(SpriteInfo::Parse(picture.ReadAllBytes("word.sprites"))[0].Picture, "word.png");

  PackFileSystem files(folder_ / "out/packs/ka1/common-ka1-all.tp"),
      others(folder_ / "out/packs/ka2/common-ka2-all.tp");
  EXPECT_EQ(files.ReadAllBytes("static/ka1/all/ka1_data.wad"), "=== start.txt\nsay hello\n");
  EXPECT_EQ(files.ReadAllText("static/ka1/all/dependency.txt").substr(0, 51),
            "ka1/data/jp/cg/word.ab=ka1/all/se/se0_000.ab\nka1/da");
  EXPECT_EQ(GetTexts(files, "ka1"), (std::vector<std::string>{"はい", "Yes\nYes", "id"}));
  EXPECT_EQ(GetTexts(others, "ka2"), (std::vector<std::string>{"はい", "Yeah", "id"}));  // the title's own one wins
  EXPECT_FALSE(files.Exists("static/ka1/all/x_ShinmitsuGallery.pb"));
  EXPECT_EQ(others.ReadAllBytes("static/ka2/all/x_ShinmitsuGallery.pb"),
            std::string("C\0\x08\0\0\0\x08\x07\x18\x03\x18\x05\x18\x08", 14));
  EXPECT_EQ(PackFileSystem(folder_ / "out/packs/ka1/android-ka1-additional_us.tp").GetFiles(),
            std::vector<std::string>{"Android/ka1/data/us/late/wo.ab"});
}

TEST_F(KaspackTest, WhatOthersBringLeavesTheProgramAlone) {
  fs::create_directories(folder_ / "out/packs/ka1");
  for (auto file : {"base.tp", "packs/ka1/other.tp"}) std::ofstream(folder_ / "out" / file) << "mine";
  Write("templates/blue/story/Page.xml", "<object/>");
  Write("pictures/new.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>)");
  ASSERT_EQ(Run("out"), "");
  for (auto file : {"base.tp", "packs/ka1/other.tp"}) EXPECT_EQ(fs::file_size(folder_ / "out" / file), 4u) << file;
  auto getPack = [&](std::string title) { return folder_ / "out/packs" / title / ("common-" + title + "-all.tp"); };
  EXPECT_TRUE(PackFileSystem(getPack("ka1")).Exists("templates/blue/story/Page.xml"));
  EXPECT_FALSE(PackFileSystem(getPack("ka2")).Exists("templates/blue/story/Page.xml"));
  EXPECT_TRUE(PackFileSystem(getPack("ka2")).Exists("pictures/new.png"));

  // With the same folder for its work, another content leaves this one alone.
  ASSERT_EQ(Run("other", "", "out"), "");
  EXPECT_TRUE(fs::exists(folder_ / "other/packs/ka1"));
  EXPECT_TRUE(fs::exists(getPack("ka1")));

  // What is no longer made goes.
  fs::remove(folder_ / "assets/pictures/new.svg");
  ASSERT_EQ(Run("out"), "");
  EXPECT_FALSE(fs::exists(getPack("ka2")));
  EXPECT_TRUE(fs::exists(getPack("ka1")));
}

TEST_F(KaspackTest, WhatIsWrongIsNamed) {
  Write("texts/a_Character.txt", "Id | Name\nx | y");

  Write("pictures/a.svg", "<svg>\n<rect></svg>");
  Write("pictures/b.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><svg id="b" height="3"/></svg>)");
  auto text = Run("out");
  EXPECT_NE(text.find("a.svg"), text.npos) << text;
  EXPECT_NE(text.find("b.svg"), text.npos) << text;
  EXPECT_NE(text.find("a_Character.txt:2: 'x' is no number"), text.npos) << text;
  EXPECT_FALSE(fs::exists(folder_ / "out" / "base.tp"));

  EXPECT_FALSE(fs::exists(folder_ / "out" / "packs"));

  const struct {
    std::string Name, Content, Complaint;
  } cases[] = {
      {"bundles.txt", "ka1/data/a.pak = sounds/one -1", "bundles.txt:1: a pack of the core has no empty places"},
      {"bundles.txt", "ka1/all/se/se0 = sounds/one sounds/too", "bundles.txt:1: there is no sounds/too"},
      {"bundles.txt", "ka1/all/a = sounds/one needs ka1/all/b", "bundles.txt:1: there is no bundle ka1/all/b"},
      {"bundles.txt", "ka1/bgm/a = sounds/one",
       "bundles.txt:1: ka1/bgm/a: bundles lie in all/, data/, jp/, us/, ch/, lang/ of ka1/ or ka2/"},
      {"texts/ka3/a_Character.txt", "Id\n1", "texts/ka3/a_Character.txt: content lies under ka1/ or ka2/"},
      {"stories/start.txt", "say", "stories/start.txt: content lies under ka1/ or ka2/"},
      {"pictures/a.png", "no picture", "pictures/a.png: "},
      {"sounds/a.ogg", "no sound", "sounds/a.ogg: "},
      {"sounds/a.ogg.sh", "true | sox -t raw -r 44100 -e signed -b 16 -c 2 - -t ogg $1",
       "sounds/a.ogg.sh: there is no sound in it"},
      {"bundles.txt", "ka1/all/se/se0 = sounds/one -two", "bundles.txt:1: -two is no number of empty places"},
  };
  for (auto& [name, content, complaint] : cases) {
    fs::remove_all(folder_ / "assets");
    Write("sounds/one.txt", "1");
    Write(name, content);
    auto said = Run("out");
    EXPECT_TRUE(said.starts_with(complaint)) << said;
    EXPECT_LE(std::count(said.begin(), said.end(), '\n'), 2) << said;
  }
}

}  // namespace
}  // namespace Kas
