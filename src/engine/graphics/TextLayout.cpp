#include "engine/graphics/TextLayout.h"

#include "engine/Text.h"
#include "engine/Unicode.h"

namespace Kas {

namespace {

constexpr std::u32string_view neverFirst =
    U"、。，．・：；？！)]}）］｝〕〉》」』】〙〗〟’”,.:;?!ー〜～々ゝゞヽヾ％%℃°′″"
    U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ";
constexpr std::u32string_view neverLast = U"([{（［｛〔〈《「『【〘〖〝‘“￥＄$£#＃";
constexpr std::u32string_view neverApart = U"…‥—―";  // one of these stays with the next of its kind

bool IsOneOf(char32_t code, std::u32string_view list) { return list.find(code) != list.npos; }

/// Characters that are words by themselves: Chinese, Japanese, full-width forms.
bool IsWide(char32_t code) {
  return (code >= 0x2E80 && code < 0xA000) || (code >= 0xAC00 && code < 0xD7B0) || (code >= 0xF900 && code < 0xFB00) ||
         (code >= 0xFE30 && code < 0xFE50) || (code >= 0xFF00 && code < 0xFFF0) || code >= 0x20000;
}

bool IsSpace(char32_t code) { return code == ' ' || code == U'　'; }

bool MayBreak(char32_t before, char32_t after) {
  if (IsSpace(after)) return false;  // spaces hang at the end of a line
  if (IsSpace(before)) return true;
  if (IsOneOf(after, neverFirst) || IsOneOf(before, neverLast)) return false;
  if (before == after && IsOneOf(before, neverApart)) return false;
  return IsWide(before) || IsWide(after) || before == '-' || before == U'—' || before == U'\u200B';
}

/// Written with quotes or without.
std::optional<uint32_t> ReadColor(std::string_view text) {
  if (text.starts_with('"') && text.ends_with('"') && text.size() > 1) text = text.substr(1, text.size() - 2);
  auto color = ToColorBits(text);
  return color ? std::optional(__builtin_bswap32(*color)) : std::nullopt;
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextStyle& style) : size_(style.Size) {
  if (!style.Font) return;
  Read(text, style);
  Break(style);
  Place(style);
}

void TextLayout::Read(std::string_view text, const TextStyle& style) {
  characters_.reserve(text.size());
  std::vector<uint32_t> colors;
  auto all = text;
  while (!text.empty()) {
    if (style.HasTags && text[0] == '<') {
      auto tag = text.substr(0, text.find('>') + 1);  // empty when the text has no '>'
      if (tag == "</color>" && !colors.empty()) {
        colors.pop_back();
        text.remove_prefix(tag.size());
        continue;
      }
      auto color = tag.starts_with("<color=") ? ReadColor(tag.substr(7, tag.size() - 8)) : std::nullopt;
      if (color) {
        colors.push_back(*color);
        text.remove_prefix(tag.size());
        continue;
      }
    }
    auto position = uint32_t(all.size() - text.size());
    auto code = TakeCharacter(text);
    if (code == '\r') continue;
    characters_.push_back({&style.Font->GetGlyph(code == '\n' ? U' ' : code),
                           {},
                           colors.empty() ? 0 : colors.back(),
                           code,
                           !colors.empty(),
                           position});
  }
}

void TextLayout::Break(const TextStyle& style) {
  uint32_t count = uint32_t(characters_.size()), first = 0, chance = 0;
  float pen = 0, ink = 0, chancePen = 0, chanceInk = 0;  // ink: without the spaces at the end
  for (uint32_t i = 0; i < count; ++i) {
    auto& character = characters_[i];
    if (character.Code == '\n') {
      lines_.push_back({first, i, ink});
      FillLastLine(style);
      first = chance = i + 1;
      pen = ink = 0;
      continue;
    }
    if (i > first && MayBreak(characters_[i - 1].Code, character.Code)) {
      chance = i;
      chancePen = pen;
      chanceInk = ink;
    }
    pen += character.Glyph->Advance * style.Size + style.Spacing;
    if (IsSpace(character.Code)) continue;
    ink = pen - style.Spacing;
    if (style.Width <= 0 || ink <= style.Width + style.Size * 0.01f || i == first) continue;
    if (chance == first) {  // a word longer than the line
      chance = i;
      chancePen = pen - character.Glyph->Advance * style.Size - style.Spacing;
      chanceInk = chancePen - style.Spacing;
    }
    lines_.push_back({first, chance, chanceInk});
    first = chance;
    pen -= chancePen;
    ink -= chancePen;
  }
  lines_.push_back({first, count, ink});
  FillLastLine(style);
}

/// One or two letters alone below a Japanese or Chinese text look lost. The clause that they end comes down to them.
void TextLayout::FillLastLine(const TextStyle& style) {
  constexpr uint32_t fewest = 4;  // with the mark at the end
  if (lines_.size() < 2) return;
  auto &last = lines_.back(), &before = lines_[lines_.size() - 2];
  bool isBroken = before.End == last.First;  // not by the text itself
  if (!isBroken || last.End - last.First >= fewest || !IsWide(characters_[last.First].Code)) return;
  float clause = 0;
  for (uint32_t i = before.End; --i > before.First;) {
    clause += characters_[i].Glyph->Advance * style.Size + style.Spacing;
    if (!IsOneOf(characters_[i - 1].Code, U"、。，！？") || !MayBreak(characters_[i - 1].Code, characters_[i].Code))
      continue;
    bool leavesEnough = before.Width - clause > style.Width / 4;
    if (!leavesEnough || last.Width + clause > style.Width) return;
    before = {before.First, i, before.Width - clause};
    last = {i, last.End, last.Width + clause};
    return;
  }
}

void TextLayout::Place(const TextStyle& style) {
  float lineHeight = style.LineHeight > 0 ? style.LineHeight : style.Size * 1.4f;
  float ascent = style.Font->GetAscent(), descent = style.Font->GetDescent();
  float y = -(lineHeight - (ascent + descent) * style.Size) / 2 - ascent * style.Size;
  float share = style.Align == TextAlign::Left ? 0 : style.Align == TextAlign::Center ? 0.5f : 1;
  for (auto& line : lines_) {
    float x = (style.Width - line.Width) * share;
    for (uint32_t i = line.First; i < line.End; ++i) {
      characters_[i].Pen = {x, y};
      x += characters_[i].Glyph->Advance * style.Size + style.Spacing;
    }
    y -= lineHeight;
    width_ = std::max(width_, line.Width);
  }
  height_ = lineHeight * float(lines_.size());
}

}  // namespace Kas
