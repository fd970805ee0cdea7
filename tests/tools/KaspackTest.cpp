#include <algorithm>

#include "content/PbFile.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/SpriteInfo.h"
#include "engine/graphics/Pixels.h"
#include "protocol/master/Master.h"
#include "tests/tools/Kaspack.h"

namespace Kas {
namespace {

namespace fs = std::filesystem;

class KaspackTest : public testing::Test, protected Kaspack {};

TEST_F(KaspackTest, PicturesBecomeSpritesInThreeLanguages) {
  Write("pictures/parts/words.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><defs>
    <g id="word"><switch><rect systemLanguage="ja" width="1" height="1"/><rect width="2" height="2"/></switch></g></defs></svg>)");
  Write("pictures/a/atlas.svg",
        R"(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xi="http://www.w3.org/2001/XInclude" data-scale="2">
    <xi:include href="parts/words.svg"/>
    <svg id="Plain" width="10" height="20" data-border="1 2 3 4" data-pivot="0 1"><rect width="10" height="20"/></svg>
    <svg id="Word" width="30" height="8"><use href="#word"/></svg></svg>)");
  Write("pictures/a/one.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>)");
  const auto storyPictures = {"pictures/ka1/gallery/films", "pictures/car/handbook/people"};
  for (std::string picture : storyPictures)
    Write(picture + ".svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>)");
  Write("config/text.txt", "as it is");
  ASSERT_EQ(Pack("first", "--program"), "");

  PackFileSystem pack(Folder / "first" / "base.tp");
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
  for (std::string picture : storyPictures)
    EXPECT_FALSE(pack.Exists(picture + ".sprites")) << "the program's pack leaves out the story's pictures";

  // Made again in another folder, the pack is the same byte for byte.
  ASSERT_EQ(Pack("second", "--program"), "");
  EXPECT_EQ(FileRange({Folder / "second" / "base.tp", 0, fs::file_size(Folder / "second" / "base.tp")}).Read(),
            FileRange({Folder / "first" / "base.tp", 0, fs::file_size(Folder / "first" / "base.tp")}).Read());
}

/// The build packs again when an asset is newer than the files that it knows.
TEST_F(KaspackTest, WhatChangesMeanwhileIsPackedNextTime) {
  auto changed = Folder / "assets/config/changed.txt";
  Write("config/changed.txt", "old");
  Write("config/slow.txt.sh", fmt::format("sleep 0.1; touch '{}'; echo slow >\"$1\"", changed.string()));
  ASSERT_EQ(Pack("out", "--program"), "");
  for (auto file : {"out/work/packed", "out/base.tp"})
    EXPECT_LT(fs::last_write_time(Folder / file), fs::last_write_time(changed)) << file;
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
  Write("banks/one.txt", "1");
  Write("banks/parts/two", "2");
  Write("banks/two.txt.sh", "# needs banks/parts/two\ncp $2 $1");
  Write("bundles.txt",
        "ka1/all/se/se0_000 = banks/two -2 banks/one banks/two\nka1/data/lang/cg/* = pictures/a/* needs "
        "ka1/all/se/se0_000\n"
        "ka1/data/all/model/room.pak = templates/wall clips/fall templates/door\n"
        "ka2/data/lang/late/* = banks/t* additional\n");
  for (auto file : {"templates/wall.xml", "templates/door.xml", "clips/fall.xml"}) Write(file, "<object/>");
  Write("texts/ui_I18nMessage.txt", "Id | Variant | En\nはい | f | Yes\\nYes\n# a comment\nid | |\n");
  Write("texts/ka2/ui_I18nMessage.txt", "\xEF\xBB\xBFId | En\nはい | Yeah\n");
  Write("texts/ka2/x_ShinmitsuGallery.txt", "Id | ScriptIds\n7 | 3, 5, 8\n");
  Write("stories/ka1/start.txt", "\xEF\xBB\xBFsay | hello");
  ASSERT_EQ(Pack("out"), "");

  PackFileSystem bundles(Folder / "out/packs/ka1/android-ka1-all.tp"),
      english(Folder / "out/packs/ka1/android-ka1-us.tp");
  PackFileSystem sounds(*bundles.GetRange("Android/ka1/all/se/se0_000.ab"));
  EXPECT_EQ(sounds.GetFiles(), (std::vector<std::string>{"two.txt", "1.gap", "2.gap", "one.txt", "4-two.txt"}));
  EXPECT_EQ(sounds.ReadAllBytes("two.txt"), "2");
  PackFileSystem room(*bundles.GetRange("Android/ka1/data/all/model/room.ab"));
  EXPECT_EQ(room.GetFiles(), (std::vector<std::string>{"room.pak", "wall.template", "fall.clip", "door.template"}));
  EXPECT_EQ(room.ReadAllBytes("room.pak"), "wall fall\ndoor\n");
  PackFileSystem picture(*english.GetRange("Android/ka1/data/us/cg/word.ab"));
  EXPECT_EQ(picture.GetFiles(), (std::vector<std::string>{"word.png", "word.sprites"}));
  EXPECT_EQ(SpriteInfo::Parse(picture.ReadAllBytes("word.sprites"))[0].Picture, "word.png");

  PackFileSystem files(Folder / "out/packs/ka1/common-ka1-all.tp"), others(Folder / "out/packs/ka2/common-ka2-all.tp");
  EXPECT_EQ(files.ReadAllBytes("static/ka1/all/ka1_data.wad"), "=== start.txt\n\xEF\xBB\xBFsay | hello\n");
  EXPECT_EQ(files.ReadAllText("static/ka1/all/dependency.txt").substr(0, 51),
            "ka1/data/jp/cg/word.ab=ka1/all/se/se0_000.ab\nka1/da");
  EXPECT_EQ(GetTexts(files, "ka1"), (std::vector<std::string>{"はい", "Yes\nYes", "id"}));
  EXPECT_EQ(GetTexts(others, "ka2"), (std::vector<std::string>{"はい", "Yeah", "id"}));  // the title's own text wins
  EXPECT_FALSE(files.Exists("static/ka1/all/x_ShinmitsuGallery.pb"));
  EXPECT_EQ(others.ReadAllBytes("static/ka2/all/x_ShinmitsuGallery.pb"),
            std::string("C\0\x08\0\0\0\x08\x07\x18\x03\x18\x05\x18\x08", 14));
  EXPECT_EQ(PackFileSystem(Folder / "out/packs/ka2/android-ka2-additional_us.tp").GetFiles(),
            std::vector<std::string>{"Android/ka2/data/us/late/wo.ab"});
}

/// In some languages, the recipes' tools would write 0.5 as 0,5.
TEST_F(KaspackTest, RecipesGiveTheSameResultInAllLanguages) {
  Write("banks/one.txt.sh", "printf %s $LC_ALL >$1");
  Write("bundles.txt", "ka1/all/one = banks/one");
  setenv("LC_ALL", "de_DE.UTF-8", true);
  EXPECT_EQ(Pack("out"), "");
  unsetenv("LC_ALL");
  PackFileSystem bundles(Folder / "out/packs/ka1/android-ka1-all.tp");
  EXPECT_EQ(PackFileSystem(*bundles.GetRange("Android/ka1/all/one.ab")).ReadAllBytes("one.txt"), "C.UTF-8");
}

TEST_F(KaspackTest, PackingKeepsFilesThatItDidntMake) {
  fs::create_directories(Folder / "out/packs/ka1");
  for (auto file : {"base.tp", "packs/ka1/other.tp"}) std::ofstream(Folder / "out" / file) << "mine";
  Write("templates/blue/story/Page.xml", "<object/>");
  Write("pictures/new.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="7" height="5"/>)");
  ASSERT_EQ(Pack("out"), "");
  for (auto file : {"base.tp", "packs/ka1/other.tp"}) EXPECT_EQ(fs::file_size(Folder / "out" / file), 4u) << file;
  auto getPack = [&](std::string title) { return Folder / "out/packs" / title / ("common-" + title + "-all.tp"); };
  EXPECT_TRUE(PackFileSystem(getPack("ka1")).Exists("templates/blue/story/Page.xml"));
  EXPECT_FALSE(PackFileSystem(getPack("ka2")).Exists("templates/blue/story/Page.xml"));
  EXPECT_TRUE(PackFileSystem(getPack("ka2")).Exists("pictures/new.png"));

  // Packing other content with the same work folder leaves this content alone.
  ASSERT_EQ(Pack("other", "", "out"), "");
  EXPECT_TRUE(fs::exists(Folder / "other/packs/ka1"));
  EXPECT_TRUE(fs::exists(getPack("ka1")));

  // Packs that are no longer made are removed.
  fs::remove(Folder / "assets/pictures/new.svg");
  ASSERT_EQ(Pack("out"), "");
  EXPECT_FALSE(fs::exists(getPack("ka2")));
  EXPECT_TRUE(fs::exists(getPack("ka1")));
}

/// Returns a binary glTF file: JSON, and the bytes that it describes.
std::string MakeGlb(std::string json, std::string bytes = "") {
  json.resize((json.size() + 3) / 4 * 4, ' ');
  bytes.resize((bytes.size() + 3) / 4 * 4);
  std::string glb("glTF\2\0\0\0", 8);
  auto addNumber = [&](size_t number) { glb.append(reinterpret_cast<const char*>(&number), 4); };
  addNumber(20 + json.size() + (bytes.empty() ? 0 : 8 + bytes.size()));
  addNumber(json.size());
  glb += "JSON" + json;
  if (bytes.empty()) return glb;
  addNumber(bytes.size());
  return glb + std::string("BIN\0", 4) + bytes;
}

/// A model from somebody else must not make kaspack pack the user's own files, just because it names them.
TEST_F(KaspackTest, AModelPacksNoFilesFromOutside) {
  auto secret = (Folder / "secret").string();
  fs::create_directories(Folder);
  std::ofstream(secret) << "not for others";
  constexpr auto scene = R"("asset":{"version":"2.0"},"scenes":[{"nodes":[0,1]}],"nodes":[{"name":"box"},
    {"name":"door","camera":0}],"cameras":[{"name":"Camera.001","type":"perspective","perspective":{"yfov":1,"znear":1}}])";
  const struct {
    std::string Json, Bytes, Error;
  } cases[] = {
      {fmt::format(R"({{{},"images":[{{"uri":"{}"}}]}})", scene, secret), "",
       "a picture is missing: it must be inside the file"},
      {fmt::format(R"({{{},"buffers":[{{"uri":"{}","byteLength":14}}]}})", scene, secret), "", "secret"},
      {fmt::format(R"({{{},"buffers":[{{"byteLength":8}}],"bufferViews":[{{"buffer":0,"byteLength":8}}],
                       "images":[{{"bufferView":0,"mimeType":"image/png"}}]}})",
                   scene),
       "GIF89a..", "a picture must be PNG or JPEG"},
      {fmt::format(R"({{{},"buffers":[{{"byteLength":8}}],"bufferViews":[{{"buffer":0,"byteLength":4000}}],
                       "images":[{{"bufferView":0,"mimeType":"image/png"}}]}})",
                   scene),
       "GIF89a..", "a picture reaches beyond the file"},
      {R"({"asset":{"version":"2.0"},"scenes":[{"nodes":[0]}],"nodes":[{"translation":[0,0,0,0,0,0,0,0]}]})", "",
       "a node's position, rotation or scale has the wrong length"},
      {R"({"asset":{"version":"2.0"},"scenes":[{"nodes":[0]}],"nodes":[{},{"children":[2]},{"children":[1]}]})", "",
       "contain themselves"},
      {fmt::format(R"({{{},"buffers":[{{"byteLength":8}}],"bufferViews":[{{"buffer":0,"byteLength":8}}],
                       "accessors":[{{"bufferView":0,"componentType":5126,"count":0,"type":"SCALAR"}},
                                    {{"bufferView":0,"componentType":5126,"count":0,"type":"VEC3"}}],
                       "animations":[{{"samplers":[{{"input":0,"output":1}}],
                                       "channels":[{{"sampler":0,"target":{{"node":0,"path":"scale"}}}}]}}]}})",
                   scene),
       "no keys.", ""},
      {fmt::format(R"({{{},"materials":[{{"extras":{{"by":"Tom & \"Jerry\"/><x a=\"","my own":1}}}}]}})", scene), "",
       ""},
      {R"({"asset":{"extras":)" + std::string(20'000, '[') + std::string(20'000, ']') + "}}", "", "nested too deeply"},
  };
  Write("stories/ka1/a.txt", "end");
  for (auto& [json, bytes, error] : cases) {
    Write("rooms/room.glb", MakeGlb(json, bytes));
    auto output = Pack("out");
    EXPECT_EQ(output.empty(), error.empty()) << output;
    EXPECT_NE(output.find(error), output.npos) << output;
  }
  auto archive = PackFileSystem(Folder / "out/packs/ka1/common-ka1-all.tp").ReadAllBytes("static/ka1/all/ka1_data.wad");
  EXPECT_NE(archive.find("camera door 0 0 0"), archive.npos)
      << "the camera has the name that modelling programs show: " << archive;
}

