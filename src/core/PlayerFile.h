#pragma once

#include <filesystem>
#include <string>

namespace Kas {

/// Reads a file out of the player's data folder, which the program can do without: empty when it isn't there or can't
/// be read, which is logged.
std::string ReadPlayerFile(const std::filesystem::path& file);
/// Puts one in its place whole, down to the device. Throws when the disk refuses.
void WritePlayerFile(const std::filesystem::path& file, const std::string& text);

}  // namespace Kas
