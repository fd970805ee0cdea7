#pragma once

#include <filesystem>
#include <fstream>
#include <functional>

#include "engine/net/WebRequest.h"

namespace Kas {

/// Resumes a partly downloaded file: makes a web request ask for the missing bytes only, and appends them.
class DownloadHandlerFileRange {
 public:
  /// Throws if the file can't be written.
  DownloadHandlerFileRange(std::filesystem::path path, WebRequest& request);

  const std::filesystem::path Path;
  std::function<void()> StartDownloadEvent;  // called when the response begins
  int64_t MaxFileSize = INT64_MAX;           // a response that would make the file longer is refused

  float GetProgress() const { return totalFileSize_ == 0 ? 0 : float(double(curFileSize_) / double(totalFileSize_)); }
  int64_t GetFileSize() const { return totalFileSize_; }
  double GetSpeed() const;  // in KiB a second, to the hundredth
  /// Closes the file.
  void Clean();

 private:
  void ReceiveHeaders();
  bool ReceiveData(std::string_view chunk);
  void Open(std::ios::openmode mode);

  WebRequest& request_;
  std::ofstream fileStream_;
  int64_t localFileSize_ = 0;  // size of the file when the request began
  int64_t totalFileSize_ = 0, curFileSize_ = 0;
  double lastTime_ = 0, downloadSpeed_ = 0;
  int64_t lastDataSize_ = 0;
};

}  // namespace Kas
