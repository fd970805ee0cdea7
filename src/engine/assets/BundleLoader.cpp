#include "engine/assets/BundleLoader.h"

#include <fmt/format.h>

#include <algorithm>
#include <chrono>

#include "engine/Text.h"
#include "engine/assets/PackFileSystem.h"
#include "engine/async/ConcurrentQueue.h"
#include "engine/async/Finally.h"

namespace Kas {
namespace {

constexpr auto MainThreadBudget = std::chrono::milliseconds(2);  // of each frame

const BundleLoader* current = nullptr;  // the loader whose file is being finished

/// Half of the processors are left to the frame that is being drawn, however many bundles are read at once.
const size_t maxDecoders = std::max(std::thread::hardware_concurrency() / 2, 1u);
/// Limits how many threads decode at once: each takes an item out while it decodes a file. This isn't a
/// std::counting_semaphore because with GCC's library, a waiting thread may never wake up. It is never deleted, as
/// threads may still use it while the program ends.
auto& decodingSlots = *new ConcurrentQueue(std::vector<int>(maxDecoders));

AssetKind::Finish KeepUndecoded(const std::string& name, const FileRange& file) {
  return [=](Bundle& bundle) { bundle.Add({name, std::make_shared<const BundledFile>(BundledFile{file})}); };
}

}  // namespace

AnyAsset Bundle::Find(std::string_view name, std::type_index kind) const {
  for (auto& asset : assets_)
    if (asset.GetKind() == kind && IsSameWord(asset.GetName(), name)) return asset;
  return {};
}

std::shared_ptr<const void> FindInOwnBundle(std::string_view name, std::type_index kind) {
  if (!current) return nullptr;
  name = name.substr(name.rfind('/') + 1);
  auto found = current->bundle_->Find(name, kind);
  for (auto bundle = current->needed_.begin(); !found && bundle != current->needed_.end(); ++bundle)
    found = (*bundle)->Find(name, kind);
  return found.GetShared();
}

BundleLoader::BundleLoader(FileRange file, std::vector<std::shared_ptr<const Bundle>> needed)
    : file_(std::move(file)), needed_(std::move(needed)), thread_([this] { Read(); }) {}

void BundleLoader::DeferredDelete::operator()(BundleLoader* loader) const {
  static auto& pendingDeletes = *new std::vector<std::unique_ptr<BundleLoader>>;  // never deleted, like decodingSlots
  loader->isWanted_ = false;
  pendingDeletes.emplace_back(loader);
  std::erase_if(pendingDeletes, [](auto& each) { return bool(each->isDecoded_); });
}

void BundleLoader::Read() {
  try {
    PackFileSystem pack(file_);
    for (auto& name : pack.GetFiles()) {
      auto* kind = AssetKind::first;
      while (kind && !name.ends_with(kind->extension_)) kind = kind->next_;
      files_.push_back({name, *pack.GetRange(name), kind, {}, {}});
    }
    std::vector<std::jthread> threads;
    for (size_t i = 1; i < std::min(maxDecoders, files_.size()); i++) threads.emplace_back([this] { Decode(); });
    Decode();
    threads.clear();
    for (auto& file : files_) sortedFiles_.push_back(&file);
    std::stable_sort(sortedFiles_.begin(), sortedFiles_.end(), [](auto* a, auto* b) {
      return (a->Kind ? a->Kind->order_ : 0) < (b->Kind ? b->Kind->order_ : 0);
    });
  } catch (...) {
    error_ = std::current_exception();
  }
  isDecoded_ = true;
}

void BundleLoader::Decode() {
  for (size_t i; isWanted_ && (i = nextFile_++) < files_.size();) {
    auto& [fileName, range, kind, finish, assets] = files_[i];
    auto name = fileName.substr(0, kind ? fileName.size() - kind->extension_.size() : fileName.rfind('.'));
    Finally releaseSlot([slot = decodingSlots.Dequeue()] { decodingSlots.Enqueue(slot); });
    try {
      finish = (kind ? kind->decode_ : KeepUndecoded)(name, range);
    } catch (const std::exception& error) {
      finish = [message = std::string(error.what())](Bundle&) { throw std::runtime_error(message); };
    }
  }
}

bool BundleLoader::Step() {
  if (!isDecoded_) return false;
  if (error_) std::rethrow_exception(error_);
  for (auto start = std::chrono::steady_clock::now(); finishedCount_ < sortedFiles_.size();) {
    Finish(*sortedFiles_[finishedCount_++]);
    if (std::chrono::steady_clock::now() - start > MainThreadBudget) break;
  }
  if (finishedCount_ < sortedFiles_.size()) return false;
  *bundle_ = {};
  for (auto& file : files_)
    for (auto& asset : file.Assets) bundle_->Add(asset);
  return true;
}

void BundleLoader::Finish(File& file) {
  auto oldCount = bundle_->GetAssets().size();
  current = this;
  try {
    std::exchange(file.Finish, nullptr)(*bundle_);
    current = nullptr;
  } catch (const std::exception& error) {
    current = nullptr;
    throw std::runtime_error(fmt::format("{}: {}", file.Name, error.what()));
  }
  auto& assets = bundle_->GetAssets();
  file.Assets.assign(assets.begin() + ptrdiff_t(oldCount), assets.end());
}

}  // namespace Kas
