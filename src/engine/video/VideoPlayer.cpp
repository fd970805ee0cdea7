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
    return IsAtEnd() && pictures_.empty() && sounds_.empty();
  }
  /// Whether it has read far enough ahead for the movie to begin without a hitch.
  bool IsReady() {
    std::lock_guard lock(mutex_);
    return IsAtEnd() || !error_.empty() || IsFull();
  }
  /// Takes the next piece of sound, unless it begins after this time.
  std::optional<MediaFile::Piece> TakeSound(double latest) {
    std::lock_guard lock(mutex_);
    if (sounds_.empty() || sounds_.front().Time > latest) return std::nullopt;
    auto next = std::move(sounds_.front());
    sounds_.pop_front();
    samplesAhead_ -= next.Samples.size();
    hasRoom_.notify_one();
    return next;
  }
  /// Takes the latest picture that is due, and drops earlier ones.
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
  bool IsAtEnd() const { return hasAllPictures_ && hasAllSound_; }
  bool WantsPicture() const { return !hasAllPictures_ && pictures_.size() < 6; }
  bool WantsSound() const {
    constexpr size_t maxSeconds = 3;  // includes the delay of wireless speakers, some tenths of a second
    return !hasAllSound_ && samplesAhead_ < maxSeconds * size_t(info_.Rate * info_.Channels);
  }
  bool IsFull() const { return !WantsPicture() && !WantsSound(); }

  /// Reads sound and pictures separately: a sound is needed long before its picture.
  void Run(const FileRange& file, double start, std::stop_token stop) try {
    MediaFile film(file, MediaFile::Tracks::SoundAndPicture);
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
      if (IsAtEnd() || !hasRoom_.wait(lock, stop, [this] { return !IsFull(); })) return;
      if (stop.stop_requested()) return;  // the destructor is waiting for this thread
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
  bool hasAllPictures_ = false, hasAllSound_ = false;
  std::jthread thread_;  // last, because it uses the other members
};

VideoPlayer::~VideoPlayer() { Close(); }

/// Frees the decoder, and gives the memory of its large pictures back to the system. This is done on another thread, so
/// that it doesn't hold up the game.
void VideoPlayer::Close() {
  if (!decoder_) return;
  static std::future<void> cleanup;
  cleanup = {};  // waits for the previous cleanup
  cleanup = std::async(std::launch::async, [decoder = std::move(decoder_)]() mutable {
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
  soundEnd_ = heardUntil_ = -1;
  stalledFor_ = 0;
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
  FeedSound();
  FollowSound();
  ShowPicture();
  auto info = decoder_->GetInfo();
  if (!decoder_->HasEnded() || time_ < std::max(double(frame_ + 1) / info.FrameRate, soundEnd_)) return;
  if (IsLooping) return Open(0);
  isPlaying_ = false;
  if (OnEnded) OnEnded();
}

/// Feeds the next sound to Output. If it begins late or after a gap, it isn't fed early, as the pictures would jump to
/// it.
void VideoPlayer::FeedSound() {
  constexpr double ahead = 1, gap = 0.1;  // seconds: a frame may take long
  auto info = decoder_->GetInfo();
  if (Output) Output->Pitch = Speed;
  while (!IsHeard() || Output->GetUnplayedSeconds() < ahead) {
    auto piece = decoder_->TakeSound((IsHeard() ? std::max(time_, soundEnd_) : time_) + gap);
    if (!piece) return;
    soundEnd_ = piece->Time + double(piece->Samples.size()) / info.Channels / info.Rate;
    if (IsHeard()) Output->Feed(piece->Samples, info.Channels, info.Rate);
  }
}

/// Takes the movie's time from the sound that is heard now. After the end of the sound, or if the speakers stop
/// playing, the pictures continue by themselves, since something may be waiting for the movie's end.
void VideoPlayer::FollowSound() {
  constexpr double maxStall = 3;  // seconds: some speakers take long to wake up
  if (!IsHeard() || soundEnd_ < 0) return;
  double unplayed = Output->GetUnplayedSeconds();
  if (unplayed <= 0) return;
  time_ = soundEnd_ - unplayed;
  stalledFor_ = time_ > heardUntil_ ? 0 : stalledFor_ + Time::UnscaledStep * Speed;
  heardUntil_ = std::max(heardUntil_, time_);
  if (stalledFor_ < maxStall) return;
  isSilent_ = true;
  Output->Stop();
}

void VideoPlayer::ShowPicture() {
  auto piece = decoder_->TakePicture(time_ + 1e-6);
  if (!piece) return;
  frame_ = int64_t(std::lround(piece->Time * decoder_->GetInfo().FrameRate));
  auto& picture = piece->Picture;
  bool fits = texture_ && texture_.GetWidth() == picture.Width && texture_.GetHeight() == picture.Height;
  if (fits) texture_.Change(std::move(picture));
  else texture_ = Texture::MakeDynamic("movie", std::move(picture));
}

}  // namespace Kas
