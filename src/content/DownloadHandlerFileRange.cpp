#include "content/DownloadHandlerFileRange.h"

#include <cmath>
#include <cstring>

#include "engine/Log.h"
#include "engine/Text.h"
#include "engine/async/Time.h"

namespace Kas {

/// Throws with the reason in errno, so call it right after a file operation has failed.
[[noreturn]] static void Fail() {
  throw std::runtime_error(fmt::format("the download can't be saved: {}", std::strerror(errno)));
}

DownloadHandlerFileRange::DownloadHandlerFileRange(std::filesystem::path path, WebRequest& request)
    : Path(std::move(path)), request_(request) {
  Open(std::ios::app);
  localFileSize_ = curFileSize_ = int64_t(std::filesystem::file_size(Path));
  request.Headers.emplace_back("Range", fmt::format("bytes={}-", localFileSize_));
  request.OnHeaders = [this] { ReceiveHeaders(); };
  request.OnData = [this](std::string_view chunk) { return ReceiveData(chunk); };
}

void DownloadHandlerFileRange::Open(std::ios::openmode mode) {
  fileStream_.open(Path, std::ios::binary | mode);
  if (!fileStream_) Fail();
}

void DownloadHandlerFileRange::ReceiveHeaders() {
  auto header = request_.GetHeader("Content-Length");
  auto length = header.empty() ? 0 : ToNumber<int64_t>(header).value_or(-1);
  if (length < 0) {
    Log::Error("获取文件长度失败,contentLengthStr:{},{}", header, "no number");
    length = 0;
  }
  if (request_.GetStatus() == 200 && localFileSize_ > 0) {  // the server sends the whole file, not only what is missing
    Clean();
    Open(std::ios::trunc);
    localFileSize_ = curFileSize_ = 0;
  }
  totalFileSize_ = localFileSize_ + length;
  lastTime_ = Time::Real;
  lastDataSize_ = curFileSize_;
  if (StartDownloadEvent) StartDownloadEvent();
}

bool DownloadHandlerFileRange::ReceiveData(std::string_view chunk) {
  if (chunk.empty() || request_.GetStatus() > 399) return false;
  if (curFileSize_ + int64_t(chunk.size()) > MaxFileSize) return false;
  fileStream_.write(chunk.data(), std::streamsize(chunk.size()));
  if (!fileStream_) Fail();
  curFileSize_ += int64_t(chunk.size());
  double seconds = Time::Real - lastTime_;
  if (seconds >= 1) {
    downloadSpeed_ = double(curFileSize_ - lastDataSize_) / seconds;
    lastTime_ = Time::Real;
    lastDataSize_ = curFileSize_;
  }
  return true;
}

double DownloadHandlerFileRange::GetSpeed() const { return std::floor(downloadSpeed_ / 1024 * 100) / 100; }

void DownloadHandlerFileRange::Clean() {
  downloadSpeed_ = 0;
  if (!fileStream_.is_open()) return;
  fileStream_.clear();  // a write that failed was reported, and errno may have changed since
  fileStream_.close();
  if (!fileStream_) Fail();
}

}  // namespace Kas
