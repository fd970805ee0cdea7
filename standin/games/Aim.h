#pragma once

#include "standin/Session.h"

namespace Kas::Standin {

/// Where the player points in a picture: with a finger, or with keys or a pad, which move a mark. The last thing that
/// was taken into the hand decides.
class Aim {
 public:
  explicit Aim(Session& session) : At(session.Hand.At), session_(session) {}

  Place At;
  void Follow();  // once for each frame
  void PointAt(Place place) { At = session_.Hand.At = place; }
  void TouchAt(Place place);  // where a screen tells of a touch in its own way
  bool IsSteered() const { return session_.Hand.IsSteering; }
  bool IsPressed() const;  // the button, while there is a mark
  void Draw(Canvas& canvas, Pictures& pictures, int order) const;

 private:
  bool IsShotByTouch() const;

  Session& session_;
};

}  // namespace Kas::Standin
