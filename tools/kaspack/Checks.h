#pragma once

#include "Cache.h"
#include "Mistakes.h"
#include "Product.h"

/// What people bring or make may be broken, and they should hear of it here rather than in the game.
namespace Kas {

/// Whether a file only helps to make others.
bool IsPart(std::string_view file);

/// What the game calls a file of the assets folder: a recipe "sounds/tap.ogg.sh" makes "sounds/tap.ogg", and
/// "pictures/ROOM.JPEG" is "pictures/ROOM.png", since all pictures are asked for by that name. Their bytes tell what
/// they are.
std::string GetGameName(const std::string& file);

/// What to look at in a file of such a name, perhaps nothing. Throws when nobody reads it.
Cache::Check FindCheck(std::string_view gameName);

/// Whether the game finds a file without a bundle.
bool IsReadByPath(std::string_view file, bool isProgram);

/// Names each two files that the game can't tell apart.
void FindTwins(const std::vector<std::string>& files, const std::vector<Source>& sources, Mistakes& mistakes);

}  // namespace Kas
