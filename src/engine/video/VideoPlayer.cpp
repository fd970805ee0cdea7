#include "engine/video/VideoPlayer.h"

#include <malloc.h>

#include <cmath>
#include <condition_variable>
#include <deque>
#include <future>
#include <mutex>
#include <thread>

#include "engine/video/MediaFile.h"

namespace Kas {

REGISTER(VideoPlayer);

/// Reads ahead: a few pictures, and some seconds of sound.
class VideoPlayer::Decoder {
 public:
  Decoder(const FileRange& file, double start) : thread_([=, this](std::stop_token stop) { Run(file, start, stop); }) {}

  struct Info {
    int Channels = 0, Rate = 0;
    double FrameRate = 0;  // 0 until the file is open
    int64_t FrameCount = 0;
  };
  Info GetInfo() {
    std::lock_guard lock(mutex_);
    return info_;
  }
  /// Empty unless the file is damaged.
  std::string GetError() {
    std::lock_guard lock(mutex_);
    return error_;
  }
  bool HasEnded() {
    std::lock_guard lock(mutex_);
    return isAtEnd_ && pictures_.empty() && sounds_.empty();
  }
  /// All that it reads ahead is there: enough to begin without a hitch.
  bool IsReady() {
    std::lock_guard lock(mutex_);
    return isAtEnd_ || !error_.empty() || IsFull();
  }
  /// The next one, unless it begins later.
  std::optional<MediaFile::Piece> TakeSound(double latest) {
    std::lock_guard lock(mutex_);
    if (sounds_.empty() || sounds_.front().Time > latest) return std::nullopt;
    auto next = std::move(sounds_.front());
    sounds_.pop_front();
    samplesAhead_ -= next.Samples.size();
    hasRoom_.notify_one();
    return next;
  }
  /// The latest picture that is due; those before it come too late.
  std::optional<MediaFile::Piece> TakePicture(double time) {
    std::optional<MediaFile::Piece> due;
    {
      std::lock_guard lock(mutex_);
      for (; !pictures_.empty() && pictures_.front().Time <= time; pictures_.pop_front())
        due = std::move(pictures_.front());
    }
    if (due) hasRoom_.notify_one();
    return due;
  }

 private:
  bool WantsPicture() const { return !hasAllPictures_ && pictures_.size() < 6; }
  bool WantsSound() const {
    constexpr size_t mostSeconds = 3;  // also what speakers hold back: without a cable, some tenths of a second
    return !hasAllSound_ && samplesAhead_ < mostSeconds * size_t(info_.Rate * info_.Channels);
  }
  bool IsFull() const { return !WantsPicture() && !WantsSound(); }

  /// The sound is read by itself: it is wanted long before its picture.
  void Run(const FileRange& file, double start, std::stop_token stop) try {
    MediaFile film(file, MediaFile::Want::SoundAndPicture);
    std::optional<MediaFile> sound;
    if (film.GetChannels()) sound.emplace(file);
    if (start > 0) film.Seek(start);
    if (start > 0 && sound) sound->Seek(start);
    {
      std::lock_guard lock(mutex_);
      info_ = {film.GetChannels(), film.GetRate(), film.GetFrameRate(), film.GetFrameCount()};
      hasAllSound_ = !sound;
    }
    double halfFrame = 0.5 / film.GetFrameRate();
    for (;;) {
      std::unique_lock lock(mutex_);
      isAtEnd_ = hasAllPictures_ && hasAllSound_;
      if (isAtEnd_ || !hasRoom_.wait(lock, stop, [this] { return !IsFull(); })) return;
      if (stop.stop_requested()) return;  // somebody waits for this thread
      bool isSound = WantsSound();
      lock.unlock();
      auto piece = (isSound ? *sound : film).Read();
      if (piece && (piece->Time + halfFrame < start || piece->Picture.Bytes.empty() != isSound)) continue;
      lock.lock();
      if (!piece) {
        (isSound ? hasAllSound_ : hasAllPictures_) = true;
        continue;
      }
      samplesAhead_ += piece->Samples.size();
      (isSound ? sounds_ : pictures_).push_back(std::move(*piece));
    }
  } catch (const std::exception& error) {
    std::lock_guard lock(mutex_);
    error_ = error.what();
  }

