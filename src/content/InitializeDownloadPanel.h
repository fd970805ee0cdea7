#pragma once

#include <set>

#include "content/Cfs.h"
#include "content/ProgressGauge.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/scene/Component.h"

namespace Kas {

/// The content's part of start-up: fetches what the running title lacks, and mounts it all. Both steps throw when
/// something couldn't be had, and may be called again.
class InitializeDownloadPanel : public Component {
 public:
  FIELD(Ref<ProgressGauge>, InitializeScene, None);

  SETTING(int, InitialPackVersion, 41);
  SETTING(bool, UseEmbededFile, false);     // the packs lie in a folder of the device; nothing is downloaded
  SETTING(std::string, EmbededFolder, "");  // what kaspack made; empty: the one beside the program

  Task DownloadInitialPack();
  Task DownloadCfs();
  /// Whether all these packs came with the device, or are so small that the server gives them to everybody.
  static bool CameWithTheRest(const std::vector<std::string>& packs);
  /// Mounts everything again, with pack sets that have been downloaded meanwhile.
  static Task InitializeFileSystem();

 private:
  using Packs = UnionFileSystem::Members;
  void OpenEmbeddedPacks();
  void Redraw(const std::string& description, float progress);
  static Task AddDownloadedSets(std::shared_ptr<Packs> packs, bool withInitialPack);

  int prevProgress_ = -1;
  static inline std::shared_ptr<const Cfs> cfs;
  static inline bool isCfsWhole = false;
  static inline std::shared_ptr<const UnionFileSystem> packFs;  // the initial packs
  static inline std::set<std::string> embeddedPacks;
};

}  // namespace Kas
