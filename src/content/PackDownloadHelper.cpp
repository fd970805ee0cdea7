#include "content/PackDownloadHelper.h"

#include <algorithm>
#include <fstream>

#include "content/InitializeDownloadPanel.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Enum.h"

namespace Kas {

/// The last part of the names of a set's packs, after platform and title. A '*' marks packs for all platforms.
static std::vector<std::string> GetPackSuffixes(PackDownloadHelper::PackageType type) {
  using Type = PackDownloadHelper::PackageType;
  switch (type) {
    case Type::Initialpack:
      return {"*all", "all", "jp", "ch", "us", "movie"};
    case Type::UltimateGallery:
      return {"*ultimate_g"};
    case Type::ChracterGallery:
      return {"*character_g"};
    case Type::AdditionalJp:
      return {"additional_jp", "additional_all"};
    case Type::AdditionalUs:
      return {"additional_us", "additional_all"};
    case Type::AdditionalCh:
      return {"additional_ch", "additional_all"};
  }
  throw std::invalid_argument("there is no such pack set");
}

PackDownloadHelper::PackageType PackDownloadHelper::AdditionalPackageTypeFromLang(Master::LangType language) {
  switch (language) {
    case Master::LangType::Ja:
      return PackageType::AdditionalJp;
    case Master::LangType::ZhTw:
      return PackageType::AdditionalCh;
    case Master::LangType::En:
      return PackageType::AdditionalUs;
  }
  throw std::invalid_argument("there is no such language");
}

PackDownloadHelper::PackDownloadHelper(PackageType type) {
  auto title = AppUtil::GetTitleDir();
  for (auto& suffix : GetPackSuffixes(type)) {
    bool isCommon = suffix[0] == '*';
    auto platform = isCommon ? "common" : ToLower(ResourceCache::PlatformDir());
    files_.push_back(platform + "-" + title + "-" + suffix.substr(isCommon) + ".tp");
  }
  auto name = ToLower(FastEnum<PackageType>::ToString(type)) + "-" + title;
  auto folder = Platform::Get().GetDataFolder();
  downloadDir_ = folder / name;
  versionMarkPath_ = folder / (name + ".version");
  finishMarkPath_ = folder / (name + ".finish");
}

/// Deletes packs of another layout than this program's (InitialPackVersion).
void PackDownloadHelper::CheckVersionMark() {
  int version = 0;
  bool hasVersionMark = std::filesystem::exists(versionMarkPath_);
  std::ifstream(versionMarkPath_) >> version;
  if (version == InitializeDownloadPanel::InitialPackVersion) return;
  if (hasVersionMark) {
    std::filesystem::remove(finishMarkPath_);
    std::filesystem::remove_all(downloadDir_);
  }
  ReplaceFile(versionMarkPath_, std::to_string(InitializeDownloadPanel::InitialPackVersion));
}

bool PackDownloadHelper::IsDownloaded() {
  if (InitializeDownloadPanel::AreInBaseContent(files_)) return true;
  if (std::filesystem::exists(finishMarkPath_)) CheckVersionMark();
  return std::filesystem::exists(finishMarkPath_);
}

std::shared_ptr<CfsDownloader> PackDownloadHelper::CreateDownloader() {
  CheckVersionMark();
  CfsDownloader::DownloadParam param;
  param.LocalRoot = downloadDir_;
  param.Tag = GameSetting::CfsTag + "-initialpack";
  param.BaseUrl = GameSetting::CfsUrl;
  param.FilenameFilter = [files = files_](std::string_view name) {
    return std::find(files.begin(), files.end(), name) != files.end();
  };
  param.FinishCallback = [mark = finishMarkPath_] { ReplaceFile(mark, ""); };
  param.CacheTagFile = true;
  return std::make_shared<CfsDownloader>(std::move(param));
}

void PackDownloadHelper::DeletePack() {
  std::filesystem::remove(finishMarkPath_);
  std::filesystem::remove_all(downloadDir_);
  std::filesystem::remove(versionMarkPath_);
}

}  // namespace Kas
