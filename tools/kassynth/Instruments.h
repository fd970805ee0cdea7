#pragma once

#include <string_view>
#include <vector>

namespace Kas {

constexpr int SampleRate = 44100;
using Sound = std::vector<float>;

/// Returns one note of an instrument, including the time in which it dies away. Throws for unknown instruments.
Sound PlayNote(std::string_view instrument, double frequency, double seconds);

/// Returns a sound without notes (river, wind, hum) that loops after `length` samples.
Sound PlayAmbience(std::string_view name, size_t length);
bool IsAmbience(std::string_view name);

}  // namespace Kas
