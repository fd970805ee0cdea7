#include "content/FileDownloader.h"
#include "tests/content/DownloadTest.h"

namespace Kas {

class FileDownloaderTest : public DownloadTest {
 protected:
  std::vector<std::string> TakeRanges() {
    std::vector<std::string> ranges;
    for (auto& request : Server.TakeRequests()) {
      auto at = request.Head.find("bytes=");
      ranges.push_back(at == std::string::npos ? ""
                                               : request.Head.substr(at + 6, request.Head.find('\r', at) - at - 6));
    }
    return ranges;
  }
};

TEST_F(FileDownloaderTest, ResumesPartialDownloads) {
  const std::string text = "0123456789";
  using Fault = HttpServer::Fault;
  struct Case {
    const char* Description;
    std::string Part;
    HttpServer::Answer Answer;
    std::vector<std::string> Ranges;
    std::string File;  // the file's content afterwards
    bool IsError;
  };
  const Case cases[] = {
      {"new", "", {.Body = text}, {"0-"}, text, false},
      {"the rest", "0123", {.Body = text}, {"4-"}, text, false},
      {"a server without ranges", "0123", {.Body = text, .HasRanges = false}, {"4-"}, text, false},
      {"it was complete", text, {.Body = text}, {}, text, false},
      {"too long", text + "x", {.Body = text}, {"0-"}, text, false},
      {"the connection breaks off", "01", {.Body = text, .Fault = Fault::BreakOff}, {"2-", "6-"}, text, false},
      {"a damaged part", "01xx", {.Body = text}, {"4-", "0-"}, text, false},
      {"refused", "0123", {.Status = 404, .Body = "no such page"}, {"4-"}, "0123", true},
      {"a server in trouble", "0123", {.Status = 503, .Body = "later"}, {"4-", "4-", "4-"}, "0123", true},
      {"too many asked", "0123", {.Status = 429, .Body = "later"}, {"4-", "4-", "4-"}, "0123", true},
      {"something else", "", {.Body = "Log in first"}, {"0-", "0-", "0-"}, "", true},
      {"something shorter", "", {.Body = "Log in", .HasRanges = false}, {"0-", "0-", "0-"}, "(none)", true},
  };
  auto file = Device.GetDataFolder() / "file.download";
  for (auto& each : cases) {
    std::filesystem::remove(file);
    if (!each.Part.empty()) ReplaceFile(file, each.Part);
    Server.Serve("file", each.Answer);
    FileDownloader transfer(Server.GetUrl("file"));
    transfer.SetOutputPath(file, int64_t(text.size()));
    transfer.SetExpectedHash(Md5(text));
    transfer.SetRetryCount(2);
    EXPECT_EQ(Finish(transfer.Start()), "") << each.Description;
    EXPECT_EQ(transfer.IsError(), each.IsError) << each.Description;
    EXPECT_EQ(TakeRanges(), each.Ranges) << each.Description;
    EXPECT_EQ(std::filesystem::exists(file) ? ReadFile(file) : "(none)", each.File) << each.Description;
  }
  Log::Lines.clear();
}

/// The download dialog interrupts downloads in this way when the device goes offline.
TEST_F(FileDownloaderTest, WaitsWhileTheDeviceIsOffline) {
  Server.Serve("file", {.Body = "0123456789", .Fault = HttpServer::Fault::Stall});
  auto file = Device.GetDataFolder() / "file.download";
  FileDownloader transfer(Server.GetUrl("file"));
  transfer.SetOutputPath(file, 10);
  float lastProgress = 0;
  auto download = PromiseEx::AsPromise(transfer.Start([&](float progress) { lastProgress = progress; }));
  while (lastProgress != 0.5f) Scene::Step();
  Downloader::Interrupt = Downloader::DownloadInterrupt = true;
  for (int i = 0; i < 600; ++i) Scene::Step();
  EXPECT_TRUE(download.IsPending());
  Downloader::Interrupt = Downloader::DownloadInterrupt = false;
  while (download.IsPending()) Scene::Step();
  EXPECT_FALSE(transfer.IsError());
  EXPECT_EQ(ReadFile(file), "0123456789");
  EXPECT_EQ(TakeRanges(), (std::vector<std::string>{"0-", "5-"}));
  Log::Lines.clear();
}

}  // namespace Kas
