#include <malloc.h>

#include "content/PkgObjectData.h"
#include "engine/animation/Clip.h"
#include "engine/assets/TextAsset.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Image.h"
#include "tests/content/ContentTest.h"

namespace Kas {
namespace {

using ResourceCacheTest = ContentTest;

TEST_F(ResourceCacheTest, AnAssetIsServedByNameInAnyLetterCase) {
  AddBundle("ui/title", {{"Title.txt", "hello"}, {"movie.mp4", "raw"}});
  Mount();
  EXPECT_FALSE(ResourceCache::LoadSync<TextAsset>("UI/Title"));
  auto text = Await(ResourceCache::Load<TextAsset>("UI/Title")).GetValue();
  EXPECT_EQ(text.GetValue()->Text, "hello");
  EXPECT_EQ(ResourceCache::GetBundle("ui/title"), ResourceCache::GetBundle("UI/TITLE"));
  EXPECT_TRUE(ResourceCache::IsExistBundle("ui/title"));
  EXPECT_EQ(ResourceCache::GetBundle("ui/title")->LoadAsset<BundledFile>("movie")->Range.Read(), "raw");

  EXPECT_EQ(text.GetResource()->RefCount, 1);
}

TEST_F(ResourceCacheTest, DependenciesLoadFirstAndStay) {
  AddBundle("a", {{"a.txt", "a"}});
  AddBundle("b", {{"b.txt", "b"}});
  AddBundle("c", {{"c.txt", "c"}});
  Mount();
  ResourceCache::SetDependencies("a.ab=b.ab\r\nb.ab=c.ab\n\nc.ab=a.ab\n");
  auto a = ResourceCache::GetBundle("a"), b = ResourceCache::GetBundle("b"), c = ResourceCache::GetBundle("c");
  std::string order;
  for (auto& entry : {a, b, c}) entry->OnLoaded.Then([&order, name = entry->Name] { order += name; });
  ResourceCache::ReleaseAll(0);  // nothing is released while it is loading
  Await(a->OnLoaded);
  EXPECT_EQ(order, "cba");
  EXPECT_EQ(c->RefCount, 1);

  ResourceCache::ReleaseAll();
  EXPECT_TRUE(ResourceCache::IsExistBundle("a"));  // used a moment ago
  Scene::Step(11);
  ResourceCache::ReleaseAll();
  ResourceCache::ReleaseAll();
  ResourceCache::ReleaseAll();
  for (auto name : {"a", "b", "c"}) EXPECT_FALSE(ResourceCache::IsExistBundle(name)) << name;

  ResourceCache::SetDependencies("a.ab=\nb.ab=\nc.ab=\n");  // in place of the earlier lines
  Await(ResourceCache::GetBundle("a")->OnLoaded);
  EXPECT_FALSE(ResourceCache::IsExistBundle("b"));
}

/// The other bundles are ready long before the first bundle, but have to wait for it.
TEST_F(ResourceCacheTest, BundlesArriveInTheOrderOfTheRequests) {
  AddBundle("1", {{"large.png", Pixels(3000, 2000).EncodePng()}});
  for (auto name : {"2", "3", "4", "5", "6"}) AddBundle(name, {{"small.txt", "text"}});
  Mount();
  std::string order;
  for (auto name : {"1", "2", "3", "4", "5", "6"})
    ResourceCache::LoadBundle(name).Done([&](const ResourceCache::Entry& entry) { order += entry->Name; });
  StepUntil([&] { return order.size() == 6; });
  EXPECT_EQ(order, "123456");
}

TEST_F(ResourceCacheTest, AReferenceKeepsABundle) {
  AddBundle("a", {{"a.txt", "a"}});
  Mount();
  auto handle = Await(ResourceCache::Load<TextAsset>("a")).GetValue();
  auto copy = handle;
  ResourceCache::ReleaseAll(0);
  EXPECT_TRUE(ResourceCache::IsExistBundle("a"));
  handle.Dispose();
  ResourceCache::ReleaseAll(0);
  EXPECT_TRUE(ResourceCache::IsExistBundle("a"));
  copy.Dispose();
  copy.Dispose();
  EXPECT_EQ(ResourceCache::GetBundle("a")->RefCount, 0);

  auto& owner = Scene::GetRoot().AddChild("owner");
  auto text = ResourceCache::LoadAndRefCount<TextAsset>("a", owner).GetValue();
  ResourceCache::ReleaseAll(0);
  EXPECT_TRUE(ResourceCache::IsExistBundle("a"));
  owner.Destroy();
  Scene::Step();
  ResourceCache::ReleaseAll(0);
  EXPECT_FALSE(ResourceCache::IsExistBundle("a"));
  EXPECT_EQ(text->Text, "a");  // an asset in use stays loaded
}

TEST_F(ResourceCacheTest, ABrokenBundleIsRejectedAndTheNextOneLoads) {
  AddFile("Android/broken.ab", "no pack");
  AddBundle("good", {{"good.txt", "good"}});
  Mount();
  auto broken = ResourceCache::Load<TextAsset>("broken");
  auto missing = ResourceCache::Load<TextAsset>("missing");
  auto good = ResourceCache::Load<TextAsset>("good");
  auto other = ResourceCache::Load<Object>("good");
  auto getError = [](auto& promise) -> std::string {
    try {
      promise.GetValue();
      return "";
    } catch (const std::exception& error) {
      return error.what();
    }
  };
  EXPECT_EQ(getError(missing), "file missing.ab not found");
  EXPECT_EQ(getError(Await(broken)), "broken: Invalid TP header");
  EXPECT_EQ(Await(good).GetValue().GetValue()->Text, "good");
  EXPECT_EQ(getError(other), "cannot find object good in good");
  EXPECT_EQ(std::exchange(Log::Lines, {}),
            std::vector<std::string>{"error: ResourceCache: cannot find object 'good' in 'good'"});
  EXPECT_FALSE(ResourceCache::LoadOrNull<Object>("good").GetValue());
}

TEST_F(ResourceCacheTest, PreloadedTemplatesAreAvailableAtOnce) {
  Mount();
  PreloadResource::Register("Popup", std::make_unique<Object>("Popup"));
  PreloadResource::Register("popup", std::make_unique<Object>("Second"));
  PreloadResource::Register("_draft", std::make_unique<Object>("_draft"));
  EXPECT_EQ(std::exchange(Log::Lines, {}), std::vector<std::string>{"error: Already register Second"});
  auto copy = ResourceCache::Create("POPUP").GetValue();
  EXPECT_EQ(copy->Name, "Popup(Clone)");
  EXPECT_FALSE(copy->IsActive());
  ResourceCache::ReleaseAll(0);
  EXPECT_TRUE(ResourceCache::LoadSync<Object>("Popup"));
  auto resource = ResourceCache::GetBundle("Popup");
  ResourceCache::ReleaseForce("Popup");
  EXPECT_FALSE(resource->LoadAsset<Object>("Popup"));  // its copy still refers to it
  EXPECT_FALSE(PreloadResource::Find("popup"));
  EXPECT_FALSE(ResourceCache::IsExistBundle("Popup"));
  auto draft = ResourceCache::Create("_draft");
  EXPECT_TRUE(draft.IsRejected());
  draft.Catch([](const std::exception&) { return Ref<Object>(); });
}

TEST_F(ResourceCacheTest, APictureIsATextureAndItsSprites) {
  Pixels pixels(4, 2);
  pixels.At(0, 0)[0] = 200;
  AddBundle("cg/room",
            {{"room.png", pixels.EncodePng()},
             {"room.sprites", "room room.png 0 0 4 2 0 0 0 0 0.5 0.5 1\nhalf room.png 2 0 2 2 0 0 0 0 0.5 0.5 1\n"}});
  Mount();
  auto texture = Await(ResourceCache::Load<Texture>("cg/room")).GetValue().GetValue();
  EXPECT_EQ(texture->GetWidth(), 4);
  auto bundle = ResourceCache::GetBundle("cg/room");
  EXPECT_EQ(bundle->LoadAllAssets()[0].As<Texture>(), texture);
  EXPECT_EQ(bundle->LoadAsset<Sprite>("half")->Rectangle.X, 2);
  EXPECT_EQ(bundle->LoadAsset<Sprite>("room")->Texture.GetName(), "room");
  EXPECT_EQ(bundle->LoadAsset<Atlas>("room")->Sprites.size(), 2u);
}

TEST_F(ResourceCacheTest, ATemplateUsesPicturesOfItsOwnBundle) {
  AddBundle("model/room", {{"room.pak", "wall fade\nroom\n"},
                           {"wall.template", "<object name='Wall'><Image Sprite='any/room'/></object>"},
                           {"fade.clip", "<clip length='1.5'/>"},
                           {"room.png", Pixels(4, 2).EncodePng()},
                           {"room.sprites", "room room.png 0 0 4 2 0 0 0 0 0.5 0.5 1\n"}});
  Mount();
  auto pack = Await(ResourceCache::Load<PkgObjectData>("model/room")).GetValue().GetValue();
  EXPECT_EQ(ResourceCache::GetBundle("model/room")->LoadAllAssets()[0].As<PkgObjectData>(), pack);
  ASSERT_EQ(pack->Objects.size(), 2u);
  EXPECT_EQ(pack->Objects[0].AnimationClip.As<Clip>()->Length, 1.5);
  auto wall = pack->Objects[0].Obj.As<Object>();
  EXPECT_EQ(wall->Get<Image>()->Sprite->Rectangle.Width, 4);
}

TEST_F(ResourceCacheTest, ATemplateUsesPicturesOfItsDependencies) {
  AddBundle("common",
            {{"wall.png", Pixels(4, 2).EncodePng()}, {"wall.sprites", "wall wall.png 0 0 4 2 0 0 0 0 0.5 0.5 1\n"}});
  AddBundle("room", {{"room.template", "<object name='Wall'><Image Sprite='any/wall'/></object>"}});
  Mount();
  ResourceCache::SetDependencies("room.ab=common.ab");
  auto room = Await(ResourceCache::Load<Object>("room")).GetValue();
  EXPECT_EQ(room.GetValue()->Get<Image>()->Sprite->Rectangle.Width, 4);
  ResourceCache::SetDependencies("room.ab=");
}

TEST_F(ResourceCacheTest, AMissingBundleIsFoundInNewContent) {
  Mount();
  auto missing = ResourceCache::Load<TextAsset>("late");
  missing.Catch([](const std::exception&) { return RcObject<TextAsset>(); });
  EXPECT_TRUE(missing.IsRejected());
  AddBundle("late", {{"late.txt", "here"}});
  Mount();
  ResourceCache::ForgetMissing();
  EXPECT_EQ(Await(ResourceCache::Load<TextAsset>("late")).GetValue().GetValue()->Text, "here");
}

/// 40 pictures of 4 MiB in a few bytes each.
TEST_F(ResourceCacheTest, DecodedPicturesInMemoryAreLimited) {
  auto picture = Pixels(1024, 1024).EncodePng();
  std::vector<std::pair<std::string, std::string>> files;
  for (int i = 0; i < 40; ++i) files.emplace_back(std::to_string(i) + ".png", picture);
  AddBundle("many", files);
  Mount();
  auto getUsedMemory = [] { return mallinfo2().uordblks + mallinfo2().hblkhd; };
  auto before = getUsedMemory();
  Await(ResourceCache::GetBundle("many")->OnLoaded);
  EXPECT_LT(getUsedMemory(), before + (80 << 20));
  auto last = ResourceCache::GetBundle("many")->LoadAllAssets().back().As<Texture>();
  EXPECT_EQ(last->GetWidth(), 1024);
  EXPECT_EQ(last->ReadColor(3, 3), 0u);
  last = None;
  ResourceCache::ReleaseAllForce();

  // Releasing a bundle that is still loading doesn't wait for it. Only the shortest of ten tries counts, since the
  // machine may be busy.
  std::chrono::nanoseconds shortest = std::chrono::seconds(1);
  for (int i = 0; i < 10; ++i) {
    ResourceCache::GetBundle("many");
    Scene::Step();
    auto start = std::chrono::steady_clock::now();
    ResourceCache::ReleaseAllForce();
    shortest = std::min<std::chrono::nanoseconds>(shortest, std::chrono::steady_clock::now() - start);
  }
  EXPECT_LT(shortest, std::chrono::milliseconds(5));
}

}  // namespace
}  // namespace Kas
