#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "content/Bucket.h"
#include "engine/assets/FileSystem.h"

namespace Kas {

/// The content store: files from the content server, kept in one folder under the hashes of their bytes, and an index
/// that gives the hash for each path. A file is added to the folder only after its hash was checked.
class Cfs {
 public:
  using FileInfo = CfsFileInfo;
  struct CheckResult {
    int AllFileCount = 0, DownloadedFileCount = 0, RemovedFileCount = 0, ErrorCount = 0;
  };

  /// `bucketPath` has the buckets' hashes, as a tag lists them. Creates the folder.
  Cfs(std::filesystem::path localRoot, std::string baseUri, std::vector<std::string> bucketPath);
  /// For a read-only folder that is laid out like the server's.
  Cfs(const std::filesystem::path& localRoot, std::vector<std::string> bucketPath);

  const std::filesystem::path LocalRoot;
  const std::string BaseUri;
  const bool UseStreamingAssets;
  std::vector<std::string> BucketPath;
  std::function<bool(std::string_view name)> Filter;  // names that it rejects stay out of the index

  /// Reads a bucket from the folder and adds it to the index. If its contents don't match the hash, removes it and
  /// throws.
  void LoadBucketFromStreamingAssets(const std::string& hash);
  void StoreBucket(const std::string& hash, std::string_view bytes);

  const Kas::Bucket& GetBucket() const { return bucket_; }
  bool ExistsInBucket(std::string_view name) const { return bucket_.Find(name); }
  bool ExistsByBucket(const std::string& hash) const { return std::filesystem::exists(GetLocalPath(hash)); }
  bool Exists(std::string_view name) const;  // whether it has been downloaded

  /// These throw for a name outside the index.
  std::string UrlFromFile(std::string_view name) const { return UrlFromHash(Get(name).Hash.ToString()); }
  std::string UrlFromHash(const std::string& hash) const;
  std::filesystem::path LocalPathFromFile(std::string_view name) const;

  /// These return the decoded content. They throw if the file isn't there or is damaged.
  std::string GetBytes(std::string_view name) const;
  std::unique_ptr<InputStream> GetStream(std::string_view name) const;

  void ClearCache();
  /// Removes files that no bucket names, even the file with the cached tag. With a full check, also removes damaged
  /// files.
  CheckResult Check(bool isFull);

 private:
  const FileInfo& Get(std::string_view name) const;
  std::filesystem::path GetLocalPath(const std::string& hash) const;
  bool IsIntact(const FileInfo& file) const;

  Kas::Bucket bucket_;
};

/// The store as a file system. GetFiles also lists files that aren't downloaded yet; Exists is false for them.
class CfsFileSystem : public IFileSystem {
 public:
  explicit CfsFileSystem(std::shared_ptr<const Kas::Cfs> cfs) : Cfs(std::move(cfs)) {}

  std::vector<std::string> GetFiles() const override;
  std::optional<Game::FileInfo> GetFileInfo(std::string_view path) const override;
  std::unique_ptr<InputStream> OpenRead(std::string_view path) const override { return Cfs->GetStream(path); }
  std::string ReadAllBytes(std::string_view path) const override { return Cfs->GetBytes(path); }
  bool Exists(std::string_view path) const override { return Cfs->Exists(path); }

  const std::shared_ptr<const Kas::Cfs> Cfs;
};

}  // namespace Kas
