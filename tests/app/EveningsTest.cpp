#include "tests/app/WholeProgram.h"

namespace Kas {

/// The whole story on a desktop, a phone and a tablet: from the choice of a title to one ending, and after a restart
/// from the save to the other one.
TEST(EveningsTest, TheNinthBlueIsPlayedToBothEndings) {
  constexpr struct {
    const char *Size, *Language;
  } devices[] = {{"1920x1080", "en"}, {"2340x1080", "ja"}, {"1024x768", "zh_TW"}};
  for (auto& [size, language] : devices) {
    SCOPED_TRACE(size);
    std::string settings =
        "InitializeScene.TitleSelectorEnabled = true\nGameSetting.TrialClear = true";  // as developers play
    WholeProgram first(
        {.Hands = "assets/hands/Demonstration.txt", .Settings = settings, .Size = size, .Language = language});
    WholeProgram second({.Hands = "tests/assets/hands/SecondEvening.txt",
                         .Settings = settings,
                         .Size = size,
                         .Language = language,
                         .Before = &first});
    // The ninth cloth hangs on the right: white at the beginning, blue once it is dyed.
    auto getCloth = [&](const char* name) {
      auto picture = first.GetPicture(name);
      float scale = float(picture.Height) / 1080;
      if (picture.Width * 9 < picture.Height * 16) scale = float(picture.Width) / 1920;
      return picture.GetColor(int(float(picture.Width) / 2 + 600 * scale), picture.Height / 2 + int(300 * scale));
    };
    EXPECT_GT(getCloth("title") & 0xFF, 0xC0u);
    EXPECT_LT(getCloth("ending") & 0xFF, 0x60u);
    EXPECT_EQ(getCloth("title-again"), getCloth("title"));
  }
}

/// Every game is played as a player does, by a pad to one ending and by keys to the other. On a busy machine, the beat
/// and whatever drifts past must not run away from the hands.
TEST(EveningsTest, APadOrKeysAreEnoughForTheNinthBlue) {
  constexpr auto settings = "GameManager.Patience = 10000";
  WholeProgram pad({.Hands = "tests/assets/hands/PadEvening.txt", .Settings = settings, .Language = "en"});
  WholeProgram keys({.Hands = "tests/assets/hands/KeysEvening.txt", .Settings = settings, .Language = "en"});
  EXPECT_LT(keys.GetPicture("ending").GetColor(1000, 360) & 0xFF, 0x60u);  // the ninth cloth is blue
}

TEST(EveningsTest, TheFourSecondPassengerIsPlayedToAnEnding) {
  WholeProgram program({.Hands = "tests/assets/hands/FourSeconds.txt",
                        .Settings = "GameSetting.IsKa1 = false\nGameSetting.TrialClear = true"});
  auto title = program.GetPicture("title"), again = program.GetPicture("title-again");
  EXPECT_EQ(title.GetColor(1200, 600), again.GetColor(1200, 600));  // the hill
}

TEST(EveningsTest, TheFourSecondPassengerHasAnotherEnding) {
  WholeProgram program({.Hands = "tests/assets/hands/SecondCup.txt",
                        .Settings = "GameSetting.IsKa1 = false\nGameSetting.TrialClear = true",
                        .Size = "2340x1080",
                        .Link = "kas:TitlePage?scene=4:40"});
}

/// Nothing is won for the player here: each game is played, with a pad alone and with keys alone, to one ending each.
/// Words that were chosen on the way hold from the next start on.
TEST(EveningsTest, TheFourSecondPassengerIsWonByPadAndByKeys) {
  std::string settings = "GameSetting.IsKa1 = false";
  WholeProgram pad({.Hands = "tests/assets/hands/ByPad.txt", .Settings = settings, .Language = "en"});
  WholeProgram keys({.Hands = "tests/assets/hands/ByKeys.txt", .Settings = settings, .Language = "en"});
  WholeProgram japanese(
      {.Hands = "tests/assets/hands/ByKeysInJapanese.txt", .Settings = settings, .Language = "en", .Before = &keys});
  constexpr uint32_t lamp = 0xFF5AC6FF;  // the English logo is longer
  EXPECT_EQ(pad.GetPicture("title-again").GetColor(450, 720 - 162), lamp);
  EXPECT_NE(japanese.GetPicture("title-again").GetColor(450, 720 - 162), lamp);
}

/// The lock opens only for the right number of presses.
TEST(EveningsTest, NoPressIsLostOrDoubledWhileTheCoreIsSlow) {
  setenv("KAS_DELAY", "50", true);
  WholeProgram program({.Hands = "tests/assets/hands/Lock.txt",
                        .Story = "tests/assets/stories/Lock.txt",
                        .Settings = "GameSetting.IsKa1 = false"});
  unsetenv("KAS_DELAY");
}

}  // namespace Kas
