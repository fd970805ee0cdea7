#pragma once

#include "content/Cfs.h"
#include "content/FileDownloader.h"
#include "core/Singleton.h"

namespace Kas {

/// Downloads what a content store lacks, one job after another, as long as the program lasts.
class Downloader : public MonoSingleton<Downloader> {
 public:
  enum class CfsState { None, DownloadingIndex, DownloadedIndex };

  static inline bool Interrupt = false;          // pauses the running transfer: the network is lost
  static inline bool DownloadInterrupt = false;  // keeps the transfer from being resumed

  /// Switches to the store of the next job.
  void Init(std::shared_ptr<Cfs> store);
  /// Loads all buckets that the store names, and downloads missing ones. Throws if a bucket isn't available.
  Task DownloadIndex();
  /// Downloads one file into the store. Throws if that fails: FileNotFound if the server refuses it.
  Task Download(Cfs::FileInfo file, std::function<void(float)> progressCallback);
  static bool IsBusy() { return HasInstance() && Instance->transfer_; }

 protected:
  void OnRemove() override;

 private:
  std::shared_ptr<Cfs> store_;
  CfsState state_ = CfsState::None;
  Ref<FileDownloader> transfer_;
};

}  // namespace Kas
