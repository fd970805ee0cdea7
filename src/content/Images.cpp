#include "content/Images.h"

#include "engine/assets/UnionFileSystem.h"

namespace Kas {

Texture AppUtil::LoadImage(const std::string& path) {
  return Texture(path, Pixels::Decode(RogueFileSystem::Instance->ReadAllBytes(path)));
}

}  // namespace Kas
