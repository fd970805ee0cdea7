#pragma once

#include "engine/animation/ClipAnimation.h"

namespace Kas {

/// Plays its object's clips whenever the object is switched on; backwards, before its parent is hidden.
class AnimationOneshotPlay : public Component {
 public:
  SETTING(bool, LogEnabled, false);
  FIELD(bool, IsReverse, false);  // whoever hides the object lets it play backwards first
  FIELD(bool, ShowFlag, false);   // a clip raises it once the object is there in full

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

/// Plays whenever the object is switched on, until it has been seen once. For other content: nothing here uses it.
class AnimationEscapeOneshotPlay : public Component {
 public:
  void Enabled() override;

 private:
  Task Watch();
  bool oneshot_ = true;
};

}  // namespace Kas
