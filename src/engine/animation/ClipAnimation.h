#pragma once

#include "engine/animation/ClipPlayer.h"

namespace Kas {

/// Plays clips by their names, one at a time. The first is the default.
class ClipAnimation : public Component {
 public:
  FIELD(std::vector<Asset<Clip>>, Clips);
  FIELD(bool, PlaysOnEnable, true);  // the default clip

  struct State {
    std::string Name;  // without the folder
    std::shared_ptr<const Kas::Clip> Clip;
    double Time = 0, Speed = 1;
    double GetLength() const { return Clip->Length; }
  };
  /// Time and speed with which the clips start. The time goes back to 0 when a clip ends or is stopped.
  std::vector<State>& GetStates();
  State* Find(std::string_view name);

  /// Starts a clip, or the default one for an empty name. False when there is none.
  bool Play(std::string_view name = "");
  /// Starts it anew at a speed: from its beginning, or below 0 backwards from its end.
  bool Replay(double speed = 1, std::string_view name = "");
  static constexpr double AtOnce = 1000;  // a speed at which only the end is seen
  /// One that it may not have yet, from the start. Within so many seconds it takes over from what plays.
  void CrossFade(const Asset<Clip>& clip, double seconds);
  METHOD(PlayClip, std::string_view name);
  METHOD(Stop);
  /// Until the first frame after the clip's end.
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
  static const bool joined;
  static inline std::vector<Ref<ClipAnimation>> playing;
};

}  // namespace Kas
