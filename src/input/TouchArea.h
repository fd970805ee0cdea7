#pragma once

#include <optional>

#include "engine/ui/Events.h"
#include "engine/ui/Rect.h"

namespace Kas {

/// Lets keys and pad confirm what the mouse points at, on screens that report only touches to the core. These screens
/// call Follow in each core frame. When the player confirms, it sends the mouse's last position on the area as a click;
/// any other use of keys or pad discards that position.
class MouseAim {
 public:
  void Follow(const Component& area, bool isPushed);
  void Forget() { position_.reset(); }

 private:
  std::optional<Vector2> position_;
};

/// An invisible rectangle that remembers how it is being touched. Screens query it in each core frame; TouchAreaHandler
/// recognises taps for them. Even the shortest press lasts until two core frames have seen it. Positions are in the
/// rectangle's own space.
class TouchArea : public Component, public IPointerDown, public IPointerUp, public IDrag {
 public:
  static constexpr int UpdateOrder = -20;

  FIELD(bool, MultiTapEnabled, false);            // a second finger pinches; otherwise all fingers count as the first
  FIELD(Ref<TouchArea>, SiblingTouchArea, None);  // receives each press and release first; a drag resets it
  FIELD(bool, SingleTap, false);  // ignores presses while held, and releases while another finger is down
  FIELD(float, FlickThresholdLength, 20);
  FIELD(float, FlickThresholdSecond, 0.2f);

  bool Pushed = false;
  Vector2 CurrentPosition, PrevPosition, StartPosition, EndPosition;
  Vector2 DragDelta;   // since the press began; 0 after it
  Vector2 FlickDelta;  // of the last press
  int TouchCount = 0;
  int PressCount = 0;         // a finger that joins another one doesn't count
  bool WasCancelled = false;  // the last press was cancelled, not released
  float PinchRate = 0;
  float Witdh = 0;                  // the rectangle's width when it was created
  bool NowJoyStickVisible = false;  // set by screens that show a stick; a single finger then belongs to it

  double GetPushStartAt() const { return pushStartAt_; }
  double GetPushDuration() const { return (release_ ? releasedAt_ : Time::Game) - pushStartAt_; }
  bool IsSlideLeft() const { return StartPosition.X != 0 && StartPosition.X > CurrentPosition.X; }
  bool IsSlideRight() const { return StartPosition.X != 0 && StartPosition.X < CurrentPosition.X; }
  bool IsFlicked() const;
  bool IsFlickedLeft() const { return IsFlicked() && FlickDelta.X < 0; }
  bool IsFlickedRight() const { return IsFlicked() && FlickDelta.X > 0; }
  void ClearFlickInfo() { FlickDelta = {}; }

  /// Returns the position of the first finger or, without one, of the mouse.
  Vector2 GetCursorPosition() const;
  Vector2 GetCurrentNativeCursorPosition() const;  // in the core's screen space

  /// Makes the mouse's position the current one if the mouse was moved last, points here, and nothing is pressed.
  /// Returns whether it did.
  bool FollowMouse();
  void AimByMouse() { aim_.Follow(*this, Pushed); }  // see MouseAim

  void InheritPush(double duration);  // takes over a press that began elsewhere, this many seconds ago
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
  int64_t pushFrame_ = 0;           // the core frame in which the press began
  std::optional<Vector2> release_;  // where the finger was lifted; kept until the core has seen the press
  bool pushedBak_ = false;
  MouseAim aim_;
  Vector2 pinchBase_, pinchDelta_;
};

/// An area that follows one pointer and ignores all others.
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
  int64_t pointerId_ = noPointer, pushFrame_ = 0;
  bool isReleased_ = false;
  double pushStartAt_ = 0;
  MouseAim aim_;
};

}  // namespace Kas
