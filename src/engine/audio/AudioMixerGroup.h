#pragma once

#include <optional>

#include "engine/scene/Component.h"

namespace Kas {

/// A group of sounds with a volume of its own. Sources play into a group, and each group into its parent group; the
/// topmost is the mixer. Volumes are in decibels, and are found by their names.
class AudioMixerGroup : public Component {
 public:
  static constexpr float Silence = -96;
  FIELD(std::string, VolumeName);
  FIELD(float, Volume, 0);

  /// Sets the volume with this VolumeName, in this group or one below it. Returns false if there is none.
  bool SetVolume(std::string_view name, float decibel);
  std::optional<float> GetVolume(std::string_view name) const;
  /// Returns the factor for the volume of sounds that play into this group.
  float GetGain() const;

 private:
  Ref<AudioMixerGroup> Find(std::string_view name) const;
};

}  // namespace Kas
