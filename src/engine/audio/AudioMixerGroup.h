#pragma once

#include <optional>

#include "engine/scene/Component.h"

namespace Kas {

/// Sources play into a group, a group into the one above it; the topmost is the mixer. Volumes are in decibels, and
/// found by their names.
class AudioMixerGroup : public Component {
 public:
  static constexpr float Silence = -96;
  FIELD(std::string, VolumeName);
  FIELD(float, Volume, 0);

  /// In this group and those below. False when there is no volume of this name.
  bool SetVolume(std::string_view name, float decibel);
  std::optional<float> GetVolume(std::string_view name) const;
  /// What a sound that comes in here is multiplied with.
  float GetGain() const;

 private:
  Ref<AudioMixerGroup> Find(std::string_view name) const;
};

}  // namespace Kas
