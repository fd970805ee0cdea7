#pragma once

#include "standin/Session.h"

namespace Kas::Standin {

/// The point in a picture at which the player aims: with a finger, or with keys or a pad, which move a mark. The device
/// that was used last decides.
class Aim {
 public:
  explicit Aim(Session& session) : Position(session.Pointer.Position), session_(session) {}

  Point Position;
  void Update();  // call it once in each frame
  void PointAt(Point point) { Position = session_.Pointer.Position = point; }
  void TouchAt(Point point);  // for screens that report touches in their own way
  bool UsesKeys() const { return session_.Pointer.UsesKeys; }
  bool IsPressed() const;  // whether the button was pressed, while there is a mark
  void Draw(Canvas& canvas, Pictures& pictures, int order) const;

 private:
  bool IsShotByTouch() const;

  Session& session_;
};

}  // namespace Kas::Standin
