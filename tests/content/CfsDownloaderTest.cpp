#include "content/CfsDownloader.h"
#include "tests/content/DownloadTest.h"

namespace Kas {

class CfsDownloaderTest : public DownloadTest {
 protected:
  using Files = std::vector<std::pair<std::string, std::string>>;

  /// Puts content on the server, and the tag that names it.
  void Publish(const std::string& tag, const Files& files, bool isNamedByPath = false) {
    std::string index;
    for (auto& [name, bytes] : files) {
      auto hash = Md5(bytes).ToString();
      index += fmt::format("{0}\t{1}\t{2}\t\t{0}\t{2}\t0\n", hash, name, bytes.size());
      ServeData(Server, bytes);
    }
    auto hash = ServeData(Server, index);
    Server.Serve("newest.txt", {.Body = hash + "\n"});
    Server.Serve("tag/" + tag, {.Body = isNamedByPath ? "newest.txt\r\n" : hash + "\r\n\r\n"});
  }
  static std::string GetPath(const std::string& hash) { return "data/" + hash.substr(0, 2) + "/" + hash.substr(2); }

  CfsDownloader::DownloadParam GetParam() {
    CfsDownloader::DownloadParam param;
    param.LocalRoot = Device.GetDataFolder() / "store";
    param.Tag = "now";
    param.BaseUrl = Server.GetUrl();
    param.FinishCallback = [this] { ++Finished; };
    param.CacheOfflineTagFile = true;
    return param;
  }

