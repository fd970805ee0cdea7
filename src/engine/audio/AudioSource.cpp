#include "engine/audio/AudioSource.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alext.h>

#include <algorithm>
#include <cmath>

#include "engine/audio/AudioDevice.h"
#include "engine/audio/Spectrum.h"

namespace Kas {

REGISTER(AudioSource);

namespace {

constexpr double fade = 0.03;  // seconds: longer than what the device renders at a time
constexpr float maxGain = 4;

double GetSeconds(unsigned source) {
  ALfloat seconds = 0;
  alGetSourcef(source, AL_SEC_OFFSET, &seconds);
  return seconds;
}

int GetState(unsigned source) {
  ALint state = AL_STOPPED;
  if (source) alGetSourcei(source, AL_SOURCE_STATE, &state);
  return state;
}

/// A sound that was stopped while it played. Cutting it off at once would click, so it is turned down first.
struct FadingSound {
  unsigned Source;
  std::vector<unsigned> Buffers;
  float Gain, Release;
  double StoppedAt = GetSeconds(Source);

  /// Turns the sound down a little more. Returns whether it is over.
  bool Fade() const {
    double elapsed = GetSeconds(Source) - StoppedAt;
    alSourcef(Source, AL_GAIN, elapsed < Release ? Gain * float(1 - elapsed / Release) : 0);
    return GetState(Source) != AL_PLAYING || elapsed > Release + fade;
  }
  void Delete() const {
    alDeleteSources(1, &Source);
    alDeleteBuffers(ALsizei(Buffers.size()), Buffers.data());
  }
};
std::vector<FadingSound> fadingSounds;

}  // namespace

AudioSource::~AudioSource() {
  if (AudioDevice::IsOpen()) Stop();
}

void AudioSource::Open() {
  if (source_) return;
  AudioDevice::Open();
  alGenSources(1, &source_);
  alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);  // the sound has no position in 3D space
  alSourcef(source_, AL_MAX_GAIN, maxGain);
  gain_ = pitch_ = -1;
  openSources.push_back(this);
  Apply();
}

void AudioSource::Apply() {
  if (!source_) return;
  if (isPaused_ && GetState(source_) == AL_PLAYING && GetSeconds(source_) > pausedAt_ + fade) alSourcePause(source_);
  float gain = isPaused_ ? 0 : Volume * (Output ? Output->GetGain() : 1);
  if (gain != gain_) alSourcef(source_, AL_GAIN, gain_ = gain);
  if (Pitch != pitch_) alSourcef(source_, AL_PITCH, pitch_ = Pitch);
}

void AudioSource::SetClip(Asset<AudioClip> clip) {
  Stop();
  clip_ = std::move(clip);
}

void AudioSource::Play() {
  if (!clip_) return;
  Stop();
  reader_.emplace(clip_, IsLoop);
  Refill();
}

void AudioSource::Pause() {
  if (isPaused_) return;
  isPaused_ = true;
  if (source_) pausedAt_ = GetSeconds(source_);
  Apply();
}

void AudioSource::Resume() {
  isPaused_ = false;
  Apply();
  if (GetState(source_) == AL_PAUSED) alSourcePlay(source_);
  else if (reader_) Refill();
}

void AudioSource::Stop() {
  Clear();
  reader_.reset();
  isPaused_ = false;
}

bool AudioSource::IsPlaying() const { return !isPaused_ && GetState(source_) == AL_PLAYING; }

void AudioSource::SetPosition(int sample) {
  if (!reader_) return;
  Clear();
  reader_->Seek(size_t(std::max(sample, 0)));
  Refill();
}

int AudioSource::GetPosition() const {
  auto piece = std::find_if(pieces_.begin(), pieces_.end(), [](auto& each) { return each.Buffer; });
  if (!reader_ || piece == pieces_.end()) return 0;
  return int((piece->Start + size_t(GetOffset())) % clip_->GetSampleCount());
}

int AudioSource::GetOffset() const {
  ALint sample = 0;
  if (source_) alGetSourcei(source_, AL_SAMPLE_OFFSET, &sample);
  return sample;
}

void AudioSource::GetSpectrum(std::span<float> levels) const {
  std::fill(levels.begin(), levels.end(), 0.0f);
  if (!clip_ || !IsPlaying()) return;
  double step = double(clip_->GetRate()) * Pitch / AudioDevice::GetRate();
  std::vector<float> samples(levels.size() * 2);
  double position = GetOffset() - step * double(samples.size());
  if (!pieces_.front().Buffer) position += double(pieces_.front().GetCount());
  auto start = int64_t(std::floor(position));
  position -= double(start);
  auto recent = GetLeftSamples(start, size_t(position + step * double(samples.size())) + 2);
  for (auto& sample : samples) {
    auto index = size_t(position);
    auto fraction = float(position - double(index));
    sample = Volume / 32768 * (recent[index] * (1 - fraction) + recent[index + 1] * fraction);
    position += step;
  }
  Spectrum::Read(samples, levels);
}

