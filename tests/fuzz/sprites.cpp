#include "engine/assets/SpriteInfo.h"

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  try {
    for (auto& sprite : Kas::SpriteInfo::Parse({data, size})) sprite.ToLine();
  } catch (const std::exception&) {
  }
  return 0;
}