/// The place of a thing's mark, and the size that a finger can touch, depend only on what can be touched of the thing.
/// The mark is on the thing, not halfway up its cord.
TEST_F(KaspackTest, ShadowsDontCountAsPartOfAThing) {
  constexpr float corners[] = {0, 0, 0, 1, 0, 0, 0, 2, 0, /**/ 0, 0, 0, 9, 0, 0, 0, 0, 9};
  std::vector<float> colors;
  for (int i = 0; i < 6; ++i) colors.insert(colors.end(), {1, 1, 1, i < 3 ? 1.f : 0.4f});
  std::string bytes(reinterpret_cast<const char*>(corners), sizeof corners);
  bytes.append(reinterpret_cast<const char*>(colors.data()), colors.size() * sizeof(float));
  Write("stories/ka1/a.txt", "end");
  Write("rooms/room.glb", MakeGlb(R"({"asset":{"version":"2.0"},"scenes":[{"nodes":[0,1]}],
      "nodes":[{"name":"lever","mesh":0},{"name":"glow","mesh":1}],
      "meshes":[{"primitives":[{"attributes":{"POSITION":0,"COLOR_0":1}}]},
                {"primitives":[{"attributes":{"POSITION":2,"COLOR_0":3}}]}],
      "accessors":[{"bufferView":0,"componentType":5126,"count":6,"type":"VEC3"},
                   {"bufferView":1,"componentType":5126,"count":6,"type":"VEC4"},
                   {"bufferView":0,"byteOffset":36,"componentType":5126,"count":3,"type":"VEC3"},
                   {"bufferView":1,"byteOffset":48,"componentType":5126,"count":3,"type":"VEC4"}],
      "bufferViews":[{"buffer":0,"byteLength":72},{"buffer":0,"byteOffset":72,"byteLength":96}],
      "buffers":[{"byteLength":168}]})",
                                  bytes));
  ASSERT_EQ(Pack("out"), "");
  auto archive = PackFileSystem(Folder / "out/packs/ka1/common-ka1-all.tp").ReadAllBytes("static/ka1/all/ka1_data.wad");
  EXPECT_NE(archive.find("model lever 3.333 6.667 0 10 20 0\n"), archive.npos) << archive;
  EXPECT_NE(archive.find("model glow 45 0 45 90 0 90\n"), archive.npos)
      << "a thing that has nothing but a glow is measured by it: " << archive;
}

