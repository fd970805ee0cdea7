#pragma once

#include "engine/animation/ClipAnimation.h"

namespace Kas {

/// Plays its object's clips whenever the object is shown, and backwards before its parent is hidden.
class AnimationOneshotPlay : public Component {
 public:
  SETTING(bool, LogEnabled, false);
  FIELD(bool, IsReverse, false);  // plays backwards first when the object is to be hidden
  FIELD(bool, ShowFlag, false);   // set by a clip once the object is fully visible

  bool IsShowFlag() const { return showFlag_; }
  void ReversePlay();
  void ResetPlay();

  void Created() override { animation_ = GetObject().Get<ClipAnimation>(); }
  void Enabled() override;
  void Update() override { showFlag_ |= ShowFlag; }

 private:
  void Play(double speed, std::string_view log);
  Task HideAtEnd();
  void Log(std::string_view text) const;

  Ref<ClipAnimation> animation_;
  bool isNowReverse_ = false, showFlag_ = false;
};

/// Plays its object's clips whenever the object is shown, until they have been seen once. Kept for other content;
/// nothing here uses it.
class AnimationEscapeOneshotPlay : public Component {
 public:
  void Enabled() override;

 private:
  Task Watch();
  bool oneshot_ = true;
};

}  // namespace Kas