  int Finished = 0;
};

TEST_F(CfsDownloaderTest, DownloadsMissingFiles) {
  Publish("now", {{"a", std::string(100, 'a')},
                  {"empty", ""},
                  {"b", std::string(200, 'b')},
                  {"c", std::string(350, 'c')},
                  {"the same", std::string(350, 'c')}});
  auto param = GetParam();
  std::vector<float> progress;
  CfsDownloader job(param);
  auto size = job.Setup();
  while (size.IsPending()) Scene::Step();
  EXPECT_EQ(size.GetValue(), 0);
  EXPECT_EQ(Finish(job.Run([&](float fraction) { progress.push_back(fraction); })), "");
  EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
  for (float expected : {0.1f, 0.3f, 1.f})
    EXPECT_NE(std::find(progress.begin(), progress.end(), expected), progress.end()) << expected;
  EXPECT_EQ(job.GetCfs()->GetBytes("b"), std::string(200, 'b'));
  EXPECT_EQ(Finished, 1);

  Server.TakeRequests();
  auto tag = param.LocalRoot / "tag";
  auto tagTime = std::filesystem::last_write_time(tag);
  EXPECT_EQ(Finish(CfsDownloader(param).Run()), "");
  EXPECT_EQ(Server.TakeRequests().size(), 1u) << "only the tag is downloaded";
  EXPECT_EQ(std::filesystem::last_write_time(tag), tagTime)
      << "an unchanged tag isn't written again, since the disk may be full";
  param.CacheTagFile = true;
  EXPECT_EQ(Finish(CfsDownloader(param).Run()), "");
  EXPECT_TRUE(Server.TakeRequests().empty());
}

/// The tag names its bucket by a path, which can't be looked up offline.
TEST_F(CfsDownloaderTest, StartsOfflineWithStoredContent) {
  Publish("now", {{"a", "first"}}, true);
  EXPECT_EQ(Finish(CfsDownloader(GetParam()).Run()), "");
  Server.TakeRequests();
  Device.HasNetwork = false;
  CfsDownloader job(GetParam());
  EXPECT_EQ(Finish(job.Run()), "");
  EXPECT_TRUE(Server.TakeRequests().empty());
  EXPECT_EQ(job.GetCfs()->GetBytes("a"), "first");
}

TEST_F(CfsDownloaderTest, KeepsTheOldContentUntilTheNewOneIsComplete) {
  struct Case {
    const char* Description;
    std::string Path;  // on the server; if empty, the first file's
    HttpServer::Answer Answer;
  };
  const std::string loginPage = "<html>\n<h1>Log in first</h1>\n<p>0123456789012345678901234</p>\n</html>";
  const Case cases[] = {
      {"no tag", "tag/now", {.Status = 500}},
      {"an empty tag", "tag/now", {.Body = "\r\n"}},
      {"a page in place of the tag", "tag/now", {.Body = loginPage}},
      {"a path in place of a hash", "tag/now", {.Body = "../../../../../../../etc/passwd1\n"}},
      {"a path behind a link", "newest.txt", {.Body = "../../../../../../../etc/passwd1\n"}},
      {"a damaged bucket", "newest.txt", {.Body = Md5("first").ToString() + "0"}},
      {"a page in place of a file", "", {.Body = loginPage}},
      {"a missing file", "", {.Status = 404}},
  };
  for (auto& each : cases) {
    std::filesystem::remove_all(GetParam().LocalRoot);
    Publish("now", {{"a", "first"}, {"b", "same"}}, true);
    ASSERT_EQ(Finish(CfsDownloader(GetParam()).Run()), "") << each.Description;
    Publish("now", {{"a", "second"}, {"b", "same"}}, true);
    Server.Serve(each.Path.empty() ? GetPath(Md5("second").ToString()) : each.Path, each.Answer);

    CfsDownloader job(GetParam());
    EXPECT_EQ(Finish(job.Run()), "") << each.Description;
    auto& store = *job.GetCfs();
    EXPECT_EQ(store.GetBytes("a"), "first") << each.Description;
    EXPECT_EQ(store.GetBytes("b"), "same") << each.Description;

    Publish("now", {{"a", "second"}, {"b", "same"}});
    CfsDownloader nextJob(GetParam());
    EXPECT_EQ(Finish(nextJob.Run()), "") << each.Description;
    EXPECT_EQ(nextJob.GetCfs()->GetBytes("a"), "second") << each.Description;
    EXPECT_FALSE(std::filesystem::exists("/etc/passwd1"));
  }
  Log::Lines.clear();
}

/// Packs are downloaded once. Their tag stays in use as long as it is undamaged, and as all files that it names can be
/// downloaded.
TEST_F(CfsDownloaderTest, DownloadsANewTagWhenFilesOfTheStoredTagAreMissing) {
  auto param = GetParam();
  param.CacheTagFile = true, param.CacheOfflineTagFile = false;
  auto download = [&] {
    CfsDownloader job(param);
    auto error = Finish(job.Run());
    Log::Lines.clear();
    return error.empty() ? job.GetCfs()->GetBytes("a") : "no content";
  };
  Publish("now", {{"a", "first"}, {"b", "gone"}});
  auto missingPath = GetPath(Md5("gone").ToString());
  Server.Serve(missingPath, {.Status = 404});
  EXPECT_EQ(download(), "no content");
  Publish("now", {{"a", "second"}});  // before the first download is complete
  EXPECT_EQ(download(), "second");

  Publish("now", {{"a", "third"}});
  EXPECT_EQ(download(), "second");
  auto tag = ReadFile(param.LocalRoot / "tag");
  for (auto& wrongDigit : {std::string("?"), std::string(tag[0] == '0' ? "1" : "0")}) {
    ReplaceFile(param.LocalRoot / "tag", wrongDigit + tag.substr(1));
    EXPECT_EQ(download(), "third") << wrongDigit;
  }
  auto storedFile = param.LocalRoot / Md5("third").ToString();
  std::filesystem::remove(storedFile);
  Server.Serve("tag/now", {.Status = 404});
  EXPECT_EQ(download(), "third");
  Publish("now", {{"a", "third"}});
  std::filesystem::remove(storedFile);
  Server.Serve(GetPath(Md5("third").ToString()), {.Status = 404});
  EXPECT_EQ(download(), "no content");
  Publish("now", {{"a", "fourth"}});
  Server.Serve(GetPath(Md5("third").ToString()), {.Status = 404});
  EXPECT_EQ(download(), "fourth");
}

}  // namespace Kas
