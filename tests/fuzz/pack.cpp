#include "engine/assets/PackFileSystem.h"

/// Opens any bytes as a pack and reads all that it claims to hold.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  try {
    auto pack = Kas::PackFileSystem::FromMemory(std::string(data, size));
    for (auto& name : pack.GetFiles()) try {
        pack.GetFileInfo(name);
        pack.ReadAllText(name);
      } catch (const std::exception&) {
      }
  } catch (const std::exception&) {
  }
  return 0;
}
