#include "tests/app/WholeProgram.h"

namespace Kas {

/// The title's own music is the first piece in the chest, where it has an end: then it begins again, if the player
/// wants.
TEST(MusicTest, GoesOnByItsRepeatMode) {
  WholeProgram program({.Hands = R"(
until TitleView
wait 3s
touch 640 360
until Menu:3
wait 1.5s
touch Menu:3
until Rows/Row:3
wait 1.5s
touch Rows/Row:3
wait 0.3s
touch Go
until Content/Row:3
wait 1.5s
touch Content/Row:3
wait 0.3s
touch Go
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
