#include <gtest/gtest.h>

#include "core/Random.h"

namespace Kas {

template <class Call>
static auto Repeat(int count, Call call) {
  std::vector<decltype(call())> results;
  while (count-- > 0) results.push_back(call());
  return results;
}

TEST(RandomTest, DrawsAreFixedByTheSeed) {
  struct Case {
    int Seed;
    std::vector<uint32_t> First;
  };
  for (auto& [seed, first] :
       std::vector<Case>{{0, {2057, 1344075231, 1999318110}}, {1, {683371648, 3262550975, 1352135054}}}) {
    RandomXS random(seed);
    EXPECT_EQ(Repeat(3, [&] { return random.NextUInt32(); }), first);
  }
  RandomXS random(0);
  EXPECT_EQ(Repeat(5, [&] { return random.RangeInt(10, 0); }), (std::vector{0, 3, 4, 4, 4}));

  RandomXS late(7, 3), early(7);
  Repeat(3, [&] { return early.NextUInt32(); });
  EXPECT_EQ(late.Counter(), early.Counter());
  auto state = late.GetState();
  auto next = Repeat(4, [&] { return late.NextUInt32(); });
  EXPECT_EQ(Repeat(4, [&] { return early.NextUInt32(); }), next);
  late.SetState(state);
  EXPECT_EQ(Repeat(4, [&] { return late.NextUInt32(); }), next);
}

/// Always draws the value that the test has set, in hundredths.
struct FixedRandom : RandomBase {
  explicit FixedRandom(double hundredths) : RandomBase(0), Value(uint32_t(hundredths / 100 * 0x1p32)) {}
  uint32_t NextUInt32() override {
    ++baseCounter_;
    return Value;
  }
  uint32_t Value;
};

TEST(RandomTest, DrawsOnlyWhereThereIsAChoice) {
  struct Case {
    float Percent;
    double Drawn;
    bool Expected;
    int Draws;
  };
  for (auto& [percent, drawn, expected, draws] : std::vector<Case>{{0, 0, false, 0},
                                                                   {-3, 0, false, 0},
                                                                   {100, 99, true, 0},
                                                                   {250, 99, true, 0},
                                                                   {0.5, 0.5, true, 1},
                                                                   {0.5, 1.5, false, 1},
                                                                   {30, 29.5, true, 1},
                                                                   {30, 30.5, false, 1}}) {
    FixedRandom random(drawn);
    EXPECT_EQ(random.Probability(percent), expected) << percent;
    EXPECT_EQ(random.Counter(), draws) << percent;
  }
  FixedRandom random(50);
  EXPECT_EQ(random.RangeInt(5, 5) + random.RangeInt(5, 6), 10);
  EXPECT_EQ(random.Shuffle(std::vector{1}), std::vector{1});
  EXPECT_EQ(random.Counter(), 0);
  EXPECT_EQ(random.RangeInt(INT32_MIN, INT32_MAX), 0);
  random.Shuffle(std::vector{1, 2, 3, 4});
  EXPECT_EQ(random.Counter(), 4);

  for (auto [drawn, index] : {std::pair{1, 1}, {59, 1}, {61, 3}, {99, 3}})
    EXPECT_EQ(FixedRandom(drawn).ListLots({0, 3, 0, 2}, 5), index) << drawn;
  EXPECT_EQ(FixedRandom(55).ListLots({0, 3, 0, 2}, 10), 4);
}

}  // namespace Kas
