#include "content/Downloader.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/scene/Enum.h"

namespace Kas {

REGISTER(Downloader);

void Downloader::Init(std::shared_ptr<Cfs> store) {
  store_ = std::move(store);
  state_ = CfsState::None;
}

/// The server's response becomes a file's name, so it has to be a hash and nothing else.
static bool IsHash(std::string_view text) {
  return text.size() == 32 && text.find_first_not_of("0123456789abcdefABCDEF") == text.npos;
}

/// Logs the whole message, but throws only the reason, which the player gets to see.
[[noreturn]] static void Fail(std::string_view message, const FileDownloader& transfer) {
  Log::Error("{}", message);
  if (!transfer.IsTransientError()) throw FileNotFound(*transfer.GetError());
  throw std::runtime_error(*transfer.GetError());
}

Task Downloader::DownloadIndex() {
  if (state_ != CfsState::None) throw std::logic_error("Invalid state " + FastEnum<CfsState>::ToString(state_));
  state_ = CfsState::DownloadingIndex;
  auto store = store_;
  for (auto& hash : store->BucketPath) {
    if (hash.size() != 32) {  // not a hash, but the address of a file that holds it
      FileDownloader link(store->BaseUri + hash);
      transfer_ = link;
      co_await link.Start();
      if (link.IsError()) Fail(fmt::format("Cfs: error{} on {}", *link.GetError(), link.Url), link);
      hash = std::string(Trim(link.GetData()));
    }
    if (!IsHash(hash)) throw std::runtime_error(fmt::format("Cfs: '{:.40}' is not the hash of a bucket", hash));
  }
  if (store->UseStreamingAssets) store->BucketPath.resize(std::min<size_t>(store->BucketPath.size(), 1));

  for (auto& hash : store->BucketPath) {
    if (store->ExistsByBucket(hash)) {
      store->LoadBucketFromStreamingAssets(hash);
      continue;
    }
    FileDownloader bucket(store->UrlFromHash(hash));
    bucket.SetExpectedHash(Hash128(hash));
    transfer_ = bucket;
    co_await bucket.Start();
    if (bucket.IsError()) Fail(fmt::format("Cfs: error {} on {}", *bucket.GetError(), bucket.Url), bucket);
    store->StoreBucket(hash, bucket.GetData());
  }
  state_ = CfsState::DownloadedIndex;
}

Task Downloader::Download(Cfs::FileInfo file, std::function<void(float)> progressCallback) {
  auto target = store_->LocalPathFromFile(file.Filename);
  auto part = target;
  part += ".download";
  FileDownloader transfer(store_->UrlFromFile(file.Filename));
  transfer.SetOutputPath(part, file.Size);
  transfer.SetExpectedHash(file.Hash);
  transfer_ = transfer;
  co_await transfer.Start(std::move(progressCallback));
  if (transfer.IsError())
    Fail(fmt::format("error downloading{} from {} ,{}", file.Filename, transfer.Url, *transfer.GetError()), transfer);
  std::filesystem::rename(part, target);
}

void Downloader::OnRemove() {
  Log::Info("Dispose {} items", transfer_ ? 1 : 0);
  if (transfer_) transfer_->Dispose();
  MonoSingleton::OnRemove();
}

}  // namespace Kas
