#pragma once

#include <string_view>

/// Between which characters a line may end, in all languages.
namespace Kas {

/// Characters that are words by themselves: Chinese, Japanese, full-width forms.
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
  constexpr std::u32string_view neverApart = U"…‥—―";  // one of these stays with the next of its kind

  if (IsSpace(after)) return false;  // spaces hang at the end of a line
  if (IsSpace(before)) return true;
  if (IsOneOf(after, neverFirst) || IsOneOf(before, neverLast)) return false;
  if (before == after && IsOneOf(before, neverApart)) return false;
  return IsWide(before) || IsWide(after) || before == '-' || before == U'—' || before == U'\u200B';
}

/// In Japanese a word that isn't written in hiragana alone begins after an ending or a particle. After other letters it
/// may as well go on: すれちがい所.
inline bool MayBeginWord(char32_t before, char32_t after) {
  constexpr std::u32string_view endings = U"をはがにでともへやてただなるうくずむぬつんのら";
  bool isHiragana = after >= U'ぁ' && after <= U'ゟ';
  return !isHiragana && IsOneOf(before, endings);
}

}  // namespace Kas
