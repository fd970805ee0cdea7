#pragma once

#include <atomic>
#include <thread>

#include "engine/assets/Bundle.h"

namespace Kas {

/// Reads a bundle. Its files are decoded beside the main thread, which then takes them over in small steps.
class BundleLoader {
 public:
  /// The assets of the bundles that it needs can be named in this one's.
  explicit BundleLoader(FileRange file, std::vector<std::shared_ptr<const Bundle>> needed = {});
  /// Waits for what is still being decoded; an Owner lets go at once.
  ~BundleLoader() { isWanted_ = false; }

  struct LetGo {
    void operator()(BundleLoader* loader) const;
  };
  using Owner = std::unique_ptr<BundleLoader, LetGo>;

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
  friend std::shared_ptr<const void> FindInOwnBundle(std::string_view name, std::type_index kind);
  void Read();
  void Decode();
  void Finish(File& file);

  const FileRange file_;
  const std::vector<std::shared_ptr<const Bundle>> needed_;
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
