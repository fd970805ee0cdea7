#include "engine/audio/Spectrum.h"

#include <cmath>
#include <map>
#include <numbers>
#include <stdexcept>
#include <vector>

extern "C" {
#include <libavutil/mem.h>
#include <libavutil/tx.h>
}

namespace Kas::Spectrum {
namespace {

/// The window and buffers for spectra of one size, which are made only once.
struct Transform {
  explicit Transform(size_t size) : Window(size), In(size), Out(size + 2) {
    float scale = 1;
    if (av_tx_init(&Context, &Run, AV_TX_FLOAT_RDFT, 0, int(size), &scale, AV_TX_UNALIGNED) < 0)
      throw std::invalid_argument("there is no spectrum of this size");
    constexpr double coefficients[] = {0.35875, -0.48829, 0.14128, -0.01168};
    for (size_t i = 0; i < size; i++)
      for (int k = 0; k < 4; k++)
        Window[i] += float(coefficients[k] * std::cos(2 * std::numbers::pi * k * double(i) / double(size)));
    Scale = 2 / float(coefficients[0] * double(size));
  }
  ~Transform() { av_tx_uninit(&Context); }

  AVTXContext* Context = nullptr;
  av_tx_fn Run = nullptr;
  std::vector<float> Window, In, Out;
  float Scale = 1;
};

}  // namespace

void Read(std::span<const float> samples, std::span<float> levels) {
  static std::map<size_t, Transform> transforms;
  auto& transform = transforms.try_emplace(samples.size(), samples.size()).first->second;
  for (size_t i = 0; i < samples.size(); i++) transform.In[i] = samples[i] * transform.Window[i];
  transform.Run(transform.Context, transform.Out.data(), transform.In.data(), sizeof(float));
  for (size_t i = 0; i < levels.size(); i++) {
    float real = transform.Out[2 * i], imaginary = transform.Out[2 * i + 1];
    levels[i] = std::sqrt(real * real + imaginary * imaginary) * transform.Scale;
  }
}

}  // namespace Kas::Spectrum
