#pragma once

#include <functional>

#include "engine/ui/Events.h"

/// Classes that recognise gestures of a single touch. Kept for other content; nothing here uses them.
namespace Kas {

/// Distinguishes flicks from slow touches.
struct FlickInfo {
  double ValidTime = 0.3;    // seconds that a flick may take at most
  float ValidLength = 0.2f;  // the distance that a flick has to cover, in the units of the positions
  bool IsValid = false;      // the last touch was a flick
  bool IsTouching = false;
  Vector2 TouchPosition, ReleasePosition;

  void SetTouchPosition(Vector2 position);
  bool SetReleasePosition(Vector2 position);  // returns whether it was a flick
  void Reset();

 private:
  double touchedTime_ = 0;
};

/// Runs one action for a short touch and another for a long one, which can repeat for as long as the touch lasts.
class LongTapController : public Component {
 public:
  void Setup(std::function<void()> touch, std::function<void()> longTouch, bool repeat);
  METHOD(OnTouchUp);  // called when a touch begins, despite its name
  METHOD(OnTouchEnd);

  void Update() override;
  void Disabled() override { hasTouched_ = false; }

 private:
  std::function<void()> touch_, longTouch_;
  bool repeat_ = false;
  bool hasTouched_ = false, hasLongTouched_ = false;
  double touchedTime_ = 0;
};

/// Like LongTapController, but for presses on its own object. The long action runs once, as soon as PressTime has
/// passed.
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

/// A button that reports how far it has been dragged.
class DragableButton : public Component, public IPointerDown, public IPointerUp, public IDrag {
 public:
  bool Pushed = false;
  Vector2 DragDelta;  // keeps its value after the release

  void Disabled() override { Pushed = false; }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { Pushed = false; }
  void OnDrag(PointerEvent& event) override;

 private:
  Vector2 startPosition_;
};

}  // namespace Kas