/// Returns a test video, or one of its frames, as FFmpeg writes it with these options.
std::string EncodeTestVideo(const std::string& name, const std::string& options) {
  auto file = fs::path(testing::TempDir()) / fmt::format("{}-{}", getpid(), name);
  auto command = fmt::format("ffmpeg -v error -y -f lavfi -i testsrc=s=64x48:d=4 {} '{}'", options, file.string());
  EXPECT_EQ(std::system(command.c_str()), 0);
  auto bytes = ReadFile(file);
  fs::remove(file);
  return bytes;
}
std::string Truncate(const std::string& bytes) { return bytes.substr(0, bytes.size() / 2); }

/// One run reports all mistakes, and writes nothing then.
TEST_F(KaspackTest, AllMistakesAreReportedAtOnce) {
  const struct {
    std::string Name, Content, Error;
  } cases[] = {
      {"pictures/a.svg", "<svg>\n<rect></svg>", "a.svg:2: "},
      {"pictures/b.svg", R"(<svg xmlns="http://www.w3.org/2000/svg"><svg id="b" height="3"/></svg>)",
       "b.svg: each sprite of an atlas needs a name"},
      {"pictures/c.png", "no picture", "pictures/c.png: a picture must be PNG or JPEG"},
      {"pictures/d.JPG", Truncate(EncodeTestVideo("d.jpg", "-frames:v 1")),
       "pictures/d.JPG: damaged JPEG: its end is missing"},
      {"pictures/e.webp", "", "pictures/e.webp: files here must end in .png .jpg .sprites .svg"},
      {"pictures/two words.png", Pixels(1, 1).EncodePng(), "pictures/two words.png: a picture's name has no spaces"},
      {"pictures/same.PNG", Pixels(1, 1).EncodePng(), ""},
      {"pictures/same.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="4" height="4"/>)",
       "pictures/same.svg: pictures/same.PNG has the same name"},
      {"sounds/f.mp3", "", "sounds/f.mp3: files here must end in .ogg .wav"},
      {"sounds/g.ogg", "no sound", "sounds/g.ogg: "},
      {"sounds/h.ogg.sh", "true | sox -t raw -r 44100 -e signed -b 16 -c 2 - -t ogg $1",
       "sounds/h.ogg.sh: there is no sound in it"},
      {"movies/i.mp4", "no movie", "movies/i.mp4: "},
      {"movies/j.mp4", Truncate(EncodeTestVideo("j.mp4", "-pix_fmt yuv420p -g 10 -movflags faststart")),
       "movies/j.mp4: its end is missing"},
      {"templates/k.xml", "<object>\n</objekt>", "templates/k.xml:2: "},
      {"music/l.txt", "", "music/l.txt: the game doesn't look for it there, and bundles.txt doesn't name it"},
      {"LICENSE", "", "LICENSE: the game doesn't look for it there"},
      {"pictures/parts/LICENSE", "", ""},
      {"texts/m_Character.txt", "Id | Name\nx | y\n1 | z\nz", "texts/m_Character.txt:2: 'x' is not a whole number"},
      {"texts/m_Character.txt", "Id | Name\nx | y\n1 | z\nz", "texts/m_Character.txt:4: 'z' is not a whole number"},
      {"texts/n_Character.txt", "Idd\n1\n2", "texts/n_Character.txt:1: Master.Character has no column Idd"},
      {"texts/ka3/a_Character.txt", "Id\n1", "texts/ka3/a_Character.txt: content lies under ka1/ or ka2/"},
      {"stories/start.txt", "say", "stories/start.txt: content lies under ka1/ or ka2/"},
      {"banks/one.txt", "1", ""},
  };
  const std::pair<std::string, std::string> bundles[] = {
      {"ka1/all/d = pictures/d", ""},  // it exists, so only the picture itself is reported
      {"ka1/data/a.pak = banks/one -1", "a .pak bundle can't have empty places"},
      {"ka1/all/se/se0 = banks/one banks/too", "no file matches 'banks/too'"},
      {"ka1/all/a = banks/one needs ka1/all/b", "there is no bundle ka1/all/b"},
      {"ka1/bgm/a = banks/one", "ka1/bgm/a: bundles lie in all/, data/, jp/, us/, ch/, lang/ of ka1/ or ka2/"},
      {"ka1/data/all/twice = banks/one", ""},
      {"ka1/data/all/Twice = banks/one", "ka1/data/all/twice: there are two of this name"},
      {"ka1/all/movie/movie_07 = banks/one", "ka1/all/movie/movie_07: the game would look for ka1/ch/movie/movie_07, "},
      {"ka2/all/bgm/ka2_bgm_hca_1 = banks/one", "ka2/all/bgm/ka2_bgm_hca_1: the game would look for ka2/all/bgm/ka2_"},
      {"ka1/all/se/se5_0 = banks/one", "ka1/all/se/se5_0: the game would look for ka1/all/se/se5_000"},
      {"ka1/lang/movie/movie_07 = banks/one", ""},
      {"ka1/all/late = banks/one additional", "the first title has no additional data: it would never be fetched"},
      {"ka1/all/se/se0 = banks/one -two", "'-two' must leave 1 to 10000 empty places"},
  };
  std::string list;
  int errorLines = 1, listLine = 0;  // the last error line says that nothing was written
  for (auto& [name, content, error] : cases) {
    Write(name, content);
    errorLines += !error.empty();
  }
  for (auto& [rule, error] : bundles) {
    list += rule + "\n";
    errorLines += !error.empty();
  }
  Write("bundles.txt", list);

  auto output = Pack("out");
  for (auto& [name, content, error] : cases) EXPECT_NE(output.find(error), output.npos) << error;
  for (auto& [rule, error] : bundles) {
    auto prefix = fmt::format("bundles.txt:{}: ", ++listLine);
    EXPECT_EQ(output.find(prefix + error) != output.npos, !error.empty()) << prefix << error;
  }
  EXPECT_EQ(std::count(output.begin(), output.end(), '\n'), errorLines) << output;
  for (auto folder : {"base.tp", "packs", "server"}) EXPECT_FALSE(fs::exists(Folder / "out" / folder)) << folder;
}

