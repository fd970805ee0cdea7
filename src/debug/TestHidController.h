#pragma once

#include <array>
#include <vector>

#include "engine/ui/Label.h"

namespace Kas {

/// Shows what the game reads from the pad: the state of each stick and button, and its last changes.
class TestHidController : public Component {
 public:
  FIELD(Ref<Label>, TextArea);
  void Start() override;
  void Update() override;

 private:
  static constexpr size_t lineCount = 16;
  std::array<std::vector<int32_t>, lineCount> histories_;
  double shiftedAt_ = 0;
  std::array<int32_t, lineCount> shown_{};
};

}  // namespace Kas
