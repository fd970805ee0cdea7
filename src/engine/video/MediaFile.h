#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/assets/Files.h"
#include "engine/graphics/Pixels.h"

namespace Kas {

/// A sound (Ogg, WAV) or a movie (MP4, WebM), decoded piece by piece straight from its file. Works on any thread, but
/// only on one at a time. Errors say what is wrong with the file.
class MediaFile {
 public:
  enum class Tracks { Sound, SoundAndPicture };
  explicit MediaFile(const FileRange& file, Tracks tracks = Tracks::Sound);
  explicit MediaFile(std::string_view file, Tracks tracks = Tracks::Sound);  // its bytes, which must stay in memory
  ~MediaFile();

  struct Piece {
    double Time = 0;               // seconds from the start
    std::vector<int16_t> Samples;  // interleaved; empty if the piece is a picture
    Pixels Picture;
  };
  std::optional<Piece> Read();  // none at the end
  void Seek(double seconds);    // to the last key frame at this time or before

  int GetChannels() const;        // 1 or 2; 0 without sound
  int GetRate() const;            // samples a second
  size_t GetSampleCount() const;  // of each channel; 0 if the file doesn't state it
  int GetWidth() const;
  int GetHeight() const;
  double GetFrameRate() const;
  int64_t GetFrameCount() const;

 private:
  struct State;
  std::unique_ptr<State> state_;
};

}  // namespace Kas
