#pragma once

#include <filesystem>
#include <string>

namespace Kas {

/// Reads an optional file from the player's data folder. Returns an empty string if it is missing or, with an error in
/// the log, if it can't be read.
std::string ReadPlayerFile(const std::filesystem::path& file);
/// Replaces such a file in one step and flushes it to the disk. Throws if that fails.
void WritePlayerFile(const std::filesystem::path& file, const std::string& text);

}  // namespace Kas
