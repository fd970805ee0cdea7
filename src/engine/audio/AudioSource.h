#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <span>

#include "engine/audio/AudioMixerGroup.h"
#include "engine/audio/ClipReader.h"

namespace Kas {

/// Plays one clip, or sound that somebody feeds it with.
class AudioSource : public Component {
 public:
  FIELD(float, Volume, 1);
  FIELD(float, Pitch, 1);
  FIELD(bool, IsLoop, false);
  FIELD(float, Release, 0);  // seconds that it is still heard, ever softer, after it was stopped
  FIELD(Ref<AudioMixerGroup>, Output, None);

  ~AudioSource() override;

  void SetClip(Asset<AudioClip> clip);  // or none; stops
  const Asset<AudioClip>& GetClip() const { return clip_; }
  void Play();  // from the start
  void Pause();
  void Resume();
  void Stop();
  bool IsPlaying() const;  // not while it is paused
  void SetPosition(int sample);
  int GetPosition() const;

  /// How loud the left channel is now at frequencies from 0 to half the device's rate. A full sine gives 1.
  void GetSpectrum(std::span<float> levels) const;

  /// Instead of a clip: pieces are played one after the other.
  void Feed(std::span<const int16_t> samples, int channels, int rate);
  double GetFedSeconds() const;  // that still wait to be heard

  void LateUpdate() override { Apply(); }
  /// The device asks for what it will play next.
  static void RefillAll();
  /// Each sound goes on at another device, which is opened in between.
  static void MoveAll(const std::function<void()>& open);

 private:
  struct Piece {
    unsigned Buffer;  // none once it was heard
    size_t Start;     // in the clip
    int Channels, Rate;
    std::vector<int16_t> Samples;
    size_t GetCount() const { return Samples.size() / size_t(Channels); }
  };

  void Open();
  void Apply();
  void Refill();
  void Queue(Piece piece);
  void Go();
  void DropHeard();
  void Clear();
  int GetOffset() const;                                          // samples from the start of what the device has
  std::vector<float> GetLeft(int64_t start, size_t count) const;  // of pieces_; silence around them
  double GetQueuedSeconds() const;

  static inline std::vector<AudioSource*> open_;  // at the device
  Asset<AudioClip> clip_;
  std::optional<ClipReader> reader_;
  std::deque<Piece> pieces_;  // the last one heard, then those that the device has
  unsigned source_ = 0;
  float gain_ = -1, pitch_ = -1;
  double pausedAt_ = 0;  // of what the device has, in seconds
  bool isPaused_ = false;
};

}  // namespace Kas
