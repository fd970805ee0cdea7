#pragma once

#include <string_view>

/// Rules for where a line of text may be broken, in all languages.
namespace Kas {

/// Whether a character is Chinese, Japanese, Korean or full-width. A line may be broken before and after most of these.
inline bool IsWide(char32_t code) {
  return (code >= 0x2E80 && code < 0xA000) || (code >= 0xAC00 && code < 0xD7B0) || (code >= 0xF900 && code < 0xFB00) ||
         (code >= 0xFE30 && code < 0xFE50) || (code >= 0xFF00 && code < 0xFFF0) || code >= 0x20000;
}

inline bool IsSpace(char32_t code) { return code == ' ' || code == U'　'; }

inline bool IsOneOf(char32_t code, std::u32string_view list) { return list.find(code) != list.npos; }

inline bool MayBreak(char32_t before, char32_t after) {
  constexpr std::u32string_view neverFirst =
      U"、。，．・：；？！)]}）］｝〕〉》」』】〙〗〟’”,.:;?!ー〜～々ゝゞヽヾ％%℃°′″"
      U"ぁぃぅぇぉっゃゅょゎゕゖァィゥェォッャュョヮヵヶㇰㇱㇲㇳㇴㇵㇶㇷㇸㇹㇺㇻㇼㇽㇾㇿ";
  constexpr std::u32string_view neverLast = U"([{（［｛〔〈《「『【〘〖〝‘“￥＄$£#＃";
  constexpr std::u32string_view neverApart = U"…‥—―";  // two of the same kind stay together

  if (IsSpace(after)) return false;  // a space stays at the end of its line, even beyond the width
  if (IsSpace(before)) return true;
  if (IsOneOf(after, neverFirst) || IsOneOf(before, neverLast)) return false;
  if (before == after && IsOneOf(before, neverApart)) return false;
  return IsWide(before) || IsWide(after) || before == '-' || before == U'—' || before == U'\u200B';
}

/// Whether a new Japanese word seems to begin with the second character: it isn't hiragana, but the first one is, and
/// often ends a word or is a particle. After other hiragana, the same word may continue, as in すれちがい所.
inline bool MayBeginWord(char32_t before, char32_t after) {
  constexpr std::u32string_view endings = U"をはがにでともへやてただなるうくずむぬつんのら";
  bool isHiragana = after >= U'ぁ' && after <= U'ゟ';
  return !isHiragana && IsOneOf(before, endings);
}

}  // namespace Kas
