#pragma once

#include <functional>

#include "engine/ui/Events.h"

/// What a single touch means. For other content and screens: nothing here uses it.
namespace Kas {

/// Tells a flick from a slow touch.
struct FlickInfo {
  double ValidTime = 0.3;    // at most
  float ValidLength = 0.2f;  // at least, in the units of the positions
  bool IsValid = false;      // the last touch was one
  bool IsTouching = false;
  Vector2 TouchPosition, ReleasePosition;

  void SetTouchPosition(Vector2 position);
  bool SetReleasePosition(Vector2 position);  // whether it was a flick
  void Reset();

 private:
  double touchedTime_ = 0;
};

/// Chooses between what a short touch does and what a long one does, which may go on for as long as it lasts.
class LongTapController : public Component {
 public:
  void Setup(std::function<void()> touch, std::function<void()> longTouch, bool repeat);
  METHOD(OnTouchUp);  // a touch begins
  METHOD(OnTouchEnd);

  void Update() override;
  void Disabled() override { hasTouched_ = false; }

 private:
  std::function<void()> touch_, longTouch_;
  bool repeat_ = false;
  bool hasTouched_ = false, hasLongTouched_ = false;
  double touchedTime_ = 0;
};

/// The same for what is pressed itself. The long action comes once, as soon as the time is over.
class TouchEventController : public Component, public IPointerDown, public IPointerUp {
 public:
  FIELD(float, PressTime, 1);
  std::function<void()> TouchAction, LongTouchAction;

  void Update() override;
  void Disabled() override { isPressDown_ = false; }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;

 private:
  bool isPressDown_ = false;
  double pressedAt_ = 0;
};

/// A button that tells how far it has been dragged.
class DragableButton : public Component, public IPointerDown, public IPointerUp, public IDrag {
 public:
  bool Pushed = false;
  Vector2 DragDelta;  // stays after the release

  void Disabled() override { Pushed = false; }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { Pushed = false; }
  void OnDrag(PointerEvent& event) override;

 private:
  Vector2 startPosition_;
};

}  // namespace Kas
