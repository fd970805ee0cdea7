#include "core/PlayerFile.h"

#include "engine/Log.h"
#include "engine/assets/Files.h"
#include "engine/assets/NativeFileSystem.h"

namespace Kas {

std::string ReadPlayerFile(const std::filesystem::path& file) try {
  return std::filesystem::exists(file) ? ReadFile(file) : "";
} catch (const std::exception& error) {
  Log::Error("{}", error.what());  // names the file
  return "";
}

void WritePlayerFile(const std::filesystem::path& file, const std::string& text) {
  NativeFileSystem::Get().WriteAtomically(file.string(), {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

}  // namespace Kas
