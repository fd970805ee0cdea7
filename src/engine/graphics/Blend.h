#pragma once

#include <cstdint>

namespace Kas {

/// How colours meet the picture behind them.
enum class Blend : uint8_t {
  Normal,
  Add,
  Subtract,    // the picture loses the colour
  Difference,  // white inverts the picture
};

/// Makes the next drawing blend. Colours have to be multiplied by their alpha.
void SetBlend(Blend blend);

}  // namespace Kas
