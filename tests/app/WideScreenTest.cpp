#include <algorithm>
#include <cmath>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// Some screens are wider than all pictures.
TEST(WideScreenTest, LogosAndPicturesReachTheEdges) {
  for (bool isKa1 : {true, false}) {
    WholeProgram program({.Script = "wait 1s\npicture logo\nwait 7s\npicture title\n",
                          .Settings = isKa1 ? "" : "GameSetting.IsKa1 = false\n",
                          .Size = "1290x540"});
    for (auto* name : {"logo", "title"}) {
      auto picture = program.GetPicture(name);
      auto getDifference = [&](int x, int y) {
        auto one = picture.GetColor(x, y), next = picture.GetColor(x + 1, y);
        int largest = 0;
        for (int shift : {0, 8, 16})
          largest = std::max(largest, std::abs(int(one >> shift & 255) - int(next >> shift & 255)));
        return largest;
      };
      for (int x = 0; x < 60; ++x) {
        int differentPixels = 0;
        for (int y = 0; y < picture.Height; ++y) differentPixels += getDifference(x, y) > 12;
        EXPECT_LT(differentPixels, picture.Height / 4) << name << " of title " << 2 - isKa1 << " mustn't end at " << x;
      }
    }
  }
}

}  // namespace Kas
