#pragma once

#include <span>

#include "app/App.h"

namespace Kas {

/// Parses the command line. Two arguments aren't returned but take effect at once: a link is stored in
/// Platform::LaunchLink, and the folder of --assets is mounted. Throws std::invalid_argument, with a message for the
/// user, if an argument is invalid.
AppOptions ReadCommandLine(std::span<char*> arguments);

/// The text that --help shows.
std::string GetHelp();

}  // namespace Kas
