#pragma once

#include "Cache.h"
#include "Mistakes.h"
#include "Product.h"

/// Checks the files of a title or of the program, so that their makers see mistakes in the build, not in the game.
namespace Kas {

/// Whether a file is only used to make others: it lies in a folder `parts`, outside the templates.
bool IsPart(std::string_view file);

/// Returns the game's name for a file of the assets folder. The recipe "sounds/tap.ogg.sh" makes "sounds/tap.ogg".
/// "pictures/ROOM.JPEG" becomes "pictures/ROOM.png", since the game asks for all pictures with that extension, and
/// finds out their format from their contents.
std::string GetGameName(const std::string& file);

/// The check for a file of this name; empty if it needs none. Throws if the game reads no such file.
Cache::Check FindCheck(std::string_view gameName);

/// Whether the game finds a file without a bundle. `isProgram`: the file belongs to the program, not to a title.
bool IsReadByPath(std::string_view file, bool isProgram);

/// Reports files that the game can't tell apart.
void ReportDuplicates(const std::vector<std::string>& files, const std::vector<Source>& sources, Mistakes& mistakes);

}  // namespace Kas
