#pragma once

#include <span>

#include "engine/animation/Animator.h"

namespace Kas {

namespace Game {
struct UpdateFrame;
}

/// Follows the core's timelines: for each label that they reach, sets the animator's trigger of that name.
class FlashEmulator : public Component {
 public:
  Ref<Kas::Animator> Animator;  // on the same object

  void UpdateState(const std::string& label);
  void UpdateState(const Game::UpdateFrame& frame);
  virtual std::string GetLabel(const Game::UpdateFrame&) { return ""; }  // the label in the core's frame state
  /// Reads a label from the core's character codes, and leaves out "_" with a digit: "fl_in_2" becomes "fl_in".
  static std::string GetLabelName(std::span<const int32_t> codes);

  void Created() override;
  void Enabled() override;
  void Disabled() override { currentLabel_.clear(); }  // the animator also starts again from the beginning

 private:
  struct Request {
    std::string Label;
    bool IsFromFrame;
    bool operator==(const Request&) const = default;
  };
  void Take(Request request);
  void Fire(const Request& request);

  std::string currentLabel_;
  std::vector<Request> waiting_;  // labels that have come while the object was inactive
};

}  // namespace Kas
