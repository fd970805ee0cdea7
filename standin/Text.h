#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Kas::Standin {

/// Converts a text to UTF-16, as the front end's glyphs have 16-bit codes.
std::u16string ToUtf16(std::string_view text);

enum class Weight { Regular, Bold };

/// Returns how wide a text is when the front end draws it.
float GetWidth(std::u16string_view text, float size, Weight weight);

/// Returns for how many frames auto mode shows a complete text before it continues.
int GetReadingTime(std::string_view text);

/// Breaks a text into lines of at most this width: between words, or between any two characters of a script without
/// spaces, but never before a mark that ends a clause. If `mayAddLine` is true, it may use one more line than
/// necessary, to avoid breaking a word.
std::vector<std::u16string> BreakLines(std::u16string_view text, float size, Weight weight, float width,
                                       bool mayAddLine = false);

}  // namespace Kas::Standin
