#pragma once

#include <initializer_list>
#include <vector>

#include "engine/graphics/Blend.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/TextLayout.h"

namespace Kas {

/// The channels of its texture that a quad uses.
enum class Tint : uint8_t {
  Multiply,  // its colours, multiplied by the quad's
  Flat,      // only its alpha
  Gray,      // its brightness, multiplied by the quad's colours
};

/// The colours, outline and weight of glyphs.
struct TextLook {
  Color Face{};                   // a colour tag replaces it
  std::optional<Color> Bottom{};  // if set, glyphs fade from Face at the top to this colour
  float Alpha = 1;                // of everything
  Color Outline{0, 0, 0, 1};
  float OutlineWidth = 0;  // up to 0.5, which is an eighth of the font size
  float FaceWeight = 0;    // in the same unit: makes glyphs bolder, or thinner below 0
};

/// Sprites, glyphs and UI pictures in drawing order, which are drawn with few calls. As long as nothing changes, the
/// same batch can be drawn again and again. Colours are packed, red in the lowest byte.
class QuadBatch {
 public:
  struct Corner {
    Vector2 Position, Uv;
    uint32_t Color = 0xFFFFFFFF;
  };

  QuadBatch();
  ~QuadBatch();
  void Clear();

  /// Adds a picture. The corners are in the order top left, bottom left, top right, bottom right. What is outside the
  /// clip rectangle isn't drawn.
  void Add(const Texture& texture, const Corner (&corners)[4], const Rectangle* clip = nullptr,
           Blend blend = Blend::Normal, Tint tint = Tint::Multiply);
  /// Adds a rectangle that shows a part of the texture.
  void Add(const Texture& texture, const Rectangle& uv, const Rectangle& rectangle, const Placement& placement,
           uint32_t color, const Rectangle* clip = nullptr);
  void Add(const TextLayout& text, const Placement& placement, const TextLook& look, const Rectangle* clip = nullptr);
  /// Adds a single glyph, in a quad of any shape. The corners have the colours of the glyph's face; Uv from 0 to 1 is
  /// its whole distance field.
  void Add(const Glyph& glyph, const Corner (&corners)[4], const TextLook& look, const Rectangle* clip = nullptr);

  /// Whether some glyphs are missing, because they weren't ready. If so, fill the batch again once
  /// GlyphMaker::GetVersion has changed.
  bool LacksGlyphs() const { return lacksGlyphs_; }

  /// If false, pictures that are still being decoded are left out, and LacksPictures returns true.
  bool WaitsForPictures = true;
  bool LacksPictures() const { return lacksPictures_; }

  /// Draws everything, so that this part of the plane fills the viewport.
  void Draw(const Rectangle& view);

  int GetQuadCount() const { return int(vertices_.size() / 4); }
  int GetDrawCalls() const;

 private:
  struct Vertex {
    float X, Y, U, V;
    uint32_t Color = 0, Outline = 0;
    uint8_t Layer = 0, Kind = 0, Face = 0, Edge = 0;
  };
  struct DrawCall;
  struct Outline;

  DrawCall& SelectDrawCall(const Texture& ownTexture, Blend blend);
  bool PrepareGlyph(const Glyph& glyph);
  void AddLetter(const Glyph& glyph, const Corner (&corners)[4], const Outline& outline, const Rectangle* clip);
  void Add(const Vertex (&quad)[4], const Rectangle* clip);
  void AddClipped(std::initializer_list<Vertex> triangle, const Rectangle& clip);

  std::vector<Vertex> vertices_;
  std::vector<DrawCall> drawCalls_;
  std::vector<Texture> sharedTextures_;  // kept here, so that they stay in the shared pages
  bool lacksGlyphs_ = false, lacksPictures_ = false, isUploaded_ = false;
  unsigned array_ = 0, buffer_ = 0;
};

}  // namespace Kas
