#pragma once

#include "engine/scene/Component.h"

namespace Kas {

/// Turns touches on a message window into requests: a short touch asks for the next message, a long one skips messages
/// until it ends.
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
/// With Drag="CameraCommandRequester.AccumulateDrag", movements are added up until a screen calls SendDrag, which it
/// does once in each core frame.
class CameraCommandRequester : public Component {
 public:
  FIELD(float, Speed, 0.5f);

  METHOD(OnTouchStart);
  METHOD(OnMove);
  METHOD(AccumulateDrag);
  METHOD(OnTouchEnd);
  void SendDrag();  // during a drag, sends the movement since the last call, even if it is 0
  void Stop();      // ignores drags until the next touch

  void Update() override;
  void Disabled() override { Stop(); }

 private:
  bool needRequest_ = false;
  Vector2 drag_;
  int checkCounter_ = 0;  // frames without a touch
};

/// Remembers which button was tapped until a screen asks.
class CursorToTouch : public Component {
 public:
  int Select = 0;  // the tapped button's id; 0 if none was tapped
  METHOD(OnButtonClick, Object& button);
  int Getvalue(bool once);
  void Clear() { Select = 0; }
};

/// Asks the core to advance the messages by itself.
class Auto : public Component {
 public:
  METHOD(Fire);
};

namespace CommonCommand {
void OpenMenu();
void OpenLog();
}  // namespace CommonCommand

}  // namespace Kas
