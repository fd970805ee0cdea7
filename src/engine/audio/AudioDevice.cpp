#include "engine/audio/AudioDevice.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

#include <algorithm>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "engine/Log.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/Scene.h"

namespace Kas {
namespace {

constexpr int MemoryRate = 48000;

struct Output {
  ALCdevice* Device = nullptr;
  ALCcontext* Context = nullptr;
  bool IsMemory = false;
  double Due = 0;  // samples that the next frame has to render

  void Use(ALCdevice* device, const ALCint* attributes) {
    Device = device;
    Context = alcCreateContext(device, attributes);
    if (!Context) throw std::runtime_error("the sound device can't be used");
    alcMakeContextCurrent(Context);
  }
  ~Output() {
    if (!Device) return;
    alcMakeContextCurrent(nullptr);
    alcDestroyContext(Context);
    alcCloseDevice(Device);
  }
} output;
std::once_flag isOpened;

const bool isJoined = Scene::Join(Phase::Events, [](double) { AudioDevice::Advance(Time::UnscaledStep); });

}  // namespace

void AudioDevice::OpenSpeakers() {
  auto* device = alcOpenDevice(nullptr);
  if (device) std::call_once(isOpened, [&] { output.Use(device, nullptr); });
  else Log::Write(LogLevel::Warning, "there is no sound device");
}

void AudioDevice::Open() {
  std::call_once(isOpened, [] {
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
    output.IsMemory = true;
    output.Use(alcLoopbackOpenDeviceSOFT(nullptr), attributes);
  });
}

bool AudioDevice::IsOpen() { return alcGetCurrentContext(); }

int AudioDevice::GetRate() {
  Open();
  ALCint rate = MemoryRate;
  alcGetIntegerv(output.Device, ALC_FREQUENCY, 1, &rate);
  return rate;
}

void AudioDevice::Advance(double seconds) {
  AudioSource::RefillAll();
  if (!output.IsMemory) return;
  static std::vector<float> samples;
  output.Due += seconds * MemoryRate;
  auto count = size_t(output.Due + 1e-6);  // a sample that only rounding has cut isn't late
  output.Due -= double(count);
  samples.resize(count * 2);
  for (size_t done = 0; done < count; AudioSource::RefillAll()) {
    auto part = std::min<size_t>(count - done, MemoryRate / 2);
    alcRenderSamplesSOFT(output.Device, &samples[done * 2], ALCsizei(part));
    done += part;
  }
  if (Heard) Heard(samples);
}

void AudioDevice::Pause(bool isPaused) {
  if (output.IsMemory || !output.Device) return;
  if (isPaused) alcDevicePauseSOFT(output.Device);
  else alcDeviceResumeSOFT(output.Device);
}

}  // namespace Kas
