#include "content/CfsDownloader.h"

#include <fmt/format.h>

#include "content/Downloader.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/platform/Platform.h"

namespace Kas {

/// The hashes of the buckets, one a line. It is kept only when all of them have been loaded.
static std::filesystem::path GetTagFile(const CfsDownloader::DownloadParam& param) { return param.LocalRoot / "tag"; }

static std::string ReadCachedTag(const std::filesystem::path& file) {
  return std::filesystem::exists(file) ? FileRange{file, 0, std::filesystem::file_size(file)}.Read() : "";
}

Task CfsDownloader::Prepare() {
  std::filesystem::create_directories(param_.LocalRoot);
  auto cached = ReadCachedTag(GetTagFile(param_));
  bool isOnline = Platform::Now().IsOnline() || !param_.CacheOfflineTagFile;
  bool asksServer = isOnline && (cached.empty() || !param_.CacheTagFile);
  std::string failure;
  try {
    if (asksServer) co_await UpdateIndex();
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!failure.empty()) {
    if (cached.empty()) throw std::runtime_error(failure);
    Log::Warning("{}; going on with what was there", failure);
  }
  if (!asksServer || !failure.empty()) co_await LoadIndex(cached);

  downloadFiles_.clear();
  for (auto& file : cfs_->GetBucket().GetFiles())
    if (file.OrigSize > 0 && (!param_.DownloadFilter || param_.DownloadFilter(file))) downloadFiles_.push_back(file);
  isSetup_ = true;
}

/// Takes the tag as it is on the server now.
Task CfsDownloader::UpdateIndex() {
  FileDownloader tag(param_.BaseUrl + "tag/" + param_.Tag);
  Log::Info("WWW get from {}", tag.Url);
  tag.SetRetryCount(0);
  co_await tag.Start();
  if (tag.IsError()) throw std::runtime_error(*tag.GetError());
  auto index = LoadIndex(tag.GetData());
  co_await index;
  if (cfs_->BucketPath.empty()) throw std::runtime_error(tag.Url + ": it names nothing");
  if (param_.CacheTagFile || param_.CacheOfflineTagFile)
    ReplaceFile(GetTagFile(param_), fmt::format("{}\n", fmt::join(cfs_->BucketPath, "\n")));
}

Task CfsDownloader::LoadIndex(std::string tag) {
  auto lines = SplitList(tag, '\n');
  std::vector<std::string> buckets(lines.begin(), lines.end());
  cfs_ = std::make_shared<Cfs>(param_.LocalRoot, param_.BaseUrl, std::move(buckets));
  cfs_->Filter = param_.FilenameFilter;
  Downloader::Instance->Init(cfs_);
  co_await Downloader::Instance->DownloadIndex();
}

Promise<int> CfsDownloader::Setup() {
  Promise<int> promise;
  Downloader::Instance->Run(TellSize(promise));
  return promise;
}

Task CfsDownloader::TellSize(Promise<int> promise) {
  try {
    co_await Prepare();
    int size = 0;
    for (auto& file : downloadFiles_) size += int(float(file.OrigSize) * 0x1p-20f);
    Log::Info("size: {}", size);
    promise.Resolve(size);
  } catch (...) {
    promise.Reject(std::current_exception());
  }
}

Task CfsDownloader::Run(std::function<void(float)> progressCallback) {
  if (!isSetup_) co_await Prepare();
  double total = 0, done = 0;
  for (auto& file : downloadFiles_) {
    total += file.Size;
    if (cfs_->Exists(file.Filename)) done += file.Size;
  }
  for (auto& file : downloadFiles_) {
    if (cfs_->Exists(file.Filename)) continue;
    auto report = [&](float progress) {
      if (progressCallback) progressCallback(float((done + double(progress) * file.Size) / total));
    };
    auto download = Downloader::Instance->Download(file, report);
    co_await download;
    done += file.Size;
    report(0);
  }
  if (param_.FinishCallback) param_.FinishCallback();
}

}  // namespace Kas
