#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Kas {

/// Converts a hand-written table (README.md explains its format) to a master data file. The table's file name ends in
/// "_Type.txt", where Type is the message for each row.
std::string MakeMasterData(std::string_view file, std::string_view table);

/// Merges all texts into one master data file. Texts of the title replace common ones with the same id. Returns
/// an empty string if there are none.
std::string MergeTexts(const std::vector<std::string>& ofTitle, const std::vector<std::string>& common);

}  // namespace Kas
