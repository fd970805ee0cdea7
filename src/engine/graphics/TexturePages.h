#pragma once

#include "engine/graphics/ShelfPacker.h"
#include "engine/graphics/Texture.h"

namespace Kas {

/// The texture array that small pictures and all glyphs share. Its layers are called pages. A glyph uses only one of
/// a page's four channels.
class TexturePages {
 public:
  static constexpr int Size = 1024;

  static bool Accepts(int width, int height);
  /// Adds a picture. Returns none if it is too large, or if the array is full.
  static Texture::Spot AddPicture(const Pixels& pixels);
  static void Remove(const Texture::Spot& spot);

  struct GlyphSpot {
    int Layer = -1, Channel = 0;
    Rectangle Uv;
  };
  static GlyphSpot AddGlyph(const Pixels& field);

  /// Uploads everything that was added, and returns the array's OpenGL name.
  static unsigned GetGpuName();
  /// Copies a picture from the array into a texture of its own, and returns that texture's OpenGL name.
  static unsigned MakeCopy(const Texture::Spot& spot);

 private:
  struct Page;
  static Page* AddPage(bool isForGlyphs);
  static void Upload();
  static void Grow(int needed);
  static std::vector<Page>& GetPages();
  static inline unsigned array = 0;
  static inline int layersOnGpu = 0;
  static inline bool isChanged = false;
};

}  // namespace Kas
