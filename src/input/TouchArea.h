#pragma once

#include <optional>

#include "engine/ui/Events.h"
#include "engine/ui/Rect.h"

namespace Kas {

/// Where the mouse last pointed on an area, since keys or a pad were in hand. In each core frame of a screen that tells
/// the core only of touches: when they confirm, it hears of that place, so that they act there.
class MouseAim {
 public:
  void Follow(const Component& area, bool isPushed);
  void Forget() { place_.reset(); }

 private:
  std::optional<Vector2> place_;
};

/// An invisible rectangle that remembers how it is being touched. Screens ask it in each core frame; TouchAreaHandler
/// tells them of taps. A press that was too short for the core ends only when two of its frames have seen it. Positions
/// are in the rectangle's own space.
class TouchArea : public Component, public IPointerDown, public IPointerUp, public IDrag {
 public:
  static constexpr int UpdateOrder = -20;

  FIELD(bool, MultiTapEnabled, false);            // a second finger pinches; without it, every finger is the first
  FIELD(Ref<TouchArea>, SiblingTouchArea, None);  // is told of every press and release before this one, until a drag
  FIELD(bool, SingleTap, false);  // ignores presses while held, and releases while another finger is down
  FIELD(float, FlickThresholdLength, 20);
  FIELD(float, FlickThresholdSecond, 0.2f);

  bool Pushed = false;
  Vector2 CurrentPosition, PrevPosition, StartPosition, EndPosition;
  Vector2 DragDelta;   // from where the press began; none after it
  Vector2 FlickDelta;  // of the last press
  int TouchCount = 0;
  int PressCount = 0;       // a finger that joins another one makes no new press
  bool WasDropped = false;  // the last press: nobody has let go of it
  float PinchRate = 0;
  float Witdh = 0;                  // of the rectangle, when it was made
  bool NowJoyStickVisible = false;  // set by a screen: then a single finger belongs to the stick

  double GetPushStartAt() const { return pushStartAt_; }
  double GetPushDuration() const { return (release_ ? releasedAt_ : Time::Game) - pushStartAt_; }
  bool IsSlideLeft() const { return StartPosition.X != 0 && StartPosition.X > CurrentPosition.X; }
  bool IsSlideRight() const { return StartPosition.X != 0 && StartPosition.X < CurrentPosition.X; }
  bool IsFlicked() const;
  bool IsFlickedLeft() const { return IsFlicked() && FlickDelta.X < 0; }
  bool IsFlickedRight() const { return IsFlicked() && FlickDelta.X > 0; }
  void ClearFlickInfo() { FlickDelta = {}; }

  /// Of the first finger, or of the mouse.
  Vector2 GetCursorPosition() const;
  Vector2 GetCurrentNativeCursorPosition() const;  // in the core's screen space

  /// While the mouse was moved last and points here, it is the current position, too. Whether it does.
  bool FollowMouse();
  void AimByMouse() { aim_.Follow(*this, Pushed); }  // see MouseAim

  void InheritPush(double duration);  // a press that began elsewhere keeps its age
  void OverwriteStartPosition() { StartPosition = CurrentPosition; }
  void Continue() { Pushed = pushedBak_; }
  void Enable() { GetObject().SetActive(true); }
  void Disable() { GetObject().SetActive(false); }

  void Created() override { Witdh = GetRect().GetFullSize().X; }
  void Disabled() override { Init(); }
  void Update() override;
  void ApplicationPaused(bool) override { Init(); }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;

 private:
  void Init();
  void Release();
  bool IsFirst(const PointerEvent& event) const;
  bool IsSecond(const PointerEvent& event) const;

  double pushStartAt_ = 0, releasedAt_ = 0;
  int64_t pushedIn_ = 0;            // the core's frame
  std::optional<Vector2> release_;  // where the finger left, until the core has seen enough of it
  bool pushedBak_ = false;
  MouseAim aim_;
  Vector2 pinchBase_, pinchDelta_;
};

/// Follows one pointer, whatever others do.
class TouchAreaSingle : public Component, public IPointerDown, public IPointerUp, public IDrag {
 public:
  static constexpr int UpdateOrder = TouchArea::UpdateOrder;

  Vector2 CurrentPosition, StartPosition, EndPosition;

  bool IsPushed() const { return pointerId_ != noPointer; }
  double GetPushStartAt() const { return pushStartAt_; }
  double GetPushDuration() const { return Time::Game - pushStartAt_; }
  Vector2 GetCursorPosition() const;
  void AimByMouse() { aim_.Follow(*this, IsPushed()); }

  void Disabled() override;
  void Update() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;

 private:
  static constexpr int64_t noPointer = -99;
  int64_t pointerId_ = noPointer, pushedIn_ = 0;
  bool isReleased_ = false;
  double pushStartAt_ = 0;
  MouseAim aim_;
};

}  // namespace Kas
