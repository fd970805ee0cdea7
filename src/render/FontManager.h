#pragma once

#include "core/SharedRecords.h"
#include "core/Singleton.h"
#include "engine/graphics/Font.h"
#include "protocol/game/DrawFrame.h"
#include "protocol/game/Link.h"
#include "protocol/game/Textures.h"

namespace Kas {

class Label;
class SpriteLayer;
struct SpriteQuad;

/// Draws the glyphs that the core places one by one, and reports their widths to it.
class FontManager : public MonoSingleton<FontManager> {
 public:
  enum class FontTypeGame { MAINTEXTFONT, TRIALTEXTFONT, OBJECTFONT };
  using FontTypeInfo = Game::FontTypeInfos::FontTypeInfo;

  FIELD(std::vector<Asset<Font>>, ProFont);  // by bitmap number
  FIELD(Asset<Font>, MainFont);
  FIELD(Asset<Font>, SaibanFont);
  FIELD(std::vector<Asset<Font>>, MainLangFonts);  // fallbacks of the fonts above, by language: first and second
  FIELD(std::vector<Asset<Font>>, MainLangFonts2);
  FIELD(std::vector<Asset<Font>>, SaibanLangFonts);
  FIELD(std::vector<Asset<Font>>, SaibanLangFonts2);

  static constexpr float AdjustPosX = 10;
  static constexpr float MainFontDilatesByLang[] = {0, 0, 0}, SaibanFontDilatesByLang[] = {-0.05f, 0, 0.1f};
  /// The bitmap number that the backlogs use for each font type.
  static const std::array<uint8_t, 97> FontTypeForFontLook;

  std::vector<FontTypeInfo> FontType;  // indexed by FontInfo::Type

  void DrawFont(const Game::DrawFrame& frame);
  void LoadFontTypeInfo(std::vector<FontTypeInfo> types) { FontType = std::move(types); }
  void SetLanguage(Master::LangType lang);
  std::vector<Game::LoadConfigResponse::FontGlyphInfo> MakeGlyphInfo() const;

  /// Makes a label look like the core's text of this type.
  Label& FontDecoration(Label& label, const FontTypeInfo& type, int bitmap, std::string text, float size,
                        float alpha) const;
  static float GetFontOutlineWidth(int waku);
  static constexpr float PaperOutlineWidth = 0.15f;  // makes colours for a dark background legible on paper
  static Color MakeFontOutlineColor(int32_t packed, float alpha);

  /// Fills the quad with the glyph that a sprite stands for. Returns false if no font has it.
  bool SetFontSprite(const SpriteMem& sprite, SpriteQuad& quad) const;

 private:
  const Asset<Font>& GetFont(int bitmap) const;
  static float GetBaseSize(int bitmap);
  float GetDilate(int bitmap) const;
  void AddLetter(const Game::DrawFrame::FontInfo& letter, const FontControlInfoMem& box, int priority);

  Master::LangType lang_ = Master::LangType::Ja;
};

}  // namespace Kas
