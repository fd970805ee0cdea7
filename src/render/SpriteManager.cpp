#include "render/SpriteManager.h"

#include <cmath>

#include "content/PkgResourceManager.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/LogOnce.h"
#include "core/SharedRecords.h"
#include "engine/graphics/Device.h"
#include "engine/platform/Input.h"
#include "protocol/Handlers.h"
#include "render/BlendLook.h"
#include "render/CameraManager.h"
#include "render/FontManager.h"

namespace Kas {

REGISTER(SpriteManager);

namespace {

using enum Game::CoreBlendMode;
using Paint = BlendLook::Paint;
constexpr int listSize = 1024;

uint32_t ScaleColor(uint32_t color, float factor) {
  auto scaled = UnpackColor(color);
  return PackColor({scaled.R * factor, scaled.G * factor, scaled.B * factor, scaled.A});
}

void SetColors(SpriteQuad& quad, Paint paint) {
  if (paint == Paint::Corners) return;
  uint32_t first = quad.Corners[0].Color;
  float flicker = 0.85f + 0.15f * float(std::sin(Time::Game * 25));
  for (auto& [position, uv, color] : quad.Corners) switch (paint) {
      case Paint::Corners:
        break;
      case Paint::Swapped:  // this word has blue in the lowest byte
        color = (first & 0xFF00FF00) | (first & 0xFF) << 16 | (first >> 16 & 0xFF);
        break;
      case Paint::First:
        color = first;
        break;
      case Paint::Inverse:
        color = first ^ 0xFFFFFF;
        break;
      case Paint::Flicker:
        color = ScaleColor(color, flicker);
    }
}

int GetOrder(int priority) {
  if (priority > 32767)
    LogOnce(LogLevel::Info, fmt::format("[SpriteManager] [SetSprite] sortOrder:{} -> 32767", priority));
  return std::clamp(priority, -32768, 32767);
}

}  // namespace

// ---- The frame's sprites

void SpriteManager::SetSprite(const SpriteLists& lists) {
  bool hasFiles = PkgResourceManager::HasInstance();
  dummy_ = TextureSlots::MakeSlot(hasFiles ? PkgResourceManager::Instance->GetDummyTexture() : Texture::GetWhite());
  movie_ = TextureSlots::MakeSlot(GetMovieTexture());
  auto& cameras = *CameraManager::Instance;
  visibleArea_ = {cameras.Camera2dLeft, -cameras.Camera2dTop, cameras.Camera2dRight - cameras.Camera2dLeft,
                  cameras.Camera2dBottom + cameras.Camera2dTop};
  for (int kind : {0, 1}) {
    auto& list = lists[kind];
    if (keepsSprites_ && !list && !cameras.Is2DCameraFadeBlack()) continue;
    auto& layer = kind == 0 ? *Back : *Front;
    layer.Sprites.clear();
    layer.MarkDirty();
    int count = list ? std::clamp(list->SpriteCount, 0, listSize) : 0;
    for (int number = 0; number < count; ++number) AddSprite(kind, number, SpriteMemBlock[kind * listSize + number]);
  }
}

/// Returns the texture for a sprite, or none if the sprite can't be shown.
const TextureSlots::Slot* SpriteManager::FindSlot(const SpriteMem& sprite) {
  if (sprite.Code != 0) return &dummy_;
  auto* slot = sprite.TexFileNo == MovieFrame       ? &movie_
               : slots_.IsPending(sprite.TexFileNo) ? nullptr
                                                    : slots_.Find(sprite.TexFileNo);
  if (slot && slot->Texture) return slot;
  bool needsNoTexture = sprite.IsPoly() || sprite.AlphaMode == BlendColor || sprite.AlphaMode == BlendNegaColor ||
                        sprite.AlphaMode == BlendMonochromatic;
  return needsNoTexture || UseDummyTexture ? &dummy_ : nullptr;
}

void SpriteManager::AddSprite(int kind, int number, const SpriteMem& sprite) {
  if (sprite.IsBreakPoly()) return CreateBreakPoly(number, sprite);
  auto* slot = FindSlot(sprite);
  if (!slot) {
    if (ShowErrorTextureInfo)
      LogOnce(LogLevel::Error, fmt::format("Null Texture tex:{} sprite:{}", sprite.TexFileNo, number));
    return;
  }
  if (Input::Now().LastButtonDevice == InputDevice::Keys ? slot->IsForPad : slot->IsForKeys) return;
  auto& texture = slot->Texture;
  SpriteShape shape(sprite, {.Width = float(texture.GetWidth()),
                             .Height = float(texture.GetHeight()),
                             .IsDoubleResolution = slot->IsDoubleResolution,
                             .IsKa1 = GameSetting::IsKa1,
                             .VisibleArea = visibleArea_});
  auto& look = BlendLook::Of(sprite.AlphaMode);
  auto& quads = (kind == 0 ? *Back : *Front).Sprites;
  auto& quad = quads.emplace_back();
  quad.Order = std::min(GetOrder(sprite.Pri) + slot->IsRaised, 32767);
  quad.Number = number;
  std::copy(shape.Corners, shape.Corners + 4, quad.Corners);
  quad.Texture = texture;
  if (sprite.Code != 0 && FontManager::HasInstance() && FontManager::Instance->SetFontSprite(sprite, quad)) return;
  quad.Blend = look.Blend;
  constexpr int grayPalette = 256;
  bool isGray = sprite.AlphaMode == BlendAlpha && sprite.PalType == grayPalette;
  quad.Tint = isGray ? Tint::Gray : look.Tint;
  SetColors(quad, look.Colors);
  quad.IsClipped = sprite.IsSccisorMode();
  auto [left, top, right, bottom] = sprite.SccisorPos;
  quad.Clip = {left, AppUtil::NativeHeight - bottom, right - left, bottom - top};
}

/// Adds a backdrop that covers the whole screen. It always belongs to list 1, even if the core sent it in list 0.
void SpriteManager::CreateBreakPoly(int number, const SpriteMem& sprite) {
  auto& quads = Front->Sprites;
  std::erase_if(quads, [number](const SpriteQuad& quad) { return quad.Number == number; });
  auto& quad = quads.emplace_back();
  quad.Order = GetOrder(sprite.Pri);
  quad.Number = number;
  quad.Texture = dummy_.Texture;
  auto width = 2 * float(Device::GetWidth()), height = 2 * float(Device::GetHeight());
  auto tint = UnpackColor(uint32_t(sprite.Color[0]));
  tint.A *= float(std::clamp(sprite.Alpha, 0, 255)) / 255;
  constexpr int colors[] = {1, 0, 3, 2};  // this record counts its corners from below
  for (int i = 0; i < 4; ++i) {
    auto corner = UnpackColor(uint32_t(sprite.Color[colors[i]]));
    quad.Corners[i] = {{i >= 2 ? width : -width, i % 2 ? -height : height},
                       {float(i >= 2), float(i % 2 == 0)},
                       PackColor({corner.R * tint.R, corner.G * tint.G, corner.B * tint.B, corner.A * tint.A})};
  }
  Front->MarkDirty();
}

// ---- Textures by number

Texture SpriteManager::GetTexture(int number) const {
  auto* slot = slots_.Find(number);
  return slot ? slot->Texture : Texture();
}

std::shared_ptr<RenderTarget> SpriteManager::GetCapture(int number) const {
  auto* slot = slots_.Find(number);
  return slot ? slot->Capture : nullptr;
}

Game::GimAddrLoadResult SpriteManager::LoadTexture(const Game::GimAddrLoad& request) {
  RcObject<Texture> texture;
  try {
    texture = PkgResourceManager::Instance->LoadAsset<Texture>(request.Address, -1);
  } catch (const std::exception& error) {
    Log::Exception(error);
    return {.Error = true};
  }
  SetTexture(request.TexNo, texture);
  if (!texture) return {.Error = true};
  return {.Width = texture.GetValue()->GetWidth(), .Height = texture.GetValue()->GetHeight()};
}

Game::UnloadTextureResult SpriteManager::UnloadTexture(int number) {
  if (slots_.Remove(number)) return {};
  Log::Error("SpriteManager: texture no {} not found", number);
  return {.Error = true};
}

Game::CreateScreenCaptureResult SpriteManager::CreateScreenCapture(const Game::CreateScreenCapture& request) {
  auto size = CameraManager::GetCaptureTextureSize();
  int width = int(size.X), height = int(size.Y);
  slots_.SetCapture(request.TexNo,
                    std::make_shared<RenderTarget>(fmt::format("capture {}", request.TexNo), width, height));
  return {.Width = width, .Height = height};
}

GameKa2::Ka2SpotGetColorResult SpriteManager::Ka2SpotGetColor(const GameKa2::Ka2SpotGetColor& request) const {
  auto* slot = slots_.Find(request.TexNo);
  if (!slot || !slot->Texture || slot->Capture)
    throw std::runtime_error(fmt::format("texture no {} has no colours to read", request.TexNo));
  int64_t width = slot->Texture.GetWidth(), height = slot->Texture.GetHeight();
  auto x = std::clamp<int64_t>(width * request.X / AppUtil::NativeWidth, 0, width - 1);
  auto y = std::clamp<int64_t>(height - height * request.Y / AppUtil::NativeHeight, 0, height - 1);
  uint32_t color = slot->Texture.ReadColor(int(x), int(y));
  return {.Color = {.R = int(color & 255), .G = int(color >> 8 & 255), .B = int(color >> 16 & 255)}};
}

// ---- Messages

static const bool onLoad =
    Handlers::Answer<Game::GimAddrLoad>([](auto& request) { return SpriteManager::Instance->LoadTexture(request); },
                                        Game::GimAddrLoadResult{.Error = true});
static const bool onUnload = Handlers::Answer<Game::UnloadTexture>(
    [](auto& request) { return SpriteManager::Instance->UnloadTexture(request.TexNo); },
    Game::UnloadTextureResult{.Error = true});
static const bool onCreateCapture = Handlers::Answer<Game::CreateScreenCapture>(
    [](auto& request) { return SpriteManager::Instance->CreateScreenCapture(request); },
    Game::CreateScreenCaptureResult{});
static const bool onSpotColor = Handlers::Answer<GameKa2::Ka2SpotGetColor>(
    [](auto& request) { return SpriteManager::Instance->Ka2SpotGetColor(request); }, GameKa2::Ka2SpotGetColorResult{});
static const bool onPauseRelease = Handlers::On<GameKa2::Ka2PauseSpriteRelease>(
    [](auto& message) { SpriteManager::Instance->SetCleanAtNoDraw(message.ReleaseFlag == 1); });

}  // namespace Kas
