#pragma once

#include <span>

#include "app/App.h"

namespace Kas {

/// Reads what the program was called with. Throws, with the words there are, when it makes no sense.
AppOptions ReadCommandLine(std::span<char*> words);

/// All words, each with what it does.
std::string GetHelp();

}  // namespace Kas
