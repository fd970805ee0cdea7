#include "content/PkgResourceManager.h"

#include <fmt/format.h>

#include <cmath>

#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "engine/Log.h"
#include "engine/assets/UnionFileSystem.h"
#include "protocol/Handlers.h"

namespace Kas {

REGISTER(PkgResourceManager);

namespace {

using Manager = PkgResourceManager;

constexpr std::string_view DoubleSizeIcons[] = {"kotodama_icn_", "cutin_icn_", "kotodama_ico_", "cutin_ico_"};

template <class... Arguments>
void LogAddress(fmt::format_string<Arguments...> text, Arguments&&... arguments) {
  if (Manager::AddressLogEnabled) Log::Info("AddressLog: {}", fmt::format(text, std::forward<Arguments>(arguments)...));
}

std::string Describe(const Manager::AddressInfo& info) {
  if (info.Kind == Manager::AddressKind::File)
    return fmt::format("file addr={:x}, FNo={}, path={}", info.Address, info.FileNo, info.FilePath);
  return fmt::format("pack addr={:x}, parent={:x}, idx={}", info.Address, info.ParentPack->Address, info.PackIndex);
}

template <class Request, auto Process, class Reply>
bool Answer(const Reply& failureReply) {
  return Handlers::Answer<Request>([](auto& request) { return ((*Manager::Instance).*Process)(request); },
                                   failureReply);
}
// A file that can't be loaded counts as loaded, so that the core doesn't wait for it.
const bool areHandled[] = {
    Answer<Game::FileLoadAsync, &Manager::ProcessFileLoadAsync>(Game::FileLoadAsyncResult()),
    Answer<Game::FileLoadCheck, &Manager::ProcessFileLoadCheck>(Game::FileLoadCheckResult{.Loaded = true}),
    Answer<Game::FileLoadEnd, &Manager::ProcessFileLoadEnd>(Game::FileLoadEndResult()),
    Answer<Game::MemPacAddrGet, &Manager::ProcessMemPacAddrGet>(Game::MemPacAddrGetResult{.Error = true}),
};

}  // namespace

Asset<PkgObjectData> Manager::AddressInfo::AsPack() const {
  auto pack = Asset.As<PkgObjectData>();
  if (Status != AddressStatus::Ready || !pack)
    throw std::runtime_error(fmt::format("Not a pack file, target={}", ToString()));
  return pack;
}

std::string Manager::AddressInfo::ToString() const {
  if (Kind == AddressKind::File) return fmt::format("File(addr={:x}, file={}, fno={})", Address, FilePath, FileNo);
  return fmt::format("Pack(addr={:x}, idx={}, name={}) in {}", Address, PackIndex, PkgObject ? PkgObject->Tag : "",
                     ParentPack->ToString());
}

std::string Manager::GetFileName(std::string path) {
  auto old = path;
  auto folder = "/" + AppUtil::LangToDir(GameSetting::Lang) + "/";
  for (size_t pos = 0; (pos = path.find('/', pos)) != path.npos;) {
    auto part = std::string_view(path).substr(pos, 4);
    if (part == "/jp/" || part == "/us/" || part == "/ch/") path.replace(pos, 4, folder), pos += 4;
    else pos++;
  }
  if (path != old) Log::Warning("Resource path changed {} => {}", old, path);
  for (auto word : {"archive:", ".pak", ".tga", ".png", ".gmo"}) ReplaceAll(path, word, "");
  return ToLower(path);
}

Game::FileLoadAsyncResult Manager::ProcessFileLoadAsync(const Game::FileLoadAsync& request) {
  LogAddress("FileLoadAsync {} {} {}", request.FNo, request.Filename, request.FuncName);
  auto info = std::make_shared<AddressInfo>();
  info->Address = request.Address;
  info->FilePath = request.Filename;
  info->FileNo = request.FNo;
  info->CallerFuncName = request.FuncName;
  Register(info);

  auto name = GetFileName(request.Filename);
  auto contains = [&](std::string_view part) { return name.find(part) != name.npos; };
  if (std::any_of(std::begin(DoubleSizeIcons), std::end(DoubleSizeIcons), contains)) {
    auto doubleSizeName = name + "@2x";
    if (RogueFileSystem::Instance->Exists(ResourceCache::PlatformDir() + "/" + doubleSizeName +
                                          ResourceCache::Extension)) {
      if (LogEnabled) Log::Info("[LoadTargetFiles] {} -> {}", name, doubleSizeName);
      name = doubleSizeName;
    }
  }
  if (contains("script") || contains("font")) info->Status = AddressStatus::Ready;
  else StartLoad(info, name);
  return {};
}

void Manager::StartLoad(const Info& info, const std::string& bundle) {
  info->Resource = ResourceCache::GetBundle(bundle);
  info->Reference = ResourceReference(info->Resource);
  info->Status = AddressStatus::Loading;
  auto finish = [weak = std::weak_ptr(info)](const std::exception* error) {
    auto info = weak.lock();
    if (!info || info->Status != AddressStatus::Loading) return;  // the core no longer needs it
    info->Status = AddressStatus::Ready;
    if (error) Log::Error("{} has no asset: {}", info->ToString(), error->what());
    else if (auto& assets = info->Resource->LoadAllAssets(); !assets.empty()) info->Asset = assets[0];
  };
  info->Resource->OnLoaded.Then([finish] { finish(nullptr); }).Catch([finish](const std::exception& error) {
    finish(&error);
  });
}

Game::FileLoadCheckResult Manager::ProcessFileLoadCheck(const Game::FileLoadCheck& request) const {
  auto info = FindByFileNo(request.FNo);
  return {.Loaded = !info || info->Status == AddressStatus::Ready};
}

Game::FileLoadEndResult Manager::ProcessFileLoadEnd(const Game::FileLoadEnd& request) {
  if (auto info = FindByFileNo(request.FNo)) {
    LogAddress("FileLoadEnd {} {}", request.FNo, info->ToString());
    Remove(info);
  } else {
    Log::Error("AddressInfo FNo={} not found", request.FNo);
  }
  return {};
}

Game::MemPacAddrGetResult Manager::ProcessMemPacAddrGet(const Game::MemPacAddrGet& request) {
  LogAddress("MemPacAddrGet parent={:x}, idx={}, addr={:x}", request.ParentAddress, request.PackIndex, request.Address);
  auto parent = FindByAddress(request.ParentAddress, false);
  if (!parent) {
    Log::Error("AddressInfo parent Address={:x} not found", request.ParentAddress);
    return {.Error = true};
  }
  auto info = std::make_shared<AddressInfo>();
  info->Address = request.Address;
  info->Kind = AddressKind::PackedContent;
  info->Status = AddressStatus::Ready;
  info->ParentPack = parent;
  info->PackIndex = request.PackIndex;
  info->Resource = parent->Resource;
  if (auto pack = parent->Asset.As<PkgObjectData>()) {
    if (request.PackIndex < 0 || size_t(request.PackIndex) >= pack->Objects.size()) {
      if (parent->FilePath.find("bg_") != std::string::npos) {
        Log::Warning("Ignore error for bg_*.pak");
        return {};
      }
      Log::Error("AddressInfo pack index out of range, Address={:x}, idx={}", request.ParentAddress, request.PackIndex);
      return {.Error = true};
    }
    info->PkgObject = &pack->Objects[size_t(request.PackIndex)];
    info->Asset = info->PkgObject->Obj;
  }
  Register(info);
  return {};
}

void Manager::Register(const Info& info) {
  LogAddress("Add address {}", Describe(*info));

  // Elements can be used as long as their pack is in memory, even after the core has released its file.
  std::erase_if(byAddress_, [](auto& item) {
    return item.second->Kind == AddressKind::PackedContent && item.second->Resource && !item.second->Resource->IsLoaded;
  });
  if (auto old = FindByAddress(info->Address, false)) {
    bool isSameElement = old->Kind == AddressKind::PackedContent && info->Kind == AddressKind::PackedContent &&
                         old->ParentPack->Address == info->ParentPack->Address && old->PackIndex == info->PackIndex;
    if (old->Kind == AddressKind::File) Log::Error("Address already registerd, old={}", old->ToString());
    else if (!isSameElement) Log::Error("Address already registerd, new={} old={}", info->ToString(), old->ToString());
    Remove(old);
  }
  byAddress_[info->Address] = info;
  if (info->Kind != AddressKind::File) return;
  if (auto old = FindByFileNo(info->FileNo)) {
    Log::Warning("Address already registerd, old={}", old->ToString());
    Remove(old);
  }
  byFileNo_[info->FileNo] = info;
}

void Manager::Remove(const Info& info) {
  LogAddress("FileLoad: remove address {}", Describe(*info));
  info->Status = AddressStatus::Released;
  info->Reference = {};
  info->Resource = nullptr;
  byAddress_.erase(info->Address);
  if (info->Kind == AddressKind::File) byFileNo_.erase(info->FileNo);
}

Manager::Info Manager::FindByAddress(int64_t address, bool throwIfNotFound) const {
  auto found = byAddress_.find(address);
  if (found != byAddress_.end()) return found->second;
  if (throwIfNotFound) throw std::out_of_range(fmt::format("AddressInfo not found, addr={:x}", address));
  return nullptr;
}

Manager::Info Manager::FindByFileNo(int fileNo) const {
  auto found = byFileNo_.find(fileNo);
  return found == byFileNo_.end() ? nullptr : found->second;
}

AnyAsset Manager::GetElement(const AddressInfo& info, int packIndex) {
  auto pack = info.AsPack();
  return size_t(packIndex) < pack->Objects.size() ? pack->Objects[size_t(packIndex)].Obj : AnyAsset();
}

void Manager::LogMissing(const AddressInfo& info, int packIndex) {
  Log::Error("LoadAsset idx {} in {} not found", packIndex, info.ToString());
}

void Manager::ForgetAddresses() {
  while (!byAddress_.empty()) Remove(Info(byAddress_.begin()->second));
}

std::vector<std::string> Manager::GetAddressInfoList() const {
  std::vector<std::string> lines;
  for (auto& [number, info] : byFileNo_) lines.push_back(fmt::format("{} {}", number, info->FilePath));
  return lines;
}

const Texture& Manager::GetDummyTexture() {
  if (!dummyTexture_) {
    Pixels pixels(64, 64);
    auto& [red, green, blue, alpha] = DummyTextureColor;
    for (size_t i = 0; i < pixels.Bytes.size(); i += 4)
      for (size_t k = 0; auto part : {red, green, blue, alpha})
        pixels.Bytes[i + k++] = uint8_t(std::lround(part * 255));
    dummyTexture_.emplace("dummy", std::move(pixels), Sampling::Exact);
  }
  return *dummyTexture_;
}

}  // namespace Kas
