#pragma once

#include "engine/graphics/Font.h"

namespace Kas {

/// Makes the pictures of letters beside the main thread, so that a new one never holds up a frame.
class GlyphMaker {
 public:
  /// True when the letter can be drawn; else it is made, and can be soon.
  static bool Prepare(const Glyph& glyph);
  /// Grows whenever new letters can be drawn. Asked once a frame, it takes over what was made meanwhile.
  static int GetVersion();
  /// Waits for everything that was wanted: for pictures that must be complete at once.
  static void Finish();
};

}  // namespace Kas
