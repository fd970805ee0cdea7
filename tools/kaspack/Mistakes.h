#pragma once

#include <fmt/format.h>

#include <mutex>
#include <stdexcept>
#include <string>

namespace Kas {

/// All that is wrong is told in one run, on any thread, before the build ends.
class Mistakes {
 public:
  void Add(const std::string& mistake) {
    std::lock_guard lock(mutex_);
    fmt::print(stderr, "{}\n", mistake);
    isThere_ = true;
  }
  void EndIfAny() const {
    if (isThere_) throw std::runtime_error("kaspack stops here");
  }

 private:
  std::mutex mutex_;
  bool isThere_ = false;
};

}  // namespace Kas
