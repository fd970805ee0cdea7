#include "engine/graphics/Texture.h"

#include <GLES3/gl3.h>
#include <fmt/format.h>

#include <algorithm>
#include <future>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/assets/MappedFile.h"
#include "engine/graphics/Device.h"
#include "engine/graphics/RenderTarget.h"
#include "engine/graphics/TexturePages.h"
#include "engine/scene/Scene.h"

namespace Kas {

struct Texture::State {
  std::string Name;
  int Width, Height;
  Kas::Sampling Sampling = Kas::Sampling::Smooth;
  Kas::Pixels Pixels;          // decoded pixels that aren't on the GPU yet
  Kas::Pixels FilePixels;      // the pixels as they are in the file, for ReadColor
  MappedFile File;             // the file that the picture is decoded from
  int64_t LastDrawnFrame = 0;  // number of the last frame in which it was drawn
  unsigned GpuName = 0;
  Texture::Spot Spot;
  bool IsSpotDecided = false, HasMipmaps = false;
  std::future<Kas::Pixels> PendingPixels;  // being decoded; last, so that File exists until that has ended

  ~State() {
    if (GpuName) glDeleteTextures(1, &GpuName);
    if (Spot) TexturePages::Remove(Spot);
  }

  bool LacksPixels() const { return Pixels.Bytes.empty() && !File.GetBytes().empty(); }

  /// Returns the pixels, and decodes them if necessary. This is done as late as possible, since screens have many
  /// pictures that never show.
  Kas::Pixels& GetPixels() {
    if (!LacksPixels()) return Pixels;
    try {
      Pixels = PendingPixels.valid() ? PendingPixels.get() : Kas::Pixels::Decode(File.GetBytes());
      File.FreeMemory();
    } catch (const std::exception& error) {
      Log::Error("{}: {}", Name, error.what());
      Pixels = Kas::Pixels(Width, Height);
    }
    return Pixels;
  }

  /// Copies the pixels to the GPU. A picture that changes keeps its texture, as some drivers take long to reuse the
  /// memory of a deleted one.
  void Upload() {
    GetPixels();
    bool hasTexture = GpuName;
    if (!hasTexture) glGenTextures(1, &GpuName);
    glBindTexture(GL_TEXTURE_2D, GpuName);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (Pixels.Channels == 1) {
      glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, Width, Height, 0, GL_RED, GL_UNSIGNED_BYTE, Pixels.Bytes.data());
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, GL_RED);
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_RED);
    } else {
      Pixels.MultiplyByAlpha();
      auto* bytes = Pixels.Bytes.data();
      if (hasTexture) glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, Width, Height, GL_RGBA, GL_UNSIGNED_BYTE, bytes);
      else glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, Width, Height, 0, GL_RGBA, GL_UNSIGNED_BYTE, bytes);
    }
    Pixels = {};
    HasMipmaps = false;
  }

  void SetSampling() {
    int filter = Sampling == Kas::Sampling::Smooth ? GL_LINEAR : GL_NEAREST;
    glBindTexture(GL_TEXTURE_2D, GpuName);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  }
};

Texture::Texture(std::string name, Pixels pixels, Sampling sampling)
    : state_(std::make_shared<State>(std::move(name), pixels.Width, pixels.Height, sampling, std::move(pixels))) {}

Texture::Texture(std::string name, int width, int height, unsigned gpuName, Sampling sampling)
    : state_(std::make_shared<State>(std::move(name), width, height, sampling)) {
  state_->GpuName = gpuName;
  state_->IsSpotDecided = true;
  state_->SetSampling();
}

/// The texture stays out of the shared array, whose pictures can't be changed.
Texture Texture::MakeDynamic(std::string name, Kas::Pixels first) {
  Texture texture(std::move(name), std::move(first));
  texture.state_->IsSpotDecided = true;
  return texture;
}

void Texture::Change(Kas::Pixels next) const { state_->Pixels = std::move(next); }

const bool Texture::isAdded = Scene::AddCallback(Phase::DrawInterface, [](double) {
  if (Time::Frame % 60 == 0) FreeUnused();
});

