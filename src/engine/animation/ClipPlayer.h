#pragma once

#include "engine/animation/Clip.h"
#include "engine/scene/Component.h"

namespace Kas {

/// A track and what it writes to.
struct BoundTrack {
  const Clip::Track* Track = nullptr;
  Ref<Object> Target;
  Ref<Component> Part;

  /// Without the object the track writes nothing, so that one clip can serve several templates.
  static BoundTrack Of(const Component& player, const Clip::Track& track);
  explicit operator bool() const { return Track->Class ? bool(Part) : bool(Target); }
  ClipValue Get() const;  // of what the track writes
  void Set(const ClipValue& value) const;
  bool WritesSameAs(const BoundTrack& other) const;
};

/// Between two values; whole ones stay the first until the end.
ClipValue Mix(const ClipValue& from, const ClipValue& to, float part);

/// The sampler under all players: plays one clip on an object. It writes values only while its time moves, and once
/// more at the end; what code sets after that stays.
class ClipPlayer {
 public:
  /// Writes the first values, and fires the events that stand there. Within so many seconds it takes over from what
  /// has played so far.
  void Play(Component& player, std::shared_ptr<const Clip> clip, double from = 0, double speed = 1, double fade = 0);
  void Stop() { clip_ = nullptr; }
  /// Moves the time, writes the values and fires the events that were passed.
  void Advance(double seconds);

  bool IsPlaying() const { return clip_ && !hasEnded_; }
  double GetTime() const { return time_; }  // goes on past the length in a clip that loops
  const std::shared_ptr<const Clip>& GetClip() const { return clip_; }

  double Speed = 1;  // below 0 the clip plays backwards and ends at 0

 private:
  void AdvanceBefore(double seconds);
  void Write();
  void FireEvents(double from, double to);

  Ref<Component> player_;
  std::shared_ptr<const Clip> clip_;
  std::vector<BoundTrack> tracks_;
  std::vector<ClipValue> found_;        // where a track without a key at 0 starts
  std::shared_ptr<ClipPlayer> before_;  // from which this one takes over
  double fade_ = 0, faded_ = 0;
  double time_ = 0;
  int plays_ = 0;
  bool hasEnded_ = false;
};

}  // namespace Kas
