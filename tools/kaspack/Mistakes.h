#pragma once

#include <fmt/format.h>

#include <mutex>
#include <stdexcept>
#include <string>

namespace Kas {

/// Collects mistakes from all threads, so that one run reports all of them before the build ends.
class Mistakes {
 public:
  void Add(const std::string& mistake) {
    std::lock_guard lock(mutex_);
    fmt::print(stderr, "{}\n", mistake);
    hasAny_ = true;
  }
  void ThrowIfAny() const {
    if (hasAny_) throw std::runtime_error("kaspack has written nothing: correct these mistakes first");
  }

 private:
  std::mutex mutex_;
  bool hasAny_ = false;
};

}  // namespace Kas
