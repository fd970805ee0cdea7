#include "engine/audio/AudioDevice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <chrono>
#include <cstring>
#include <future>
#include <memory>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "engine/Log.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Scene.h"

namespace Kas {
namespace {

constexpr int MemoryRate = 48000;
bool rendersToMemory = false;

struct CloseOutput {
  void operator()(ALCcontext* context) const {
    auto* device = alcGetContextsDevice(context);
    if (!rendersToMemory && alcGetCurrentContext() == context) {  // the program ends: music that is cut off would click
      alListenerf(AL_GAIN, 0);
      std::this_thread::sleep_for(std::chrono::milliseconds(150));  // until the speakers have got it
    }
    if (alcGetCurrentContext() == context) alcMakeContextCurrent(nullptr);
    alcDestroyContext(context);
    alcCloseDevice(device);
  }
};
using Output = std::unique_ptr<ALCcontext, CloseOutput>;

Output output;
std::once_flag isOpened;
bool wantsSpeakers = false;
double samplesDue = 0;  // samples that the next frame has to render into memory

ALCdevice* GetDevice() { return output ? alcGetContextsDevice(output.get()) : nullptr; }

void Use(Output next) {
  alcMakeContextCurrent(next.get());
  output = std::move(next);
}

/// None if the device can't be used.
Output OpenOutput(ALCdevice* device, const ALCint* attributes = nullptr) {
  auto* context = device ? alcCreateContext(device, attributes) : nullptr;
  if (device && !context) alcCloseDevice(device);
  return Output(context);
}

void UseMemory() {
  const ALCint attributes[] = {ALC_FORMAT_CHANNELS_SOFT,
                               ALC_STEREO_SOFT,
                               ALC_FORMAT_TYPE_SOFT,
                               ALC_FLOAT_SOFT,
                               ALC_FREQUENCY,
                               MemoryRate,
                               ALC_HRTF_SOFT,
                               ALC_FALSE,
                               ALC_OUTPUT_LIMITER_SOFT,
                               ALC_FALSE,
                               0};
  auto memory = OpenOutput(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
  if (!memory) throw std::runtime_error("OpenAL can't open its loopback device");
  rendersToMemory = true;
  Use(std::move(memory));
}

void UseSpeakers(Output speakers) {
  rendersToMemory = false;
  Use(std::move(speakers));
}

/// After a failure, tries again only once the list of devices has changed: the system logs a page about each failure.
Output FindSpeakers() {
  static std::optional<std::string> failedDevices;
  std::string devices;
  for (auto* name = alcGetString(nullptr, ALC_ALL_DEVICES_SPECIFIER); name && *name; name += std::strlen(name) + 1)
    devices.append(name).append(1, '\n');
  if (devices == failedDevices) return {};
  auto speakers = OpenOutput(alcOpenDevice(nullptr));
  failedDevices = speakers ? std::nullopt : std::optional(devices);
  return speakers;
}

/// Plays into memory when the speakers are gone, and looks for new ones from time to time.
void WatchSpeakers() {
  using namespace std::chrono_literals;
  static std::future<Output> search;
  static double nextSearch = 0;
  ALCint isConnected = ALC_TRUE;
  if (!rendersToMemory) alcGetIntegerv(GetDevice(), ALC_CONNECTED, 1, &isConnected);
  if (!isConnected) {
    Log::Warning("the sound device is gone; the program looks for another");
    AudioSource::MoveAll(UseMemory);
    nextSearch = Time::Real;
  }
  if (!rendersToMemory) return;
  if (!search.valid() && Time::Real >= nextSearch) {
    nextSearch = Time::Real + 3;
    search = std::async(std::launch::async, FindSpeakers);
  }
  if (!search.valid() || search.wait_for(0s) != std::future_status::ready) return;
  // A sound server that doesn't respond blocks all of OpenAL, and the game with it. So the longer a search has taken,
  // the later we search again.
  nextSearch = std::max(nextSearch, Time::Real + 10 * (Time::Real - nextSearch));
  if (auto speakers = search.get()) AudioSource::MoveAll([&] { UseSpeakers(std::move(speakers)); });
}

const bool isAdded = Scene::AddCallback(Phase::Events, [](double) { AudioDevice::Advance(Time::UnscaledStep); });

}  // namespace

void AudioDevice::OpenSpeakers() {
  wantsSpeakers = true;
  std::call_once(isOpened, [] {
    if (auto speakers = FindSpeakers()) return UseSpeakers(std::move(speakers));
    Log::Warning("no sound device can be opened; the program is silent until another appears");
    UseMemory();
  });
}

void AudioDevice::Open() { std::call_once(isOpened, UseMemory); }

bool AudioDevice::IsOpen() { return alcGetCurrentContext(); }

int AudioDevice::GetRate() {
  Open();
  ALCint rate = MemoryRate;
  alcGetIntegerv(GetDevice(), ALC_FREQUENCY, 1, &rate);
  return rate;
}

void AudioDevice::Advance(double seconds) {
  if (wantsSpeakers) WatchSpeakers();
  AudioSource::RefillAll();
  if (!rendersToMemory) return;
  static std::vector<float> samples;
  samplesDue += seconds * MemoryRate;
  auto count = size_t(samplesDue + 1e-6);  // doesn't lose a sample to a rounding error
  samplesDue -= double(count);
  samples.resize(count * 2);
  for (size_t done = 0; done < count; AudioSource::RefillAll()) {
    auto part = std::min<size_t>(count - done, MemoryRate / 2);
    alcRenderSamplesSOFT(GetDevice(), &samples[done * 2], ALCsizei(part));
    done += part;
  }
  if (OnSamples) OnSamples(samples);
}

void AudioDevice::Pause(bool isPaused) {
  if (rendersToMemory || !output) return;
  if (isPaused) alcDevicePauseSOFT(GetDevice());
  else alcDeviceResumeSOFT(GetDevice());
}

}  // namespace Kas
