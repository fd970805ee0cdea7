#include "engine/animation/ClipPlayer.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/scene/Event.h"
#include "engine/scene/Quaternion.h"
#include "engine/scene/Scene.h"

namespace Kas {

// ---- tracks

BoundTrack BoundTrack::Of(const Component& player, const Clip::Track& track) {
  BoundTrack bound{&track, None, None};
  Scene::Guard(player, track.Name, [&] {
    auto* target = track.Path.empty() ? &player.GetObject() : player.GetObject().FindDescendant(track.Path);
    if (!target) return;
    bound.Target = *target;
    if (!track.Class) return;
    for (auto& component : bound.Target->GetComponents())
      if (component->GetClass().Name == track.Class->Name) bound.Owner = *component;
    if (!bound.Owner) FailMissingComponent(bound.Target->Name, track.Class->Name);
  });
  return bound;
}

ClipValue BoundTrack::Get() const {
  if (!Track->Class) return {{float(Target->IsActive())}, nullptr};
  auto whole = Track->Values->Get(Track->Field->GetPointer(*Owner));
  if (Track->Part < 0) return whole;
  ClipValue part;
  part.Numbers[size_t(Track->Part)] = whole.Numbers[size_t(Track->Part)];
  return part;
}

void BoundTrack::Set(const ClipValue& value) const {
  if (!Track->Class) return Target->SetActive(value.Numbers[0] > 0.5f);
  auto* field = Track->Field->GetPointer(*Owner);
  if (Track->Part < 0) return Track->Values->Set(field, value);
  auto whole = Track->Values->Get(field);
  whole.Numbers[size_t(Track->Part)] = value.Numbers[size_t(Track->Part)];
  Track->Values->Set(field, whole);
}

bool BoundTrack::WritesSameAs(const BoundTrack& other) const {
  return Target == other.Target && Owner == other.Owner && Track->Field == other.Track->Field &&
         (Track->Part == other.Track->Part || Track->Part < 0 || other.Track->Part < 0);
}

// ---- values

static float ApplyCurve(Curve curve, float fraction) {
  switch (curve) {
    case Curve::Linear:
      return fraction;
    case Curve::Step:
      return 0;
    case Curve::Smooth:
      return fraction * fraction * (3 - 2 * fraction);
    case Curve::CubicOut:
      return 1 - (1 - fraction) * (1 - fraction) * (1 - fraction);
    case Curve::CubicInOut:
      return fraction < 0.5f ? 4 * fraction * fraction * fraction : 1 - std::pow(2 - 2 * fraction, 3.f) / 2;
  }
  return fraction;
}

ClipValue Mix(const ClipValue& from, const ClipValue& to, float fraction) {
  auto value = from;
  if (from.IsRotation) {
    auto mixed = Mix(std::bit_cast<Quaternion>(from.Numbers), std::bit_cast<Quaternion>(to.Numbers), fraction);
    value.Numbers = std::bit_cast<std::array<float, 4>>(mixed);
    return value;
  }
  for (size_t i = 0; i < 4; ++i) value.Numbers[i] += (to.Numbers[i] - from.Numbers[i]) * fraction;
  return value;
}

static constexpr double tolerance = 1e-6;  // for times that were summed over many frames

static ClipValue Sample(const Clip::Track& track, const ClipValue& startValue, double time) {
  auto next = std::upper_bound(track.Keys.begin(), track.Keys.end(), time + tolerance,
                               [](double at, const Clip::Key& key) { return at < key.Time; });
  if (next == track.Keys.end()) return track.Keys.back().Value;
  bool isFirst = next == track.Keys.begin();
  double previousTime = isFirst ? 0 : next[-1].Time;
  float fraction = ApplyCurve(track.Curve, float((time - previousTime) / (next->Time - previousTime)));
  return Mix(isFirst ? startValue : next[-1].Value, next->Value, fraction);
}

// ---- playing

void ClipPlayer::Play(Component& player, std::shared_ptr<const Clip> clip, double from, double speed, double fade) {
  previous_ = nullptr;
  if (fade > 0) previous_ = std::make_shared<ClipPlayer>(*this);
  fade_ = fade;
  fadeTime_ = 0;
  ++playCount_;
  player_ = player;
  clip_ = std::move(clip);
  time_ = from;
  Speed = speed;
  hasEnded_ = false;
  tracks_.clear();
  startValues_.clear();
  for (auto& track : clip_->Tracks) {
    auto bound = BoundTrack::Of(player, track);
    if (!bound) continue;
    tracks_.push_back(bound);
    startValues_.push_back(bound.Get());
  }
  int playCount = playCount_;
  Write();
  if (from == 0 && playCount_ == playCount) FireEvents(-1, 0);
}

void ClipPlayer::Advance(double seconds) {
  if (!IsPlaying() || Speed == 0 || seconds == 0) return;
  auto clip = clip_;
  int playCount = playCount_;
  double oldTime = time_;
  time_ += seconds * Speed;
  if (!clip->Loops || clip->Length <= 0) {
    hasEnded_ = Speed > 0 ? time_ >= clip->Length - tolerance : time_ <= tolerance;
    time_ = std::clamp(time_, 0.0, clip->Length);
  }
  if (previous_) AdvancePrevious(seconds);
  Write();
  if (playCount_ != playCount || clip->Events.empty() || Speed < 0) return;
  if (!clip->Loops || clip->Length <= 0) return FireEvents(oldTime, time_);
  for (double start = std::floor(oldTime / clip->Length) * clip->Length; start < time_ && playCount_ == playCount;
       start += clip->Length)
    FireEvents(oldTime - start, time_ - start);
}

static bool CanFade(const BoundTrack& track) { return track && track.Track->Curve != Curve::Step; }

/// Restores the values from before this clip and lets the last clip write over them, so that Write can mix both clips.
void ClipPlayer::AdvancePrevious(double seconds) {
  fadeTime_ += seconds;
  if (fadeTime_ >= fade_ || hasEnded_) {
    previous_ = nullptr;
    return;
  }
  for (size_t i = 0; i < tracks_.size(); ++i)
    if (CanFade(tracks_[i])) tracks_[i].Set(startValues_[i]);
  previous_->Advance(seconds);
}

void ClipPlayer::Write() {
  double time = clip_->Loops && clip_->Length > 0 ? time_ - std::floor(time_ / clip_->Length) * clip_->Length : time_;
  int playCount = playCount_;  // an object that a track activates may start another clip
  for (size_t i = 0; i < tracks_.size() && playCount_ == playCount; ++i) {
    if (!tracks_[i]) continue;
    auto value = Sample(*tracks_[i].Track, startValues_[i], time);
    if (previous_ && CanFade(tracks_[i])) value = Mix(tracks_[i].Get(), value, float(fadeTime_ / fade_));
    tracks_[i].Set(value);
  }
}

/// Fires the events after the time `from`, up to and including `to`.
void ClipPlayer::FireEvents(double from, double to) {
  auto clip = clip_;  // an event may start another clip, or stop this one
  int playCount = playCount_;
  for (auto& event : clip->Events) {
    if (event.At <= from + tolerance || event.At > to + tolerance || playCount_ != playCount || !clip_) continue;
    Scene::Guard(*player_, event.Call, [&] {
      Event call;
      TypeOf(&call).Read(&call, event.Call, player_->GetObject());
      call.Fire(*player_);
    });
  }
}

}  // namespace Kas
