#pragma once

#include <atomic>
#include <thread>

#include "engine/assets/Bundle.h"

namespace Kas {

/// Reads a bundle. Its files are decoded beside the main thread, which then takes them over in small steps.
class BundleLoader {
 public:
  explicit BundleLoader(FileRange file);
  ~BundleLoader() { isWanted_ = false; }

  /// Asked once a frame, until it is true. Throws what is wrong with the bundle.
  bool Step();
  std::shared_ptr<const Bundle> GetBundle() const { return bundle_; }

 private:
  struct File {
    std::string Name;
    FileRange Range;
    const AssetKind* Kind = nullptr;
    AssetKind::Finish Finish;
    std::vector<AnyAsset> Assets;
  };
  void Read();
  void Decode();
  void Finish(File& file);

  const FileRange file_;
  std::shared_ptr<Bundle> bundle_ = std::make_shared<Bundle>();
  std::vector<File> files_;
  std::vector<File*> order_;  // in which they are finished
  std::exception_ptr error_;
  std::atomic<size_t> next_ = 0;
  std::atomic<bool> isDecoded_ = false, isWanted_ = true;
  size_t finished_ = 0;
  std::jthread thread_;  // last: it uses the others
};

}  // namespace Kas
