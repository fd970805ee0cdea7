#include <fmt/format.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "core/SharedRecords.h"
#include "engine/assets/Files.h"
#include "standin/Saves.h"
#include "standin/games/Camp.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

/// The ten days with the stories' own tables.
class CampTest : public testing::Test {
 protected:
  void Open(bool isKa1) {
    auto tables = ReadFile(fmt::format("assets/stories/{}/Tables.txt", isKa1 ? "ka1" : "ka2"));
    script = std::make_unique<Script>("=== Tables.txt\n" + tables);
    session = std::make_unique<Session>(frontEnd, *script, kept,
                                        Game::LoadConfigResponse{.IsKa1 = isKa1, .Lang = Master::LangType::En},
                                        Canvas(SpriteMemBlock, FontControlInfoMemBlock, true));
    session->Progress.Chapter = Belongings::LastChapter + 1;  // beside the evening
    camp = std::make_unique<Camp>(*session);
    camp->Begin();
  }
  int Find(std::string_view name) {
    for (auto& item : camp->GetItems())
      if (item.Name == name) return item.Id;
    return 0;
  }
  int Count(std::string_view name) { return std::max(camp->GetItems()[size_t(Find(name) - 1)].Count, 0); }

  /// Whoever is tired rests, the others go where the plan says.
  void PlayDay(std::vector<int> places) {
    auto people = camp->GetPeople(0);
    for (size_t i = 0; i < people.size(); ++i) camp->Send(i, people[i].Hp > 25 ? places[i % places.size()] : 0);
    camp->EndDay();
  }
  std::string GetEnd() { return camp->GetEnd()->Arguments[0]; }

  std::vector<char> buffer = std::vector<char>(1000);
  FrontEnd frontEnd{buffer, nullptr};
  Kept kept{""};
  std::unique_ptr<Script> script;
  std::unique_ptr<Session> session;
  std::unique_ptr<Camp> camp;
};

TEST_F(CampTest, TheFairGoesAsWellAsTheWorkWasShared) {
  enum { Rest, Wash, Bank, Slope, Wood, Market, Weavers, Landing };
  Open(true);
  while (camp->GetDay() <= Camp::Days) PlayDay({Rest});
  EXPECT_EQ(GetEnd(), "few");

  Open(true);
  EXPECT_FALSE(camp->Make(Find("Fair cloth"))) << "there is nothing to make it of";
  EXPECT_EQ(camp->GetItems()[size_t(Find("Indigo") - 1)].Count, -1) << "it wasn't found yet";
  while (camp->GetDay() <= Camp::Days) {
    bool isEarly = camp->GetDay() < 7;
    PlayDay({Bank, Wash, Weavers, Wood, Landing, isEarly ? Weavers : Slope});
    EXPECT_FALSE(Count("Fair cloth") < 8 && camp->Make(Find("Ninth cloth"))) << "eight come first";
    while (Count("Fair cloth") < 8 && camp->Make(Find("Fair cloth"))) {
    }
    camp->Make(Find("Ninth cloth"));
  }
  EXPECT_EQ(camp->TakeNews()->Arguments[0], "nine");
  EXPECT_FALSE(camp->TakeNews()) << "eight are no news once there are nine";
  EXPECT_EQ(GetEnd(), "nine") << Count("Fair cloth") << " " << Count("Indigo") << " " << Count("Cloth") << " "
                              << Count("Thread") << " " << Count("Ash") << " " << Count("Madder");
}

TEST_F(CampTest, TheThawComesInThreeWays) {
  enum { Warm, Clear, Signal, Woodshed, Bakery, Spring, Laundry, Wheelhouse };
  struct Case {
    const char* End;
    std::vector<int> Places;
    int FirstDay, LastDay;  // on which it may come: no single place is a shortcut
  };
  const Case cases[] = {{"none", {Warm}, 11, 11},
                        {"track", {Clear}, 8, 10},
                        {"track", {Clear, Clear, Clear, Clear, Wheelhouse, Woodshed}, 6, 9},
                        {"spring", {Spring}, 8, 10},
                        {"lamps", {Signal, Clear, Signal, Wheelhouse, Wheelhouse, Warm}, 6, 10}};
  for (auto& [end, places, firstDay, lastDay] : cases) {
    Open(false);
    const Line* news = nullptr;
    EXPECT_EQ(camp->GetCleanLevel(), 0);
    for (int cleared = 0; camp->GetDay() <= Camp::Days && !news; news = camp->TakeNews()) {
      PlayDay(places);
      if (Count("Shovel") == 0) camp->Make(Find("Shovel"));
      while (camp->Make(Find("Signal lamp")) || (Count("Candle") == 0 && camp->Make(Find("Candle")))) {
      }
      EXPECT_GE(camp->GetCleanLevel(), std::exchange(cleared, camp->GetCleanLevel())) << "what is clear stays so";
    }
    EXPECT_EQ(GetEnd(), end);
    EXPECT_GE(camp->GetDay(), firstDay) << end;
    EXPECT_LE(camp->GetDay(), lastDay) << end;
    EXPECT_EQ(news ? news->Arguments[0] : "none", end) << "whoever has reached it is told";
    EXPECT_EQ(camp->IsOver(), news != nullptr) << "and comes to the end";
    EXPECT_EQ(end == std::string("track"), camp->GetCleanLevel() == 100) << "the gauge shows what is missing";
  }
}

TEST_F(CampTest, StrengthIsGivenToOnePerson) {
  enum { Market = 5 };
  Open(true);
  for (int day = 0; day < 3; ++day) PlayDay({Market});
  int rice = Find("Rice ball"), before = Count("Rice ball");
  auto strength = [&] { return camp->GetPeople(rice)[1].Hp; };
  int tired = strength();
  EXPECT_TRUE(camp->GetPeople(rice)[1].CanReceiveCurrentSelectedItem);
  Saves saves(*session);
  saves.AutoSave();  // as each morning does
  EXPECT_TRUE(camp->Give(rice, 2));
  saves.KeepUp();
  EXPECT_GT(strength(), tired);
  EXPECT_EQ(Count("Rice ball"), before - 1);
  EXPECT_NE(kept.GetSave(Saves::Side).find(fmt::format("value {} game has rice\n", before - 1)), std::string::npos)
      << "whoever closes the program now goes on from there";
  for (auto [item, person] : {std::pair(0, 1), {99, 1}, {rice, 0}, {rice, 99}, {Find("Indigo"), 1}})
    EXPECT_FALSE(camp->Give(item, person)) << item << " for " << person;
}

}  // namespace Kas::Standin
