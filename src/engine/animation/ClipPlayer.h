#pragma once

#include "engine/animation/Clip.h"
#include "engine/scene/Component.h"

namespace Kas {

/// A track, and the object or component whose value it animates.
struct BoundTrack {
  const Clip::Track* Track = nullptr;
  Ref<Object> Target;
  Ref<Component> Owner;  // of the field

  /// Finds the object of a track. Without it the track does nothing, so that one clip can serve several templates.
  static BoundTrack Of(const Component& player, const Clip::Track& track);
  explicit operator bool() const { return Track->Class ? bool(Owner) : bool(Target); }
  ClipValue Get() const;  // returns the current value of what the track animates
  void Set(const ClipValue& value) const;
  bool WritesSameAs(const BoundTrack& other) const;
};

/// Returns a value between two others. Values that aren't numbers stay `from`.
ClipValue Mix(const ClipValue& from, const ClipValue& to, float fraction);

/// Plays one clip on an object, for Animator, ClipAnimation and UIPlayable. It writes values only while its time moves,
/// and a last time at the end, so that values which code sets after that stay.
class ClipPlayer {
 public:
  /// Starts a clip: writes its first values, and fires the events at 0 if it starts there. If there is a fade, in
  /// seconds, the values change gradually from those of the last clip.
  void Play(Component& player, std::shared_ptr<const Clip> clip, double from = 0, double speed = 1, double fade = 0);
  void Stop() { clip_ = nullptr; }
  /// Moves the time, writes the values and fires the events that were passed.
  void Advance(double seconds);

  bool IsPlaying() const { return clip_ && !hasEnded_; }
  double GetTime() const { return time_; }  // exceeds the length in a clip that loops
  const std::shared_ptr<const Clip>& GetClip() const { return clip_; }

  double Speed = 1;  // below 0 the clip plays backwards and ends at 0

 private:
  void AdvancePrevious(double seconds);
  void Write();
  void FireEvents(double from, double to);

  Ref<Component> player_;
  std::shared_ptr<const Clip> clip_;
  std::vector<BoundTrack> tracks_;
  std::vector<ClipValue> startValues_;    // for tracks without a key at 0
  std::shared_ptr<ClipPlayer> previous_;  // plays the last clip as long as this one fades from it
  double fade_ = 0, fadeTime_ = 0;
  double time_ = 0;
  int playCount_ = 0;
  bool hasEnded_ = false;
};

}  // namespace Kas
