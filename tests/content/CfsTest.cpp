#include <zlib.h>

#include "content/Cfs.h"
#include "tests/content/DownloadTest.h"

namespace Kas {

static std::string MakeIndexLine(const std::string& name, std::string_view stored, std::string_view content, int attr) {
  return fmt::format("{}\t{}\t{}\t-\t{}\t{}\t{}\n", Md5(stored).ToString(), name, stored.size(),
                     Md5(content).ToString(), content.size(), attr);
}

TEST(BucketTest, LaterFilesWinAndFilteredOnesAreLeftOut) {
  auto bucket = Bucket::Parse(
      MakeIndexLine("a", "1", "1", 0) + MakeIndexLine("b", "2", "2", 0) + MakeIndexLine("skipped", "3", "3", 0),
      [](std::string_view name) { return name != "skipped"; });
  auto windowsLine = MakeIndexLine("b", "22", "22", 1);
  windowsLine.insert(windowsLine.size() - 1, "\r");
  bucket.Merge(Bucket::Parse(windowsLine));
  ASSERT_EQ(bucket.GetFiles().size(), 2u);
  EXPECT_EQ(bucket.Find("b")->Size, 2);
  EXPECT_EQ(bucket.Find("b")->Attr, ContentAttrCompressed);
  EXPECT_EQ(bucket.Find("skipped"), nullptr);
}

TEST(BucketTest, RefusesMalformedLines) {
  auto validLine = MakeIndexLine("a", "1", "1", 0);
  auto replace = [&](const std::string& old, const std::string& replacement) {
    auto text = validLine;
    return text.replace(text.find(old), old.size(), replacement);
  };
  const std::string cases[] = {
      validLine.substr(0, validLine.size() - 1),
      validLine.substr(0, 40),
      "<html>Please log in</html>\n",
      replace("\ta\t1\t", "\ta\t-1\t"),
      replace("\ta\t1\t", "\ta\t99999999999\t"),
      replace("\ta\t1\t", "\ta\t1x\t"),
      replace("\ta\t1\t", "\ta\t\t"),
      "g" + validLine.substr(1),
  };
  for (auto& text : cases) EXPECT_THROW(Bucket::Parse(text), std::exception) << text;
}

class CfsTest : public DownloadTest {
 protected:
  /// Makes a store with an index of these lines, and writes its files to the disk unchanged.
  Cfs MakeStore(const std::string& index, std::initializer_list<std::pair<std::string, std::string>> files) {
    auto hash = Md5(index).ToString();
    Cfs store(Device.GetDataFolder() / "store", Server.GetUrl(), {hash});
    store.StoreBucket(hash, index);
    for (auto& [name, bytes] : files) ReplaceFile(store.LocalPathFromFile(name), bytes);
    return store;
  }
  static std::string Compress(std::string_view text) {
    std::string packed(compressBound(text.size()), '\0');
    auto size = uLongf(packed.size());
    compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(text.data()), text.size());
    return packed.substr(0, size);
  }
};

TEST_F(CfsTest, DecodesStoredFiles) {
  std::string text;
  for (int i = 0; i < 20000; ++i) text += std::to_string(i);
  auto packed = Compress(text);
  auto withoutChecksum = packed.substr(0, packed.size() - 4);  // some writers leave the checksum out
  auto store =
      MakeStore(MakeIndexLine("plain", "abc", "abc", 0) + MakeIndexLine("crypted", "xyz", "xyz", 2) +
                    MakeIndexLine("packed", withoutChecksum, text, 1) + MakeIndexLine("long", packed, text + "!", 1) +
                    MakeIndexLine("cut", packed.substr(0, 999), text, 1) + MakeIndexLine("away", "?", "?", 0),
                {{"plain", "abc"},
                 {"crypted", "xyz"},
                 {"packed", withoutChecksum},
                 {"long", packed},
                 {"cut", packed.substr(0, 999)}});
  EXPECT_EQ(store.GetBytes("plain"), "abc");
  EXPECT_EQ(store.GetBytes("crypted"), "xyz");
  EXPECT_TRUE(store.GetBytes("packed") == text);
  for (auto name : {"long", "cut", "away", "unknown"}) EXPECT_THROW(store.GetBytes(name), std::runtime_error) << name;

  CfsFileSystem files(std::make_shared<Cfs>(store));
  EXPECT_EQ(files.GetFiles().size(), 6u);
  EXPECT_TRUE(files.Exists("plain"));
  EXPECT_FALSE(files.Exists("away"));
  EXPECT_EQ(files.GetFileInfo("packed")->Size, int32_t(text.size()));
  EXPECT_FALSE(files.GetFileInfo("unknown"));
}

TEST_F(CfsTest, CheckFindsDamagedAndOutdatedFiles) {
  auto store = MakeStore(MakeIndexLine("good", "abc", "abc", 0) + MakeIndexLine("bad", "xyz", "xyz", 0),
                         {{"good", "abc"}, {"bad", "xy!"}});
  ReplaceFile(store.LocalRoot / "old", "of an earlier tag");
  auto result = store.Check(true);
  EXPECT_EQ(result.AllFileCount, 4);
  EXPECT_EQ(result.DownloadedFileCount, 3);
  EXPECT_EQ(result.ErrorCount, 1);
  EXPECT_EQ(result.RemovedFileCount, 1);
  EXPECT_TRUE(store.Exists("good"));
  EXPECT_FALSE(store.Exists("bad"));
  ASSERT_EQ(Log::Lines.size(), 1u);
  EXPECT_NE(Log::Lines[0].find("invalid file hash 'bad' expect "), std::string::npos);
  Log::Lines.clear();
}

}  // namespace Kas
