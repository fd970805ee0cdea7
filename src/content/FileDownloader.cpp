#include "content/FileDownloader.h"

#include "content/Downloader.h"
#include "engine/Log.h"
#include "engine/assets/LimitedInputStream.h"

namespace Kas {

void FileDownloader::SetOutputPath(std::filesystem::path path, int64_t expectedSize) {
  outputPath_ = std::move(path);
  expectedSize_ = expectedSize;
}

/// Refuses unsafe addresses: an attacker who can change the files on their way can also change the hashes that vouch
/// for them.
Task FileDownloader::Start(std::function<void(float)> progressCallback) {
  if (!WebRequest::IsSafe(Url)) {
    error_ = Url + ": content is only downloaded over https, or from this machine";
    Log::Error("{}", *error_);
    co_return;
  }
  Downloader::Interrupt = false;
  for (int retries = 0;;) {
    if (Downloader::Interrupt) co_await Pause();
    StartRequest();
    while (request_ && !request_->IsDone() && !Downloader::Interrupt) {
      if (file_ && file_->GetFileSize() > 0 && progressCallback) progressCallback(file_->GetProgress());
      co_await NextFrame();
    }
    if (Downloader::Interrupt) {
      Log::Info("interrupt");
    } else {
      FinishRequest();
      if (!error_) co_await Verify();
      if (!error_) co_return;
      Log::Error("{}: {}", Url, *error_);
      if (!IsTransientError() || retries++ == retryCount_) co_return;
    }
    Dispose();
    co_await Pause();
  }
}

/// Waits a moment before the next attempt, and as long as Downloader::DownloadInterrupt is set.
Task FileDownloader::Pause() {
  co_await Seconds(1);
  co_await Until([] { return !Downloader::DownloadInterrupt; });
  Downloader::Interrupt = false;
  co_await Seconds(1);
}

void FileDownloader::StartRequest() {
  error_.reset();
  isHttpError_ = false;
  status_ = 0;
  if (HasCompleteFile()) return;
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

/// An earlier attempt may have been interrupted between the download and the renaming of the file.
bool FileDownloader::HasCompleteFile() {
  std::error_code error;
  auto size = outputPath_.empty() ? 0 : std::filesystem::file_size(outputPath_, error);
  if (error || size == 0 || expectedSize_ < 0 || size < uint64_t(expectedSize_)) return false;
  if (size == uint64_t(expectedSize_)) return true;
  std::filesystem::remove(outputPath_, error);
  return false;
}

void FileDownloader::FinishRequest() {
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
  error_ = "the downloaded file is damaged";
  if (!outputPath_.empty()) std::filesystem::remove(outputPath_);
}

/// Another attempt doesn't help if the server has refused the request itself; 408 and 429 only mean "later".
bool FileDownloader::IsTransientError() const {
  return status_ < 400 || status_ > 499 || status_ == 408 || status_ == 429;
}

void FileDownloader::Dispose() {
  request_.reset();
  file_.reset();
}

}  // namespace Kas
