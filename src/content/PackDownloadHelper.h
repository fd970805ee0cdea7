#pragma once

#include "content/CfsDownloader.h"
#include "protocol/master/Master.h"

namespace Kas {

/// A set of the current title's packs, which is downloaded as a whole. It is a content store (Cfs) with the packs as
/// its files.
class PackDownloadHelper {
 public:
  /// In the order in which they are mounted.
  enum class PackageType { Initialpack, UltimateGallery, ChracterGallery, AdditionalJp, AdditionalUs, AdditionalCh };
  static constexpr int PackageTypeCount = 6;
  static PackageType AdditionalPackageTypeFromLang(Master::LangType language);

  explicit PackDownloadHelper(PackageType type);

  const std::vector<std::string>& GetFiles() const { return files_; }
  std::shared_ptr<CfsDownloader> CreateDownloader();
  bool IsDownloaded();
  /// Marks the set as incomplete, so that it is downloaded again; undamaged files stay.
  void MarkIncomplete() { std::filesystem::remove(finishMarkPath_); }
  void DeletePack();

 private:
  void CheckVersionMark();

  std::filesystem::path downloadDir_, versionMarkPath_, finishMarkPath_;
  std::vector<std::string> files_;
};

}  // namespace Kas
