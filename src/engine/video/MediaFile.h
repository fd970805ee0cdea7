#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/assets/Files.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

/// A sound (Ogg, WAV) or a movie (MP4, WebM), decoded piece by piece where it lies. Works on any thread; throws what is
/// wrong with the file.
class MediaFile {
 public:
  enum class Want { Sound, SoundAndPicture };
  explicit MediaFile(const FileRange& file, Want want = Want::Sound);
  explicit MediaFile(std::string_view file, Want want = Want::Sound);  // its bytes, which must stay in memory
  ~MediaFile();

  struct Piece {
    double Time = 0;               // seconds from the start
    std::vector<int16_t> Samples;  // of all channels in turn, or
    Pixels Picture;
  };
  std::optional<Piece> Read();  // none at the end
  void Seek(double seconds);    // to a whole picture at this time or before

  int GetChannels() const;        // 1 or 2; 0 without sound
  int GetRate() const;            // samples a second
  size_t GetSampleCount() const;  // of each channel, as the file tells it; or 0
  int GetWidth() const;
  int GetHeight() const;
  double GetFrameRate() const;
  int64_t GetFrameCount() const;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace Kas
