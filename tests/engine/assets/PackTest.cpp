#include <fmt/core.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include "engine/assets/BundleLoader.h"
#include "engine/assets/MappedFile.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/PackWriter.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/scene/Component.h"

namespace Kas {
namespace {

std::string MakePack(std::initializer_list<std::pair<std::string, std::string>> files) {
  PackWriter writer;
  for (auto& [name, content] : files) writer.Add(name, content);
  return writer.GetBytes();
}

std::shared_ptr<PackFileSystem> Open(std::string bytes) {
  return std::make_shared<PackFileSystem>(PackFileSystem::FromMemory(std::move(bytes)));
}

std::string GetError(const std::function<void()>& call) {
  try {
    call();
  } catch (const std::exception& error) {
    return error.what();
  }
  return "";
}

TEST(PackTest, AWrittenPackIsReadInPlace) {
  auto path = std::filesystem::path(testing::TempDir()) / "kas-pack.tp";
  PackWriter inner, outer;
  inner.Add("picture", "png");
  outer.Add("", "nameless");
  outer.Add("android/ui/title.ab", inner.GetBytes());
  outer.Add("文字/empty", "");
  outer.Write(path);

  PackFileSystem pack(path);
  EXPECT_EQ(pack.GetFiles(), (std::vector<std::string>{"", "android/ui/title.ab", "文字/empty"}));
  EXPECT_EQ(pack.ReadAllBytes(""), "nameless");
  EXPECT_EQ(pack.ReadAllBytes("文字/empty"), "");
  EXPECT_FALSE(pack.Exists("android/ui"));
  EXPECT_THROW(pack.OpenRead("android/ui"), FileNotFound);

  auto info = pack.GetFileInfo("android/ui/title.ab");
  EXPECT_EQ(info->Hash, Md5(inner.GetBytes()));
  EXPECT_EQ(info->GetRange().Read(), inner.GetBytes());
  PackFileSystem bundle(info->GetRange());
  EXPECT_EQ(bundle.GetFileInfo("picture")->GetRange().Read(), "png");

  auto stream = pack.OpenRead("");
  char buffer[6];
  EXPECT_EQ(stream->Read(buffer), 6u);
  EXPECT_EQ(stream->Read(buffer), 2u);
  EXPECT_EQ(stream->Read(buffer), 0u);
  std::filesystem::remove(path);
}

/// An update may replace the file while the game runs.
TEST(PackTest, AnOpenPackOutlivesAChangeOfItsFile) {
  auto path = std::filesystem::path(testing::TempDir()) / fmt::format("kas-swapped-{}.tp", getpid());
  ReplaceFile(path, MakePack({{"a", "old"}}));
  auto old = std::make_unique<PackFileSystem>(path);
  ReplaceFile(path, MakePack({{"first", "what moves the others"}, {"a", "new"}}));
  EXPECT_EQ(PackFileSystem(path).ReadAllBytes("a"), "new");
  std::filesystem::remove(path);

  char letter;
  EXPECT_EQ(old->ReadAllBytes("a"), "old");
  EXPECT_EQ(old->OpenRead("a")->Read({&letter, 1}), 1u);
  EXPECT_EQ(letter, 'o');
  auto range = old->GetFileInfo("a")->GetRange();
  old = nullptr;  // the range still keeps the file open
  EXPECT_EQ(range.Read(), "old");
  EXPECT_EQ(MappedFile(range).GetBytes(), "old");
}

TEST(PackTest, MountingErrorsNameTheFileOnce) {
  auto path = std::filesystem::path(testing::TempDir()) / fmt::format("kas-damaged-{}.tp", getpid());
  EXPECT_EQ(GetError([&] { Files::MountPack(path); }), fmt::format("File {} not found.", path.string()));
  ReplaceFile(path, "no pack");
  EXPECT_EQ(GetError([&] { Files::MountPack(path); }), path.string() + ": Invalid TP header");
  std::filesystem::remove(path);
}

TEST(PackTest, AnInvalidTableIsRejected) {
  auto pack = MakePack({{"a", "1"}, {"b", "2"}});
  auto replaceAt = [&](size_t at, std::string_view bytes) {
    return std::string(pack).replace(at, bytes.size(), bytes);
  };
  using namespace std::string_view_literals;
  struct {
    std::string Bytes, Error;
  } rows[] = {
      {"", "Invalid TP header"},
      {replaceAt(1, "Q"), "Invalid TP header"},
      {replaceAt(2, "\2"), "Invalid version 2"},
      {replaceAt(7, "\xFF\xFF\xFF\xFF"), "Invalid file count -1"},
      {replaceAt(7, "\xFF\xFF\xFF\x7F"), "Invalid file size"},
      {replaceAt(7, "\x09\0"sv), "Invalid file size"},
      {replaceAt(11, "\xFF"), "Invalid file size"},
      {replaceAt(11 + 26 + 1, "a"), "The pack has 'a' twice"},
      {pack.substr(0, 40), "Invalid file size"},
  };
  for (auto& row : rows) EXPECT_EQ(GetError([&] { Open(row.Bytes); }), row.Error);

  auto outside = Open(replaceAt(13, "\xFF\xFF\xFF\x7F"));  // the position of "a"
  EXPECT_EQ(outside->ReadAllBytes("b"), "2");
  EXPECT_THROW(outside->ReadAllBytes("a"), std::runtime_error);
}

TEST(FileSystemTest, TheFirstMemberThatHasAPathServesIt) {
  UnionFileSystem files(
      {Open(MakePack({{"x", "first"}, {"y", "only"}})), Open(MakePack({{"z", "\xEF\xBB\xBFtext"}, {"x", "second"}}))});
  EXPECT_EQ(files.GetFiles(), (std::vector<std::string>{"x", "y", "z"}));
  EXPECT_EQ(files.ReadAllBytes("x"), "first");
  EXPECT_EQ(files.ReadAllText("z"), "text");
  EXPECT_EQ(files.ExistsFromWhere("z"), files.FileSystems[1].get());
  EXPECT_EQ(GetError([&] { files.ReadAllBytes("none"); }), "File none not found.");
  EXPECT_FALSE(files.GetFileInfo("none"));
}

TEST(FileSystemTest, AByteOrderMarkTellsTheEncoding) {
  using namespace std::string_literals;
  for (auto& bytes :
       {"あ😀"s, "\xEF\xBB\xBFあ😀"s, "\xFF\xFE\x42\x30\x3D\xD8\x00\xDE"s, "\xFE\xFF\x30\x42\xD8\x3D\xDE\x00"s,
        "\xFF\xFE\0\0\x42\x30\0\0\0\xF6\x01\0"s, "\0\0\xFE\xFF\0\0\x30\x42\0\x01\xF6\0"s})
    EXPECT_EQ(Open(MakePack({{"text", bytes}}))->ReadAllText("text"), "あ😀");
}

TEST(Hash128Test, BytesAndDigitsGiveTheSameHash) {
  std::string bytes;
  for (int i = 0; i < 16; i++) bytes += char(i);
  auto hash = Hash128::FromBytes(bytes);
  EXPECT_EQ(hash.High, 0x0001020304050607u);
  EXPECT_EQ(hash.ToString(), "000102030405060708090a0b0c0d0e0f");
  Hash128 fromText("000102030405060708090A0B0C0D0E0F");
  EXPECT_EQ(fromText, hash);
  EXPECT_EQ(fromText.ToString(), "000102030405060708090A0B0C0D0E0F");
  EXPECT_EQ(GetError([] { Hash128(std::string(31, '0')); }), "Invalid hash length");
  EXPECT_EQ(GetError([] { Hash128::FromBytes("g" + std::string(31, '0')); }), "Invalid character 'g'");
  EXPECT_EQ(Md5("").ToString(), "d41d8cd98f00b204e9800998ecf8427e");
}

/// Templates of one name aren't mixed up, even if they are loaded in the same frame, from the same position in their
/// files.
TEST(BundleLoaderTest, BundlesMayHoldTemplatesOfOneName) {
  for (std::string name : {"first", "other"}) {
    auto path = std::filesystem::path(testing::TempDir()) / ("kas-" + name + ".ab");
    PackWriter pack;
    pack.Add("wall.template", "<object name='" + name + "'/>");
    pack.Write(path);
    BundleLoader loader({path, 0, std::filesystem::file_size(path)});
    while (!loader.Step()) std::this_thread::yield();
    EXPECT_EQ(loader.GetBundle()->Find<Object>("wall")->Name, name);
    std::filesystem::remove(path);
  }
}

}  // namespace
}  // namespace Kas
