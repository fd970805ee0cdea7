#include "content/PkgResourceManager.h"
#include "engine/assets/TextAsset.h"
#include "protocol/Handlers.h"
#include "tests/content/ContentTest.h"

namespace Kas {
namespace {

/// Sends requests to the manager as the core does.
class CoreFileTest : public ContentTest {
 protected:
  void Start() {
    Mount();
    Scene::GetRoot().AddChild("Files").Add<PkgResourceManager>();
    Scene::Step();
  }
  template <class Reply, class Request>
  Reply Ask(const Request& request) {
    return *Handlers::Find(Request::GetMessageType())->Process(AnyMessage::Copy(request)).template As<Reply>();
  }
  void Load(int number, int64_t address, std::string file) {
    Game::FileLoadAsync request;
    request.FNo = number, request.Address = address, request.Filename = std::move(file);
    Ask<Game::FileLoadAsyncResult>(request);
  }
  bool IsLoaded(int number) { return Ask<Game::FileLoadCheckResult>(Game::FileLoadCheck{.FNo = number}).Loaded; }
  void LoadAndWait(int number, int64_t address, std::string file) {
    Load(number, address, std::move(file));
    for (int i = 0; i < 10000 && !IsLoaded(number); i++) {
      Scene::Step();
      usleep(100);
    }
  }
  bool RequestElement(int64_t parent, int64_t address, int index) {
    return !Ask<Game::MemPacAddrGetResult>(
                Game::MemPacAddrGet{.ParentAddress = parent, .Address = address, .PackIndex = index})
                .Error;
  }
  std::vector<std::string> TakeLog() { return std::exchange(Log::Lines, {}); }
};

TEST_F(CoreFileTest, AFileIsLoadedInTheCurrentLanguage) {
  AddBundle("ka1/data/jp/cg/room", {{"room.txt", "Japanese"}});
  AddBundle("ka1/data/jp/cg/cutin_icn_1", {{"a.txt", "small"}});
  AddBundle("ka1/data/jp/cg/cutin_icn_1@2x", {{"a.txt", "large"}});
  Start();
  Load(1, 0x1000, "archive:ka1/data/us/cg/Room.png");
  EXPECT_FALSE(IsLoaded(1));
  LoadAndWait(1, 0x1000, "archive:ka1/data/us/cg/Room.png");
  LoadAndWait(2, 0x2000, "archive:ka1/data/jp/cg/cutin_icn_1.png");
  auto log = TakeLog();
  EXPECT_EQ(log[0],
            "warning: Resource path changed archive:ka1/data/us/cg/Room.png => archive:ka1/data/jp/cg/Room.png");
  EXPECT_TRUE(
      std::find(log.begin(), log.end(),
                "error: Address already registerd, old=File(addr=1000, file=archive:ka1/data/us/cg/Room.png, fno=1)") !=
      log.end());

  auto& files = *PkgResourceManager::Instance;
  auto room = files.LoadAsset<TextAsset>(0x1000);
  EXPECT_EQ(room.GetValue()->Text, "Japanese");
  EXPECT_EQ(room.GetResource()->RefCount, 2);
  EXPECT_EQ(files.LoadAsset<TextAsset>(0x2000).GetValue()->Text, "large");
  Ask<Game::FileLoadEndResult>(Game::FileLoadEnd{.FNo = 1});
  EXPECT_EQ(room.GetResource()->RefCount, 1);
  EXPECT_THROW(files.FindByAddress(0x1000, true), std::out_of_range);
  EXPECT_TRUE(IsLoaded(1));  // like every unused number
}

TEST_F(CoreFileTest, TheCoreNeverWaitsForMissingFiles) {
  Start();
  Load(1, 1, "archive:script/start.bin");
  EXPECT_TRUE(IsLoaded(1));
  EXPECT_TRUE(TakeLog().empty());
  Load(2, 2, "archive:ka1/none.png");
  EXPECT_TRUE(IsLoaded(2));
  EXPECT_EQ(TakeLog(),
            std::vector<std::string>{
                "error: File(addr=2, file=archive:ka1/none.png, fno=2) has no asset: file ka1/none.ab not found"});
  EXPECT_FALSE(PkgResourceManager::Instance->LoadAsset<Texture>(2));
  EXPECT_EQ(TakeLog().size(), 1u);
}

TEST_F(CoreFileTest, ElementsOfAPackHaveAddresses) {
  for (auto name : {"room", "bg_001"})
    AddBundle(name, {{"list.pak", "a\nb\n"}, {"a.txt", "first"}, {"b.txt", "second"}});
  Start();
  LoadAndWait(1, 100, "archive:room.pak");
  LoadAndWait(2, 200, "archive:bg_001.pak");
  EXPECT_TRUE(RequestElement(100, 101, 1));
  EXPECT_EQ(PkgResourceManager::Instance->LoadAsset<TextAsset>(101).GetValue()->Text, "second");
  EXPECT_EQ(PkgResourceManager::Instance->LoadAsset<TextAsset>(100, 0).GetValue()->Text, "first");

  EXPECT_TRUE(RequestElement(200, 202, 2));  // backgrounds may lack elements
  EXPECT_FALSE(PkgResourceManager::Instance->FindByAddress(202, false));
  EXPECT_FALSE(RequestElement(100, 102, 2));
  EXPECT_FALSE(RequestElement(100, 102, -1));
  EXPECT_FALSE(RequestElement(999, 102, 0));
  EXPECT_EQ(TakeLog().size(), 4u);
}

TEST_F(CoreFileTest, APackIsUnloadedOnceTheCoreReleasesIt) {
  AddBundle("room", {{"list.pak", "a\n"}, {"a.txt", "first"}});
  AddBundle("next", {{"next.txt", "next"}});
  Start();
  LoadAndWait(1, 100, "archive:room.pak");
  EXPECT_TRUE(RequestElement(100, 101, 0));
  std::weak_ptr element = PkgResourceManager::Instance->LoadAsset<TextAsset>(101).GetValue().GetShared();
  Ask<Game::FileLoadEndResult>(Game::FileLoadEnd{.FNo = 1});
  EXPECT_TRUE(PkgResourceManager::Instance->LoadAsset<TextAsset>(101));  // until the cache releases it
  ResourceCache::ReleaseAll(0);
  LoadAndWait(2, 200, "archive:next.png");
  EXPECT_TRUE(element.expired());
}

}  // namespace
}  // namespace Kas
