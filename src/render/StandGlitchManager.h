#pragma once

#include <array>

#include "core/Random.h"
#include "core/Singleton.h"

namespace Kas {

/// Knows whose pictures have to glitch, and gives the glitch shader a new pattern of shifts several times a second.
class StandGlitchManager : public MonoSingleton<StandGlitchManager> {
 public:
  FIELD(bool, IsActive, false);   // makes patterns
  FIELD(float, Timer, 0.1f);      // seconds between them
  FIELD(int, BaseCount, 16);      // rectangles that are shifted,
  FIELD(int, RandomMinCount, 0);  // and so many more,
  FIELD(int, RandomMaxCount, 9);  // but fewer than this

  // By the character's number, from 0 to 31, or by the name of a model: stand_08_00 shows character 8.
  void StartTarget(int character) { targetStandList_.at(size_t(character)) = true; }
  bool IsTarget(std::string_view model) const;
  void EndTarget(std::string_view model);
  void EndAll() { targetStandList_ = {}; }

  void Update() override;

  static constexpr int TexWidth = 64, TexHeight = 64;
  static constexpr uint8_t ByteCenter = 127;  // no shift
  /// How far the picture is shifted at each place of it, across and upwards.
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
