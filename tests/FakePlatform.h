#pragma once

#include <unistd.h>

#include "engine/platform/Platform.h"

namespace Kas {

/// A device for one test. Its data folder starts empty, and the test sets whether it is online.
class FakePlatform : public Platform {
 public:
  static FakePlatform& Install() {
    auto platform = std::make_unique<FakePlatform>();
    auto& self = *platform;
    self.real_ = Platform::Replace(std::move(platform));
    std::filesystem::remove_all(self.folder_);
    std::filesystem::create_directories(self.folder_);
    return self;
  }
  void Remove() {
    std::filesystem::remove_all(folder_);
    Platform::Replace(std::move(real_));  // destroys this object
  }

  bool HasNetwork = true;

  std::filesystem::path GetDataFolder() const override { return folder_; }
  bool IsOnline() const override { return HasNetwork; }
  void LetScreenSleep(bool) override {}

 private:
  static inline int count = 0;
  const std::filesystem::path folder_ =
      std::filesystem::temp_directory_path() / ("kas-data-" + std::to_string(getpid()) + "-" + std::to_string(++count));
  std::unique_ptr<Platform> real_;
};

}  // namespace Kas
