#pragma once

#include <cmath>
#include <cstdint>
#include <string>
#include <utility>

namespace Kas {

/// Returns a sound file with a tone.
inline std::string MakeTone(double seconds) {
  constexpr uint32_t rate = 48000;
  auto count = uint32_t(seconds * rate);
  std::string file = "RIFF";
  auto add = [&](uint64_t value, int bytes) {
    for (; bytes > 0; --bytes, value >>= 8) file += char(value);
  };
  add(36 + count * 2, 4);
  file += "WAVEfmt ";
  for (auto [value, bytes] : {std::pair{16u, 4}, {1u, 2}, {1u, 2}, {rate, 4}, {rate * 2, 4}, {2u, 2}, {16u, 2}})
    add(value, bytes);
  file += "data";
  add(count * 2, 4);
  for (uint32_t i = 0; i < count; i++) add(uint16_t(int16_t(16384 * std::sin(i * 2 * M_PI * 1500 / rate))), 2);
  return file;
}

}  // namespace Kas
