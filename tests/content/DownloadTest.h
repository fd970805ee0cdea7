#pragma once

#include "content/Downloader.h"
#include "core/PromiseEx.h"
#include "tests/FakePlatform.h"
#include "tests/HttpServer.h"
#include "tests/SceneTest.h"

namespace Kas {

/// A test with a content server on this machine and a device without any content.
class DownloadTest : public SceneTest {
 protected:
  DownloadTest() : Device(FakePlatform::Install()) { Scene::GetRoot().AddChild("Downloader").Add<Downloader>(); }
  ~DownloadTest() override {
    Scene::Clear();
    Device.Remove();
  }

  /// Steps frames until the task ends; the network takes real time. Returns the error that ended it.
  std::string Finish(Task task) {
    auto promise = PromiseEx::AsPromise(std::move(task));
    StepUntil([&] { return !promise.IsPending(); });
    try {
      promise.GetValue();
      return "";
    } catch (const std::exception& error) {
      return error.what();
    }
  }

  FakePlatform& Device;
  HttpServer Server;
};

/// Puts a file on the server, under its hash.
inline std::string ServeData(HttpServer& server, const std::string& bytes) {
  auto hash = Md5(bytes).ToString();
  server.Serve("data/" + hash.substr(0, 2) + "/" + hash.substr(2), {.Body = bytes});
  return hash;
}

/// Returns the folder with the content that the build makes.
inline std::filesystem::path GetServedContent() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "server";
}
inline void ServeContent(HttpServer& server, const std::filesystem::path& folder = GetServedContent()) {
  for (auto& file : std::filesystem::recursive_directory_iterator(folder))
    if (file.is_regular_file())
      server.Serve(std::filesystem::relative(file, folder).string(), {.Body = ReadFile(file)});
}

}  // namespace Kas
