#include "engine/audio/AudioMixerGroup.h"

#include <cmath>

namespace Kas {

REGISTER(AudioMixerGroup);

Ref<AudioMixerGroup> AudioMixerGroup::Find(std::string_view name) const {
  for (auto& group : GetObject().GetAllInChildren<AudioMixerGroup>())
    if (group->VolumeName == name) return group;
  return None;
}

bool AudioMixerGroup::SetVolume(std::string_view name, float decibel) {
  auto group = Find(name);
  if (group) group->Volume = decibel;
  return bool(group);
}

std::optional<float> AudioMixerGroup::GetVolume(std::string_view name) const {
  auto group = Find(name);
  return group ? std::optional(group->Volume) : std::nullopt;
}

float AudioMixerGroup::GetGain() const {
  float gain = Volume <= Silence ? 0 : std::pow(10.0f, Volume / 20);
  auto parent = GetObject().GetParent();
  auto parentGroup = parent ? parent->GetInParent<AudioMixerGroup>() : None;
  return parentGroup ? gain * parentGroup->GetGain() : gain;
}

}  // namespace Kas
