#pragma once

#include <array>

#include "engine/scene/Component.h"
#include "media/AudioManager.h"

namespace Kas {

/// Reports to the core how loud the music is in some frequency bands, for the bars that the core draws. Each title has
/// its own bands.
class AudioProcessor : public Component {
 public:
  FIELD(Ref<AudioManager>, Audiomanager);
  FIELD(bool, IsActive, false);
  SETTING(float, VisualizerScale, 2);
  SETTING(float, VisualizerScaleKa2, 5000);
  SETTING(float, VisualizerDelaySpeedKa2, 1000);

  static constexpr int BGM_SAMPLE_MAX = 1024, SV_SAMPLE_MAX_KA1 = 6, SV_SAMPLE_MAX_KA2 = 8;

  /// Returns the index of a frequency in a clip's spectrum; halfRate is half the clip's sampling rate.
  static int FreqToIndexKa1(int frequency, int halfRate);
  static int FreqToIndexKa2(int frequency);  // returns the frequency's band, or -1

  void Update() override;

 private:
  void UpdateKa1(int halfRate);
  void UpdateKa2();

  std::array<float, BGM_SAMPLE_MAX> spectrums_{};
  std::array<float, 10> soundScales_{};
  std::array<int, 10> savedLevels_{};
  double lastLevelDownAt_ = 0;
};

}  // namespace Kas
