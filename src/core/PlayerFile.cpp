#include "core/PlayerFile.h"

#include "engine/Log.h"
#include "engine/assets/Files.h"

namespace Kas {

std::string ReadPlayerFile(const std::filesystem::path& file) try {
  return std::filesystem::exists(file) ? ReadFile(file) : "";
} catch (const std::exception& error) {
  Log::Error("{}: {}", file.string(), error.what());
  return "";
}

}  // namespace Kas