std::vector<float> AudioSource::GetLeftSamples(int64_t start, size_t count) const {
  std::vector<float> left(count);
  auto pieceStart = -start;  // where the piece begins in the result
  for (auto& piece : pieces_) {
    auto from = std::max<int64_t>(pieceStart, 0), pieceEnd = pieceStart + int64_t(piece.GetCount());
    for (auto i = from; i < std::min(pieceEnd, int64_t(count)); ++i)
      left[size_t(i)] = piece.Samples[size_t((i - pieceStart) * piece.Channels)];
    pieceStart = pieceEnd;
  }
  return left;
}

void AudioSource::RefillAll() {
  std::erase_if(fadingSounds, [](auto& sound) {
    bool isOver = sound.Fade();
    if (isOver) sound.Delete();
    return isOver;
  });
  for (auto* source : openSources)
    if (!source->isPaused_) source->reader_ ? source->Refill() : source->DropPlayed();
}

/// Lets sounds continue where they were. A device that is gone no longer reports positions, so its sounds continue from
/// the start of the piece that was playing.
void AudioSource::MoveAll(const std::function<void()>& open) {
  struct Sound {
    AudioSource* Source;
    int Offset;
    std::deque<Piece> Pieces;
  };
  std::vector<Sound> sounds;
  for (auto* source : std::vector(openSources)) {
    sounds.push_back({source, source->GetOffset(), source->pieces_});
    source->Clear();
  }
  for (auto& sound : fadingSounds) sound.Delete();
  fadingSounds.clear();
  open();
  for (auto& [source, offset, pieces] : sounds) {
    source->Open();
    for (auto& piece : pieces)
      piece.Buffer ? source->Queue(std::move(piece)) : source->pieces_.push_back(std::move(piece));
    alSourcei(source->source_, AL_SAMPLE_OFFSET, offset);
    if (source->GetQueuedSeconds() > 0) alSourcePlay(source->source_);  // Apply soon pauses it again if it was paused
  }
}

/// Queues the clip's next pieces, far enough ahead that a long frame doesn't interrupt the sound.
void AudioSource::Refill() {
  constexpr double ahead = 2, piece = 0.25;  // seconds
  Open();
  bool wasIdle = !IsPlaying();
  DropPlayed();
  while (GetQueuedSeconds() < ahead) {
    auto start = reader_->GetPosition();
    auto samples = reader_->Read(size_t(clip_->GetRate() * piece));
    if (samples.empty()) break;
    Queue({0, start, clip_->GetChannels(), clip_->GetRate(), std::move(samples)});
  }
  if (wasIdle) PlayQueued();
}

void AudioSource::Feed(std::span<const int16_t> samples, int channels, int rate) {
  if (clip_) SetClip(None);
  Open();
  bool wasIdle = !IsPlaying();
  DropPlayed();
  Apply();
  Queue({0, 0, channels, rate, {samples.begin(), samples.end()}});
  if (wasIdle) PlayQueued();
}

void AudioSource::Queue(Piece piece) {
  // Mono sounds are played on both sides: the device would place them in the middle, which makes them softer.
  std::vector<int16_t> stereo;
  if (piece.Channels == 1)
    for (auto sample : piece.Samples) stereo.insert(stereo.end(), {sample, sample});
  auto& samples = piece.Channels == 1 ? stereo : piece.Samples;
  alGenBuffers(1, &piece.Buffer);
  alBufferData(piece.Buffer, AL_FORMAT_STEREO16, samples.data(), ALsizei(samples.size() * sizeof samples[0]),
               piece.Rate);
  alSourceQueueBuffers(source_, 1, &piece.Buffer);
  pieces_.push_back(std::move(piece));
}

/// Plays the queue. Call it only if the source wasn't playing before DropPlayed: a source that has stopped since then
/// would repeat its last pieces.
void AudioSource::PlayQueued() {
  if (!isPaused_ && GetQueuedSeconds() > 0) alSourcePlay(source_);
}

void AudioSource::DropPlayed() {
  ALint count = 0;
  alGetSourcei(source_, AL_BUFFERS_PROCESSED, &count);
  for (; count > 0; --count) {
    if (!pieces_.front().Buffer) pieces_.pop_front();
    auto& piece = pieces_.front();
    alSourceUnqueueBuffers(source_, 1, &piece.Buffer);
    alDeleteBuffers(1, &piece.Buffer);
    piece.Buffer = 0;
  }
}

double AudioSource::GetQueuedSeconds() const {
  double seconds = 0;
  for (auto& piece : pieces_)
    if (piece.Buffer) seconds += double(piece.GetCount()) / piece.Rate;
  return seconds;
}

double AudioSource::GetUnplayedSeconds() const {
  if (GetState(source_) == AL_STOPPED) return 0;
  ALdouble offsetAndLatency[2];  // the position in the queue, and the device's delay
  alGetSourcedvSOFT(source_, AL_SEC_OFFSET_LATENCY_SOFT, offsetAndLatency);
  return std::max(0.0, GetQueuedSeconds() - offsetAndLatency[0] + offsetAndLatency[1]);
}

void AudioSource::Clear() {
  if (!source_) return;
  FadingSound sound{source_, {}, gain_, Release};
  for (auto& piece : pieces_)
    if (piece.Buffer) sound.Buffers.push_back(piece.Buffer);
  sound.Fade();
  fadingSounds.push_back(std::move(sound));
  pieces_.clear();
  source_ = 0;
  std::erase(openSources, this);
}

}  // namespace Kas
