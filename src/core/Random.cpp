#include "core/Random.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

namespace Kas {

std::string RandomBase::ToString() const {
  return fmt::format("<color=red><b>[RandomBase: Seed={}, Counter={}]</b></color>", baseSeed_, baseCounter_);
}

int32_t RandomBase::RangeInt(int32_t min, int32_t max) {
  auto [low, high] = std::minmax<int64_t>({min, max});
  if (low + 1 >= high) return int32_t(low);
  return int32_t(Draw(double(high - low)) + double(low));
}

bool RandomBase::Probability(float percent) {
  if (percent <= 0 || percent >= 100) return percent > 0;
  return float(int(Draw(100))) < percent;
}

int32_t RandomBase::ListLots(const std::vector<int32_t>& weights, int32_t maxcount) {
  auto rest = int64_t(Draw(maxcount));
  auto drawn = std::find_if(weights.begin(), weights.end(), [&](auto weight) {
    rest -= weight;
    return weight != 0 && rest < 0;
  });
  return int32_t(drawn - weights.begin());
}

RandomXS::RandomXS(int32_t seed, int32_t count) : RandomBase(seed) {
  auto mix = [](uint32_t value) { return (value ^ value >> 30) * 1812433253u; };
  w_ = mix(uint32_t(seed));
  x_ = mix(w_) + 1;
  y_ = mix(x_) + 2;
  z_ = mix(y_) + 3;
  while (baseCounter_ < count) NextUInt32();
}

uint32_t RandomXS::NextUInt32() {
  ++baseCounter_;
  auto mixed = x_ ^ x_ << 11;
  mixed ^= mixed >> 8;
  x_ = y_;
  y_ = z_;
  z_ = w_;
  return w_ = w_ ^ w_ >> 19 ^ mixed;
}

std::vector<int32_t> RandomXS::GetState() const { return {int32_t(w_), int32_t(x_), int32_t(y_), int32_t(z_)}; }

void RandomXS::SetState(const std::vector<int32_t>& state) {
  w_ = uint32_t(state.at(0));
  x_ = uint32_t(state.at(1));
  y_ = uint32_t(state.at(2));
  z_ = uint32_t(state.at(3));
}

int32_t Utility::NewSeed() {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  return int32_t(std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count());
}

}  // namespace Kas
