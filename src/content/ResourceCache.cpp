#include "content/ResourceCache.h"

#include <fmt/format.h>

#include <deque>
#include <set>
#include <thread>
#include <unordered_map>

#include "content/AssetBundleResource.h"
#include "content/PreloadResource.h"
#include "engine/Log.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/scene/Scene.h"

namespace Kas {

REGISTER(ResourceCache);

namespace {

std::deque<std::shared_ptr<AssetBundleResource>> queue;  // the first one is loading
std::unordered_map<std::string, std::vector<std::string>> dependencies;
std::set<std::string> beingPrepared;

/// Finds a bundle in the content or, if it isn't there, among the program's own, such as the screens' sounds.
FileRange FindInContent(const std::string& bundleFile) {
  auto& content = RogueFileSystem::Instance;
  auto info = content ? content->GetFileInfo(ResourceCache::PlatformDir() + "/" + bundleFile) : std::nullopt;
  if (info) return info->GetRange();
  if (auto ownFile = Files::Find("bundles/" + bundleFile)) return *ownFile;
  throw FileNotFound(fmt::format("file {} not found", bundleFile));
}

const bool isHooked = [] {
  AssetBundleResource::LocalPathFromFile = FindInContent;
  return true;
}();

}  // namespace

void ResourceCache::Init() {
  if (HasInstance()) return;
  Scene::GetRoot().AddChild("ResourceCache").Add<ResourceCache>();
}

std::string ResourceCache::PlatformDir() { return OverridePlatformDir.empty() ? "Android" : OverridePlatformDir; }

void ResourceCache::SetDependencies(std::string_view text) {
  for (auto line : SplitList(text, '\n')) {
    auto sides = Split(line, '=');
    if (sides.size() < 2) continue;
    auto& needed = dependencies[std::string(sides[0])];
    needed.clear();
    for (auto item : Split(sides[1], ','))
      if (!item.empty()) needed.emplace_back(item);
  }
}

std::vector<std::string> ResourceCache::GetDependencies(const std::string& bundleFile) {
  auto found = dependencies.find(bundleFile);
  return found == dependencies.end() ? std::vector<std::string>() : found->second;
}

ResourceCache::Entry ResourceCache::GetDependency(const std::string& name) {
  return beingPrepared.contains(ToLower(name)) ? nullptr : GetBundle(name);
}

ResourceCache::Entry ResourceCache::GetBundle(std::string_view anyCaseName) {
  auto name = ToLower(anyCaseName);
  if (auto found = loaded.find(name); found != loaded.end()) {
    found->second->LastLoadTime = Time::Game;
    return found->second;
  }
  auto entry = PreloadResource::Find(name);
  if (!entry) {
    auto bundle = std::make_shared<AssetBundleResource>(name);
    beingPrepared.insert(name);
    bool exists = bundle->Prepare();  // first queues the bundles that it needs
    beingPrepared.erase(name);
    if (exists) queue.push_back(bundle);
    entry = bundle;
  }
  entry->LastLoadTime = Time::Game;
  return loaded[name] = entry;
}

Promise<ResourceCache::Entry> ResourceCache::LoadBundle(std::string_view name) {
  auto entry = GetBundle(name);
  // The result is never null: only the resource itself resolves OnLoaded, so it still exists then.
  return entry->OnLoaded.Then([entry = std::weak_ptr(entry)] { return entry.lock(); });
}

bool ResourceCache::IsExistBundle(std::string_view name) {
  auto found = loaded.find(ToLower(name));
  return found != loaded.end() && found->second->IsLoaded;
}

void ResourceCache::ThrowMissingAsset(const std::string& asset, const std::string& bundle) {
  Log::Error("ResourceCache: cannot find object '{}' in '{}'", asset, bundle);
  throw std::runtime_error(fmt::format("cannot find object {} in {}", asset, bundle));
}

Promise<Ref<Object>> ResourceCache::Create(std::string_view name) {
  return LoadThen<Object>(name, [](const Entry& entry, const Asset<Object>& object) {
    auto& copy = object->Copy(Scene::GetRoot());
    copy.Add<ResourceRefcountBehaviour>().SetTargetResource(entry);
    return Ref<Object>(copy);
  });
}

bool ResourceCache::IsLoading() { return !queue.empty(); }

/// Reads the next bundles while they wait for their turn: a new scene of the story requests a dozen at once.
static void ReadAhead() {
  constexpr size_t maximum = 4;
  for (size_t i = 0; i < std::min(maximum, queue.size()); ++i) queue[i]->ReadAhead();
}

/// Finishes bundles one at a time, in the order of the queue; several small ones may finish in one frame.
void ResourceCache::Update() {
  for (ReadAhead(); !queue.empty(); ReadAhead())
    if (queue.front()->Step()) queue.pop_front();
    else if (LoadsWithinFrame) std::this_thread::sleep_for(std::chrono::microseconds(100));
    else return;
}

void ResourceCache::Release(std::string_view name) {
  auto found = loaded.find(ToLower(name));
  if (found != loaded.end() && found->second->RefCount <= 0) ReleaseForce(name);
}

void ResourceCache::ReleaseForce(std::string_view name) {
  if (auto entry = loaded.extract(ToLower(name))) entry.mapped()->Dispose();
}

void ResourceCache::ReleaseAll(double forceDelay) {
  double delay = forceDelay >= 0 ? forceDelay : ReleaseDelay;
  std::erase_if(loaded, [&](auto& item) {
    auto& entry = *item.second;
    if (entry.RefCount > 0 || Time::Game < entry.LastLoadTime + delay) return false;
    entry.Dispose();
    return true;
  });
}

std::vector<std::string> ResourceCache::GetUsedList() {
  std::vector<std::string> list;
  for (auto& [name, entry] : loaded)
    if (entry->RefCount > 0) list.push_back(fmt::format("{} {}", entry->Name, entry->RefCount));
  return list;
}

void ResourceCache::ForgetMissing() {
  std::erase_if(loaded, [](auto& item) { return item.second->OnLoaded.IsRejected(); });
}

void ResourceCache::ReleaseAllForce() {
  queue.clear();
  for (auto& [name, entry] : std::exchange(loaded, {})) entry->Dispose();
}

}  // namespace Kas
