#pragma once

#include "content/Cfs.h"
#include "engine/async/Promise.h"

namespace Kas {

/// Brings one content store up to date with a tag on the content server. The old content stays in use until all files
/// of the new tag are there.
class CfsDownloader : public Target {
 public:
  struct DownloadParam {
    std::filesystem::path LocalRoot;
    std::string Tag, BaseUrl;                                            // the address ends in '/'
    std::string TagFile = "tag";                                         // the local file with the tag's last contents
    std::function<bool(std::string_view name)> FilenameFilter = {};      // which names may enter the store's index
    std::function<bool(const Cfs::FileInfo& file)> DownloadFilter = {};  // which files of the index are downloaded
    std::function<void()> FinishCallback = {};                           // when every file is there
    bool CacheTagFile = false;         // asks the server for a newer tag only if content is missing
    bool CacheOfflineTagFile = false;  // when offline or after errors, incomplete content is enough
  };

  explicit CfsDownloader(DownloadParam param) : param_(std::move(param)) {}

  /// Prepares the job. The promise is resolved with the size of all its files in MiB, including those already here.
  /// Each file's size is rounded down.
  Promise<int> Setup();
  /// Downloads what is missing, and reports how much of the job is done, from 0 to 1. Throws if there is no complete
  /// content to continue with. Downloaded files are kept, so the job can simply run again.
  Task Run(std::function<void(float)> progressCallback = {});

  std::shared_ptr<Cfs> GetCfs() const { return cfs_; }  // none before the preparation
  bool IsComplete() const;                              // whether all files of the job are there

 private:
  Task Prepare();
  Task UpdateIndex();
  Task Fetch(std::function<void(float)> progressCallback);
  Task ResolveSize(Promise<int> promise);
  std::shared_ptr<Cfs> MakeStore(std::string_view tag) const;
  std::shared_ptr<Cfs> LoadPrevious() const;
  Task Try(Task task);
  void Use(std::shared_ptr<Cfs> store);

  const DownloadParam param_;
  std::shared_ptr<Cfs> cfs_, previousCfs_;  // the store in use; the store from before this job, or none
  std::vector<Cfs::FileInfo> downloadFiles_;
  bool isPreviousComplete_ = false, isSetup_ = false;
};

}  // namespace Kas
