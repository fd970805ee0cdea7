#pragma once

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>

#include "content/DownloadHandlerFileRange.h"
#include "engine/assets/Hash128.h"
#include "engine/async/Task.h"

namespace Kas {

/// Fetches one address into memory or into a file. A file goes on where an earlier attempt has ended, whenever that
/// was. Failures are tried again, except those that can't pass.
class FileDownloader : public Target {
 public:
  explicit FileDownloader(std::string url) : Url(std::move(url)) {}

  const std::string Url;

  void SetOutputPath(std::filesystem::path path, int64_t expectedSize);  // -1: not known
  void SetRetryCount(int count) { retryCount_ = count; }
  /// What arrives has to have this hash, or it counts as a failure and isn't kept.
  void SetExpectedHash(Hash128 hash) { expectedHash_ = std::move(hash); }

  /// Ends when all is there or has failed for good. While the device is offline it waits.
  Task Start(std::function<void(float)> progressCallback = {});

  const std::optional<std::string>& GetError() const { return error_; }
  bool IsNetworkError() const { return error_ && !isHttpError_; }
  bool IsHttpError() const { return isHttpError_; }
  bool IsError() const { return bool(error_); }
  bool MayPass() const;  // asking again may help
  const std::string& GetData() const { return data_; }
  void Dispose();

 private:
  Task Pause();
  void Begin();
  bool HasWholeFile();
  void Finish();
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
