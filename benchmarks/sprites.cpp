#include <GLES3/gl3.h>
#include <SDL.h>

#include "benchmarks/Benchmark.h"
#include "core/CamScaler.h"
#include "core/SharedRecords.h"
#include "engine/assets/Files.h"
#include "engine/graphics/Device.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "render/CameraManager.h"
#include "render/SpriteManager.h"

using namespace Kas;

namespace {

constexpr int width = 960, height = 544, listSize = 1024, textures = 16, size = 32, frames = 10;

struct Place {
  float X, Y;
  int Texture;
  bool IsAdded;
};

/// Spreads the sprites over the screen, so that neighbours differ in texture and blending.
Place GetPlace(int number) {
  return {float(number * 37 % (width - size)), float(number * 101 % (height - size)), number % textures,
          number % 3 == 0};
}

Pixels MakePicture(int number) {
  Pixels pixels(64, 64);
  for (int i = 0; i < 64 * 64; ++i) {
    uint8_t color[] = {uint8_t(number * 16), uint8_t(i), uint8_t(i / 16), uint8_t(i / 32 + 100)};
    std::copy(color, color + 4, &pixels.Bytes[size_t(i) * 4]);
  }
  return pixels;
}

void FillRecords() {
  for (int number = 0; number < 2 * listSize; ++number) {
    auto place = GetPlace(number);
    auto& sprite = SpriteMemBlock[number] = {};
    for (int i = 0; i < 4; ++i)
      sprite.Pos[i] = {place.X + size * float(i / 2), place.Y + size * float(i % 2), i / 2 ? 64.f : 0,
                       i % 2 ? 64.f : 0};
    std::fill(sprite.Color, sprite.Color + 4, -1);
    sprite.AlphaMode = place.IsAdded ? Game::CoreBlendMode::BlendAdd : Game::CoreBlendMode::BlendAlpha;
    sprite.TexFileNo = place.Texture;
    sprite.FilterX_ = sprite.FilterY_ = 1;
    sprite.Pri = number * 7 % 500;
  }
}

void Gather() {
  SpriteLists lists;
  for (int kind : {0, 1}) {
    auto list = std::make_shared<Game::SpriteList>();
    list->Kind = kind;
    list->SpriteCount = listSize;
    lists[kind] = list;
  }
  auto& manager = *SpriteManager::Instance;
  manager.SetSprite(lists);
  manager.Back->Gather();
  manager.Front->Gather();
}

/// Seconds for one frame, with everything that belongs to it.
double DrawOurs() {
  auto& manager = *SpriteManager::Instance;
  return Measure([&] {
           for (int i = 0; i < frames; ++i) {
             Gather();
             Device::Clear();
             for (auto* layer : {&*manager.Back, &*manager.Front}) layer->Draw(*CameraManager::Instance->Camera2D);
             glFinish();
           }
         }) /
         frames;
}

double DrawWithSdl() {
  SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
  SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
  auto* window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL);
  auto* renderer = SDL_CreateRenderer(window, -1, 0);
  if (!renderer) throw std::runtime_error(SDL_GetError());
  std::vector<SDL_Texture*> pictures;
  for (int i = 0; i < textures; ++i) {
    auto pixels = MakePicture(i);
    pictures.push_back(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, 64, 64));
    SDL_UpdateTexture(pictures.back(), nullptr, pixels.Bytes.data(), 256);
  }
  double seconds = Measure([&] {
                     for (int i = 0; i < frames; ++i) {
                       SDL_RenderClear(renderer);
                       for (int number = 0; number < 2 * listSize; ++number) {
                         auto place = GetPlace(number);
                         auto* picture = pictures[size_t(place.Texture)];
                         SDL_SetTextureBlendMode(picture, place.IsAdded ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
                         SDL_FRect to{place.X, place.Y, size, size};
                         SDL_RenderCopyF(renderer, picture, nullptr, &to);
                       }
                       SDL_RenderFlush(renderer);
                       glFinish();
                     }
                   }) /
                   frames;
  SDL_Quit();
  return seconds;
}

}  // namespace

int main() {
  Files::MountPack(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "base.tp");
  Files::MountPack(std::filesystem::read_symlink("/proc/self/exe").parent_path() / "fonts.tp");
  Device::OpenOffscreen(width, height);
  CamScaler::ResetAspect();
  Templates::Get("CorePicture").Copy(Scene::GetRoot()).SetActive(true);
  for (int i = 0; i < textures; ++i)
    SpriteManager::Instance->SetTexture(
        i, RcObject<Texture>(Asset<Texture>(std::make_shared<const Texture>("test", MakePicture(i)))));
  Scene::Step();
  FillRecords();
  Report report("sprites");
  report.Add("gathering 2,048 sprites, to stay under 0.2 ms", Measure(Gather, 200), 0.0002);
  double ours = DrawOurs();
  fmt::print("{} draw calls\n", SpriteManager::Instance->Back->GetBatch().GetDrawCalls() +
                                    SpriteManager::Instance->Front->GetBatch().GetDrawCalls());
  report.Add("drawing them, against SDL's renderer (1.5 times as fast is wanted)", ours, DrawWithSdl());
}
