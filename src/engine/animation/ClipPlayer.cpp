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
    auto* target = track.Path.empty() ? &player.GetObject() : player.GetObject().FindPart(track.Path);
    if (!target) return;
    bound.Target = *target;
    if (!track.Class) return;
    for (auto& component : bound.Target->GetComponents())
      if (component->GetClass().Name == track.Class->Name) bound.Part = *component;
    if (!bound.Part) RefuseReference(bound.Target->Name, track.Class->Name);
  });
  return bound;
}

ClipValue BoundTrack::Get() const {
  if (!Track->Class) return {{float(Target->IsActive())}, nullptr};
  auto whole = Track->Values->Get(Track->Field->In(*Part));
  if (Track->Part < 0) return whole;
  ClipValue part;
  part.Numbers[size_t(Track->Part)] = whole.Numbers[size_t(Track->Part)];
  return part;
}

void BoundTrack::Set(const ClipValue& value) const {
  if (!Track->Class) return Target->SetActive(value.Numbers[0] > 0.5f);
  auto* field = Track->Field->In(*Part);
  if (Track->Part < 0) return Track->Values->Set(field, value);
  auto whole = Track->Values->Get(field);
  whole.Numbers[size_t(Track->Part)] = value.Numbers[size_t(Track->Part)];
  Track->Values->Set(field, whole);
}

bool BoundTrack::WritesSameAs(const BoundTrack& other) const {
  return Target == other.Target && Part == other.Part && Track->Field == other.Track->Field &&
         (Track->Part == other.Track->Part || Track->Part < 0 || other.Track->Part < 0);
}

// ---- values

static float Bend(Curve curve, float part) {
  switch (curve) {
    case Curve::Linear:
      return part;
    case Curve::Step:
      return 0;
    case Curve::Smooth:
      return part * part * (3 - 2 * part);
    case Curve::CubicOut:
      return 1 - (1 - part) * (1 - part) * (1 - part);
    case Curve::CubicInOut:
      return part < 0.5f ? 4 * part * part * part : 1 - std::pow(2 - 2 * part, 3.f) / 2;
  }
  return part;
}

ClipValue Mix(const ClipValue& from, const ClipValue& to, float part) {
  auto value = from;
  if (from.IsRotation) {
    auto mixed = Mix(std::bit_cast<Quaternion>(from.Numbers), std::bit_cast<Quaternion>(to.Numbers), part);
    value.Numbers = std::bit_cast<std::array<float, 4>>(mixed);
    return value;
  }
  for (size_t i = 0; i < 4; ++i) value.Numbers[i] += (to.Numbers[i] - from.Numbers[i]) * part;
  return value;
}

static constexpr double rounding = 1e-6;  // of times that many frames add up to

static ClipValue Sample(const Clip::Track& track, const ClipValue& found, double time) {
  auto next = std::upper_bound(track.Keys.begin(), track.Keys.end(), time + rounding,
                               [](double at, const Clip::Key& key) { return at < key.Time; });
  if (next == track.Keys.end()) return track.Keys.back().Value;
  bool isFirst = next == track.Keys.begin();
  double since = isFirst ? 0 : next[-1].Time;
  float part = Bend(track.Curve, float((time - since) / (next->Time - since)));
  return Mix(isFirst ? found : next[-1].Value, next->Value, part);
}

// ---- playing

void ClipPlayer::Play(Component& player, std::shared_ptr<const Clip> clip, double from, double speed, double fade) {
  before_ = nullptr;
  if (fade > 0) before_ = std::make_shared<ClipPlayer>(*this);
  fade_ = fade;
  faded_ = 0;
  ++plays_;
  player_ = player;
  clip_ = std::move(clip);
  time_ = from;
  Speed = speed;
  hasEnded_ = false;
  tracks_.clear();
  found_.clear();
  for (auto& track : clip_->Tracks) {
    auto bound = BoundTrack::Of(player, track);
    if (!bound) continue;
    tracks_.push_back(bound);
    found_.push_back(bound.Get());
  }
  int play = plays_;
  Write();
  if (from == 0 && plays_ == play) FireEvents(-1, 0);
}

void ClipPlayer::Advance(double seconds) {
  if (!IsPlaying() || Speed == 0 || seconds == 0) return;
  auto clip = clip_;
  int play = plays_;
  double before = time_;
  time_ += seconds * Speed;
  if (!clip->Loops || clip->Length <= 0) {
    hasEnded_ = Speed > 0 ? time_ >= clip->Length - rounding : time_ <= rounding;
    time_ = std::clamp(time_, 0.0, clip->Length);
  }
  if (before_) AdvanceBefore(seconds);
  Write();
  if (plays_ != play || clip->Events.empty() || Speed < 0) return;
  if (!clip->Loops || clip->Length <= 0) return FireEvents(before, time_);
  for (double start = std::floor(before / clip->Length) * clip->Length; start < time_ && plays_ == play;
       start += clip->Length)
    FireEvents(before - start, time_ - start);
}

static bool CanFade(const BoundTrack& track) { return track && track.Track->Curve != Curve::Step; }

/// Lets the clip before write first, and what it doesn't write be as it was found.
void ClipPlayer::AdvanceBefore(double seconds) {
  faded_ += seconds;
  if (faded_ >= fade_ || hasEnded_) {
    before_ = nullptr;
    return;
  }
  for (size_t i = 0; i < tracks_.size(); ++i)
    if (CanFade(tracks_[i])) tracks_[i].Set(found_[i]);
  before_->Advance(seconds);
}

void ClipPlayer::Write() {
  double time = clip_->Loops && clip_->Length > 0 ? time_ - std::floor(time_ / clip_->Length) * clip_->Length : time_;
  int play = plays_;  // what a track switches on may start another clip
  for (size_t i = 0; i < tracks_.size() && plays_ == play; ++i) {
    if (!tracks_[i]) continue;
    auto value = Sample(*tracks_[i].Track, found_[i], time);
    if (before_ && CanFade(tracks_[i])) value = Mix(tracks_[i].Get(), value, float(faded_ / fade_));
    tracks_[i].Set(value);
  }
}

/// Those after the first time, up to and with the second one.
void ClipPlayer::FireEvents(double from, double to) {
  auto clip = clip_;  // an event may start another one, or stop it
  int play = plays_;
  for (auto& event : clip->Events) {
    if (event.At <= from + rounding || event.At > to + rounding || plays_ != play || !clip_) continue;
    Scene::Guard(*player_, event.Call, [&] {
      Event call;
      TypeOf(&call).Read(&call, event.Call, player_->GetObject());
      call.Fire(*player_);
    });
  }
}

}  // namespace Kas
