#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "core/SharedRecords.h"
#include "engine/assets/Files.h"
#include "standin/Saves.h"
#include "standin/games/Camp.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

/// The camp with the stories' own tables.
class CampTest : public testing::Test {
 protected:
  void Open(bool isKa1) {
    auto tables = ReadFile(fmt::format("assets/stories/{}/Tables.txt", isKa1 ? "ka1" : "ka2"));
    script = std::make_unique<Script>("=== Tables.txt\n" + tables);
    session = std::make_unique<Session>(frontEnd, *script, profile,
                                        Game::LoadConfigResponse{.IsKa1 = isKa1, .Lang = Master::LangType::En},
                                        Canvas(SpriteMemBlock, FontControlInfoMemBlock, true));
    session->Progress.Chapter = Belongings::LastChapter + 1;  // outside of the evening
    camp = std::make_unique<Camp>(*session);
    camp->Begin();
  }
  int Find(std::string_view name) {
    for (auto& item : camp->GetItems())
      if (item.Name == name) return item.Id;
    return 0;
  }
  int Count(std::string_view name) { return std::max(camp->GetItems()[size_t(Find(name) - 1)].Count, 0); }

  /// Sends everybody where the plan says, except for those who are tired, who rest.
  void PlayDay(std::vector<int> places) {
    auto people = camp->GetPeople(0);
    for (size_t i = 0; i < people.size(); ++i) camp->Send(i, people[i].Hp > 25 ? places[i % places.size()] : 0);
    camp->EndDay();
  }
  std::string GetEnding() { return camp->GetEnding()->Arguments[0]; }

  std::vector<char> buffer = std::vector<char>(1000);
  FrontEnd frontEnd{buffer, nullptr};
  Profile profile{""};
  std::unique_ptr<Script> script;
  std::unique_ptr<Session> session;
  std::unique_ptr<Camp> camp;
};

TEST_F(CampTest, TheFairsEndingDependsOnTheWork) {
  enum { Rest, Wash, Bank, Slope, Wood, Market, Weavers, Landing };
  Open(true);
  while (camp->GetDay() <= Camp::Days) PlayDay({Rest});
  EXPECT_EQ(GetEnding(), "few");

  Open(true);
  EXPECT_FALSE(camp->Make(Find("Fair cloth"))) << "nothing can be made without goods";
  EXPECT_EQ(camp->GetItems()[size_t(Find("Indigo") - 1)].Count, -1) << "a thing that wasn't found yet is unknown";
  while (camp->GetDay() <= Camp::Days) {
    bool isEarly = camp->GetDay() < 7;
    PlayDay({Bank, Wash, Weavers, Wood, Landing, isEarly ? Weavers : Slope});
    EXPECT_FALSE(Count("Fair cloth") < 8 && camp->Make(Find("Ninth cloth")))
        << "the ninth cloth can be made only after eight others";
    while (Count("Fair cloth") < 8 && camp->Make(Find("Fair cloth"))) {
    }
    camp->Make(Find("Ninth cloth"));
  }
  EXPECT_EQ(camp->TakeNews()->Arguments[0], "nine");
  EXPECT_FALSE(camp->TakeNews()) << "eight are no news once there are nine";
  EXPECT_EQ(GetEnding(), "nine") << Count("Fair cloth") << " " << Count("Indigo") << " " << Count("Cloth") << " "
                                 << Count("Thread") << " " << Count("Ash") << " " << Count("Madder");
}

TEST_F(CampTest, TheThawComesInThreeWays) {
  enum { Warm, Clear, Signal, Woodshed, Bakery, Spring, Laundry, Wheelhouse };
  struct Case {
    const char* Ending;
    std::vector<int> Places;
    int FirstDay, LastDay;  // the earliest and latest day for this end; no single place is a shortcut
  };
  const Case cases[] = {{"none", {Warm}, 11, 11},
                        {"track", {Clear}, 8, 10},
                        {"track", {Clear, Clear, Clear, Clear, Wheelhouse, Woodshed}, 6, 9},
                        {"spring", {Spring}, 8, 10},
                        {"lamps", {Signal, Clear, Signal, Wheelhouse, Wheelhouse, Warm}, 6, 10}};
  for (auto& [ending, places, firstDay, lastDay] : cases) {
    Open(false);
    const Line* news = nullptr;
    EXPECT_EQ(camp->GetCleanLevel(), 0);
    for (int lastLevel = 0; camp->GetDay() <= Camp::Days && !news; news = camp->TakeNews()) {
      PlayDay(places);
      if (Count("Shovel") == 0) camp->Make(Find("Shovel"));
      while (camp->Make(Find("Signal lamp")) || (Count("Candle") == 0 && camp->Make(Find("Candle")))) {
      }
      EXPECT_GE(camp->GetCleanLevel(), std::exchange(lastLevel, camp->GetCleanLevel()))
          << "what was cleared stays clear";
    }
    EXPECT_EQ(GetEnding(), ending);
    EXPECT_GE(camp->GetDay(), firstDay) << ending;
    EXPECT_LE(camp->GetDay(), lastDay) << ending;
    EXPECT_EQ(news ? news->Arguments[0] : "none", ending) << "the news names this end";
    EXPECT_EQ(camp->IsOver(), news != nullptr) << "the camp ends with the news";
    EXPECT_EQ(ending == std::string("track"), camp->GetCleanLevel() == 100) << "only the cleared track fills the gauge";
  }
}

TEST_F(CampTest, FoodStrengthensOnePerson) {
  enum { Market = 5 };
  Open(true);
  for (int day = 0; day < 3; ++day) PlayDay({Market});
  int rice = Find("Rice ball"), countBefore = Count("Rice ball");
  auto getStrength = [&] { return camp->GetPeople(rice)[1].Hp; };
  int strengthBefore = getStrength();
  EXPECT_TRUE(camp->GetPeople(rice)[1].CanReceiveCurrentSelectedItem);
  Saves saves(*session);
  saves.AutoSave();  // as each morning does
  EXPECT_TRUE(camp->Give(rice, 2));
  saves.UpdateCheckpoint();
  EXPECT_GT(getStrength(), strengthBefore);
  EXPECT_EQ(Count("Rice ball"), countBefore - 1);
  EXPECT_NE(profile.GetSave(Saves::CampSave).find(fmt::format("value {} game has rice\n", countBefore - 1)),
            std::string::npos)
      << "the change is saved at once, since the program may be closed now";
  for (auto [item, person] : {std::pair(0, 1), {99, 1}, {rice, 0}, {rice, 99}, {Find("Indigo"), 1}})
    EXPECT_FALSE(camp->Give(item, person)) << item << " for " << person;
}

}  // namespace Kas::Standin
