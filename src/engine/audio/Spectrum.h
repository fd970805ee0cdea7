#pragma once

#include <span>

namespace Kas::Spectrum {

/// The levels of evenly spaced frequencies in twice as many samples, through a Blackman-Harris window. The number of
/// levels is a power of two; a full sine gives 1.
void Read(std::span<const float> samples, std::span<float> levels);

}  // namespace Kas::Spectrum
