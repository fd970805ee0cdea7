#pragma once

#include "engine/graphics/TextLayout.h"
#include "engine/ui/Graphic.h"

namespace Kas {

enum class VerticalAlign { Top, Middle, Bottom };

/// A text. <color=#B5402B>…</color> colours a part of it.
class Label : public Graphic {
 public:
  Label() { IsTarget = false; }

  FIELD(std::string, Text, "");
  FIELD(float, Size, 38);
  FIELD(bool, Bold, false);
  FIELD(Asset<Kas::Font>, Font, None);  // none: the typeface of the player's language
  FIELD(TextAlign, Align, TextAlign::Left);
  FIELD(Kas::VerticalAlign, VerticalAlign, Kas::VerticalAlign::Middle);
  FIELD(bool, Wraps, false);     // lines break at the rectangle's width
  FIELD(bool, Shortens, false);  // a text that doesn't fit into the rectangle is cut off and ends in dots
  FIELD(float, LineHeight, 0);   // 0: 1.4 times Size
  FIELD(float, Spacing, 0);      // between characters
  FIELD(bool, HasTags, true);    // false: "<" is an ordinary character, for texts that players typed
  FIELD(Kas::Color, OutlineColor, 0, 0, 0, 1);
  FIELD(float, OutlineWidth, 0);  // up to 0.5, which is an eighth of the font size

  std::optional<Kas::Color> BottomColor;  // if set, characters fade from Color at the top to this one at the bottom

  float GetPreferredWidth() const;              // of the longest line, without wrapping
  float GetWidth(std::string_view text) const;  // the width of another text in this label's font and size
  float GetPreferredHeight() const;             // at its present width

  /// Sets the typeface of all labels without a font of their own: "jp" or "tc".
  static void SetTypeface(std::string_view name);

  void Draw(QuadBatch& batch, const DrawContext& context) override;
  bool CheckForChange() override;

 private:
  TextStyle GetStyle(float width) const;
  /// Returns the text's layout in a box of this width (0: any), calculated again only when something has changed.
  const TextLayout& LayOut(float width) const;

  struct Look {
    Kas::Color Color, OutlineColor;
    float OutlineWidth = 0;
    Kas::VerticalAlign VerticalAlign{};
    bool Wraps = false;
    std::optional<Kas::Color> BottomColor{};
    bool operator==(const Look&) const = default;
  };
  Look shown_;
  std::string shownText_;
  TextStyle shownStyle_;
  mutable TextLayout layout_;
  mutable TextStyle laidOutStyle_;
  mutable std::string laidOutText_;
  mutable float laidOutWidth_ = 0;
};

}  // namespace Kas
