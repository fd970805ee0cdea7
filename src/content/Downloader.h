#pragma once

#include "content/Cfs.h"
#include "content/FileDownloader.h"
#include "core/Singleton.h"

namespace Kas {

/// Fetches what a content store lacks, for one download job after another, as long as the program lasts.
class Downloader : public MonoSingleton<Downloader> {
 public:
  enum class CfsState { None, DownloadingIndex, DownloadedIndex };

  static inline bool Interrupt = false;          // the network is lost: a transfer has to stop and wait
  static inline bool DownloadInterrupt = false;  // and to go on waiting until this is off

  /// Starts with the store of another job.
  void Init(std::shared_ptr<Cfs> store);
  /// Loads all buckets that the store names, and fetches those that are missing. Throws when one can't be had.
  Task DownloadIndex();
  /// Brings one file into the store. Throws when it can't be had: FileNotFound when the server refuses it.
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
