#pragma once

#include <string_view>

namespace Kas::Standin {

/// Returns the English text for a word of the menus and games, for stories without a line `word NAME`. Returns the name
/// itself if the word is unknown.
std::string_view FindEnglish(std::string_view word);

}  // namespace Kas::Standin
