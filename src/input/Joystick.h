#pragma once

#include "engine/ui/Events.h"
#include "engine/ui/Rect.h"

namespace Kas {

enum class AxisOptions { Both, Horizontal, Vertical };

/// An on-screen stick. Its value is the finger's offset from the middle of a round pad, at most 1 long.
class Joystick : public Component, public IPointerDown, public IPointerUp, public IDrag {
 public:
  SETTING(float, PadSensitivity, 1);

  FIELD(Ref<Rect>, Background);  // the pad
  FIELD(Ref<Rect>, Handle);      // moves within it
  FIELD(float, HandleRange, 1);  // how far the handle moves, in radii of the pad
  FIELD(float, DeadZone, 0);     // values up to this length read as 0
  FIELD(Kas::AxisOptions, AxisOptions, Kas::AxisOptions::Both);
  FIELD(bool, SnapX, false);  // to -1, 0 and 1
  FIELD(bool, SnapY, false);

  float GetHorizontal() const;
  float GetVertical() const;
  Vector2 GetDirection() const { return {GetHorizontal(), GetVertical()}; }
  bool IsDragged() const { return isDragged_; }
  virtual bool IsVisible() const { return GetObject().IsActiveInScene(); }
  METHOD(Reset);  // as if the finger had been lifted

  void Disabled() override { Reset(); }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { Reset(); }
  void OnDrag(PointerEvent& event) override { Push(event.GetWorldPosition()); }

 protected:
  void Push(Vector2 finger);
  virtual float GetSensitivity() const { return PadSensitivity; }
  Vector2 GetInput() const { return input_; }

 private:
  Vector2 input_;
  bool isDragged_ = false;
};

/// A stick that stays where the template places it.
class FixedJoystick : public Joystick {};

/// A stick that appears where a finger rests for a moment, and that needs only small movements. Kept for other content;
/// nothing here uses it.
class FloatingJoystick : public Joystick {
 public:
  FIELD(Ref<Rect>, Frame);  // the visible pad, in place of Background
  FIELD(Ref<Rect>, Stick);  // moves within it

  bool IsVisible() const override { return Frame->GetObject().IsActiveInScene(); }

  void Start() override;
  void Update() override;
  void Disabled() override { Hide(); }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override { Hide(); }
  void OnDrag(PointerEvent& event) override;

 protected:
  float GetSensitivity() const override { return PadSensitivity * 4; }

 private:
  void Hide();

  bool isWaiting_ = false;
  Vector2 pressedAt_;
  double pressTime_ = 0;
};

}  // namespace Kas
