#include "engine/ui/Label.h"

#include "engine/Unicode.h"

namespace Kas {

REGISTER(Label);

namespace {
struct Typeface {
  Asset<Font> Regular, Bold;
};
}  // namespace

static Typeface& GetTypeface() {
  static Typeface typeface{Asset<Font>::Get("jp"), Asset<Font>::Get("jp-bold")};
  return typeface;
}

void Label::SetTypeface(std::string_view name) {
  GetTypeface() = {Asset<Kas::Font>::Get(name), Asset<Kas::Font>::Get(std::string(name) + "-bold")};
}

TextStyle Label::GetStyle(float width) const {
  auto& font = Font ? Font : Bold ? GetTypeface().Bold : GetTypeface().Regular;
  return {.Font = font,
          .Size = Size,
          .LineHeight = LineHeight,
          .Width = width,
          .Align = Align,
          .Spacing = Spacing,
          .HasTags = HasTags};
}

const TextLayout& Label::LayOut(float width) const {
  auto style = GetStyle(Wraps ? width : 0);
  float maxWidth = Shortens ? width : 0;
  if (style == laidOutStyle_ && Text == laidOutText_ && maxWidth == laidOutWidth_) return layout_;
  layout_ = TextLayout(Text, style);
  auto isTooLong = [&] {  // or too high, where it wraps
    return Wraps ? layout_.GetHeight() > GetRect().GetFullSize().Y : layout_.GetWidth() > maxWidth;
  };
  for (auto text = Text; maxWidth > 0 && isTooLong() && !text.empty();) {
    DropLastCharacter(text);
    // The font's "…" is at mid-height, which is right only after Japanese or Chinese characters.
    bool isWide = !text.empty() && uint8_t(text.back()) >= 0x80;
    layout_ = TextLayout(text + (isWide ? "…" : "..."), style);
  }
  laidOutWidth_ = maxWidth;
  laidOutStyle_ = std::move(style);
  laidOutText_ = Text;
  return layout_;
}

float Label::GetWidth(std::string_view text) const {
  auto style = GetStyle(0);
  style.HasTags = false;
  return TextLayout(text, style).GetWidth();
}
float Label::GetPreferredWidth() const {
  return Wraps ? TextLayout(Text, GetStyle(0)).GetWidth() : LayOut(0).GetWidth();
}
float Label::GetPreferredHeight() const { return LayOut(Wraps ? GetRect().GetFullSize().X : 0).GetHeight(); }

void Label::Draw(QuadBatch& batch, const DrawContext& context) {
  if (Text.empty()) return;
  auto& box = context.Rectangle;
  auto& layout = LayOut(box.Width);
  float offsetX = Wraps ? 0 : box.Width * float(Align) / 2;
  float offsetY = (box.Height - layout.GetHeight()) * float(VerticalAlign) / 2;
  auto origin = context.Placement * Placement::Of({box.X + offsetX, box.Y + box.Height - offsetY});
  TextLook look{.Face = GetShownColor(),
                .Bottom = BottomColor,
                .Alpha = context.Alpha,
                .Outline = OutlineColor,
                .OutlineWidth = OutlineWidth};
  batch.Add(layout, origin, look, context.Clip);
}

bool Label::CheckForChange() {
  Look look{GetShownColor(), OutlineColor, OutlineWidth, VerticalAlign, Wraps, BottomColor};
  auto style = GetStyle(0);
  if (look == shown_ && Text == shownText_ && style == shownStyle_) return false;
  shown_ = look;
  shownText_ = Text;
  shownStyle_ = std::move(style);
  return true;
}

}  // namespace Kas
