#pragma once

#include <atomic>
#include <thread>

#include "engine/assets/Bundle.h"

namespace Kas {

/// Reads a bundle. Its files are decoded on other threads; the main thread then takes them over in small steps.
class BundleLoader {
 public:
  /// This bundle's files can also name assets of the other bundles that it needs.
  explicit BundleLoader(FileRange file, std::vector<std::shared_ptr<const Bundle>> needed = {});
  /// Waits for files that are still being decoded. Use an Owner to avoid that.
  ~BundleLoader() { isWanted_ = false; }

  struct DeferredDelete {
    void operator()(BundleLoader* loader) const;
  };
  using Owner = std::unique_ptr<BundleLoader, DeferredDelete>;

  /// Call it once a frame until it returns true. Throws if the bundle is invalid.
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
  friend std::shared_ptr<const void> FindInOwnBundle(std::string_view name, std::type_index kind);
  void Read();
  void Decode();
  void Finish(File& file);

  const FileRange file_;
  const std::vector<std::shared_ptr<const Bundle>> needed_;
  std::shared_ptr<Bundle> bundle_ = std::make_shared<Bundle>();
  std::vector<File> files_;
  std::vector<File*> sortedFiles_;  // in the order in which they are finished
  std::exception_ptr error_;
  std::atomic<size_t> nextFile_ = 0;
  std::atomic<bool> isDecoded_ = false, isWanted_ = true;
  size_t finishedCount_ = 0;
  std::jthread thread_;  // last, because it uses the other members
};

}  // namespace Kas
