#include "tests/app/WholeProgram.h"

namespace Kas {

/// From the start to the player's answer.
TEST(DemonstrationTest, PlaysUpToAnAnswer) {
  WholeProgram program({.Hands = "assets/hands/Demonstration.txt"});
  auto question = program.GetPicture("question");
  constexpr uint32_t vat = 0xFF451F14;
  EXPECT_EQ(question.GetColor(1100, 720 - 232), vat);  // an answer
  EXPECT_EQ(question.GetColor(800, 720 - 660), vat);   // the speech window
}

}  // namespace Kas
