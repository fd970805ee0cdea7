#include "Instruments.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>
#include <numeric>
#include <random>
#include <stdexcept>

namespace Kas {
namespace {

constexpr double twoPi = 2 * std::numbers::pi;

/// Always the same noise, so that builds are alike.
class Noise {
 public:
  float Next() { return float(random_()) / float(std::minstd_rand::max()) * 2 - 1; }

 private:
  std::minstd_rand random_{17};
};

struct LowPass {
  explicit LowPass(double frequency) : share_(float(1 - std::exp(-twoPi * frequency / SampleRate))) {}
  float Next(float value) { return state_ += share_ * (value - state_); }

 private:
  float share_, state_ = 0;
};

/// A filter that lets through what is near a frequency. The narrower it is, the longer it rings.
struct BandPass {
  BandPass(double frequency, double width) {
    double radius = std::exp(-std::numbers::pi * width / SampleRate);
    first_ = float(2 * radius * std::cos(twoPi * frequency / SampleRate));
    second_ = float(-radius * radius);
    gain_ = float(1 - radius);
  }
  float Next(float value) {
    float out = gain_ * value + first_ * last_ + second_ * before_;
    before_ = last_;
    return last_ = out;
  }

 private:
  float first_, second_, gain_, last_ = 0, before_ = 0;
};

size_t Samples(double seconds) { return size_t(seconds * SampleRate); }

/// The loudness of a note: rises from 0 to 1 during the attack, and falls back to 0 after the end.
float GetEnvelope(double time, double seconds, double attack, double release) {
  auto ease = [](double t) { return 0.5 - 0.5 * std::cos(std::numbers::pi * std::clamp(t, 0.0, 1.0)); };
  return float(ease(time / attack) * (1 - ease((time - seconds) / release)));
}

/// A string: noise that goes round in a loop and loses its brightness.
Sound Pluck(double frequency, double) {
  constexpr double ringSeconds = 3.5;
  double period = SampleRate / frequency;
  std::vector<float> line(size_t(period) + 1);
  Noise noise;
  LowPass finger(1800 + frequency * 2);
  for (auto& sample : line) sample = finger.Next(noise.Next());
  float middle = std::accumulate(line.begin(), line.end(), 0.0f) / float(line.size());
  for (auto& sample : line) sample -= middle;
  Sound sound(Samples(ringSeconds));
  double at = 0;
  float last = 0, loss = float(std::pow(0.002, 1 / (ringSeconds * frequency)));
  for (size_t i = 0; i < sound.size(); i++) {
    auto index = size_t(at);
    float fraction = float(at - double(index));
    float value = line[index] * (1 - fraction) + line[(index + 1) % line.size()] * fraction;
    sound[i] = value;
    line[index] = loss * 0.5f * (value + last);
    last = value;
    if ((at += 1) >= period) at -= period;
  }
  LowPass drift(frequency * 0.2);
  for (size_t i = 0; i < sound.size(); i++)
    sound[i] =
        (sound[i] - drift.Next(sound[i])) * GetEnvelope(double(i) / SampleRate, ringSeconds - 0.6, 0.002, 0.6) * 1.6f;
  return sound;
}

/// A string that the hand stops at once, so that quick notes stay apart.
Sound Pizzicato(double frequency, double) {
  auto sound = Pluck(frequency, 0);
  sound.resize(Samples(0.6));
  LowPass thumb(500 + frequency * 2);
  for (size_t i = 0; i < sound.size(); i++) {
    double time = double(i) / SampleRate;
    sound[i] = thumb.Next(sound[i]) * float(2.4 * std::exp(-time * 7)) * GetEnvelope(time, 0.4, 0.002, 0.2);
  }
  return sound;
}

Sound Flute(double frequency, double seconds) {
  constexpr double release = 0.35;
  Sound sound(Samples(seconds + release));
  Noise noise;
  BandPass breath(frequency * 2, 500);
  double phase = 0;
  for (size_t i = 0; i < sound.size(); i++) {
    double time = double(i) / SampleRate;
    double vibrato = std::min(time, 1.2) / 1.2 * 0.004 * std::sin(twoPi * 4.6 * time);
    phase += twoPi * frequency * (1 + vibrato - 0.012 * std::exp(-time * 18)) / SampleRate;
    double tone = std::sin(phase) + 0.22 * std::sin(2 * phase) + 0.1 * std::sin(3 * phase) + 0.03 * std::sin(4 * phase);
    float air = breath.Next(noise.Next()) * float(0.5 + 1.5 * std::exp(-time * 14));
    sound[i] = GetEnvelope(time, seconds, 0.14, release) * float(0.5 * tone + air * 0.15);
  }
  return sound;
}

struct Partial {
  double Pitch, Loudness, Fading;  // seconds until a third is left
};

Sound Strike(double frequency, const std::vector<Partial>& partials, double seconds, double attack) {
  Sound sound(Samples(seconds));
  for (auto& partial : partials)
    for (size_t i = 0; i < sound.size(); i++) {
      double time = double(i) / SampleRate;
      sound[i] += float(partial.Loudness * std::exp(-time / partial.Fading) *
                        std::sin(twoPi * frequency * partial.Pitch * time));
    }
  for (size_t i = 0; i < sound.size(); i++) sound[i] *= GetEnvelope(double(i) / SampleRate, seconds - 0.5, attack, 0.5);
  return sound;
}

/// Felt between hammer and strings: little brightness, and a soft thud.
Sound Piano(double frequency, double) {
  std::vector<Partial> partials;
  double fading = 1.4 * std::pow(220 / frequency, 0.4);
  for (int i = 1; i <= 7; i++) {
    double pitch = i * std::sqrt(1 + 0.0003 * i * i), loudness = 0.36 / std::pow(i, 1.9);
    partials.push_back({pitch * 0.9996, loudness, fading / i});
    partials.push_back({pitch * 1.0005, loudness, fading * 1.3 / i});
  }
  auto sound = Strike(frequency, partials, 4, 0.012);
  Noise noise;
  LowPass felt(260);
  for (size_t i = 0; i < Samples(0.08); i++)
    sound[i] += felt.Next(noise.Next()) * 0.5f * GetEnvelope(double(i) / SampleRate, 0.02, 0.004, 0.06);
  return sound;
}

Sound Vibraphone(double frequency, double) {
  auto sound = Strike(frequency, {{1, 0.6, 1.5}, {4, 0.12, 0.4}, {10, 0.03, 0.08}}, 4.5, 0.004);
  for (size_t i = 0; i < sound.size(); i++)
    sound[i] *= float(1 - 0.22 * (1 + std::sin(twoPi * 4.2 * double(i) / SampleRate)));
  return sound;
}

/// A hide over a wooden ring: the blow tightens it for a moment.
Sound Drum(double frequency, double) {
  Sound sound(Samples(1.2));
  Noise noise;
  LowPass slap(1400);
  double phase = 0;
  for (size_t i = 0; i < sound.size(); i++) {
    double time = double(i) / SampleRate;
    phase += twoPi * frequency * (1 + 0.4 * std::exp(-time * 35)) / SampleRate;
    sound[i] = GetEnvelope(time, 0.7, 0.003, 0.5) * float(0.9 * std::exp(-time * 6) * std::sin(phase) +
                                                          1.2 * std::exp(-time * 45) * slap.Next(noise.Next()));
  }
  return sound;
}

/// Bronze, struck softly: pairs of partials that beat against each other.
Sound Gong(double frequency, double) {
  return Strike(frequency,
                {{1, 0.5, 1.8},
                 {1.004, 0.3, 1.6},
                 {1.498, 0.22, 1.1},
                 {2.01, 0.25, 0.9},
                 {2.39, 0.14, 0.6},
                 {3.03, 0.12, 0.45},
                 {4.07, 0.08, 0.25},
                 {5.43, 0.05, 0.12}},
                4, 0.006);
}

/// A concertina: two reeds for each note, tuned a hair apart.
Sound Reed(double frequency, double seconds) {
  constexpr double release = 0.16;
  Sound sound(Samples(seconds + release));
  for (double reed : {0.9985, 1.0015})
    for (int i = 1; i * frequency < 3200; i++)
      for (size_t j = 0; j < sound.size(); j++)
        sound[j] += float(0.2 / std::pow(i, 1.4) * std::sin(twoPi * frequency * reed * i * double(j) / SampleRate));
  for (size_t i = 0; i < sound.size(); i++) sound[i] *= GetEnvelope(double(i) / SampleRate, seconds, 0.11, release);
  return sound;
}

/// Somebody hums, with closed lips, and finds each note from a little below.
Sound Voice(double frequency, double seconds) {
  constexpr double release = 0.2;
  Sound sound(Samples(seconds + release));
  BandPass nose(std::max(280.0, frequency), 260), lips(1000, 200);
  LowPass soft(700);
  double phase = 0;
  for (size_t i = 0; i < sound.size(); i++) {
    double time = double(i) / SampleRate;
    double vibrato = std::min(time, 0.9) / 0.9 * 0.007 * std::sin(twoPi * 5.2 * time);
    phase += frequency * (1 + vibrato - 0.035 * std::exp(-time * 16)) / SampleRate;
    phase -= std::floor(phase);
    float throat = soft.Next(float(1 - 2 * phase));
    sound[i] =
        GetEnvelope(time, seconds - 0.05, 0.09, release) * (nose.Next(throat) + lips.Next(throat) * 0.4f) * 0.06f;
  }
  return sound;
}

/// A murmured syllable: a voice that says nothing.
Sound Murmur(double frequency, double seconds) {
  constexpr double release = 0.05;
  Sound sound(Samples(seconds + release));
  bool isOpen = std::lround(frequency) % 2;
  BandPass first(isOpen ? 700 : 420, 110), second(isOpen ? 1200 : 1900, 160);
  LowPass soft(2600);
  double phase = 0;
  for (size_t i = 0; i < sound.size(); i++) {
    double time = double(i) / SampleRate;
    phase += frequency * (1.04 - 0.08 * time / seconds) / SampleRate;
    phase -= std::floor(phase);
    float throat = soft.Next(float(1 - 2 * phase));
    sound[i] = GetEnvelope(time, seconds, 0.025, release) *
               (first.Next(throat) * 5 + second.Next(throat) * 3 + throat * 0.15f);
  }
  return sound;
}

const std::map<std::string_view, Sound (*)(double, double)> instruments{
    {"pluck", Pluck}, {"pizzicato", Pizzicato}, {"flute", Flute}, {"piano", Piano}, {"vibraphone", Vibraphone},
    {"drum", Drum},   {"gong", Gong},           {"reed", Reed},   {"voice", Voice}, {"murmur", Murmur}};

}  // namespace

Sound PlayNote(std::string_view instrument, double frequency, double seconds) {
  auto found = instruments.find(instrument);
  if (found == instruments.end()) throw std::runtime_error("no instrument is called " + std::string(instrument));
  return found->second(frequency, seconds);
}

bool IsAmbience(std::string_view name) { return name == "river" || name == "wind" || name == "hum"; }

/// Filters run twice over the same noise, and whatever swings does so a whole number of times: there is no seam.
Sound PlayAmbience(std::string_view name, size_t length) {
  Sound sound(length);
  auto swing = [&](int times, double shift) {
    return [=](size_t i) { return float(0.5 + 0.5 * std::sin(twoPi * (times * double(i) / double(length) + shift))); };
  };
  if (name == "hum") {
    double cycles = std::round(73.42 * double(length) / SampleRate);
    auto slow = swing(9, 0.2);
    for (size_t i = 0; i < length; i++) {
      double phase = twoPi * cycles * double(i) / double(length);
      sound[i] =
          float(std::sin(phase) + 0.35 * std::sin(2 * phase) + 0.12 * std::sin(3 * phase)) * (0.35f + 0.2f * slow(i));
    }
    return sound;
  }
  bool isRiver = name == "river";
  LowPass top(isRiver ? 900 : 420), top2(isRiver ? 1600 : 700), bottom(isRiver ? 220 : 120);
  auto slow = swing(isRiver ? 5 : 3, 0), slower = swing(isRiver ? 13 : 4, 0.3);
  for (int pass = 0; pass < 2; pass++) {
    Noise noise;
    for (size_t i = 0; i < length; i++) {
      float value = top2.Next(top.Next(noise.Next()));
      sound[i] = (value - bottom.Next(value)) * 3 * (0.5f + 0.35f * slow(i) + 0.25f * slower(i));
    }
  }
  return sound;
}

}  // namespace Kas
