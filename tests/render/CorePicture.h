#pragma once

#include "core/CamScaler.h"
#include "engine/assets/BundleLoader.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/graphics/GlyphMaker.h"
#include "render/CameraManager.h"
#include "render/FontManager.h"
#include "render/SpriteManager.h"
#include "tests/Picture.h"
#include "tests/content/ContentTest.h"

namespace Kas {

/// Plays the core's part for the renderers: writes records and messages, and looks at the picture.
class CorePictureTest : public ContentTest {
 protected:
  CorePictureTest() {
    Device::OpenOffscreen(960, 540);
    Scene::IsDrawn = true;
    CamScaler::ResetAspect();
    std::fill(std::begin(SpriteMemBlock), std::end(SpriteMemBlock), SpriteMem{});
    Templates::Get("CorePicture").Copy(Scene::GetRoot()).SetActive(true);
    FontManager::Instance->SetLanguage(Master::LangType::Ja);
    Scene::Step(0);
  }
  ~CorePictureTest() override {
    Scene::IsDrawn = false;
    SavePicture();
  }

  /// Adds a sprite that shows all of its texture on a part of the core's screen.
  SpriteMem& Add(int kind, float x, float y, float width, float height, int texture) {
    auto& sprite = SpriteMemBlock[kind * 1024 + counts_[kind]++];
    sprite = {};
    for (int i = 0; i < 4; ++i)
      sprite.Pos[i] = {x + width * float(i / 2), y + height * float(i % 2), i / 2 ? 10000.f : 0, i % 2 ? 10000.f : 0};
    std::fill(sprite.Color, sprite.Color + 4, -1);
    sprite.AlphaMode = Game::CoreBlendMode::BlendAlpha;
    sprite.TexFileNo = texture;
    sprite.Alpha = 255;
    sprite.FilterX_ = sprite.FilterY_ = 1;
    sprite.Scale = 1;
    sprite.Pri = 100;
    return sprite;
  }

  void SetTexture(int number, const Texture& texture) {
    SpriteManager::Instance->SetTexture(number,
                                        RcObject<Texture>(Asset<Texture>(std::make_shared<const Texture>(texture))));
  }

  /// Returns a picture of title 1's story, as the game loads it.
  static Texture LoadPicture(const std::string& name) {
    auto folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packs/ka1";
    auto path = "Android/ka1/data/all/cg/" + name + ".ab";
    for (auto& file : std::filesystem::directory_iterator(folder)) {
      auto range = PackFileSystem(file.path()).GetRange(path);
      if (!range) continue;
      BundleLoader loader(*range);
      while (!loader.Step()) std::this_thread::yield();
      return *loader.GetBundle()->Find<Texture>(name);
    }
    throw std::runtime_error(path + " is in no pack");
  }

  /// Draws what was added since the last call.
  void Draw() {
    SpriteLists lists;
    for (int kind : {0, 1}) {
      auto list = std::make_shared<Game::SpriteList>();
      list->Kind = kind;
      list->SpriteCount = std::exchange(counts_[kind], 0);
      lists[kind] = list;
    }
    SpriteManager::Instance->SetSprite(lists);
    FontManager::Instance->DrawFont(frame_);
    CameraManager::Instance->DrawFrame(frame_);
    CameraManager::Instance->GetPostEffect2D().GameUpdate();
    Scene::Step(0);
    GlyphMaker::WaitForGlyphs();
    Scene::Step(0);
  }

  /// Returns the colour at a point of the core's screen; red is the lowest byte.
  uint32_t GetColor(float x, float y) {
    float scale = 540.f / 544, left = (960 - 960 * scale) / 2;
    return Device::ReadScreen().GetColor(int(left + x * scale), int(540 - y * scale));
  }

  Game::DrawFrame frame_;
  int counts_[2] = {};
};

}  // namespace Kas
