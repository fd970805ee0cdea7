#include "content/InitializeDownloadPanel.h"
#include "core/Configure.h"
#include "core/GameSetting.h"
#include "game/InitializeTitleSelector.h"
#include "screens/menus/SequenceView.h"
#include "tests/SceneTest.h"
#include "ui/AndroidBackKeyHandler.h"

namespace Kas {

enum class Flavour { Sweet, Sour };
class Dish : public Listed {
 public:
  SETTING(int16_t, Small, 0);
  SETTING(int64_t, Large, 0);
  SETTING(float, Weight, 0);
  SETTING(double, Price, 0);
  SETTING(std::string, Name);
  SETTING(bool, IsHot, true);
  SETTING(bool, IsOurs, false);
  SETTING(Flavour, Taste, Flavour::Sweet);
};
REGISTER(Dish);

class ConfigureTest : public SceneTest {};

TEST_F(ConfigureTest, AppliesValidSettingsAndReportsTheOthers) {
  setlocale(LC_ALL, "de_DE.UTF-8");
  Configure::Read(
      "\xEF\xBB\xBF"  // as some editors begin a file
      "Dish.Small = -300\r\n"
      "# all kinds\n"
      "dish.Large=5000000000 # a comment\n"
      "Dish.weight = 0.5\n"
      "Dish.Price = 1e3\n"
      "Dish.Name = page?a=b c  \n"
      "Dish.IsHot = yes\n"
      "Dish.IsOurs = True\n"
      "\tDish.Taste = sour\n"
      "\n"
      "no setting\n"
      "Dish.Salt = 7\n"
      "Dish.Small = 70000\n"
      "Dish.Weight = 0,7\n"
      "Nowhere.Small = 1\n"
      "Dish.Taste = salty\n"
      "HasUpdated = false",
      "Menu");
  setlocale(LC_ALL, "C");
  EXPECT_EQ(Dish::Small, -300);
  EXPECT_EQ(Dish::Large, 5000000000);
  EXPECT_EQ(Dish::Weight, 0.5f);
  EXPECT_EQ(Dish::Price, 1000);
  EXPECT_EQ(Dish::Name, "page?a=b c");
  EXPECT_FALSE(Dish::IsHot);
  EXPECT_TRUE(Dish::IsOurs);
  EXPECT_EQ(Dish::Taste, Flavour::Sour);
  EXPECT_TRUE(Configure::HasUpdated);
  EXPECT_EQ(
      std::exchange(Log::Lines, {}),
      (std::vector<std::string>{
          "warning: Dish.IsHot = yes: this is neither true nor false, and counts as false (Menu:7)",
          "warning: invalid config 'no setting' (Menu:11)",
          "error: Configure: property not found, Dish.Salt (Menu:12: Dish has no setting 'Salt'; it has Small, "
          "Large, Weight, Price, Name, IsHot, IsOurs, Taste)",
          "error: Configure: property not found, Dish.Small (Menu:13: '70000' is not a number that fits here)",
          "error: Configure: property not found, Dish.Weight (Menu:14: '0,7' is not a number)",
          "error: Configure: property not found, Nowhere.Small (Menu:15: 'Nowhere.Small': there is no such class)",
          "error: Configure: property not found, Dish.Taste (Menu:16: 'salty' is not one of Sweet Sour)"}));
}

TEST_F(ConfigureTest, ReleasesHideTheDebugMenu) {
  Set(GameSetting::DebugMenuEnabled, true);
  // The program's own configuration changes these settings, too. They are restored afterwards.
  RestoreAtEnd(GameSetting::BuildType, GameSetting::CommitId, SequenceView::ShortageNotices,
               InitializeDownloadPanel::UseEmbededFile, AndroidBackKeyHandler::EmulationBackKey,
               InitializeTitleSelector::Timeout);
  Configure::Init();
  EXPECT_FALSE(GameSetting::DebugMenuEnabled);
}

}  // namespace Kas
