#include "content/Cfs.h"

#include <fmt/format.h>

#include <set>

#include "content/InflateStream.h"
#include "engine/Log.h"
#include "engine/assets/LimitedInputStream.h"

namespace Kas {

static std::string SplitHash(const std::string& hash) { return hash.substr(0, 2) + "/" + hash.substr(2); }

Cfs::Cfs(std::filesystem::path localRoot, std::string baseUri, std::vector<std::string> bucketPath)
    : LocalRoot(std::move(localRoot)),
      BaseUri(std::move(baseUri)),
      UseStreamingAssets(false),
      BucketPath(std::move(bucketPath)) {
  std::filesystem::create_directories(LocalRoot);
}

Cfs::Cfs(const std::filesystem::path& localRoot, std::vector<std::string> bucketPath)
    : LocalRoot(localRoot),
      BaseUri("file://" + localRoot.string() + "/"),
      UseStreamingAssets(true),
      BucketPath(std::move(bucketPath)) {}

std::filesystem::path Cfs::GetLocalPath(const std::string& hash) const {
  return LocalRoot / (UseStreamingAssets ? "data/" + SplitHash(hash) : hash);
}

std::string Cfs::UrlFromHash(const std::string& hash) const { return BaseUri + "data/" + SplitHash(hash); }

void Cfs::LoadBucketFromStreamingAssets(const std::string& hash) {
  auto path = GetLocalPath(hash);
  auto text = ReadFile(path);
  if (!(Md5(text) == Hash128(hash))) {
    if (!UseStreamingAssets) std::filesystem::remove(path);
    throw std::runtime_error(fmt::format("bucket {} is damaged", hash));
  }
  bucket_.Merge(Bucket::Parse(text, Filter));
}

void Cfs::StoreBucket(const std::string& hash, std::string_view bytes) {
  if (UseStreamingAssets) throw std::logic_error("cant write to streaming assets");
  if (!(Md5(bytes) == Hash128(hash))) throw std::runtime_error(fmt::format("bucket {} arrived damaged", hash));
  ReplaceFile(GetLocalPath(hash), bytes);
  LoadBucketFromStreamingAssets(hash);
}

const Cfs::FileInfo& Cfs::Get(std::string_view name) const {
  if (auto* file = bucket_.Find(name)) return *file;
  throw FileNotFound(fmt::format("cfs file '{}' is not found.", name));
}

/// Marks the error in red, except for scripts and fonts, which are often asked for but missing.
std::filesystem::path Cfs::LocalPathFromFile(std::string_view name) const {
  if (auto* file = bucket_.Find(name)) return GetLocalPath(file->Hash.ToString());
  auto error = fmt::format("cfs file '{}' is not found.", name);
  bool isOftenMissing = name.find("script") != name.npos || name.find("font") != name.npos;
  throw FileNotFound(isOftenMissing ? error : fmt::format("<color=red><b>{}</b></color>", error));
}

bool Cfs::Exists(std::string_view name) const {
  auto* file = bucket_.Find(name);
  if (!file) return false;
  std::error_code error;
  auto size = std::filesystem::file_size(GetLocalPath(file->Hash.ToString()), error);
  return !error && size >= uint64_t(file->Size);
}

std::unique_ptr<InputStream> Cfs::GetStream(std::string_view name) const {
  auto& file = Get(name);
  auto path = GetLocalPath(file.Hash.ToString());
  if (!std::filesystem::exists(path)) throw FileNotFound::Of(name);
  auto stream = std::make_unique<LimitedInputStream>(FileRange{path, 0, uint64_t(file.Size)});
  if (!(file.Attr & ContentAttrCompressed)) return stream;
  return std::make_unique<InflateStream>(std::move(stream));
}

std::string Cfs::GetBytes(std::string_view name) const {
  auto stream = GetStream(name);
  std::string bytes(size_t(Get(name).OrigSize), '\0');
  size_t size = 0;
  while (auto count = stream->Read(std::span(bytes).subspan(size))) size += count;
  if (size != bytes.size()) throw std::runtime_error(fmt::format("cfs file '{}' is too short", name));
  return bytes;
}

void Cfs::ClearCache() {
  std::error_code error;
  std::filesystem::remove_all(LocalRoot, error);
  if (error) Log::Error("{}: {}", LocalRoot.string(), error.message());
}

bool Cfs::IsIntact(const FileInfo& file) const {
  LimitedInputStream stream({GetLocalPath(file.Hash.ToString()), 0, uint64_t(file.Size)});
  Md5Sum sum;
  std::vector<char> buffer(1 << 20);
  while (auto count = stream.Read(buffer)) sum.Add({buffer.data(), count});
  auto hash = sum.Finish();
  if (hash == file.Hash) return true;
  Log::Error("invalid file hash '{}' expect {} but {}", file.Filename, file.Hash.ToString(), hash.ToString());
  return false;
}

Cfs::CheckResult Cfs::Check(bool isFull) {
  std::set<std::string> unknown;
  for (auto& file : std::filesystem::directory_iterator(LocalRoot))
    if (file.is_regular_file()) unknown.insert(file.path().filename().string());
  CheckResult result{.AllFileCount = int(unknown.size())};
  auto remove = [&](const std::string& name, std::string_view description) {
    std::error_code error;
    if (std::filesystem::remove(LocalRoot / name, error) || !error) return true;
    Log::Error("cannot delete {} {}, {}", description, name, error.message());
    return false;
  };

  for (auto& hash : BucketPath) result.DownloadedFileCount += int(unknown.erase(hash));
  for (auto& file : bucket_.GetFiles()) {
    auto name = file.Hash.ToString();
    if (!unknown.erase(name)) continue;
    ++result.DownloadedFileCount;
    if (!isFull || IsIntact(file)) continue;
    ++result.ErrorCount;
    remove(name, "error file");
  }
  for (auto& name : unknown) result.ErrorCount += !remove(name, "file");
  result.RemovedFileCount = int(unknown.size());
  return result;
}

std::vector<std::string> CfsFileSystem::GetFiles() const {
  std::vector<std::string> names;
  for (auto& file : Cfs->GetBucket().GetFiles()) names.push_back(file.Filename);
  return names;
}

std::optional<Game::FileInfo> CfsFileSystem::GetFileInfo(std::string_view path) const {
  auto* file = Cfs->GetBucket().Find(path);
  if (!file) return std::nullopt;
  Game::FileInfo info;
  info.Path = file->Filename;
  info.Hash = file->OrigHash;
  if (file->Attr & ContentAttrCompressed) info.FileType = FileType::Stream;
  info.PackFilePath = Cfs->LocalPathFromFile(path).string();
  info.Size = file->OrigSize;
  return info;
}

}  // namespace Kas
