#pragma once

#include <string>
#include <string_view>

namespace Kas {

/// Turns a table that people write (README.md tells how) into a master data file. The file's name ends in "_Type.txt".
std::string MakeMasterData(std::string_view file, std::string_view table);

}  // namespace Kas
