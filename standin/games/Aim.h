#pragma once

#include "standin/Session.h"

namespace Kas::Standin {

/// Where the player points in a picture: with a finger, or with keys or a pad, which move a mark. The last thing that
/// was taken into the hand decides.
class Aim {
 public:
  explicit Aim(Session& session) : session_(session), isSteered_(!session.HasScreens) {}

  Place At{960, 540};
  void Follow();  // once for each frame
  bool IsSteered() const { return isSteered_; }
  bool IsPressed() const;  // the button, while there is a mark
  void Draw(Canvas& canvas, Pictures& pictures, int order) const;

 private:
  Session& session_;
  bool isSteered_;
  Place tapped_{-1, -1};  // some screens tell it again in each frame
};

}  // namespace Kas::Standin
