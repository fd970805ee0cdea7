#include "content/InitializeDownloadPanel.h"
#include "content/PackDownloadHelper.h"
#include "content/ResourceCache.h"
#include "core/GameSetting.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/SpriteInfo.h"
#include "tests/content/DownloadTest.h"
#include "tests/media/Tone.h"
#include "tests/tools/Kaspack.h"

namespace Kas {

class InitializeDownloadPanelTest : public DownloadTest {
 protected:
  InitializeDownloadPanelTest() {
    ServeContent(Server);
    Set(GameSetting::CfsUrl, Server.GetUrl());
    Set(GameSetting::CfsTag, "kas-master");
  }
  ~InitializeDownloadPanelTest() override { RogueFileSystem::Instance = nullptr; }

  std::string Start() {
    RogueFileSystem::Instance = nullptr;
    auto& panel = Scene::GetRoot().AddChild("Panel").Add<InitializeDownloadPanel>();
    auto error = Finish(panel.DownloadInitialPack());
    return error.empty() ? Finish(panel.DownloadCfs()) : error;
  }
  std::string Download(PackDownloadHelper::PackageType type) {
    return Finish(PackDownloadHelper(type).CreateDownloader()->Run());
  }
};

TEST_F(InitializeDownloadPanelTest, StartsFromAnEmptyDeviceAndThenOffline) {
  using Type = PackDownloadHelper::PackageType;
  for (bool isKa1 : {true, false}) {
    Set(GameSetting::IsKa1, isKa1);
    std::string title = isKa1 ? "ka1" : "ka2";
    auto data = "static/" + title + "/all/" + title + "_data.wad";
    Device.HasNetwork = true;
    EXPECT_EQ(Start(), "");
    ASSERT_TRUE(RogueFileSystem::Instance);
    EXPECT_TRUE(RogueFileSystem::Instance->Exists(data));
    auto personPicture = "static/" + title + "/all/character_gallery_bustup/person_01_00.png";
    EXPECT_EQ(RogueFileSystem::Instance->Exists(personPicture), isKa1)
        << "title 1 downloads it at once, title 2 asks the player first";
    // The main store and the initial packs; in title 2 also the demonstration's additional packs, which are empty.
    EXPECT_EQ(RogueFileSystem::Instance->FileSystems.size(), isKa1 ? 7u : 13u);
    for (auto pack : {Type::UltimateGallery, Type::AdditionalJp, Type::AdditionalUs})
      EXPECT_EQ(PackDownloadHelper(pack).IsDownloaded(), !isKa1 && pack != Type::UltimateGallery);

    EXPECT_EQ(Download(Type::UltimateGallery), "");
    EXPECT_EQ(Download(Type::AdditionalJp), "");
    Device.HasNetwork = false;
    Server.TakeRequests();
    EXPECT_EQ(Start(), "");
    EXPECT_TRUE(Server.TakeRequests().empty());
    EXPECT_EQ(RogueFileSystem::Instance->FileSystems.size(), isKa1 ? 10u : 14u);
  }
}

TEST_F(InitializeDownloadPanelTest, PacksInAFolderReplaceTheDownload) {
  using Type = PackDownloadHelper::PackageType;
  Device.HasNetwork = false;
  Set(InitializeDownloadPanel::UseEmbededFile, true);
  auto buildFolder = GetServedContent().parent_path(), packFolder = Device.GetDataFolder() / "own";
  for (bool isKa1 : {true, false}) {
    Set(GameSetting::IsKa1, isKa1);
    std::string title = isKa1 ? "ka1" : "ka2";
    std::filesystem::remove_all(packFolder);
    std::filesystem::copy(buildFolder / "packs" / title, packFolder, std::filesystem::copy_options::recursive);
    std::filesystem::rename(packFolder / ("android-" + title + "-jp.tp"), packFolder / "main.obb");
    ReplaceFile(packFolder / "notes.txt", "no pack");
    for (auto& folder : {buildFolder, buildFolder / "packs", buildFolder / "packs" / title, packFolder}) {
      Set(InitializeDownloadPanel::EmbededFolder, folder.string());
      EXPECT_EQ(Start(), "") << folder;
      EXPECT_TRUE(RogueFileSystem::Instance->Exists("static/" + title + "/all/dependency.txt"));
      EXPECT_EQ(RogueFileSystem::Instance->FileSystems.size(), 12u);
    }
    for (auto pack : {Type::AdditionalJp, Type::AdditionalUs, Type::UltimateGallery})
      EXPECT_TRUE(PackDownloadHelper(pack).IsDownloaded());
    std::filesystem::remove(packFolder / ("android-" + title + "-additional_us.tp"));
    EXPECT_EQ(Start(), "");
    EXPECT_FALSE(PackDownloadHelper(Type::AdditionalUs).IsDownloaded());
  }
  Set(InitializeDownloadPanel::EmbededFolder, "/none");
  EXPECT_EQ(Start(), "Embeded file not found in /none: there are no packs for the second title");
}

TEST_F(InitializeDownloadPanelTest, UpdatedContentIsDownloadedAtTheNextStart) {
  Kaspack content;
  auto draw = [&](const std::string& name, int width) {
    content.Write("pictures/" + name + ".svg",
                  fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="1"/>)", width));
  };
  auto publish = [&] {
    ASSERT_EQ(content.Pack("out"), "");
    ServeContent(Server, content.Folder / "out/server");
  };
  auto getWidth = [](const std::string& room) {  // 0 without such a picture
    auto bundle = RogueFileSystem::Find("Android/" + room + ".ab");
    if (!bundle) return 0.f;
    return SpriteInfo::Parse(PackFileSystem(*bundle).ReadAllBytes(room.substr(room.rfind('/') + 1) + ".sprites"))
        .at(0)
        .Width;
  };
  std::string bundles =
      "ka1/data/all/cg/* = pictures/*\nka2/data/all/cg/* = pictures/*\nka2/data/us/late/* = pictures/* additional\n";
  content.Write("bundles.txt", bundles);
  draw("same", 10), draw("other", 20);
  publish();
  for (auto title : {"ka1", "ka2"}) {
    Set(GameSetting::IsKa1, title == std::string("ka1"));
    EXPECT_EQ(Start(), "");
  }
  EXPECT_EQ(Download(PackDownloadHelper::PackageType::AdditionalUs), "");  // as an earlier version of the program did
  draw("other", 21), draw("added", 30);
  publish();
  for (std::string title : {"ka1", "ka2"}) {
    Set(GameSetting::IsKa1, title == "ka1");
    Server.TakeRequests();
    EXPECT_EQ(Start(), "");
    auto requests = Server.TakeRequests();
    auto isData = [](auto& request) { return request.Path.find("data/") != std::string::npos; };
    EXPECT_LE(std::count_if(requests.begin(), requests.end(), isData), 3)
        << "only the list and the new files are downloaded";
    EXPECT_EQ(getWidth(title + "/data/all/cg/same"), 10);
    EXPECT_EQ(getWidth(title + "/data/all/cg/other"), 21);
    EXPECT_EQ(getWidth(title + "/data/all/cg/added"), 30);
  }
  // Of the content beyond title 2's beginning, small additions are downloaded without asking. For larger ones, the
  // player is asked first.
  auto isDownloaded = [] { return PackDownloadHelper(PackDownloadHelper::PackageType::AdditionalUs).IsDownloaded(); };
  EXPECT_EQ(getWidth("ka2/data/us/late/added"), 30);
  EXPECT_TRUE(isDownloaded());
  content.Write("sounds/long.wav", MakeTone(15));
  content.Write("bundles.txt", bundles + "ka2/data/us/late/* = sounds/* additional\n");
  publish();
  EXPECT_EQ(Start(), "");
  EXPECT_FALSE(isDownloaded());
  EXPECT_EQ(getWidth("ka2/data/us/late/added"), 0);
}

/// Files that mustn't be downloaded don't exist on this server.
TEST_F(InitializeDownloadPanelTest, DownloadsFilesNewerThanThePacks) {
  for (std::string title : {"ka1", "ka2"}) {
    Set(GameSetting::IsKa1, title == "ka1");
    EXPECT_EQ(Start(), "");
    auto folder = "static/" + title + "/all/", music = title + "/all/bgm/new.ab";
    auto packedFile = RogueFileSystem::Instance->GetFileInfo(folder + "dependency.txt");
    ASSERT_TRUE(packedFile);

    std::string index;
    auto add = [&](const std::string& name, const std::string& bytes, const Hash128& originalHash) {
      index += fmt::format("{}\t{}\t{}\t\t{}\t{}\t0\n", Md5(bytes).ToString(), name, bytes.size(),
                           originalHash.ToString(), bytes.size());
    };
    auto serve = [&](const std::string& bytes) { return ServeData(Server, bytes); };
    add(folder + title + "_data.wad", "newer", Md5("newer"));
    add(folder + "dependency.txt", "the same, packed anew", Hash128(packedFile->Hash));
    if (title == "ka2") add(music, "comes in a set of its own", Md5("x"));
    add("static/late.txt", "late " + title, Md5("late"));
    add("static/added.txt", "added", Md5("added"));
    serve("newer"), serve("added");
    Server.Serve("tag/kas-master-" + title + "-" + ToLower(ResourceCache::PlatformDir()), {.Body = serve(index)});

    // Without complete older content, a missing file holds back only the newer versions of packed files.
    std::filesystem::remove(Device.GetDataFolder() / "cfs" / ("tag-" + title));
    for (bool isOnline : {true, false}) {
      Device.HasNetwork = isOnline;
      EXPECT_EQ(Start(), "");
      EXPECT_EQ(RogueFileSystem::Instance->ReadAllBytes("static/added.txt"), "added");
      EXPECT_NE(RogueFileSystem::Instance->ReadAllBytes(folder + title + "_data.wad"), "newer");
    }
    Log::Lines.clear();
    Device.HasNetwork = true;
    serve("late " + title);

    EXPECT_EQ(Start(), "");
    EXPECT_EQ(RogueFileSystem::Instance->ReadAllBytes(folder + title + "_data.wad"), "newer");
    EXPECT_FALSE(RogueFileSystem::Instance->Exists(music));
  }
  Device.HasNetwork = false;
  for (std::string title : {"ka1", "ka2"}) {
    Set(GameSetting::IsKa1, title == "ka1");
    EXPECT_EQ(Start(), "");
    EXPECT_EQ(RogueFileSystem::Instance->ReadAllBytes("static/" + title + "/all/" + title + "_data.wad"), "newer");
  }
}

TEST_F(InitializeDownloadPanelTest, ADamagedPackIsLeftOut) {
  using Type = PackDownloadHelper::PackageType;
  EXPECT_EQ(Start(), "");
  EXPECT_EQ(Download(Type::UltimateGallery), "");
  auto folder = Device.GetDataFolder() / "ultimategallery-ka1";
  for (auto& file : std::filesystem::directory_iterator(folder))
    if (ReadFile(file).starts_with("TP")) ReplaceFile(file, std::string(file.file_size(), 'x'));
  EXPECT_EQ(Start(), "");
  EXPECT_EQ(RogueFileSystem::Instance->FileSystems.size(), 7u);
  EXPECT_FALSE(PackDownloadHelper(Type::UltimateGallery).IsDownloaded());
  Log::Lines.clear();

  EXPECT_EQ(Download(Type::UltimateGallery), "");
  EXPECT_EQ(Start(), "");
  EXPECT_EQ(RogueFileSystem::Instance->FileSystems.size(), 8u);
}

TEST_F(InitializeDownloadPanelTest, PacksOfAnotherVersionAreDownloadedAgain) {
  using Type = PackDownloadHelper::PackageType;
  for (auto version : {"40", "new", ""}) {
    EXPECT_EQ(Download(Type::AdditionalUs), "");
    EXPECT_TRUE(PackDownloadHelper(Type::AdditionalUs).IsDownloaded());
    ReplaceFile(Device.GetDataFolder() / "additionalus-ka1.version", version);
    EXPECT_FALSE(PackDownloadHelper(Type::AdditionalUs).IsDownloaded()) << version;
    EXPECT_FALSE(std::filesystem::exists(Device.GetDataFolder() / "additionalus-ka1"));
    EXPECT_EQ(ReadFile(Device.GetDataFolder() / "additionalus-ka1.version"), "41");
  }
}

}  // namespace Kas
