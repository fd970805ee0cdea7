#pragma once

#include "engine/assets/FileSystem.h"

namespace Kas {

/// Several file systems as one. If more than one has a path, the first of them is used.
class UnionFileSystem : public IFileSystem {
 public:
  using Members = std::vector<std::shared_ptr<const IFileSystem>>;

  explicit UnionFileSystem(Members members) : FileSystems(std::move(members)) {}

  std::vector<std::string> GetFiles() const override;
  std::optional<Game::FileInfo> GetFileInfo(std::string_view path) const override;
  std::unique_ptr<InputStream> OpenRead(std::string_view path) const override;
  std::string ReadAllBytes(std::string_view path) const override;
  bool Exists(std::string_view path) const override { return ExistsFromWhere(path) != nullptr; }
  const IFileSystem* ExistsFromWhere(std::string_view path) const;  // returns the member that has it, or none

  const Members FileSystems;
};

/// All content of the current title. Init replaces the union, but the old one can be read as long as it is in use.
struct RogueFileSystem {
  static inline std::shared_ptr<const UnionFileSystem> Instance;  // none until Init was called
  static void Init(UnionFileSystem::Members members) {
    Instance = std::make_shared<UnionFileSystem>(std::move(members));
  }
  /// Finds a file for Files::Mount, so that content can replace the program's own screens and pictures.
  static std::optional<FileRange> Find(std::string_view path) {
    auto info = Instance ? Instance->GetFileInfo(path) : std::nullopt;
    return info && info->IsBlock() ? std::optional(info->GetRange()) : std::nullopt;
  }
};

}  // namespace Kas
