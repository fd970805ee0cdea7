#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace Kas {

/// Random numbers that can be repeated: the seed and the count of numbers drawn determine all that follow.
class RandomBase {
 public:
  virtual ~RandomBase() = default;
  int32_t Seed() const { return baseSeed_; }
  int32_t Counter() const { return baseCounter_; }
  virtual std::string ToString() const;

  virtual uint32_t NextUInt32() = 0;
  /// Returns a number from min to max - 1. If only one is possible, no random number is drawn.
  virtual int32_t RangeInt(int32_t min, int32_t max);
  /// Returns true with a probability in percent, which is rounded up.
  virtual bool Probability(int32_t percent) { return Probability(float(percent)); }
  virtual bool Probability(float percent);
  /// Draws an index by weight. If the weights add up to less than maxcount, the result can also be weights.size(): none
  /// of them.
  virtual int32_t ListLots(const std::vector<int32_t>& weights, int32_t maxcount);
  /// Draws an item from the list, beginning at `startIndex`.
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

/// An xorshift generator with 128 bits of state.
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
