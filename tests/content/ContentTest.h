#pragma once

#include <unistd.h>

#include "content/PreloadResource.h"
#include "content/ResourceCache.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/PackWriter.h"
#include "engine/assets/UnionFileSystem.h"
#include "tests/SceneTest.h"

namespace Kas {

/// A test with content of its own: bundles are added by name, then mounted in one pack.
class ContentTest : public SceneTest {
 protected:
  using Files = std::vector<std::pair<std::string, std::string>>;

  ContentTest() : pack_(std::filesystem::path(testing::TempDir()) / ("content-" + std::to_string(getpid()) + ".tp")) {}
  ~ContentTest() override {
    ResourceCache::ReleaseAllForce();
    RogueFileSystem::Instance = nullptr;
    std::filesystem::remove(pack_);
  }

  void AddBundle(const std::string& name, const Files& files) {
    PackWriter bundle;
    for (auto& [file, content] : files) bundle.Add(file, content);
    content_.Add("Android/" + name + ".ab", bundle.GetBytes());
  }
  void AddFile(const std::string& path, std::string content) { content_.Add(path, std::move(content)); }

  void Mount() {
    content_.Write(pack_);
    RogueFileSystem::Init({std::make_shared<PackFileSystem>(pack_)});
    ResourceCache::Init();
  }

  /// Steps frames until a promise settles; loading takes real time on other threads.
  template <class T>
  const Promise<T>& Await(const Promise<T>& promise) {
    StepUntil([&] { return !promise.IsPending(); });
    return promise;
  }

 private:
  std::filesystem::path pack_;
  PackWriter content_;
};

}  // namespace Kas
