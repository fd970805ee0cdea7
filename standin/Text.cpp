#include "standin/Text.h"

#include <algorithm>
#include <cstdint>

#include "engine/LineBreaks.h"
#include "engine/Unicode.h"

namespace Kas::Standin {

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  while (!text.empty()) {
    auto code = TakeCharacter(text);
    if (code < 0x10000) units += char16_t(code);
    else units += {char16_t(0xD7C0 + (code >> 10)), char16_t(0xDC00 + (code & 0x3FF))};
  }
  return units;
}

/// Widths of the characters in the front end's fonts, from the space on, in thousandths of the font size. The metrics
/// of the handshake are rounded up to whole units, which spaces small glyphs unevenly.
static constexpr int16_t advances[2][95] = {
    {224, 323, 474, 555, 555, 921, 680, 278, 338, 338, 467, 555, 278, 347, 278, 392, 555, 555, 555,
     555, 555, 555, 555, 555, 555, 555, 278, 278, 555, 555, 555, 474, 946, 608, 657, 638, 688, 589,
     552, 689, 728, 293, 535, 646, 543, 812, 723, 742, 633, 742, 635, 596, 599, 721, 575, 878, 573,
     531, 603, 338, 392, 338, 555, 559, 606, 563, 618, 510, 620, 554, 325, 564, 607, 275, 275, 552,
     284, 926, 610, 606, 620, 620, 388, 468, 377, 607, 521, 802, 498, 521, 475, 338, 270, 338, 555},
    {227, 370, 574, 590, 590, 963, 740, 325, 378, 378, 507, 590, 325, 370,  325, 387, 590, 590, 590,
     590, 590, 590, 590, 590, 590, 590, 325, 325, 590, 590, 590, 514, 1007, 641, 681, 656, 714, 615,
     585, 717, 757, 330, 568, 686, 578, 853, 749, 770, 667, 770, 682, 624,  625, 748, 619, 915, 627,
     580, 613, 378, 387, 378, 590, 567, 626, 591, 644, 527, 644, 581, 372,  597, 640, 304, 306, 604,
     315, 964, 641, 626, 644, 644, 436, 495, 421, 637, 576, 863, 562, 574,  511, 378, 296, 378, 590}};

static float GetAdvance(char16_t letter, Weight weight) {
  if (letter >= ' ' && letter <= '~') return float(advances[int(weight)][letter - ' ']) / 1000;
  if (letter == u'‘' || letter == u'’') return weight == Weight::Bold ? 0.325f : 0.278f;
  if (letter == u'“' || letter == u'”') return weight == Weight::Bold ? 0.574f : 0.474f;
  return letter < 0x2000 ? 0.56f : 1;
}

float GetWidth(std::u16string_view text, float size, Weight weight) {
  float width = 0;
  for (auto letter : text) width += GetAdvance(letter, weight) * size;
  return width;
}

int GetReadingTime(std::string_view text) {
  constexpr float atLeast = 72, perLetter = 3.6f;  // frames, the second for a character that is as wide as high
  return int(atLeast + GetWidth(ToUtf16(text), perLetter, Weight::Regular));
}

/// Returns where the line that begins at `start` ends, if it holds as much text as possible.
static size_t FindLineEnd(std::u16string_view text, size_t start, float size, Weight weight, float width) {
  float used = 0;
  size_t end = start;
  for (size_t at = start; at < text.size(); ++at) {
    if (text[at] == '\n') return at;
    if (at > start && MayBreak(text[at - 1], text[at])) end = at;
    used += GetAdvance(text[at], weight) * size;
    if (used > width && !IsSpace(text[at]) && end > start) return end;
  }
  return text.size();
}

/// Breaks a line that is too long after a sentence, else after a comma, else between words. Both parts are made as long
/// as possible, so that no line holds a single word, but without using more lines.
std::vector<std::u16string> BreakLines(std::u16string_view text, float size, Weight weight, float width,
                                       bool mayAddLine) {
  auto skipBreak = [&](size_t end) { return end + (end < text.size() && text[end] == '\n'); };
  auto findEnd = [&](size_t start) { return FindLineEnd(text, start, size, weight, width); };
  auto countLines = [&](size_t start) {
    int lines = 1;
    for (size_t end; (end = findEnd(start)) < text.size(); start = skipBreak(end)) ++lines;
    return lines;
  };
  enum Kind { Sentence, Clause, Space, Word, Kinds };
  constexpr std::u16string_view closing = u" 　」』）”)\"", marks[] = {u"。！？.!?", u"、，：；,:;…"};
  auto isAfter = [&](Kind kind, size_t start, size_t at) {
    if (kind == Space) return text[at - 1] == ' ';
    if (kind == Word) return MayBeginWord(text[at - 1], text[at]);
    auto mark = text.substr(start, at - start).find_last_not_of(closing);
    return mark != closing.npos && marks[kind].find(text[start + mark]) != closing.npos;
  };
  auto findBreak = [&](size_t start, size_t end, int linesLeft) {
    size_t best = 0;
    for (int kind = Sentence; kind < Kinds && best == 0; ++kind) {
      float least = 0.15f * width;  // both parts must be wider than this
      for (size_t at = end; at > start; --at) {
        if (!MayBreak(text[at - 1], text[at]) || countLines(at) > linesLeft || !isAfter(Kind(kind), start, at))
          continue;
        float shorter = std::min(GetWidth(text.substr(start, at - start), size, weight),
                                 GetWidth(text.substr(at, findEnd(at) - at), size, weight));
        if (shorter > least) least = shorter, best = at;
      }
    }
    return best;
  };

  std::vector<std::u16string> lines;
  for (size_t start = 0;;) {
    size_t end = findEnd(start);
    if (end < text.size() && text[end] != '\n') {
      int linesLeft = countLines(end);
      size_t best = findBreak(start, end, linesLeft);
      if (best == 0 && mayAddLine) best = findBreak(start, end, linesLeft + 1);
      if (best > 0) end = best;
    }
    lines.emplace_back(text.substr(start, end - start));
    if (end >= text.size()) return lines;
    start = skipBreak(end);
  }
}

}  // namespace Kas::Standin
