#include <regex>
#include <set>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// Parts of an evening, one after the other, in which every game is played as a player does.
static std::string ByPad(std::initializer_list<const char*> parts) {
  std::string hands;
  for (auto* part : parts) hands += ReadFile(fmt::format("tests/assets/hands/ByPad/{}.txt", part));
  return hands;
}

/// The same with the keys that do what the pad's buttons and sticks do.
static std::string ByKeys(std::initializer_list<const char*> parts) {
  constexpr std::pair<const char*, const char*> keys[] = {{"B00", "Z"},
                                                          {"B01", "S"},
                                                          {"B02", "A"},
                                                          {"B03", "W"},
                                                          {"B09", "Q"},
                                                          {"B10", "E"},
                                                          {"B11", "Up"},
                                                          {"B12", "Down"},
                                                          {"B13", "Left"},
                                                          {"B14", "Right"},
                                                          {"PadMoved 2 -1 0\nwait 6s\nPadMoved 2 0 0", "press I 6s"}};
  auto hands = ByPad(parts);
  for (auto& [button, key] : keys) hands = std::regex_replace(hands, std::regex(button), key);
  return hands;
}

constexpr const char* logSounds = "AudioManager.ShowDebugInfoSe = true\n";

/// Of the games' signals, by their numbers. No sound plays twice in a frame, which would be twice as loud.
static std::set<int> GetSignals(std::initializer_list<const WholeProgram*> runs) {
  std::set<int> signals;
  for (auto* run : runs) {
    auto log = run->GetLog();
    EXPECT_EQ(log.find("twice in a frame"), log.npos) << log.substr(log.find("twice in a frame")).substr(0, 50);
    std::regex signal("playNo:1 playNo2:([0-9]+) volume");
    for (std::sregex_iterator found(log.begin(), log.end(), signal), end; found != end; ++found)
      signals.insert(std::stoi((*found)[1]));
  }
  return signals;
}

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

TEST(EveningsTest, APadOrKeysAreEnoughForTheNinthBlue) {
  WholeProgram pad({.Hands = ByPad({"NinthBlue", "ThreadPulled"}), .Settings = logSounds, .Language = "en"});
  WholeProgram keys({.Hands = ByKeys({"NinthBlue", "ClothDyed"}), .Settings = logSounds, .Language = "en"});
  EXPECT_EQ(GetSignals({&pad, &keys}), (std::set<int>{5, 6, 7, 8, 9, 10, 11, 12, 13, 14}));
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

/// Words that were chosen on the way hold from the next start on.
TEST(EveningsTest, TheFourSecondPassengerIsWonByPadAndByKeys) {
  auto settings = std::string("GameSetting.IsKa1 = false\n") + logSounds;
  WholeProgram pad(
      {.Hands = "PadCame 0\n" + ByPad({"Car", "Hill", "EnglishWords", "Evidence", "WheelStops", "Bells", "ThreeCups"}),
       .Settings = settings,
       .Language = "en"});
  WholeProgram keys({.Hands = ByKeys({"Car", "SaveAndLanguage"}), .Settings = settings, .Language = "en"});
  WholeProgram japanese({.Hands = ByKeys({"Chapters", "Hill", "JapaneseWords", "Evidence", "CarsPass", "Bells", "Hut"}),
                         .Settings = settings,
                         .Language = "en",
                         .Before = &keys});
  EXPECT_EQ(GetSignals({&pad, &keys, &japanese}), (std::set<int>{5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17}));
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
