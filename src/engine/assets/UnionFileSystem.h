#pragma once

#include "engine/assets/FileSystem.h"

namespace Kas {

/// Several file systems in order: the first one that has a path serves it.
class UnionFileSystem : public IFileSystem {
 public:
  using Members = std::vector<std::shared_ptr<const IFileSystem>>;

  explicit UnionFileSystem(Members members) : FileSystems(std::move(members)) {}

  std::vector<std::string> GetFiles() const override;
  std::optional<Game::FileInfo> GetFileInfo(std::string_view path) const override;
  std::unique_ptr<InputStream> OpenRead(std::string_view path) const override;
  std::string ReadAllBytes(std::string_view path) const override;
  bool Exists(std::string_view path) const override { return ExistsFromWhere(path) != nullptr; }
  const IFileSystem* ExistsFromWhere(std::string_view path) const;  // none when no member has it

  const Members FileSystems;
};

/// All content of the running title. Whoever keeps the union goes on reading from it when another one is made.
struct RogueFileSystem {
  static inline std::shared_ptr<const UnionFileSystem> Instance;  // none before the start-up mount
  static void Init(UnionFileSystem::Members members) {
    Instance = std::make_shared<UnionFileSystem>(std::move(members));
  }
  /// For Files::Mount, so that content may bring other screens and pictures than the program's.
  static std::optional<FileRange> Find(std::string_view path) {
    auto info = Instance ? Instance->GetFileInfo(path) : std::nullopt;
    return info && info->IsBlock() ? std::optional(info->GetRange()) : std::nullopt;
  }
};

}  // namespace Kas
