#include "tests/render/CorePicture.h"

namespace Kas {

using enum Game::CoreBlendMode;

TEST_F(CorePictureTest, AllBlendModesSideBySide) {
  SetTexture(1, LoadPicture("river"));
  SetTexture(2, LoadPicture("nao"));
  Add(0, 0, 0, 960, 544, 1);
  for (int mode = 0; mode <= int(BlendPalletFlick); ++mode) {
    float x = 20 + float(mode % 6) * 155, y = 10 + float(mode / 6) * 175;
    auto& sprite = Add(1, x, y, 140, 160, 2);
    sprite.AlphaMode = Game::CoreBlendMode(mode);
    if (mode == int(BlendColor) || mode == int(BlendNegaColor) || mode == int(BlendMonochromatic))
      std::fill(sprite.Color, sprite.Color + 4, int(0xC0A05020));
  }
  auto& gray = Add(1, 20 + 5 * 155, 10 + 2 * 175, 140, 160, 2);
  gray.PalType = 256;
  Draw();
}

}  // namespace Kas
