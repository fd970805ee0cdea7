#include "render/BlendLook.h"

#include <array>

namespace Kas {

using enum Game::CoreBlendMode;

static constexpr auto looks = [] {
  std::array<BlendLook, int(BlendPalletFlick) + 1> table{};
  for (auto mode : {BlendAdd, BlendAdd2, BlendAddDirect}) table[int(mode)].Billboard = Blend::Add;
  for (auto mode : {BlendAdd, BlendAddDirect}) table[int(mode)].Blend = Blend::Add;
  for (auto mode : {BlendMinus, BlendReverse}) table[int(mode)].Blend = Blend::Subtract;
  table[int(BlendAbs)].Blend = Blend::Difference;
  for (auto mode : {BlendColor, BlendNegaColor, BlendMonochromatic}) table[int(mode)].Tint = Tint::Flat;
  table[int(BlendAddDirect)].Colors = BlendLook::Paint::Swapped;
  table[int(BlendColor)].Colors = BlendLook::Paint::First;
  table[int(BlendNegaColor)].Colors = BlendLook::Paint::Inverse;
  table[int(BlendPalletFlick)].Colors = BlendLook::Paint::Flicker;
  return table;
}();

const BlendLook& BlendLook::Of(Game::CoreBlendMode mode) {
  return looks[size_t(mode) < looks.size() ? size_t(mode) : 0];
}

}  // namespace Kas
