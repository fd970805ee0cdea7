#pragma once

#include <array>

#include "core/Random.h"
#include "core/Singleton.h"

namespace Kas {

/// Keeps track of the characters whose pictures glitch, and gives the glitch shader a new pattern of shifts several
/// times a second.
class StandGlitchManager : public MonoSingleton<StandGlitchManager> {
 public:
  FIELD(bool, IsActive, false);   // new patterns are made
  FIELD(float, Timer, 0.1f);      // seconds between two patterns
  FIELD(int, BaseCount, 16);      // rectangles that each pattern tries to shift
  FIELD(int, RandomMinCount, 0);  // the fewest that are added at random
  FIELD(int, RandomMaxCount, 9);  // the most that are added at random, plus one

  // These take a character's number, from 0 to 31, or the name of a model: stand_08_00 shows character 8.
  void StartTarget(int character) { targetStandList_.at(size_t(character)) = true; }
  bool IsTarget(std::string_view model) const;
  void EndTarget(std::string_view model);
  void EndAll() { targetStandList_ = {}; }

  void Update() override;

  static constexpr int TexWidth = 64, TexHeight = 64;
  static constexpr uint8_t ByteCenter = 127;  // no shift
  /// The shift of each point of the picture, horizontally and vertically.
  struct Pattern {
    std::array<uint8_t, TexWidth * TexHeight> X, Y;
  };
  static Pattern MakePattern(RandomBase& random, int count);

 private:
  std::array<bool, 32> targetStandList_{};
  double timer_ = 0;
  RandomXS random_{Utility::NewSeed()};
};

}  // namespace Kas
