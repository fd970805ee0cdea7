#include "debug/FrameRate.h"

#include <fmt/format.h>

namespace Kas {

REGISTER(FrameRate);

void FrameRate::Update() {
  ++frames_;
  auto now = Time::Unscaled;
  if (now < since_ + 1) return;
  Text->Text = fmt::format("{:.0f} fps", frames_ / (now - since_));
  since_ = now;
  frames_ = 0;
}

}  // namespace Kas
