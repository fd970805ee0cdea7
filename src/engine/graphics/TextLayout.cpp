#include "engine/graphics/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/LineBreaks.h"
#include "engine/Text.h"
#include "engine/Unicode.h"

namespace Kas {

namespace {

constexpr std::u32string_view clauseEnds = U"、。，！？";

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
    for (uint32_t word = FindWord(first, chance, style); chance > word; --chance) {
      float advance = characters_[chance - 1].Glyph->Advance * style.Size + style.Spacing;
      chancePen -= advance;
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

/// Where the word begins that the end of a line would break. It isn't moved if it's long, or if the text could become a
/// line longer by it.
uint32_t TextLayout::FindWord(uint32_t first, uint32_t end, const TextStyle& style) const {
  auto getAdvance = [&](uint32_t i) { return characters_[i].Glyph->Advance * style.Size + style.Spacing; };
  if (end >= characters_.size() || !IsWide(characters_[end].Code) || !IsWide(characters_[end - 1].Code)) return end;
  float left = 0, moved = 0;
  for (uint32_t i = end; i < characters_.size() && characters_[i].Code != '\n'; ++i) left += getAdvance(i);
  float room = std::ceil(left / style.Width) * (style.Width - style.Size) - left;  // lines aren't always full
  for (uint32_t i = end; i > first + 1; --i) {
    char32_t before = characters_[i - 1].Code, after = characters_[i].Code;
    if (MayBreak(before, after) && (IsOneOf(before, clauseEnds) || MayBeginWord(before, after))) return i;
    moved += getAdvance(i - 1);
    if (moved > room || moved > 0.35f * style.Width) return end;
  }
  return end;
}

/// What stands alone below a text looks lost: a word, or one or two letters of Japanese or Chinese. The word before it,
/// or the clause that they end, comes down to it.
void TextLayout::FillLastLine(const TextStyle& style) {
  constexpr uint32_t fewest = 4;  // with the mark at the end
  if (lines_.size() < 2) return;
  auto &last = lines_.back(), &before = lines_[lines_.size() - 2];
  bool isBroken = before.End == last.First;  // not by the text itself
  if (!isBroken || last.End == last.First) return;
  bool isWide = IsWide(characters_[last.First].Code);
  auto isSpace = [](auto& character) { return IsSpace(character.Code); };
  auto begin = characters_.begin() + last.First, end = characters_.begin() + last.End;
  if (isWide ? last.End - last.First >= fewest : std::any_of(begin, end, isSpace)) return;
  float moved = 0;
  for (uint32_t i = before.End; --i > before.First;) {
    moved += characters_[i].Glyph->Advance * style.Size + style.Spacing;
    char32_t previous = characters_[i - 1].Code;
    if (!(isWide ? IsOneOf(previous, clauseEnds) : IsSpace(previous)) || !MayBreak(previous, characters_[i].Code))
      continue;
    bool leavesEnough = before.Width - moved > style.Width / (isWide ? 4 : 2);
    if (!leavesEnough || last.Width + moved > style.Width) return;
    before = {before.First, i, before.Width - moved};
    last = {i, last.End, last.Width + moved};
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