/// The game's own readers find such mistakes before anything is written.
TEST_F(KaspackTest, ContentThatTheGameCantReadIsReported) {
  const struct {
    std::string Name, Content, Error;
  } cases[] = {
      {"stories/ka1/Story.txt", "say | One.\nsya | Two.", "stories/ka1: Story.txt:2: there is no command 'sya'"},
      {"templates/blue/Mine.xml", "<object>\n<Label Color=\"Mader\"/></object>",
       "templates/blue/Mine.xml:2: Label.Color: "},
      {"templates/blue/Other.xml", "<object><use name=\"a\"\n template=\"blue/Tihs\"/></object>",
       "templates/blue/Other.xml:1: there is no template 'blue/Tihs'"},
      {"templates/blue/Part.xml", "<object>\n<ScrollView Content=\"Inner\"/></object>", ""},  // can't be checked alone
      {"templates/blue/Whole.xml",
       "<object><use name=\"a\" template=\"blue/Part\"><object name=\"Inner\"/></use></object>", ""},
      {"templates/models/door.xml", "<object><MeshRendrer/></object>", "there is no component 'MeshRendrer'"},
      {"meshes/a.mesh", "no mesh", "meshes/a.mesh: "},
      {"fonts/b.ttf", "no font", "fonts/b.ttf: "},
  };
  for (auto& [name, content, error] : cases) Write(name, content);
  Write("bundles.txt", "ka1/data/all/rooms/a.pak = templates/models/door");
  auto output = Pack("out");
  long errorLines = 1;
  for (auto& [name, content, error] : cases) {
    EXPECT_NE(output.find(error), output.npos) << error;
    errorLines += !error.empty();
  }
  EXPECT_EQ(std::count(output.begin(), output.end(), '\n'), errorLines) << output;
  EXPECT_FALSE(fs::exists(Folder / "out/packs"));

  fs::remove_all(Folder / "assets");
  Write("stories/ka1/Story.txt", "# Nothing yet.");
  EXPECT_NE(Pack("out").find("the archive holds no story"), std::string::npos);

  // The program has bank 1, and somebody may speak once the story has come to the debate.
  Write("stories/ka1/Story.txt",
        "room hil\nmusic 9\nsound 1 2\nmovie 1\ndebate\n  * right a\n  * say ren if met 1 | [Yes]\n"
        "debate\n  * right b\n  * say ren | [Yes]\nwindow plate 180 828 unroll\npick\n  * right ann\n"
        "panels\n  * say sea\n  * right sky late\nopen season camp ren 8\ntable clues\n  a | A");
  EXPECT_EQ(Pack("out"),
            "stories/ka1: Story.txt:1: there is no bundle ka1/data/all/cg/hil\n"
            "stories/ka1: Story.txt:2: there is no bundle ka1/all/bgm/ka1_bgm_hca_00009\n"
            "stories/ka1: Story.txt:4: there is no bundle ka1/jp/movie/movie_01\n"
            "stories/ka1: Story.txt:11: there is no bundle ka1/data/all/cg/plate\n"
            "stories/ka1: Story.txt:13: there is no bundle ka1/data/all/cg/games/hang-ann\n"
            "stories/ka1: Story.txt:15: there is no bundle ka1/data/all/cg/sea\n"
            "stories/ka1: Story.txt:16: there is no bundle ka1/data/all/cg/sky\n"
            "stories/ka1: Story.txt:17: there is no bundle ka1/data/all/cg/camp\n"
            "stories/ka1: Story.txt:17: there is no bundle ka1/all/bgm/ka1_bgm_hca_00008\n"
            "stories/ka1: Story.txt:9: there is no 'b' in the table of clues\n"
            "kaspack has written nothing: correct these mistakes first\n");
}

