#include "render/FontManager.h"

#include <cmath>

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/LogOnce.h"
#include "engine/ui/Label.h"
#include "protocol/Handlers.h"
#include "render/SpriteManager.h"

namespace Kas {

REGISTER(FontManager);

namespace {

constexpr float unit = 31;                // the core measures the main font at this size
constexpr float trialScale = 1.5806452f;  // the trial font's size relative to that: 49 / 31
constexpr int trial = int(FontManager::FontTypeGame::TRIALTEXTFONT);

bool IsEnglish() { return GameSetting::Lang == Master::LangType::En; }

int ClampOrder(int order) {
  if (order > 32767) LogOnce(LogLevel::Info, fmt::format("[FontManager] [updateText] sortOrder:{} -> 32767", order));
  return std::clamp(order, -32768, 32767);
}

}  // namespace

const std::array<uint8_t, 97> FontManager::FontTypeForFontLook = [] {
  std::array<uint8_t, 97> table{};
  for (auto [first, last] : {std::pair(8, 9), {12, 22}, {25, 29}, {38, 39}, {44, 44}, {65, 73}, {85, 85}})
    std::fill(&table[size_t(first)], &table[size_t(last)] + 1, uint8_t(FontTypeGame::TRIALTEXTFONT));
  table[92] = uint8_t(FontTypeGame::OBJECTFONT);
  return table;
}();

// ---- Text boxes

void FontManager::DrawFont(const Game::DrawFrame& frame) {
  auto& layer = *SpriteManager::Instance->Front;
  if (!layer.Texts.empty()) layer.MarkDirty();
  layer.Texts.clear();
  constexpr int boxes = 256;
  for (auto& letter : frame.Fonts) {
    if (letter.Disp != Game::DrawFrame::FontDisp::On || letter.CNo < 0 || letter.CNo >= boxes) continue;
    auto& box = FontControlInfoMemBlock[letter.CNo];
    if (box.DispFlag == 1) AddLetter(letter, box, frame.FontPriority);
  }
}

void FontManager::AddLetter(const Game::DrawFrame::FontInfo& letter, const FontControlInfoMem& box, int priority) {
  if (letter.Type < 0 || size_t(letter.Type) >= FontType.size())
    return LogOnce(LogLevel::Error, fmt::format("[FontManager] there is no font type {}", letter.Type));
  auto& type = FontType[size_t(letter.Type)];
  auto& font = *GetFont(letter.BmpNo);
  auto& glyph = font.GetGlyph(char32_t(uint16_t(letter.Code)));
  if (glyph.Field.Width == 0) return;

  SpriteQuad quad;
  quad.Glyph = &glyph;
  quad.Order = ClampOrder(box.SpriteFlag()                      ? box.SpritePri
                          : box.InterfaceFlag && letter.Pri > 0 ? letter.Pri
                                                                : letter.SpecialPriority + priority);
  float size = GetBaseSize(letter.BmpNo) * float(type.Zoom) * letter.SizeX * 0.1f;
  float x = letter.Xy.empty() ? 0 : letter.Xy[0], y = letter.Xy.size() < 2 ? 0 : letter.Xy[1];
  float top = box.SpriteFlag() ? AppUtil::NativeHeight : AppUtil::NativeHeight * 1.5f;
  auto placement = Placement::Of({box.OffsetPos[0] + x + AdjustPosX, top - box.OffsetPos[1] - y}, letter.Rot,
                                 {letter.Scale.X, letter.Scale.Y});
  float alpha = float(letter.Alpha) / 255 * float(box.Alpha) / 255;
  for (int i = 0; i < 4; ++i) {
    Vector2 uv{float(i >= 2), float(i % 2 == 0)};
    Vector2 corner{glyph.Field.X + uv.X * glyph.Field.Width,
                   glyph.Field.Y + uv.Y * glyph.Field.Height - font.GetAscent()};
    quad.Corners[i] = {placement(corner * size), uv, MultiplyAlpha(uint32_t(i % 2 ? type.FCol2 : type.FCol1), alpha)};
  }
  quad.Outline = MultiplyAlpha(uint32_t(type.BCol), alpha);
  quad.OutlineWidth = GetFontOutlineWidth(type.Waku);
  quad.FaceWeight = GetDilate(letter.BmpNo);
  auto& layer = *SpriteManager::Instance->Front;
  layer.Texts.push_back(quad);
  layer.MarkDirty();
}

// ---- How glyphs look

const Asset<Font>& FontManager::GetFont(int bitmap) const {
  if (bitmap >= 0 && size_t(bitmap) < ProFont.size()) return ProFont[size_t(bitmap)];
  LogOnce(LogLevel::Error, fmt::format("Font no not found, BmpNo={}", bitmap));
  return ProFont.at(0);
}

float FontManager::GetBaseSize(int bitmap) { return bitmap == trial ? 49 : IsEnglish() ? 23 : 31; }

float FontManager::GetDilate(int bitmap) const {
  auto& font = GetFont(bitmap);
  return font == SaibanFont ? SaibanFontDilatesByLang[int(lang_)]
         : font == MainFont ? MainFontDilatesByLang[int(lang_)]
                            : 0;
}

Label& FontManager::FontDecoration(Label& label, const FontTypeInfo& type, int bitmap, std::string text, float size,
                                   float alpha) const {
  label.Font = GetFont(bitmap);
  label.Size = GetBaseSize(bitmap) * float(type.Zoom) * size * 0.1f;
  label.Text = std::move(text);
  label.Color = UnpackColor(MultiplyAlpha(uint32_t(type.FCol1), alpha));
  label.BottomColor = std::nullopt;
  if (type.FCol2 != type.FCol1) label.BottomColor = UnpackColor(MultiplyAlpha(uint32_t(type.FCol2), alpha));
  return label;
}

float FontManager::GetFontOutlineWidth(int waku) {
  constexpr float widths[] = {0, 0.1f, 0.1f, 0.2f, 0.3f};
  return waku >= 0 && waku <= 4 ? widths[waku] : 0;
}

Color FontManager::MakeFontOutlineColor(int32_t packed, float alpha) {
  auto color = UnpackColor(uint32_t(packed));
  color.A *= alpha;
  return color;
}

void FontManager::SetLanguage(Master::LangType lang) {
  lang_ = lang;
  auto index = size_t(lang);
  MainFont->SetFallbacks({MainLangFonts.at(index), MainLangFonts2.at(index)});
  SaibanFont->SetFallbacks({SaibanLangFonts.at(index), SaibanLangFonts2.at(index)});
}

// ---- Glyphs among the sprites

bool FontManager::SetFontSprite(const SpriteMem& sprite, SpriteQuad& quad) const {
  auto& font = *GetFont(sprite.BmpNo);
  auto code = char32_t(uint16_t(sprite.Code));
  const Glyph* glyph = font.FindGlyph(code);
  for (auto& fallback : font.GetFallbacks())
    if (!glyph && fallback) glyph = fallback->FindGlyph(code);
  if (!glyph) return false;
  quad.Glyph = glyph;
  auto& field = glyph->Field;
  auto placement = Placement::Of({sprite.FontCx, AppUtil::NativeHeight - sprite.FontCy}, sprite.FontRotation);
  float scale = sprite.Scale * unit * (sprite.BmpNo == trial ? trialScale : 1);
  float offsetY =
      sprite.Scale * (sprite.BmpNo == trial ? trialScale : 1) * (sprite.BmpNo == trial && IsEnglish() ? -12 : -8);
  Vector2 origin{sprite.FontW / 2 - glyph->Advance * scale / 2, offsetY - sprite.FontH / 2};
  // A quad whose size the core has set shows only the glyph's middle, 70 % of it in each direction.
  float cutX = field.Width > 0 ? 0.15f * glyph->Ink.Width / field.Width : 0;
  float cutY = field.Height > 0 ? 0.15f * glyph->Ink.Height / field.Height : 0;
  for (int i = 0; i < 4; ++i) {
    auto& corner = quad.Corners[i];
    bool isRight = i >= 2, isTop = i % 2 == 0;
    if (sprite.IsAutosize()) {
      corner.Uv = {float(isRight), float(isTop)};
      corner.Position = placement(
          origin + Vector2{field.X + corner.Uv.X * field.Width, field.Y + corner.Uv.Y * field.Height} * scale);
    } else {
      corner.Uv = {isRight ? 1 - cutX : cutX, isTop ? 1 - cutY : cutY};
    }
    corner.Color = MultiplyAlpha(corner.Color, float(sprite.Alpha) / 255);
  }
  auto& outline = sprite.FontOutlineColor;
  auto toByte = [](int value) { return uint32_t(std::clamp(value, 0, 255)); };
  quad.Outline = toByte(outline[0]) | toByte(outline[1]) << 8 | toByte(outline[2]) << 16 | toByte(outline[3]) << 24;
  quad.Outline = MultiplyAlpha(quad.Outline, float(quad.Corners[0].Color >> 24) / 255);  // the outline fades, too
  quad.OutlineWidth = sprite.BmpNo != 0 ? 0.1f : 0;
  return true;
}

// ---- What the core needs to know for its layout

std::vector<Game::LoadConfigResponse::FontGlyphInfo> FontManager::MakeGlyphInfo() const {
  std::vector<Game::LoadConfigResponse::FontGlyphInfo> infos;
  for (bool isTrial : {false, true}) {
    auto& info = infos.emplace_back();
    auto& font = (isTrial ? SaibanFont : MainFont)->GetFallbacks().at(0);
    float size = isTrial ? unit : GetBaseSize(0);  // the same size as when they are drawn
    float scale = isTrial ? trialScale : 1;
    auto round = [scale](float value) { return int(std::ceil(scale * value)); };
    for (int code = 1; code <= 127; ++code) {
      auto* glyph = font->FindGlyph(char32_t(code));
      if (!glyph) continue;
      bool isNarrow = !isTrial && IsEnglish();
      float width = code == ' ' ? (isNarrow ? 4.f : 8.f) : glyph->Ink.Width * size;
      float extra = isNarrow && !GameSetting::IsKa1 ? -1 : 0;
      float left = glyph->Ink.X * size;
      info.Glyphs.push_back({.Codepoint = code,
                             .Width = round(width),
                             .Height = round(32),
                             .LeftPad = round(left),
                             .RightPad = round(extra + glyph->Advance * size - width - left)});
    }
  }
  return infos;
}

// ---- Messages

static const bool onClear = Handlers::On<Game::ClearFontCache>([](auto&) {});  // each picture's text is built anew
static const bool onTypes = Handlers::On<Game::FontTypeInfos>(
    [](auto& message) { FontManager::Instance->LoadFontTypeInfo(message.FontTypes); });

}  // namespace Kas
