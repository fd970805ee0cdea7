#include "tests/app/WholeProgram.h"

namespace Kas {

/// The title's own music is the first piece in the chest, where it has an end: then it begins again, if the player
/// wants.
TEST(MusicTest, GoesOnByItsRepeatMode) {
  WholeProgram program({.Hands = OpenFromTitle("Menu:3", {"Rows/Row:3", "Content/Row:3"}) + R"(
until Do
wait 1.5s
touch Do
expect Game.SequenceViewRequest Enter=true SelectId=0
wait 1s
touch Repeat
wait 2s
expect Game.SequenceViewRequest Enter=true SelectId=0
)",
                        .Settings = "MoviePlayerView.SkipOpening = true"});
}

}  // namespace Kas
