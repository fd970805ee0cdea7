#include "content/FileDownloader.h"

#include "content/Downloader.h"
#include "engine/Log.h"
#include "engine/assets/LimitedInputStream.h"

namespace Kas {

void FileDownloader::SetOutputPath(std::filesystem::path path, int64_t expectedSize) {
  outputPath_ = std::move(path);
  expectedSize_ = expectedSize;
}

/// Whoever could change what comes could change the hashes that vouch for it, too.
Task FileDownloader::Start(std::function<void(float)> progressCallback) {
  if (!WebRequest::IsSafe(Url)) {
    error_ = Url + ": content comes by https only";
    Log::Error("{}", *error_);
    co_return;
  }
  Downloader::Interrupt = false;
  for (int retries = 0;;) {
    if (Downloader::Interrupt) co_await Pause();
    Begin();
    while (request_ && !request_->IsDone() && !Downloader::Interrupt) {
      if (file_ && file_->GetFileSize() > 0 && progressCallback) progressCallback(file_->GetProgress());
      co_await NextFrame();
    }
    if (Downloader::Interrupt) {
      Log::Info("interrupt");
    } else {
      Finish();
      if (!error_) co_await Verify();
      if (!error_) co_return;
      Log::Error("{}: {}", Url, *error_);
      if (!MayPass() || retries++ == retryCount_) co_return;
    }
    Dispose();
    co_await Pause();
  }
}

/// Goes on only when the device is online again.
Task FileDownloader::Pause() {
  co_await Seconds(1);
  co_await Until([] { return !Downloader::DownloadInterrupt; });
  Downloader::Interrupt = false;
  co_await Seconds(1);
}

void FileDownloader::Begin() {
  error_.reset();
  isHttpError_ = false;
  status_ = 0;
  if (HasWholeFile()) return;
  try {
    request_ = std::make_unique<WebRequest>(Url);
    if (!outputPath_.empty()) {
      file_ = std::make_unique<DownloadHandlerFileRange>(outputPath_, *request_);
      if (expectedSize_ >= 0) file_->MaxFileSize = expectedSize_;
    }
    request_->Send();
  } catch (const std::exception& error) {
    Dispose();
    error_ = error.what();
  }
}

/// The earlier attempt may have ended just before the file got its name.
bool FileDownloader::HasWholeFile() {
  std::error_code none;
  auto size = outputPath_.empty() ? 0 : std::filesystem::file_size(outputPath_, none);
  if (none || size == 0 || expectedSize_ < 0 || size < uint64_t(expectedSize_)) return false;
  if (size == uint64_t(expectedSize_)) return true;
  std::filesystem::remove(outputPath_, none);
  return false;
}

void FileDownloader::Finish() {
  if (!request_) return;
  error_ = request_->GetError();
  isHttpError_ = request_->IsHttpError();
  status_ = request_->GetStatus();
  data_ = request_->GetData();
  try {
    if (file_) file_->Clean();
  } catch (const std::exception& error) {
    error_ = error.what();
  }
  Dispose();
}

/// A large file is read in steps of a few milliseconds, one a frame.
Task FileDownloader::Verify() {
  if (!expectedHash_) co_return;
  Md5Sum sum;
  if (outputPath_.empty()) {
    sum.Add(data_);
  } else {
    LimitedInputStream stream({outputPath_, 0, std::filesystem::file_size(outputPath_)});
    std::vector<char> buffer(2 << 20);
    while (auto count = stream.Read(buffer)) {
      sum.Add({buffer.data(), count});
      co_await NextFrame();
    }
  }
  if (sum.Finish() == *expectedHash_) co_return;
  error_ = "what arrived is damaged";
  if (!outputPath_.empty()) std::filesystem::remove(outputPath_);
}

/// Asking again doesn't help when the server has refused the request itself; 408 and 429 only mean later.
bool FileDownloader::MayPass() const { return status_ < 400 || status_ > 499 || status_ == 408 || status_ == 429; }

void FileDownloader::Dispose() {
  request_.reset();
  file_.reset();
}

}  // namespace Kas
