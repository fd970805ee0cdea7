#include <regex>
#include <set>

#include "tests/app/WholeProgram.h"

namespace Kas {

/// Returns the script for parts of an evening, one after the other. It plays every game as a player would.
static std::string GetPadScript(std::initializer_list<const char*> parts) {
  std::string script;
  for (auto* part : parts) script += ReadFile(fmt::format("tests/assets/scripts/ByPad/{}.txt", part));
  return script;
}

/// Returns the same script, but with the keys that do what the pad's buttons and sticks do.
static std::string GetKeyScript(std::initializer_list<const char*> parts) {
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
  auto script = GetPadScript(parts);
  for (auto& [button, key] : keys) script = std::regex_replace(script, std::regex(button), key);
  return script;
}

constexpr const char* soundLogSetting = "AudioManager.ShowDebugInfoSe = true\n";

/// Returns the numbers of the games' sounds that were heard. None may play twice in a frame, which would be twice as
/// loud.
static std::set<int> GetGameSounds(std::initializer_list<const WholeProgram*> runs) {
  std::set<int> sounds;
  for (auto* run : runs) {
    auto log = run->GetLog();
    EXPECT_EQ(log.find("twice in a frame"), log.npos) << log.substr(log.find("twice in a frame")).substr(0, 50);
    std::regex pattern("playNo:1 playNo2:([0-9]+) volume");
    for (std::sregex_iterator match(log.begin(), log.end(), pattern), end; match != end; ++match)
      sounds.insert(std::stoi((*match)[1]));
  }
  return sounds;
}

/// The whole story on a desktop, a phone and a tablet: from the choice of a title to one ending and, after a restart,
/// from the save to the other ending.
TEST(EveningsTest, TheNinthBlueIsPlayedToBothEndings) {
  constexpr struct {
    const char *Size, *Language;
  } devices[] = {{"1920x1080", "en"}, {"2340x1080", "ja"}, {"1024x768", "zh_TW"}};
  for (auto& [size, language] : devices) {
    SCOPED_TRACE(size);
    std::string settings =
        "InitializeScene.TitleSelectorEnabled = true\nGameSetting.TrialClear = true";  // as developers play
    WholeProgram first(
        {.Script = "assets/scripts/Demonstration.txt", .Settings = settings, .Size = size, .Language = language});
    WholeProgram second({.Script = "tests/assets/scripts/SecondEvening.txt",
                         .Settings = settings,
                         .Size = size,
                         .Language = language,
                         .PreviousRun = &first});
    // The ninth cloth hangs on the right: white at the beginning, blue once it is dyed.
    auto getClothColor = [&](const char* name) {
      auto picture = first.GetPicture(name);
      float scale = float(picture.Height) / 1080;
      if (picture.Width * 9 < picture.Height * 16) scale = float(picture.Width) / 1920;
      return picture.GetColor(int(float(picture.Width) / 2 + 600 * scale), picture.Height / 2 + int(300 * scale));
    };
    EXPECT_GT(getClothColor("title") & 0xFF, 0xC0u);
    EXPECT_LT(getClothColor("ending") & 0xFF, 0x60u);
    EXPECT_EQ(getClothColor("title-again"), getClothColor("title"));
  }
}

TEST(EveningsTest, APadOrKeysAreEnoughForTheNinthBlue) {
  WholeProgram pad(
      {.Script = GetPadScript({"NinthBlue", "ThreadPulled"}), .Settings = soundLogSetting, .Language = "en"});
  WholeProgram keys(
      {.Script = GetKeyScript({"NinthBlue", "ClothDyed"}), .Settings = soundLogSetting, .Language = "en"});
  EXPECT_EQ(GetGameSounds({&pad, &keys}), (std::set<int>{5, 6, 7, 8, 9, 10, 11, 12, 13, 14}));
  EXPECT_LT(keys.GetPicture("ending").GetColor(1000, 360) & 0xFF, 0x60u);  // the ninth cloth is blue
}

TEST(EveningsTest, TheFourSecondPassengerIsPlayedToAnEnding) {
  WholeProgram program({.Script = "tests/assets/scripts/FourSeconds.txt",
                        .Settings = "GameSetting.IsKa1 = false\nGameSetting.TrialClear = true"});
  auto title = program.GetPicture("title"), titleAgain = program.GetPicture("title-again");
  EXPECT_EQ(title.GetColor(1200, 600), titleAgain.GetColor(1200, 600));  // the hill
}

TEST(EveningsTest, TheFourSecondPassengerHasAnotherEnding) {
  WholeProgram program({.Script = "tests/assets/scripts/SecondCup.txt",
                        .Settings = "GameSetting.IsKa1 = false\nGameSetting.TrialClear = true",
                        .Size = "2340x1080",
                        .Link = "kas:TitlePage?scene=4:40"});
}

/// A language that is chosen during the game applies from the next start on.
TEST(EveningsTest, TheFourSecondPassengerIsWonByPadAndByKeys) {
  auto settings = std::string("GameSetting.IsKa1 = false\n") + soundLogSetting;
  WholeProgram pad({.Script = "PadCame 0\n" + GetPadScript({"Car", "Hill", "EnglishWords", "Evidence", "WheelStops",
                                                            "Bells", "ThreeCups"}),
                    .Settings = settings,
                    .Language = "en"});
  WholeProgram keys({.Script = GetKeyScript({"Car", "SaveAndLanguage"}), .Settings = settings, .Language = "en"});
  WholeProgram japanese(
      {.Script = GetKeyScript({"Chapters", "Hill", "JapaneseWords", "Evidence", "CarsPass", "Bells", "Hut"}),
       .Settings = settings,
       .Language = "en",
       .PreviousRun = &keys});
  EXPECT_EQ(GetGameSounds({&pad, &keys, &japanese}), (std::set<int>{5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17}));
  constexpr uint32_t lamp = 0xFF5AC6FF;  // the logo's colour, where only the longer English logo reaches
  EXPECT_EQ(pad.GetPicture("title-again").GetColor(450, 720 - 162), lamp);
  EXPECT_NE(japanese.GetPicture("title-again").GetColor(450, 720 - 162), lamp);
}

/// The lock opens only for the right number of presses.
TEST(EveningsTest, NoPressIsLostOrDoubledWhileTheCoreIsSlow) {
  setenv("KAS_DELAY", "50", true);
  WholeProgram program({.Script = "tests/assets/scripts/Lock.txt",
                        .Story = "tests/assets/stories/Lock.txt",
                        .Settings = "GameSetting.IsKa1 = false"});
  unsetenv("KAS_DELAY");
}

}  // namespace Kas
