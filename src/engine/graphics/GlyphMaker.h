#pragma once

#include "engine/graphics/Font.h"

namespace Kas {

/// Makes the distance fields of glyphs on a thread of its own, so that a new glyph never holds up a frame.
class GlyphMaker {
 public:
  /// Returns whether the glyph can be drawn. If not, it is made, which takes some frames.
  static bool Prepare(const Glyph& glyph);
  /// Returns a number that grows whenever new glyphs can be drawn. Call it once a frame, since it also collects the
  /// glyphs that are ready.
  static int GetVersion();
  /// Waits until all glyphs passed to Prepare can be drawn: for pictures that must be complete at once.
  static void WaitForGlyphs();
};

}  // namespace Kas
