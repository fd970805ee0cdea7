#include "content/CfsDownloader.h"

#include <fmt/ranges.h>

#include "content/Downloader.h"
#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/platform/Platform.h"

namespace Kas {

/// The file that keeps the tag: the hashes of its buckets, one on each line.
static std::filesystem::path GetTagFile(const CfsDownloader::DownloadParam& param) {
  return param.LocalRoot / param.TagFile;
}

std::shared_ptr<Cfs> CfsDownloader::MakeStore(std::string_view tag) const {
  auto lines = SplitList(tag, '\n');
  std::vector<std::string> buckets(lines.begin(), lines.end());
  auto store = std::make_shared<Cfs>(param_.LocalRoot, param_.BaseUrl, std::move(buckets));
  store->Filter = param_.FilenameFilter;
  return store;
}

/// Returns the store as an earlier job has left it. None if there is none, or if any part of its index is damaged.
std::shared_ptr<Cfs> CfsDownloader::LoadPrevious() const {
  auto file = GetTagFile(param_);
  if (!std::filesystem::exists(file)) return nullptr;
  try {
    auto store = MakeStore(ReadFile(file));
    for (auto& hash : store->BucketPath) store->LoadBucketFromStreamingAssets(hash);
    return store;
  } catch (const std::exception& error) {
    Log::Warning("{}", DescribeError(error, file.string()));
    return nullptr;
  }
}

void CfsDownloader::Use(std::shared_ptr<Cfs> store) {
  cfs_ = std::move(store);
  Downloader::Instance->Init(cfs_);
  downloadFiles_.clear();
  for (auto& file : cfs_->GetBucket().GetFiles())
    if (file.OrigSize > 0 && (!param_.DownloadFilter || param_.DownloadFilter(file))) downloadFiles_.push_back(file);
}

bool CfsDownloader::IsComplete() const {
  return std::all_of(downloadFiles_.begin(), downloadFiles_.end(),
                     [this](auto& file) { return cfs_->Exists(file.Filename); });
}

/// With CacheOfflineTagFile, a failure is only logged, and the job continues with the existing content.
Task CfsDownloader::Try(Task task) {
  try {
    co_await task;
  } catch (const std::exception& error) {
    if (!param_.CacheOfflineTagFile) throw;
    Log::Warning("the content can't be updated, so the program uses what it has: {}", error.what());
  }
}

Task CfsDownloader::Prepare() {
  std::filesystem::create_directories(param_.LocalRoot);
  previousCfs_ = LoadPrevious();
  Use(previousCfs_ ? previousCfs_ : MakeStore(""));
  isPreviousComplete_ = previousCfs_ && IsComplete();
  bool canUpdate = Platform::Get().IsOnline() || !param_.CacheOfflineTagFile;
  if (canUpdate && !(previousCfs_ && param_.CacheTagFile)) {
    auto update = Try(UpdateIndex());
    co_await update;
  }
  isSetup_ = true;
}

/// Switches to the content that the tag on the server names now.
Task CfsDownloader::UpdateIndex() {
  FileDownloader tag(param_.BaseUrl + "tag/" + param_.Tag);
  Log::Info("WWW get from {}", tag.Url);
  tag.SetRetryCount(0);
  co_await tag.Start();
  if (tag.IsError()) throw std::runtime_error(*tag.GetError());
  auto store = MakeStore(tag.GetData());
  Downloader::Instance->Init(store);
  co_await Downloader::Instance->DownloadIndex();
  if (store->BucketPath.empty()) throw std::runtime_error(tag.Url + ": this tag names no content");
  Use(store);
}

Promise<int> CfsDownloader::Setup() {
  Promise<int> promise;
  Downloader::Instance->Run(ResolveSize(promise));
  return promise;
}

Task CfsDownloader::ResolveSize(Promise<int> promise) {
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
  if (cfs_ == previousCfs_ && param_.CacheTagFile) {  // downloads lost files, if the server still has them
    try {
      auto fetch = Fetch(progressCallback);
      co_await fetch;
    } catch (const std::exception& error) {
      Log::Warning("missing files can't be downloaded, so the program looks for newer content: {}", error.what());
    }
    if (!IsComplete()) co_await UpdateIndex();
  }
  if (cfs_ != previousCfs_) {  // otherwise, nothing more can be downloaded now
    auto fetch = Try(Fetch(progressCallback));
    co_await fetch;
    if (isPreviousComplete_ && !IsComplete()) Use(previousCfs_);
  }
  bool isNew = !cfs_->BucketPath.empty() && (!previousCfs_ || cfs_->BucketPath != previousCfs_->BucketPath);
  if (isNew && (param_.CacheTagFile || param_.CacheOfflineTagFile))
    ReplaceFile(GetTagFile(param_), fmt::format("{}\n", fmt::join(cfs_->BucketPath, "\n")));
  if (param_.FinishCallback) param_.FinishCallback();
}

/// Throws at the first file that can't be downloaded. Files that the server lacks are only left out if incomplete
/// content is allowed (CacheOfflineTagFile), and there is no complete older one.
Task CfsDownloader::Fetch(std::function<void(float)> progressCallback) {
  double total = 0, done = 0;
  std::vector<Cfs::FileInfo> missing;
  for (auto& file : downloadFiles_) {
    total += file.Size;
    if (cfs_->Exists(file.Filename)) done += file.Size;
    else missing.push_back(file);
  }
  for (auto& file : missing) {
    auto report = [&](float progress) {
      if (progressCallback) progressCallback(float((done + double(progress) * file.Size) / total));
    };
    auto download = Downloader::Instance->Download(file, report);
    try {
      if (!cfs_->Exists(file.Filename)) co_await download;  // it may have come as another file with the same contents
    } catch (const FileNotFound&) {
      if (isPreviousComplete_ || !param_.CacheOfflineTagFile) throw;
    }
    done += file.Size;
    report(0);
  }
}

}  // namespace Kas
