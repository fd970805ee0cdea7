#pragma once

#include <string_view>

namespace Kas::Standin {

/// What menus and games say where a story has no line "word NAME" for it, in English; the name itself for unknown ones.
std::string_view FindEnglish(std::string_view word);

}  // namespace Kas::Standin
