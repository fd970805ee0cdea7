#pragma once

#include <set>

#include "content/Cfs.h"
#include "content/ProgressGauge.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/scene/Component.h"

namespace Kas {

/// Downloads the content that the current title lacks, and mounts it all, when the program starts. Both downloads throw
/// if they fail, and may be called again.
class InitializeDownloadPanel : public Component {
 public:
  FIELD(Ref<ProgressGauge>, InitializeScene, None);

  SETTING(int, InitialPackVersion, 41);
  SETTING(bool, UseEmbededFile, false);     // the packs lie in a folder of the device; nothing is downloaded
  SETTING(std::string, EmbededFolder, "");  // a folder made by kaspack; empty: the folder next to the program

  Task DownloadInitialPack();
  Task DownloadCfs();
  /// Whether all these packs are available without a download of their own: in the embedded folder, or in the main
  /// store, where the server puts small ones.
  static bool AreInBaseContent(const std::vector<std::string>& packs);
  /// Mounts everything again, with the pack sets that have been downloaded since.
  static Task InitializeFileSystem();

 private:
  using Packs = UnionFileSystem::Members;
  void OpenEmbeddedPacks();
  void Redraw(const std::string& description, float progress);
  static Task AddDownloadedSets(std::shared_ptr<Packs> packs, bool withInitialPack);

  int prevProgress_ = -1;
  static inline std::shared_ptr<const Cfs> cfs;
  static inline bool isCfsComplete = false;
  static inline std::shared_ptr<const UnionFileSystem> packFs;  // the initial packs
  static inline std::set<std::string> embeddedPacks;
};

}  // namespace Kas
