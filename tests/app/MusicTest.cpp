#include "tests/app/WholeProgram.h"

namespace Kas {

/// The first piece in the music gallery is the title's own music. In the gallery it ends, and starts again only in
/// repeat mode.
TEST(MusicTest, APieceStartsAgainInRepeatMode) {
  WholeProgram program({.Script = OpenFromTitle("Menu:3", {"Rows/Row:3", "Content/Row:3"}) + R"(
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
