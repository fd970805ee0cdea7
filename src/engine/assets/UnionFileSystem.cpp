#include "engine/assets/UnionFileSystem.h"

#include <unordered_set>

namespace Kas {

const IFileSystem* UnionFileSystem::ExistsFromWhere(std::string_view path) const {
  for (auto& member : FileSystems)
    if (member->Exists(path)) return member.get();
  return nullptr;
}

std::vector<std::string> UnionFileSystem::GetFiles() const {
  std::vector<std::string> files;
  std::unordered_set<std::string> known;
  for (auto& member : FileSystems)
    for (auto& path : member->GetFiles())
      if (known.insert(path).second) files.push_back(std::move(path));
  return files;
}

std::optional<Game::FileInfo> UnionFileSystem::GetFileInfo(std::string_view path) const {
  auto member = ExistsFromWhere(path);
  return member ? member->GetFileInfo(path) : std::nullopt;
}

std::unique_ptr<InputStream> UnionFileSystem::OpenRead(std::string_view path) const {
  if (auto member = ExistsFromWhere(path)) return member->OpenRead(path);
  throw FileNotFound::Of(path);
}

std::string UnionFileSystem::ReadAllBytes(std::string_view path) const {
  if (auto member = ExistsFromWhere(path)) return member->ReadAllBytes(path);
  throw FileNotFound::Of(path);
}

}  // namespace Kas
