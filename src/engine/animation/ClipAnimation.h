#pragma once

#include "engine/animation/ClipPlayer.h"

namespace Kas {

/// Plays clips by their names, one at a time. The first is the default.
class ClipAnimation : public Component {
 public:
  FIELD(std::vector<Asset<Clip>>, Clips);
  FIELD(bool, PlaysOnEnable, true);  // plays the default clip whenever it is enabled

  struct State {
    std::string Name;  // the clip's name without the folder
    std::shared_ptr<const Kas::Clip> Clip;
    double Time = 0, Speed = 1;
    double GetLength() const { return Clip->Length; }
  };
  /// Returns the clips with the time and speed at which they start. The time goes back to 0 when a clip ends or stops.
  std::vector<State>& GetStates();
  State* Find(std::string_view name);

  /// Starts a clip, or the default one for an empty name. False if there is none, or the object isn't active.
  bool Play(std::string_view name = "");
  /// Starts a clip from its beginning, or with a negative speed backwards from its end.
  bool Replay(double speed = 1, std::string_view name = "");
  static constexpr double InstantSpeed = 1000;  // a speed at which only the end is seen
  /// Starts a clip, which needn't be in Clips, and fades to it from the current clip.
  void CrossFade(const Asset<Clip>& clip, double seconds);
  METHOD(PlayClip, std::string_view name);
  METHOD(Stop);
  /// Whether a clip is playing. After its end, this stays true until the next frame's animation step.
  bool IsPlaying() const { return isPlaying_; }
  bool IsPlaying(std::string_view name) const;

  void Enabled() override;
  void Disabled() override;

 private:
  static void AnimateAll(double seconds);
  void Animate(double seconds);

  std::vector<State> states_;
  State* current_ = nullptr;
  ClipPlayer player_;
  bool isPlaying_ = false;
  static const bool isAdded;
  static inline std::vector<Ref<ClipAnimation>> playing;
};

}  // namespace Kas
