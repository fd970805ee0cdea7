#pragma once

#include <cstdint>

namespace Kas {

/// The ways to combine colours with the picture behind them.
enum class Blend : uint8_t {
  Normal,
  Add,
  Subtract,    // takes the colour away from the picture
  Difference,  // white inverts the picture
};

/// Sets how everything is blended that is drawn from now on. Colours must already be multiplied by their alpha.
void SetBlend(Blend blend);

}  // namespace Kas
