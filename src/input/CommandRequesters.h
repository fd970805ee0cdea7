#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// On a message window: a short touch asks for the next message, a long one skips for as long as it lasts.
class MessageCommandRequester : public Component {
 public:
  METHOD(OnTouchStart);
  METHOD(OnTouchEnd);

  void Enabled() override { Forget(); }
  void Disabled() override { Forget(); }
  void Update() override;

 private:
  void Forget();
  bool needRequest_ = false;
  double longTapStartTime_ = 0;
};

/// Turns drags into movements of the core's camera:
///   <DragTrigger Down="CameraCommandRequester.OnTouchStart" Drag="CameraCommandRequester.OnMove"
///                Up="CameraCommandRequester.OnTouchEnd"/>
/// With Drag="CameraCommandRequester.Gather" they wait for a screen that calls Tell in each core frame.
class CameraCommandRequester : public Component {
 public:
  FIELD(float, Speed, 0.5f);

  METHOD(OnTouchStart);
  METHOD(OnMove);
  METHOD(Gather);
  METHOD(OnTouchEnd);
  void Tell();  // how far it was dragged since the last time, also if the finger rests
  void Stop();  // until the next touch

  void Update() override;
  void Disabled() override { Stop(); }

 private:
  bool needRequest_ = false;
  Vector2 way_;
  int checkCounter_ = 0;  // frames without a touch
};

/// Remembers which button was tapped until a screen asks.
class CursorToTouch : public Component {
 public:
  int Select = 0;  // the button's id; 0: none
  METHOD(OnButtonClick, Object& button);
  int Getvalue(bool once);
  void Clear() { Select = 0; }
};

/// Asks the core to read on by itself.
class Auto : public Component {
 public:
  METHOD(Fire);
};

namespace CommonCommand {
void OpenMenu();
void OpenLog();
}  // namespace CommonCommand

}  // namespace Kas
