#pragma once

#include <span>

#include "engine/animation/Animator.h"

namespace Kas {

namespace Game {
struct UpdateFrame;
}

/// Replays the labels of the core's timelines as triggers of an animator.
class FlashEmulator : public Component {
 public:
  Ref<Kas::Animator> Animator;  // on the same object

  void UpdateState(const std::string& label);
  void UpdateState(const Game::UpdateFrame& frame);
  virtual std::string GetLabel(const Game::UpdateFrame&) { return ""; }  // that the frame asks for
  /// From the core's character codes; "fl_in_2" is "fl_in" as well.
  static std::string GetLabelName(std::span<const int32_t> codes);

  void Created() override;
  void Enabled() override;
  void Disabled() override { currentLabel_.clear(); }  // its animator begins anew, too

 private:
  struct Request {
    std::string Label;
    bool IsOfFrame;
    bool operator==(const Request&) const = default;
  };
  void Take(Request request);
  void Fire(const Request& request);

  std::string currentLabel_;
  std::vector<Request> waiting_;  // until the object is active
};

}  // namespace Kas
