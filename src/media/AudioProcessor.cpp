#include "media/AudioProcessor.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/GameSetting.h"
#include "core/Requests.h"
#include "engine/audio/AudioDevice.h"

namespace Kas {

REGISTER(AudioProcessor);

void AudioProcessor::Update() {
  if (!IsActive) return;
  auto source = Audiomanager->GetProcessorTargetSource();
  if (!source) return;
  source->GetSpectrum(spectrums_);
  bool isKa1 = GameSetting::IsKa1;
  if (isKa1) UpdateKa1(source->GetClip()->GetRate() / 2);
  else UpdateKa2();

  auto& levels = savedLevels_;
  WriteMessage(Game::UpdateAudioBgmVisualizerInfo{.IsBass = isKa1 ? soundScales_[5] > 0.8f : soundScales_[7] > 7,
                                                  .Level0 = levels[0],
                                                  .Level1 = levels[1],
                                                  .Level2 = levels[2],
                                                  .Level3 = levels[3],
                                                  .Level4 = levels[4],
                                                  .Level5 = isKa1 ? 0 : levels[5],
                                                  .Level6 = isKa1 ? 0 : levels[6]});
}

/// Each band is an octave wide, and the next one begins half an octave higher. Levels rise at once and fall by one in
/// 0.03 seconds.
void AudioProcessor::UpdateKa1(int halfRate) {
  constexpr double fallTime = 0.03;
  bool isFalling = Time::Unscaled >= lastLevelDownAt_ + fallTime;
  if (isFalling) lastLevelDownAt_ = Time::Unscaled;
  for (size_t i = 0; i < SV_SAMPLE_MAX_KA1; ++i) {
    double low = halfRate / std::pow(2, 6 - 0.5 * double(i));
    auto first = spectrums_.begin() + FreqToIndexKa1(int(low), halfRate);
    auto end = spectrums_.begin() + FreqToIndexKa1(int(low * 2), halfRate) + 1;
    soundScales_[i] = std::accumulate(first, end, 0.0f) / float(end - first) * 100;
    savedLevels_[i] = std::max(savedLevels_[i] - isFalling, int(soundScales_[i] * VisualizerScale));
  }
}

int AudioProcessor::FreqToIndexKa1(int frequency, int halfRate) {
  float step = float(halfRate) / BGM_SAMPLE_MAX;
  if (float(frequency) < step) return 0;
  if (float(frequency) > float(halfRate) - step) return BGM_SAMPLE_MAX / 2;
  return int(std::nearbyint(float(frequency) / float(2 * halfRate) * BGM_SAMPLE_MAX));
}

/// The loudest frequency of each band counts. Levels rise at once and fall evenly.
void AudioProcessor::UpdateKa2() {
  std::array<float, SV_SAMPLE_MAX_KA2> peaks{};
  double step = AudioDevice::GetRate() * 0.5 / BGM_SAMPLE_MAX;
  for (size_t i = 0; i < spectrums_.size(); ++i)
    if (int band = FreqToIndexKa2(int(step * double(i))); band >= 0)
      peaks[size_t(band)] = std::max(peaks[size_t(band)], spectrums_[i]);
  for (size_t i = 0; i < peaks.size(); ++i) {
    float fallen = soundScales_[i] - float(Time::Step) * VisualizerDelaySpeedKa2;
    soundScales_[i] = std::max({std::min(peaks[i], 1.0f) * VisualizerScaleKa2, fallen, 0.0f});
    savedLevels_[i] = int(soundScales_[i]);
  }
}

int AudioProcessor::FreqToIndexKa2(int frequency) {
  constexpr std::array limits{100, 200, 500, 800, 1000, 2000, 4000, 20000};
  auto band = std::upper_bound(limits.begin(), limits.end(), frequency);
  return band == limits.end() ? -1 : int(band - limits.begin());
}

}  // namespace Kas
