#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <span>

#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/ClipReader.h"

namespace Kas {

/// Plays one clip, or samples that are passed to Feed.
class AudioSource : public Component {
 public:
  FIELD(float, Volume, 1);
  FIELD(float, Pitch, 1);
  FIELD(bool, IsLoop, false);
  FIELD(float, Release, 0);  // seconds of fading out after Stop
  FIELD(Ref<AudioMixerGroup>, Output, None);

  ~AudioSource() override;

  void SetClip(Asset<AudioClip> clip);  // stops the current one; may be none
  const Asset<AudioClip>& GetClip() const { return clip_; }
  void Play();  // from the start
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;  // not while it is paused
  void SetPosition(int sample);
  int GetPosition() const;

  /// Measures how loud the left channel is now at frequencies from 0 to half the device's rate. A sine at full volume
  /// gives 1.
  void GetSpectrum(std::span<float> levels) const;

  /// Plays samples instead of a clip, after all samples that were fed before.
  void Feed(std::span<const int16_t> samples, int channels, int rate);
  double GetUnplayedSeconds() const;  // seconds of these samples that haven't been played yet

  void LateUpdate() override { Apply(); }
  /// Sends the next samples of all sources to the device.
  static void RefillAll();
  /// Moves all sounds to another device, which the callback opens.
  static void MoveAll(const std::function<void()>& open);

 private:
  struct Piece {
    unsigned Buffer;  // 0 once it has been played
    size_t Start;     // in the clip
    int Channels, Rate;
    std::vector<int16_t> Samples;
    size_t GetCount() const { return Samples.size() / size_t(Channels); }
  };

  void Open();
  void Apply();
  void Refill();
  void Queue(Piece piece);
  void PlayQueued();
  void DropPlayed();
  void Clear();
  int GetOffset() const;  // samples since the start of the device's queue
  std::vector<float> GetLeftSamples(int64_t start, size_t count) const;  // left channel of pieces_; silence outside
  double GetQueuedSeconds() const;

  static inline std::vector<AudioSource*> openSources;  // those that use the device
  Asset<AudioClip> clip_;
  std::optional<ClipReader> reader_;
  std::deque<Piece> pieces_;  // the last piece played, then the pieces in the device's queue
  unsigned source_ = 0;
  float gain_ = -1, pitch_ = -1;
  double pausedAt_ = 0;  // seconds since the start of the device's queue
  bool isPaused_ = false;
};

}  // namespace Kas
