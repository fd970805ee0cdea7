#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Kas::Standin {

/// The front end's letters are 16-bit units.
std::u16string ToUtf16(std::string_view text);

enum class Weight { Regular, Bold };

/// As wide as the front end draws it.
float GetWidth(std::u16string_view text, float size, Weight weight);

/// How many frames a text stands, once it is written, before the auto mode reads on.
int GetReadingTime(std::string_view text);

/// Breaks a text where it is too wide: between words, or between any two of the characters that stand without spaces,
/// but never before a mark that ends a clause. Where there is room for it, a text may take one line more than it needs
/// rather than break a word.
std::vector<std::u16string> BreakLines(std::u16string_view text, float size, Weight weight, float width,
                                       bool hasRoom = false);

}  // namespace Kas::Standin
