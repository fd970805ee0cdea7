#include "content/CfsDownloader.h"
#include "tests/content/DownloadTest.h"

namespace Kas {

class CfsDownloaderTest : public DownloadTest {
 protected:
  using Files = std::vector<std::pair<std::string, std::string>>;

  /// Puts a content on the server, and the text of the tag that names it.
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

TEST_F(CfsDownloaderTest, FetchesWhatIsMissing) {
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
  EXPECT_EQ(Finish(job.Run([&](float now) { progress.push_back(now); })), "");
  EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
  for (float whole : {0.1f, 0.3f, 1.f})
    EXPECT_NE(std::find(progress.begin(), progress.end(), whole), progress.end()) << whole;
  EXPECT_EQ(job.GetCfs()->GetBytes("b"), std::string(200, 'b'));
  EXPECT_EQ(Finished, 1);

  Server.TakeRequests();
  auto tag = param.LocalRoot / "tag";
  auto written = std::filesystem::last_write_time(tag);
  EXPECT_EQ(Finish(CfsDownloader(param).Run()), "");
  EXPECT_EQ(Server.TakeRequests().size(), 1u) << "only the tag";
  EXPECT_EQ(std::filesystem::last_write_time(tag), written) << "nothing new has to be kept: the disk may be full";
  param.CacheTagFile = true;
  EXPECT_EQ(Finish(CfsDownloader(param).Run()), "");
  EXPECT_TRUE(Server.TakeRequests().empty());
}

/// The tag names its bucket by a path, which nobody answers any more.
TEST_F(CfsDownloaderTest, StartsOfflineWithWhatWasThere) {
  Publish("now", {{"a", "first"}}, true);
  EXPECT_EQ(Finish(CfsDownloader(GetParam()).Run()), "");
  Server.TakeRequests();
  Device.HasNetwork = false;
  CfsDownloader job(GetParam());
  EXPECT_EQ(Finish(job.Run()), "");
  EXPECT_TRUE(Server.TakeRequests().empty());
  EXPECT_EQ(job.GetCfs()->GetBytes("a"), "first");
}

TEST_F(CfsDownloaderTest, TheOldContentServesUntilTheNewOneIsWhole) {
  struct Case {
    const char* What;
    std::string Path;  // on the server, none: the first file's
    HttpServer::Answer Answer;
  };
  const std::string page = "<html>\n<h1>Log in first</h1>\n<p>0123456789012345678901234</p>\n</html>";
  const Case cases[] = {
      {"no tag", "tag/now", {.Status = 500}},
      {"an empty tag", "tag/now", {.Body = "\r\n"}},
      {"a page in place of the tag", "tag/now", {.Body = page}},
      {"a path in place of a hash", "tag/now", {.Body = "../../../../../../../etc/passwd1\n"}},
      {"a path behind a link", "newest.txt", {.Body = "../../../../../../../etc/passwd1\n"}},
      {"a damaged bucket", "newest.txt", {.Body = Md5("first").ToString() + "0"}},
      {"a page in place of a file", "", {.Body = page}},
      {"a missing file", "", {.Status = 404}},
  };
  for (auto& each : cases) {
    std::filesystem::remove_all(GetParam().LocalRoot);
    Publish("now", {{"a", "first"}, {"b", "same"}}, true);
    ASSERT_EQ(Finish(CfsDownloader(GetParam()).Run()), "") << each.What;
    Publish("now", {{"a", "second"}, {"b", "same"}}, true);
    Server.Serve(each.Path.empty() ? GetPath(Md5("second").ToString()) : each.Path, each.Answer);

    CfsDownloader job(GetParam());
    EXPECT_EQ(Finish(job.Run()), "") << each.What;
    auto& store = *job.GetCfs();
    EXPECT_EQ(store.GetBytes("a"), "first") << each.What;
    EXPECT_EQ(store.GetBytes("b"), "same") << each.What;

    Publish("now", {{"a", "second"}, {"b", "same"}});
    CfsDownloader again(GetParam());
    EXPECT_EQ(Finish(again.Run()), "") << each.What;
    EXPECT_EQ(again.GetCfs()->GetBytes("a"), "second") << each.What;
    EXPECT_FALSE(std::filesystem::exists("/etc/passwd1"));
  }
  Log::Lines.clear();
}

/// Packs are fetched once, and their tag serves for good: as long as it and all that it names can be had.
TEST_F(CfsDownloaderTest, AsksAnewWhenWhatWasKeptCantBeHad) {
  auto param = GetParam();
  param.CacheTagFile = true, param.CacheOfflineTagFile = false;
  auto run = [&] {
    CfsDownloader job(param);
    auto error = Finish(job.Run());
    Log::Lines.clear();
    return error.empty() ? job.GetCfs()->GetBytes("a") : "no content";
  };
  Publish("now", {{"a", "first"}, {"b", "gone"}});
  auto missing = GetPath(Md5("gone").ToString());
  Server.Serve(missing, {.Status = 404});
  EXPECT_EQ(run(), "no content");
  Publish("now", {{"a", "second"}});  // before the first download was whole
  EXPECT_EQ(run(), "second");

  Publish("now", {{"a", "third"}});
  EXPECT_EQ(run(), "second");
  auto tag = ReadFile(param.LocalRoot / "tag");
  for (auto& damage : {std::string("?"), std::string(tag[0] == '0' ? "1" : "0")}) {
    ReplaceFile(param.LocalRoot / "tag", damage + tag.substr(1));
    EXPECT_EQ(run(), "third") << damage;
  }
  auto lost = param.LocalRoot / Md5("third").ToString();
  std::filesystem::remove(lost);
  Server.Serve("tag/now", {.Status = 404});
  EXPECT_EQ(run(), "third");
  Publish("now", {{"a", "third"}});
  std::filesystem::remove(lost);
  Server.Serve(GetPath(Md5("third").ToString()), {.Status = 404});
  EXPECT_EQ(run(), "no content");
  Publish("now", {{"a", "fourth"}});
  Server.Serve(GetPath(Md5("third").ToString()), {.Status = 404});
  EXPECT_EQ(run(), "fourth");
}

}  // namespace Kas
