#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Kas {

/// Turns a table that people write (README.md tells how) into a master data file. The file's name ends in "_Type.txt".
std::string MakeMasterData(std::string_view file, std::string_view table);

/// One master data file of all the texts. Those of the title win over common ones with the same id. Empty without any.
std::string MergeTexts(const std::vector<std::string>& ofTitle, const std::vector<std::string>& common);

}  // namespace Kas
