#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

#include "content/DownloadHandlerFileRange.h"
#include "engine/assets/Hash128.h"
#include "engine/async/Task.h"

namespace Kas {

/// Downloads one address into memory or into a file. A file is resumed where an earlier attempt has ended, even in an
/// earlier run. Failures are retried, unless they are final (IsTransientError).
class FileDownloader : public Target {
 public:
  explicit FileDownloader(std::string url) : Url(std::move(url)) {}

  const std::string Url;

  void SetOutputPath(std::filesystem::path path, int64_t expectedSize);  // -1: not known
  void SetRetryCount(int count) { retryCount_ = count; }
  /// If the data has another hash than this one, the download counts as failed, and the data isn't kept.
  void SetExpectedHash(Hash128 hash) { expectedHash_ = std::move(hash); }

  /// Ends when the download is complete or has failed for good. Waits while Downloader::DownloadInterrupt is set.
  Task Start(std::function<void(float)> progressCallback = {});

  const std::optional<std::string>& GetError() const { return error_; }
  bool IsNetworkError() const { return error_ && !isHttpError_; }
  bool IsHttpError() const { return isHttpError_; }
  bool IsError() const { return bool(error_); }
  bool IsTransientError() const;  // whether another attempt may succeed
  const std::string& GetData() const { return data_; }
  void Dispose();

 private:
  Task Pause();
  void StartRequest();
  bool HasCompleteFile();
  void FinishRequest();
  Task Verify();

  std::filesystem::path outputPath_;
  int64_t expectedSize_ = -1;
  std::optional<Hash128> expectedHash_;
  int retryCount_ = 3;

  std::unique_ptr<WebRequest> request_;
  std::unique_ptr<DownloadHandlerFileRange> file_;
  std::string data_;
  std::optional<std::string> error_;
  bool isHttpError_ = false;
  int status_ = 0;
};

}  // namespace Kas
