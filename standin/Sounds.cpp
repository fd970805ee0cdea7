#include "standin/Sounds.h"

#include <algorithm>
#include <utility>

#include "engine/Text.h"
#include "protocol/game/Media.h"

namespace Kas::Standin {

using Audio = Game::AudioInfo;

void Sounds::Play(int number, int bank) {
  constexpr int interval = 20;  // frames
  Effect effect{bank, number, interval * int(playedThisFrame_.size())};
  bool isKnown = std::find(playedThisFrame_.begin(), playedThisFrame_.end(), effect) != playedThisFrame_.end();
  if (isKnown || (effect == Effect{0, Window} && !playedThisFrame_.empty())) return;
  playedThisFrame_.push_back(effect);
  if (effect.Frames == 0) Send(effect);
  else delayed_.push_back(effect);
}

void Sounds::EndFrame() {
  playedThisFrame_.clear();
  for (auto& effect : delayed_)
    if (--effect.Frames == 0) Send(effect);
  std::erase_if(delayed_, [](auto& effect) { return effect.Frames == 0; });
}

void Sounds::Send(const Effect& effect) {
  frontEnd_.Write(Audio{.Type = Audio::FileType::Se,
                        .Mode = Audio::Mode::ModeExecPlay,
                        .PlayNo = effect.Bank,
                        .PlayNo2 = effect.Number,
                        .Volume = 1});
}

void Sounds::PlayVoice(int number) {
  voice_ = number;
  frontEnd_.Write(Audio{
      .Type = Audio::FileType::Voice, .IdxNo = 1, .Mode = Audio::Mode::ModeExecPlay, .PlayNo = number, .Volume = 1});
}

void Sounds::SetMusic(const std::string& number, bool isEndless) {
  // Stops it first: the front end would let the same piece continue.
  if (music_ == number && isMusicEndless_ != isEndless)
    frontEnd_.Write(Audio{.Type = Audio::FileType::Bgm, .Mode = Audio::Mode::ModeExecStop, .PlayNo = -1});
  music_ = number;
  isMusicEndless_ = isEndless;
  if (hasVolumes_) PlayMusic();
}

void Sounds::PlayMusic() {
  auto number = ToNumber<int>(music_);
  if (!number) frontEnd_.Write(Audio{.Type = Audio::FileType::Bgm, .Mode = Audio::Mode::ModeExecFadeOut});
  else
    frontEnd_.Write(Audio{.Type = Audio::FileType::Bgm,
                          .Mode = Audio::Mode::ModeExecPlay,
                          .PlayNo = *number,
                          .Volume = 1,
                          .Loop = isMusicEndless_});
}

void Sounds::SetVolumes(const Game::OptionRequest& options) {
  constexpr float usualMusic = 50, usualVoice = 90, usualEffect = 70;
  auto before = options_;
  options_ = {float(options.BgmVol) / usualMusic, float(options.VoiceVol) / usualVoice,
              float(options.SeVol) / usualEffect};
  bool isFirst = !std::exchange(hasVolumes_, true);
  frontEnd_.Write(Game::AudioMixerInfo{.Volume = {1, options_[Music], options_[Voices], options_[Effects]}});
  if (isFirst && !music_.empty()) PlayMusic();
  if (isFirst) return;
  if (options_[Effects] != before[Effects]) Play(Press);
  if (options_[Voices] != before[Voices]) PlayVoice(voice_);
}

}  // namespace Kas::Standin