  std::mutex mutex_;
  std::condition_variable_any hasRoom_;
  std::deque<MediaFile::Piece> pictures_, sounds_;
  size_t samplesAhead_ = 0;
  Info info_;
  std::string error_;
  bool hasAllPictures_ = false, hasAllSound_ = false, isAtEnd_ = false;
  std::jthread thread_;  // last: it uses the others
};

VideoPlayer::~VideoPlayer() { Close(); }

/// The pictures were large: what they took goes back to the system, while the game goes on.
void VideoPlayer::Close() {
  if (!decoder_) return;
  static std::future<void> tidying;
  tidying = {};  // waits for the one before
  tidying = std::async(std::launch::async, [decoder = std::move(decoder_)]() mutable {
    decoder.reset();
    malloc_trim(0);
  });
}

void VideoPlayer::Prepare(const FileRange& file) {
  Stop();
  file_ = file;
  texture_ = {};
  isPrepared_ = false;
  Open(0);
}

void VideoPlayer::Open(double seconds) {
  if (Output) Output->Stop();
  decoder_.reset();
  decoder_ = std::make_unique<Decoder>(file_, seconds);
  time_ = seconds;
  soundEnd_ = heard_ = -1;
  stillFor_ = 0;
  isSilent_ = hasBegun_ = false;
  frame_ = -1;
}

void VideoPlayer::Play() {
  if (!decoder_) return;
  isPlaying_ = true;
  if (Output) Output->Resume();
}

void VideoPlayer::Pause() {
  isPlaying_ = false;
  if (Output) Output->Pause();
}

void VideoPlayer::Stop() {
  isPlaying_ = false;
  Close();
  if (Output) Output->Stop();
}

void VideoPlayer::Seek(int64_t frame) {
  if (decoder_ && isPrepared_) Open(double(frame) / decoder_->GetInfo().FrameRate);
}

int64_t VideoPlayer::GetFrameCount() const { return decoder_ ? decoder_->GetInfo().FrameCount : 0; }

void VideoPlayer::Update() {
  if (!decoder_) return;
  while (DecodesWithinFrame && !decoder_->IsReady()) std::this_thread::sleep_for(std::chrono::microseconds(100));
  if (auto error = decoder_->GetError(); !error.empty()) {
    Stop();
    if (OnError) OnError(error);
    return;
  }
  if (!isPrepared_ && decoder_->IsReady()) {
    isPrepared_ = true;
    if (OnPrepared) OnPrepared();
  }
  if (!isPlaying_ || !decoder_ || (frame_ < 0 && !decoder_->IsReady())) return;
  if (std::exchange(hasBegun_, true)) time_ += Time::UnscaledStep * Speed;
  TakeSound();
  FollowSound();
  TakePicture();
  auto info = decoder_->GetInfo();
  if (!decoder_->HasEnded() || time_ < std::max(double(frame_ + 1) / info.FrameRate, soundEnd_)) return;
  if (IsLooping) return Open(0);
  isPlaying_ = false;
  if (OnEnded) OnEnded();
}

/// Sound that begins late, or goes on after a gap, waits for its time: the pictures would jump to it.
void VideoPlayer::TakeSound() {
  constexpr double ahead = 1, gap = 0.1;  // seconds: a frame may take long
  auto info = decoder_->GetInfo();
  if (Output) Output->Pitch = Speed;
  while (!IsHeard() || Output->GetFedSeconds() < ahead) {
    auto piece = decoder_->TakeSound((IsHeard() ? std::max(time_, soundEnd_) : time_) + gap);
    if (!piece) return;
    soundEnd_ = piece->Time + double(piece->Samples.size()) / info.Channels / info.Rate;
    if (IsHeard()) Output->Feed(piece->Samples, info.Channels, info.Rate);
  }
}

/// The picture keeps to what is heard now. After the end of the sound it goes on by itself, and so it does when the
/// speakers take nothing any more: somebody may wait for the movie's end.
void VideoPlayer::FollowSound() {
  constexpr double patience = 3;  // seconds: some speakers have to wake first
  if (!IsHeard() || soundEnd_ < 0) return;
  double waiting = Output->GetFedSeconds();
  if (waiting <= 0) return;
  time_ = soundEnd_ - waiting;
  stillFor_ = time_ > heard_ ? 0 : stillFor_ + Time::UnscaledStep * Speed;
  heard_ = std::max(heard_, time_);
  if (stillFor_ < patience) return;
  isSilent_ = true;
  Output->Stop();
}

void VideoPlayer::TakePicture() {
  auto due = decoder_->TakePicture(time_ + 1e-6);
  if (!due) return;
  frame_ = int64_t(std::lround(due->Time * decoder_->GetInfo().FrameRate));
  auto& picture = due->Picture;
  bool fits = texture_ && texture_.GetWidth() == picture.Width && texture_.GetHeight() == picture.Height;
  if (fits) texture_.Change(std::move(picture));
  else texture_ = Texture::MakeMoving("movie", std::move(picture));
}

}  // namespace Kas
