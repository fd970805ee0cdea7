#include "engine/graphics/TextLayout.h"

#include <algorithm>
#include <cmath>

#include "engine/LineBreaks.h"
#include "engine/Text.h"
#include "engine/Unicode.h"

namespace Kas {

namespace {

constexpr std::u32string_view clauseEnds = U"、。，！？";

/// Reads the colour of a tag, with or without quotes.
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
  auto wholeText = text;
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
    auto position = uint32_t(wholeText.size() - text.size());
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
  uint32_t count = uint32_t(characters_.size()), first = 0, lastBreak = 0;
  float pen = 0, ink = 0, penAtBreak = 0, inkAtBreak = 0;  // ink: without the spaces at the end
  for (uint32_t i = 0; i < count; ++i) {
    auto& character = characters_[i];
    if (character.Code == '\n') {
      lines_.push_back({first, i, ink});
      FillLastLine(style);
      first = lastBreak = i + 1;
      pen = ink = 0;
      continue;
    }
    if (i > first && MayBreak(characters_[i - 1].Code, character.Code)) {
      lastBreak = i;
      penAtBreak = pen;
      inkAtBreak = ink;
    }
    pen += character.Glyph->Advance * style.Size + style.Spacing;
    if (IsSpace(character.Code)) continue;
    ink = pen - style.Spacing;
    if (style.Width <= 0 || ink <= style.Width + style.Size * 0.01f || i == first) continue;
    if (lastBreak == first) {  // a word longer than the line
      lastBreak = i;
      penAtBreak = pen - character.Glyph->Advance * style.Size - style.Spacing;
      inkAtBreak = penAtBreak - style.Spacing;
    }
    for (uint32_t wordStart = FindWordStart(first, lastBreak, style); lastBreak > wordStart; --lastBreak) {
      float advance = characters_[lastBreak - 1].Glyph->Advance * style.Size + style.Spacing;
      penAtBreak -= advance;
      inkAtBreak = penAtBreak - style.Spacing;
    }
    lines_.push_back({first, lastBreak, inkAtBreak});
    first = lastBreak;
    pen -= penAtBreak;
    ink -= penAtBreak;
  }
  lines_.push_back({first, count, ink});
  FillLastLine(style);
}

/// Finds the start of the word that a line break at `end` would split, so that the whole word can go to the next line.
/// Returns `end` if the word is too long for that, or if moving it might give the text one more line.
uint32_t TextLayout::FindWordStart(uint32_t first, uint32_t end, const TextStyle& style) const {
  auto getAdvance = [&](uint32_t i) { return characters_[i].Glyph->Advance * style.Size + style.Spacing; };
  if (end >= characters_.size() || !IsWide(characters_[end].Code) || !IsWide(characters_[end - 1].Code)) return end;
  float restWidth = 0, movedWidth = 0;
  for (uint32_t i = end; i < characters_.size() && characters_[i].Code != '\n'; ++i) restWidth += getAdvance(i);
  float room = std::ceil(restWidth / style.Width) * (style.Width - style.Size) - restWidth;  // lines aren't always full
  for (uint32_t i = end; i > first + 1; --i) {
    char32_t before = characters_[i - 1].Code, after = characters_[i].Code;
    if (MayBreak(before, after) && (IsOneOf(before, clauseEnds) || MayBeginWord(before, after))) return i;
    movedWidth += getAdvance(i - 1);
    if (movedWidth > room || movedWidth > 0.35f * style.Width) return end;
  }
  return end;
}

/// A last line of one word, or of one or two Japanese or Chinese characters, looks lost. It gets the word before it, or
/// the start of its clause.
void TextLayout::FillLastLine(const TextStyle& style) {
  constexpr uint32_t minLetters = 4;  // characters, with the punctuation mark at the end
  if (lines_.size() < 2) return;
  auto &lastLine = lines_.back(), &previousLine = lines_[lines_.size() - 2];
  bool isBroken = previousLine.End == lastLine.First;  // by this class, not by the text itself
  if (!isBroken || lastLine.End == lastLine.First) return;
  bool isWide = IsWide(characters_[lastLine.First].Code);
  auto isSpace = [](auto& character) { return IsSpace(character.Code); };
  auto begin = characters_.begin() + lastLine.First, end = characters_.begin() + lastLine.End;
  if (isWide ? lastLine.End - lastLine.First >= minLetters : std::any_of(begin, end, isSpace)) return;
  float movedWidth = 0;
  for (uint32_t i = previousLine.End; --i > previousLine.First;) {
    movedWidth += characters_[i].Glyph->Advance * style.Size + style.Spacing;
    char32_t previous = characters_[i - 1].Code;
    if (!(isWide ? IsOneOf(previous, clauseEnds) : IsSpace(previous)) || !MayBreak(previous, characters_[i].Code))
      continue;
    bool leavesEnough = previousLine.Width - movedWidth > style.Width / (isWide ? 4 : 2);
    if (!leavesEnough || lastLine.Width + movedWidth > style.Width) return;
    previousLine = {previousLine.First, i, previousLine.Width - movedWidth};
    lastLine = {i, lastLine.End, lastLine.Width + movedWidth};
    return;
  }
}

void TextLayout::Place(const TextStyle& style) {
  float lineHeight = style.LineHeight > 0 ? style.LineHeight : style.Size * 1.4f;
  float ascent = style.Font->GetAscent(), descent = style.Font->GetDescent();
  float y = -(lineHeight - (ascent + descent) * style.Size) / 2 - ascent * style.Size;
  float fraction = style.Align == TextAlign::Left ? 0 : style.Align == TextAlign::Center ? 0.5f : 1;
  for (auto& line : lines_) {
    float x = (style.Width - line.Width) * fraction;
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
