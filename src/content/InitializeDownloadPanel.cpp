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

/// What turns out to be damaged is removed, so that it is fetched again the next time.
static void AddOwnPacks(UnionFileSystem::Members& packs, const PackDownloadHelper& set, Cfs& store) try {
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
  AddOwnPacks(packs, set, *job->GetCfs());
  packFs = std::make_shared<UnionFileSystem>(std::move(packs));
}

/// Whatever its name is. By the usual one a damaged pack counts, too, so that the start tells of it.
static bool IsPack(const std::filesystem::path& file) {
  std::string start(PackFormat::Magic.size(), '\0');
  std::ifstream(file).read(start.data(), std::streamsize(start.size()));
  return file.extension() == ".tp" || start == PackFormat::Magic;
}

/// The running title's packs in a folder, or in those that kaspack makes below it.
static std::vector<std::filesystem::path> FindPacks(const std::filesystem::path& folder) {
  auto title = AppUtil::GetTitleDir();
  for (auto& place : {folder / title, folder / "packs" / title, folder}) {
    std::vector<std::filesystem::path> packs;
    std::error_code none;
    for (auto& file : std::filesystem::directory_iterator(place, none))
      if (file.is_regular_file() && IsPack(file)) packs.push_back(file.path());
    std::sort(packs.begin(), packs.end());
    if (!packs.empty()) return packs;
  }
  throw std::runtime_error(fmt::format("Embeded file not found in {}: it holds nothing for the {} title",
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
      throw std::runtime_error(fmt::format("{}: {}", file.filename().string(), error.what()));
    }
    embeddedPacks.insert(file.filename());
  }
  Log::Info("files:{}", packs.size());
  packFs = std::make_shared<UnionFileSystem>(std::move(packs));
}

bool InitializeDownloadPanel::CameWithTheRest(const std::vector<std::string>& packs) {
  return std::all_of(packs.begin(), packs.end(), [](auto& pack) {
    return UseEmbededFile ? embeddedPacks.contains(pack) : cfs && cfs->Exists(pack);
  });
}

/// What of the main store is fetched at the start: all that the initial packs lack or have in another version. The
/// second title's large media come with the pack sets alone.
static bool IsWanted(const Cfs::FileInfo& file, const UnionFileSystem& packs) {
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
  param.LocalRoot = Platform::Now().GetDataFolder() / "cfs";
  param.Tag = GameSetting::CfsTag + "-" + AppUtil::GetTitleDir() + "-" + ToLower(ResourceCache::PlatformDir());
  param.TagFile = "tag-" + AppUtil::GetTitleDir();  // both titles keep their files in this folder
  param.BaseUrl = GameSetting::CfsUrl;
  param.DownloadFilter = [packs = packFs](const Cfs::FileInfo& file) { return IsWanted(file, *packs); };
  param.CacheOfflineTagFile = true;
  CfsDownloader job(std::move(param));
  auto run = job.Run([this](float progress) { Redraw("Downloading files ", progress); });
  co_await run;
  cfs = job.GetCfs();
  isCfsWhole = job.IsWhole();
  co_await InitializeFileSystem();
}

/// A set that can't be opened counts as missing, so that the player may fetch it again. Without the initial one
/// nothing can start.
Task InitializeDownloadPanel::AddDownloadedSets(std::shared_ptr<Packs> packs, bool withInitialPack) {
  for (int i = withInitialPack ? 0 : 1; i < PackDownloadHelper::PackageTypeCount; ++i) {
    auto type = PackageType(i);
    PackDownloadHelper set(type);
    bool cameWithTheRest = CameWithTheRest(set.GetFiles());
    if ((UseEmbededFile && cameWithTheRest) || !set.IsDownloaded()) continue;
    Log::Info("ダウンロード済み {} を読み込みます", FastEnum<PackageType>::ToString(type));
    try {
      Packs opened;
      if (cameWithTheRest) {
        AddPacks(opened, set, *cfs);
        set.DeletePack();  // an older copy of its own would serve again once the set has grown
      } else {
        auto job = set.CreateDownloader();
        co_await job->Run();
        AddOwnPacks(opened, set, *job->GetCfs());
      }
      packs->insert(packs->end(), opened.begin(), opened.end());
    } catch (const std::exception& error) {
      set.Reopen();
      if (type == PackageType::Initialpack) throw;
      Log::Error("{}: {}", FastEnum<PackageType>::ToString(type), error.what());
    }
  }
}

Task InitializeDownloadPanel::InitializeFileSystem() {
  auto packs = std::make_shared<Packs>();
  if (UseEmbededFile) *packs = packFs->FileSystems;
  co_await AddDownloadedSets(packs, !UseEmbededFile);
  if (!UseEmbededFile && cfs) {  // newer versions take the place of the packs' all together, or not at all
    packs->insert(isCfsWhole ? packs->begin() : packs->end(), std::make_shared<CfsFileSystem>(cfs));
  }
  Log::Info("mergefs:{}", packs->size());
  RogueFileSystem::Init(std::move(*packs));
  Asset<Sprite>::Refresh();  // the start screen's logo, for example
  ResourceCache::ForgetMissing();
}

}  // namespace Kas
