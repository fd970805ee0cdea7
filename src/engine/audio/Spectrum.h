#pragma once

#include <span>

namespace Kas::Spectrum {

/// Computes how loud evenly spaced frequencies are, using a Blackman-Harris window. The number of levels must be a
/// power of two, and there must be twice as many samples. A sine at full volume gives 1.
void Read(std::span<const float> samples, std::span<float> levels);

}  // namespace Kas::Spectrum
