#pragma once

#include "content/Cfs.h"
#include "engine/async/Promise.h"

namespace Kas {

/// Brings one content store up to date with a tag on the content server. Until all that the tag names is there, what
/// was there before serves on.
class CfsDownloader : public Target {
 public:
  struct DownloadParam {
    std::filesystem::path LocalRoot;
    std::string Tag, BaseUrl;                                            // the address ends in '/'
    std::string TagFile = "tag";                                         // what the tag last said
    std::function<bool(std::string_view name)> FilenameFilter = {};      // what may enter the store's index
    std::function<bool(const Cfs::FileInfo& file)> DownloadFilter = {};  // what of it is fetched
    std::function<void()> FinishCallback = {};                           // when every file is there
    bool CacheTagFile = false;                                           // a tag that is kept here serves for good
    bool CacheOfflineTagFile = false;                                    // it serves offline, and so does a part
  };

  explicit CfsDownloader(DownloadParam param) : param_(std::move(param)) {}

  /// Prepares the job and tells how many MiB it will fetch at most; a file below one counts as nothing.
  Promise<int> Setup();
  /// Fetches what is missing, and tells how much of the job is done, from 0 to 1. Throws when there is nothing whole to
  /// go on with; what has come stays, so the job may simply run again.
  Task Run(std::function<void(float)> progressCallback = {});

  std::shared_ptr<Cfs> GetCfs() const { return cfs_; }  // none before the preparation
  bool IsWhole() const;                                 // whether all is there that was to be fetched

 private:
  Task Prepare();
  Task UpdateIndex();
  Task Fetch(std::function<void(float)> progressCallback);
  Task TellSize(Promise<int> promise);
  std::shared_ptr<Cfs> MakeStore(std::string_view tag) const;
  std::shared_ptr<Cfs> LoadKept() const;
  Task Try(Task task);
  void Use(std::shared_ptr<Cfs> store);

  const DownloadParam param_;
  std::shared_ptr<Cfs> cfs_, kept_;  // the one to go on with; what was there before, or none
  std::vector<Cfs::FileInfo> downloadFiles_;
  bool isKeptWhole_ = false, isSetup_ = false;
};

}  // namespace Kas