TEST_F(KaspackTest, TheGameCanReadOurOwnContent) {
  auto check = R"sh(cd "$(dirname "$(command -v kascheck)")/packs" && kascheck ka1 ka1 && kascheck ka2 ka2)sh";
  EXPECT_EQ(std::system(check), 0);
}

/// Cameras and phones write such names and formats. The game asks for a picture without knowing what it was.
TEST_F(KaspackTest, PicturesMayBeOfAnyKind) {
  Write("pictures/blue/logo.JPEG", EncodeTestVideo("logo.jpg", "-frames:v 1"));
  Write("pictures/story/Hill-House.JPG", EncodeTestVideo("house.jpg", "-frames:v 1"));
  Write("bundles.txt", "ka1/data/all/cg/* = pictures/story/*");
  Write("static/ka1/all/places.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" width="9cm" viewBox="0 0 100 100">
    <svg id="attic" x="20" width="50" height="30"><rect width="50" height="30"/></svg></svg>)");
  ASSERT_EQ(Pack("out"), "");
  PackFileSystem bundles(Folder / "out/packs/ka1/android-ka1-all.tp");
  EXPECT_TRUE(bundles.Exists("Android/ka1/data/all/cg/hill-house.ab"))
      << "the name is in small letters, as the game requests it";
  PackFileSystem pack(Folder / "out/packs/ka1/common-ka1-all.tp");
  EXPECT_EQ(pack.ReadAllText("pictures/blue/logo.sprites"),
            "logo pictures/blue/logo.png 0 0 64 48 0 0 0 0 0.5 0.5 1\n");
  EXPECT_EQ(Pixels::Decode(pack.ReadAllBytes("pictures/blue/logo.png")).Width, 64);
  auto attic = Pixels::Decode(pack.ReadAllBytes("static/ka1/all/places/attic.png"));
  EXPECT_EQ(std::pair(attic.Width, attic.Height), std::pair(50, 30));
  for (auto [x, y] : {std::pair(0, 0), {49, 29}})
    EXPECT_EQ(attic.GetColor(x, y), 0xFF000000) << "the picture is cut out as it was drawn";
}

}  // namespace
}  // namespace Kas
