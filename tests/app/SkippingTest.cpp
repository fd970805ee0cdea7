#include "tests/app/WholeProgram.h"

namespace Kas {

/// A key that has been held since the movie skips everything that was read before, from one page to the next. So does a
/// finger that came down after the movie.
TEST(SkippingTest, ContinuesAcrossPagesWhileHeld) {
  struct Title {
    std::string MovieView, Answer, FirstRoom, SecondRoom, Settings;
  };
  const Title titles[] = {
      {"MoviePlayerView/Contents", "choice:2", "river", "landing", "MoviePlayerView.SkipOpening = false"},
      {"Ka2MoviePlayerView/Contents", "Button:2", "hill", "slope", "GameSetting.IsKa1 = false"}};
  for (auto& title : titles) {
    auto story = std::filesystem::path(testing::TempDir()) / fmt::format("skipped-{}.txt", getpid());
    std::ofstream(story) << fmt::format(R"(
scene Film
  movie 2
  chapter 0 16
  room {}
  say | One.
  say | Two.
  room {}
  say | Three.
  choose
    * Film | Once more
    * Film | Again
)",
                                        title.FirstRoom, title.SecondRoom);
    WholeProgram program({.Script = fmt::format(R"(
until {0}
wait 0.5s
press Z
while {0}
press S until {1}
wait 2s
touch {1}
until {0}
wait 0.5s
KeyDown Z
until {1}
KeyUp Z
wait 2s
touch {1}
until {0}
wait 0.5s
press Z
while {0}
TouchBegan 1 640 240
until {1}
TouchEnded 1 640 240
)",
                                                title.MovieView, title.Answer),
                          .Story = story.string(),
                          .Settings = title.Settings});
    std::filesystem::remove(story);
  }
}

}  // namespace Kas
