#pragma once

#include <algorithm>
#include <array>

#include "engine/scene/Vector.h"

/// The colours by which the core identifies what can be touched; channels from 0 to 255. A colour's index in its list
/// is the Number of a TouchHit.
namespace Kas::HitColors {

inline constexpr auto ModelColors = [] {
  std::array<Vector3, 18> colors{};
  for (int i = 0; i < 9; ++i) colors[size_t(i)] = {255, 0, std::min(32.f * float(i), 255.f)};
  for (int i = 9; i < 17; ++i) colors[size_t(i)] = {255, 32, 32.f * float(i - 9)};
  colors[17] = {255, 64, 0};
  return colors;
}();

inline constexpr auto BillboardColors = [] {
  std::array<Vector3, 40> colors{};
  for (int i = 0; i < 40; ++i) colors[size_t(i)] = {32.f * float(i / 10), 255, 24.f * float(i % 10)};
  return colors;
}();

/// Returns a colour's index in one of these lists, or -1 if the list doesn't have it.
template <class Colors>
int Find(const Colors& colors, Vector3 color) {
  auto found = std::find(colors.begin(), colors.end(), color);
  return found == colors.end() ? -1 : int(found - colors.begin());
}

}  // namespace Kas::HitColors
