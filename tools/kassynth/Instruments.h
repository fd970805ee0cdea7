#pragma once

#include <string_view>
#include <vector>

namespace Kas {

constexpr int Rate = 44100;
using Sound = std::vector<float>;

/// One note of an instrument, with the time in which it dies away. Throws when there is no such instrument.
Sound PlayNote(std::string_view instrument, double frequency, double seconds);

/// A sound without notes (river, wind, hum) that goes round in so many samples.
Sound PlayGround(std::string_view name, size_t length);
bool IsGround(std::string_view name);

}  // namespace Kas
