#include "content/InitializeDownloadPanel.h"

#include <algorithm>
#include <fstream>

#include "content/PackDownloadHelper.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "engine/Log.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/assets/PackFormat.h"
#include "engine/graphics/Sprite.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Enum.h"

namespace Kas {

REGISTER(InitializeDownloadPanel);

using PackageType = PackDownloadHelper::PackageType;

static void AddPacks(UnionFileSystem::Members& packs, const PackDownloadHelper& set, const Cfs& store) {
  for (auto& name : set.GetFiles()) {
    auto path = store.LocalPathFromFile(name);
    packs.push_back(std::make_shared<PackFileSystem>(path));
    Log::Info("Add {} to filesystem", path.string());
  }
}

/// Adds a downloaded set. Damaged packs are removed, so that they are downloaded again the next time.
static void AddDownloadedPacks(UnionFileSystem::Members& packs, const PackDownloadHelper& set, Cfs& store) try {
  AddPacks(packs, set, store);
} catch (const std::exception&) {
  store.Check(true);
  throw;
}

void InitializeDownloadPanel::Redraw(const std::string& description, float progress) {
  int percent = int(progress * 100);
  if (InitializeScene && std::exchange(prevProgress_, percent) != percent)
    InitializeScene->RedrawGauge(description, percent, 100);
}

Task InitializeDownloadPanel::DownloadInitialPack() {
  if (UseEmbededFile) {
    OpenEmbeddedPacks();
    co_return;
  }
  PackDownloadHelper set(PackageType::Initialpack);
  auto job = set.CreateDownloader();
  auto run = job->Run([this](float progress) { Redraw("Downloading initialpack", progress); });
  co_await run;
  UnionFileSystem::Members packs;
  AddDownloadedPacks(packs, set, *job->GetCfs());
  packFs = std::make_shared<UnionFileSystem>(std::move(packs));
}

/// Recognises a pack by its contents, whatever its name is. A file with the usual extension counts even if it is
/// damaged, so that the player gets an error message.
static bool IsPack(const std::filesystem::path& file) {
  std::string start(PackFormat::Magic.size(), '\0');
  std::ifstream(file).read(start.data(), std::streamsize(start.size()));
  return file.extension() == ".tp" || start == PackFormat::Magic;
}

/// The current title's packs in a folder, or in the subfolders that kaspack makes.
static std::vector<std::filesystem::path> FindPacks(const std::filesystem::path& folder) {
  auto title = AppUtil::GetTitleDir();
  for (auto& candidate : {folder / title, folder / "packs" / title, folder}) {
    std::vector<std::filesystem::path> packs;
    std::error_code ignored;
    for (auto& file : std::filesystem::directory_iterator(candidate, ignored))
      if (file.is_regular_file() && IsPack(file)) packs.push_back(file.path());
    std::sort(packs.begin(), packs.end());
    if (!packs.empty()) return packs;
  }
  throw std::runtime_error(fmt::format("Embeded file not found in {}: there are no packs for the {} title",
                                       folder.string(), GameSetting::IsKa1 ? "first" : "second"));
}

void InitializeDownloadPanel::OpenEmbeddedPacks() {
  std::filesystem::path folder = EmbededFolder;
  if (folder.empty()) folder = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "packs";
  Log::Info("Loading embeded from {}", folder.string());
  embeddedPacks.clear();
  UnionFileSystem::Members packs;
  for (auto& file : FindPacks(folder)) {
    Log::Info("Embeded file found #{}", file.string());
    try {
      packs.push_back(std::make_shared<PackFileSystem>(file));
    } catch (const std::exception& error) {
      throw std::runtime_error(DescribeError(error, file.filename().string()));
    }
    embeddedPacks.insert(file.filename());
  }
  Log::Info("files:{}", packs.size());
  packFs = std::make_shared<UnionFileSystem>(std::move(packs));
}

bool InitializeDownloadPanel::AreInBaseContent(const std::vector<std::string>& packs) {
  return std::all_of(packs.begin(), packs.end(), [](auto& pack) {
    return UseEmbededFile ? embeddedPacks.contains(pack) : cfs && cfs->Exists(pack);
  });
}

/// Whether a file of the main store is downloaded at the start: if the initial packs lack it or have another version.
/// Title 2's large media come with the pack sets alone.
static bool IsNeededAtStart(const Cfs::FileInfo& file, const UnionFileSystem& packs) {
  auto packed = packs.GetFileInfo(file.Filename);
  if (packed && packed->Hash == file.OrigHash) return false;
  if (GameSetting::IsKa1) return true;
  constexpr const char* deferred[] = {"/movie/",
                                      "/bgm/",
                                      "/ultimate_gallery_image/",
                                      "/ultimate_gallery_thumb/",
                                      "/character_gallery_image/",
                                      "/character_gallery_bustup/"};
  return std::none_of(std::begin(deferred), std::end(deferred),
                      [&](auto* folder) { return file.Filename.find(folder) != std::string::npos; });
}

Task InitializeDownloadPanel::DownloadCfs() {
  if (UseEmbededFile) {
    Log::Warning("Use obb files, not download");
    co_await InitializeFileSystem();
    co_return;
  }
  CfsDownloader::DownloadParam param;
  param.LocalRoot = Platform::Get().GetDataFolder() / "cfs";
  param.Tag = GameSetting::CfsTag + "-" + AppUtil::GetTitleDir() + "-" + ToLower(ResourceCache::PlatformDir());
  param.TagFile = "tag-" + AppUtil::GetTitleDir();  // both titles share this folder
  param.BaseUrl = GameSetting::CfsUrl;
  param.DownloadFilter = [packs = packFs](const Cfs::FileInfo& file) { return IsNeededAtStart(file, *packs); };
  param.CacheOfflineTagFile = true;
  CfsDownloader job(std::move(param));
  auto run = job.Run([this](float progress) { Redraw("Downloading files ", progress); });
  co_await run;
  cfs = job.GetCfs();
  isCfsComplete = job.IsComplete();
  co_await InitializeFileSystem();
}

/// A set that can't be opened counts as missing, so that the player may download it again. Without the initial one
/// nothing can start.
Task InitializeDownloadPanel::AddDownloadedSets(std::shared_ptr<Packs> packs, bool withInitialPack) {
  for (int i = withInitialPack ? 0 : 1; i < PackDownloadHelper::PackageTypeCount; ++i) {
    auto type = PackageType(i);
    PackDownloadHelper set(type);
    bool isInBaseContent = AreInBaseContent(set.GetFiles());
    if ((UseEmbededFile && isInBaseContent) || !set.IsDownloaded()) continue;
    Log::Info("ダウンロード済み {} を読み込みます", FastEnum<PackageType>::ToString(type));
    try {
      Packs opened;
      if (isInBaseContent) {
        AddPacks(opened, set, *cfs);
        set.DeletePack();  // otherwise the old copy would be used again if the set no longer comes with the main store
      } else {
        auto job = set.CreateDownloader();
        co_await job->Run();
        AddDownloadedPacks(opened, set, *job->GetCfs());
      }
      packs->insert(packs->end(), opened.begin(), opened.end());
    } catch (const std::exception& error) {
      set.MarkIncomplete();
      if (type == PackageType::Initialpack) throw;
      Log::Error("{}: {}", FastEnum<PackageType>::ToString(type), error.what());
    }
  }
}

Task InitializeDownloadPanel::InitializeFileSystem() {
  auto packs = std::make_shared<Packs>();
  if (UseEmbededFile) *packs = packFs->FileSystems;
  co_await AddDownloadedSets(packs, !UseEmbededFile);
  if (!UseEmbededFile && cfs) {  // newer versions replace those in the packs only if all of them are there
    packs->insert(isCfsComplete ? packs->begin() : packs->end(), std::make_shared<CfsFileSystem>(cfs));
  }
  Log::Info("mergefs:{}", packs->size());
  RogueFileSystem::Init(std::move(*packs));
  Asset<Sprite>::Refresh();  // the start screen's logo, for example
  ResourceCache::ForgetMissing();
}

}  // namespace Kas
