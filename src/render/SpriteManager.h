#pragma once

#include "core/FrameHooks.h"
#include "core/Singleton.h"
#include "protocol/game/SpriteList.h"
#include "protocol/game/Textures.h"
#include "protocol/game_ka2/Queries.h"
#include "render/SpriteLayer.h"
#include "render/SpriteShape.h"
#include "render/TextureSlots.h"

namespace Kas {

using SpriteLists = std::shared_ptr<const Game::SpriteList>[2];  // indexed by kind; none if the core sent no list

/// Draws the core's sprites, and keeps the textures to which the core refers by number.
class SpriteManager : public MonoSingleton<SpriteManager> {
 public:
  FIELD(Ref<SpriteLayer>, Back);   // list 0
  FIELD(Ref<SpriteLayer>, Front);  // list 1, and all texts
  SETTING(bool, ShowErrorTextureInfo, false);
  SETTING(bool, UseDummyTexture, false);  // for sprites whose texture is missing

  static constexpr int MovieFrame = -2;  // the texture number of the playing movie
  static inline constinit Hook<Texture()> GetMovieTexture;

  /// Shows the lists that the core sent for this picture. Their records are in the shared memory block.
  void SetSprite(const SpriteLists& lists);
  /// If enabled, frames without a list keep the earlier sprites, unless the picture is faded to black. The name says
  /// the opposite.
  void SetCleanAtNoDraw(bool isOn) { keepsSprites_ = isOn; }
  /// Drops all numbered textures, since the next core assigns its own numbers.
  void ForgetCore() { slots_ = {}, keepsSprites_ = false; }

  Texture GetTexture(int number) const;
  std::shared_ptr<RenderTarget> GetCapture(int number) const;
  void MarkCaptureFilled(int number) { slots_.MarkFilled(number); }

  Game::GimAddrLoadResult LoadTexture(const Game::GimAddrLoad& request);
  void SetTexture(int number, const RcObject<Texture>& texture) { slots_.Set(number, texture); }
  Game::UnloadTextureResult UnloadTexture(int number);
  Game::CreateScreenCaptureResult CreateScreenCapture(const Game::CreateScreenCapture& request);
  GameKa2::Ka2SpotGetColorResult Ka2SpotGetColor(const GameKa2::Ka2SpotGetColor& request) const;

 private:
  void AddSprite(int kind, int number, const SpriteMem& sprite);
  void CreateBreakPoly(int number, const SpriteMem& sprite);
  const TextureSlots::Slot* FindSlot(const SpriteMem& sprite);

  TextureSlots slots_;
  TextureSlots::Slot dummy_, movie_;
  Rectangle visibleArea_;  // of the canvas
  bool keepsSprites_ = false;
};

}  // namespace Kas
