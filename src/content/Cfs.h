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
/// that tells each path's hash. A file comes into the folder only after its hash was checked.
class Cfs {
 public:
  using FileInfo = CfsFileInfo;
  struct CheckResult {
    int AllFileCount = 0, DownloadedFileCount = 0, RemovedFileCount = 0, ErrorCount = 0;
  };

  /// The buckets' hashes, as a tag lists them. The folder is made.
  Cfs(std::filesystem::path localRoot, std::string baseUri, std::vector<std::string> bucketPath);
  /// A folder laid out like the server's, which is only read.
  Cfs(const std::filesystem::path& localRoot, std::vector<std::string> bucketPath);

  const std::filesystem::path LocalRoot;
  const std::string BaseUri;
  const bool UseStreamingAssets;
  std::vector<std::string> BucketPath;
  std::function<bool(std::string_view name)> Filter;  // names that it rejects stay out of the index

  /// Adds a bucket that is in the folder to the index. Throws, and removes it, when it isn't what its hash says.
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

  /// The decoded content. They throw when the file isn't there or is damaged.
  std::string GetBytes(std::string_view name) const;
  std::unique_ptr<InputStream> GetStream(std::string_view name) const;

  void ClearCache();
  /// Removes what no bucket names, the cached tag included, and with a full check also what is damaged.
  CheckResult Check(bool isFull);

 private:
  const FileInfo& Get(std::string_view name) const;
  std::filesystem::path GetLocalPath(const std::string& hash) const;
  bool IsWhole(const FileInfo& file) const;

  Kas::Bucket bucket_;
};

/// The store as a file system. What isn't downloaded yet is listed, but doesn't exist.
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
