#pragma once

#include "engine/graphics/Shelves.h"
#include "engine/graphics/Texture.h"

namespace Kas {

/// The array that small pictures and all letters share. A letter takes one of a page's four channels.
class TexturePages {
 public:
  static constexpr int Size = 1024;

  static bool Takes(int width, int height);
  /// None when the picture is too large, or the array full.
  static Texture::Spot AddPicture(const Pixels& pixels);
  static void Remove(const Texture::Spot& spot);

  struct GlyphSpot {
    int Layer = -1, Channel = 0;
    Rectangle Uv;
  };
  static GlyphSpot AddGlyph(const Pixels& field);

  /// The GPU's name of the array, with all that was added.
  static unsigned GetGpuName();
  /// A texture of its own for what lies in the array.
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
