#pragma once

#include <initializer_list>
#include <vector>

#include "engine/graphics/Blend.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/TextLayout.h"

namespace Kas {

/// What a quad takes of its texture.
enum class Tint : uint8_t {
  Multiply,  // its colours, multiplied by the quad's
  Flat,      // only its alpha
  Gray,      // its brightness, multiplied by the quad's colours
};

/// How letters are painted.
struct TextLook {
  Color Face{};                   // a colour tag replaces it
  std::optional<Color> Bottom{};  // then each letter fades from Face to this colour, downwards
  float Alpha = 1;                // of everything
  Color Outline{0, 0, 0, 1};
  float OutlineWidth = 0;  // up to 0.5, which is an eighth of the font size
  float FaceWeight = 0;    // the same: makes letters bolder, or thinner below 0
};

/// Sprites, letters and UI pictures of one camera, in drawing order: gathered here and drawn in few calls. What doesn't
/// change can stay in it and is drawn again without being gathered. Colours are packed, red in the lowest byte.
class QuadBatch {
 public:
  struct Corner {
    Vector2 Position, Uv;
    uint32_t Color = 0xFFFFFFFF;
  };

  QuadBatch();
  ~QuadBatch();
  void Clear();

  /// Corners: top left, bottom left, top right, bottom right. What lies outside the clip rectangle isn't drawn.
  void Add(const Texture& texture, const Corner (&corners)[4], const Rectangle* clip = nullptr,
           Blend blend = Blend::Normal, Tint tint = Tint::Multiply);
  /// A rectangle, placed, with a part of the texture in it.
  void Add(const Texture& texture, const Rectangle& uv, const Rectangle& rectangle, const Placement& placement,
           uint32_t color, const Rectangle* clip = nullptr);
  void Add(const TextLayout& text, const Placement& placement, const TextLook& look, const Rectangle* clip = nullptr);
  /// One letter in a quad of its own. The corners give the face's colours; Uv 0 to 1 is the letter's whole field.
  void Add(const Glyph& glyph, const Corner (&corners)[4], const TextLook& look, const Rectangle* clip = nullptr);

  /// True when some letters weren't ready: then gather again once GlyphMaker::GetVersion has changed.
  bool LacksGlyphs() const { return lacksGlyphs_; }

  /// Off: pictures that are still being decoded are left out, and LacksPictures tells so.
  bool WaitsForPictures = true;
  bool LacksPictures() const { return lacksPictures_; }

  /// Shows this part of the plane in the whole viewport.
  void Draw(const Rectangle& view);

  int GetQuadCount() const { return int(vertices_.size() / 4); }
  int GetDrawCalls() const;

 private:
  struct Vertex {
    float X, Y, U, V;
    uint32_t Color = 0, Outline = 0;
    uint8_t Layer = 0, Kind = 0, Face = 0, Edge = 0;
  };
  struct Run;  // what one draw call can show
  struct Outline;

  Run& GetRun(const Texture& alone, Blend blend);
  bool PrepareGlyph(const Glyph& glyph);
  void AddLetter(const Glyph& glyph, const Corner (&corners)[4], const Outline& outline, const Rectangle* clip);
  void Add(const Vertex (&quad)[4], const Rectangle* clip);
  void AddClipped(std::initializer_list<Vertex> triangle, const Rectangle& clip);

  std::vector<Vertex> vertices_;
  std::vector<Run> runs_;
  std::vector<Texture> shared_;  // keep their places in the shared pages as long as they are drawn
  bool lacksGlyphs_ = false, lacksPictures_ = false, isUploaded_ = false;
  unsigned array_ = 0, buffer_ = 0;
};

}  // namespace Kas