/// Frees the GPU's memory of pictures that haven't been drawn for a minute. They can be decoded again from their files.
void Texture::FreeUnused() {
  constexpr int64_t minute = 3600;
  for (auto& [name, shared] : files) {
    auto state = shared.lock();
    if (!state || !state->GpuName || state->Spot || Time::Frame < state->LastDrawnFrame + minute) continue;
    glDeleteTextures(1, &state->GpuName);
    state->GpuName = 0;
    state->HasMipmaps = false;
  }
}

Texture Texture::Open(std::string name, const FileRange& range) {
  MappedFile file(range);
  Texture texture(std::move(name), Pixels::Measure(file.GetBytes()));
  file.FreeMemory();
  texture.state_->File = std::move(file);
  return texture;
}

Texture Texture::Load(const std::string& name) {
  auto path = fmt::format("pictures/{}.png", name);
  return LoadFile(name, Files::Find(path) ? path : fmt::format("pictures/{}.jpg", name));
}

Texture Texture::LoadFile(const std::string& name, const std::string& path) {
  try {
    auto range = Files::Get(path);
    auto& shared = files[fmt::format("{} {}", range.Offset, range.File.string())];
    Texture texture;
    if ((texture.state_ = shared.lock())) return texture;
    texture = Open(name, range);
    shared = texture.state_;
    return texture;
  } catch (const std::exception& error) {
    throw std::runtime_error(fmt::format("{}: {}", name, error.what()));
  }
}

const Texture& Texture::GetWhite() {
  static const Texture white = [] {
    Pixels pixel(1, 1);
    pixel.Bytes.assign(4, 255);
    return Texture("white", std::move(pixel));
  }();
  return white;
}

const std::string& Texture::GetName() const { return state_->Name; }
int Texture::GetWidth() const { return state_->Width; }
int Texture::GetHeight() const { return state_->Height; }
bool Texture::IsSmooth() const { return state_->Sampling == Sampling::Smooth; }

uint32_t Texture::ReadColor(int x, int y) const {
  if (!state_->File.GetBytes().empty()) {  // only the file still has the colours of transparent pixels
    if (state_->FilePixels.Bytes.empty()) state_->FilePixels = Kas::Pixels::Decode(state_->File.GetBytes());
    return state_->FilePixels.GetColor(x, y);
  }
  Kas::Pixels pixel(1, 1);
  if (state_->GpuName || state_->Spot) {
    unsigned buffer = 0;
    glGenFramebuffers(1, &buffer);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, buffer);
    glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, GetGpuName(), 0);
    glReadPixels(x, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.Bytes.data());
    RenderTarget::Use(nullptr);
    glDeleteFramebuffers(1, &buffer);
  } else {
    auto& pixels = state_->GetPixels();
    if (!pixels.IsPremultiplied) return pixels.GetColor(x, y);
    std::copy_n(pixels.At(x, y), 4, pixel.Bytes.data());
  }
  pixel.DivideByAlpha();
  return pixel.GetColor(0, 0);
}

bool Texture::Prepare() const {
  if (state_->GpuName || state_->Spot || !state_->LacksPixels()) return true;
  if (!state_->PendingPixels.valid())
    state_->PendingPixels = std::async([file = state_->File.GetBytes()] {
      auto pixels = Kas::Pixels::Decode(file);
      pixels.MultiplyByAlpha();
      return pixels;
    });
  return state_->PendingPixels.wait_for(std::chrono::seconds(0)) != std::future_status::timeout;
}

unsigned Texture::GetGpuName(bool hasMipmaps) const {
  state_->LastDrawnFrame = Time::Frame;
  if (!state_->GpuName) {
    if (state_->Spot) state_->GpuName = TexturePages::MakeCopy(state_->Spot);
    else state_->Upload();
    state_->SetSampling();
  } else if (!state_->Pixels.Bytes.empty()) {
    state_->Upload();
  }
  if (hasMipmaps && !std::exchange(state_->HasMipmaps, true)) {
    glBindTexture(GL_TEXTURE_2D, state_->GpuName);
    glGenerateMipmap(GL_TEXTURE_2D);
  }
  return state_->GpuName;
}

const Texture::Spot& Texture::GetSpot() const {
  if (std::exchange(state_->IsSpotDecided, true)) return state_->Spot;
  if (IsSmooth() && !state_->GpuName && TexturePages::Accepts(GetWidth(), GetHeight()))
    state_->Spot = TexturePages::AddPicture(state_->GetPixels());
  if (state_->Spot) state_->Pixels = {};
  return state_->Spot;
}

}  // namespace Kas
