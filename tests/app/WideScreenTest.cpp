#include <algorithm>
#include <cmath>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// Also where they are wider than all pictures.
TEST(WideScreenTest, LogosAndPicturesReachTheEdges) {
  for (bool isKa1 : {true, false}) {
    WholeProgram program({.Hands = "wait 1s\npicture logo\nwait 7s\npicture title\n",
                          .Settings = isKa1 ? "" : "GameSetting.IsKa1 = false\n",
                          .Size = "1290x540"});
    for (auto* name : {"logo", "title"}) {
      auto picture = program.GetPicture(name);
      auto getStep = [&](int x, int y) {
        auto one = picture.GetColor(x, y), next = picture.GetColor(x + 1, y);
        int step = 0;
        for (int shift : {0, 8, 16})
          step = std::max(step, std::abs(int(one >> shift & 255) - int(next >> shift & 255)));
        return step;
      };
      for (int x = 0; x < 60; ++x) {
        int steps = 0;
        for (int y = 0; y < picture.Height; ++y) steps += getStep(x, y) > 12;
        EXPECT_LT(steps, picture.Height / 4) << name << " of title " << 2 - isKa1 << " ends at " << x;
      }
    }
  }
}

}  // namespace Kas
