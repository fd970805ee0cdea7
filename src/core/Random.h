#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace Kas {

/// Draws that can be repeated: the seed and the number of draws say all that follows.
class RandomBase {
 public:
  virtual ~RandomBase() = default;
  int32_t Seed() const { return baseSeed_; }
  int32_t Counter() const { return baseCounter_; }
  virtual std::string ToString() const;

  virtual uint32_t NextUInt32() = 0;
  /// From min to max - 1. Without a choice nothing is drawn.
  virtual int32_t RangeInt(int32_t min, int32_t max);
  /// True in so many of a hundred cases. A part of a percent counts as a whole one.
  virtual bool Probability(int32_t percent) { return Probability(float(percent)); }
  virtual bool Probability(float percent);
  /// Draws an index by weight. Where the weights add up to less than maxcount, it may be the one after the last.
  virtual int32_t ListLots(const std::vector<int32_t>& weights, int32_t maxcount);
  template <class T>
  const T& Lots(const std::vector<T>& list, int32_t startIndex = 0) {
    return list.at(RangeInt(startIndex, int32_t(list.size())));
  }
  template <class T>
  std::vector<T> Shuffle(std::vector<T> list) {
    for (auto i = int32_t(list.size()); i >= 2; --i) std::swap(list[i - 1], list[RangeInt(0, i)]);
    return list;
  }

 protected:
  explicit RandomBase(int32_t seed) : baseSeed_(seed) {}
  int32_t baseSeed_, baseCounter_ = 0;

 private:
  double Draw(double range) { return NextUInt32() * 0x1p-32 * range; }
};

/// A xorshift generator with 128 bits of state.
class RandomXS : public RandomBase {
 public:
  explicit RandomXS(int32_t seed, int32_t count = 0);
  uint32_t NextUInt32() override;

  std::vector<int32_t> GetState() const;
  void SetState(const std::vector<int32_t>& state);

 private:
  uint32_t w_, x_, y_, z_;
};

struct Utility {
  static int32_t NewSeed();  // from the clock
};

}  // namespace Kas
