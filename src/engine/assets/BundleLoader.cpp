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

constexpr auto MainThreadShare = std::chrono::milliseconds(2);  // of a frame

const BundleLoader* current = nullptr;  // whose file is being finished

/// Half of the processors are left to the frame that is being drawn, however many bundles are read at once.
const size_t mostHelpers = std::max(std::thread::hardware_concurrency() / 2, 1u);
/// Whoever decodes a file takes one out meanwhile. No std::counting_semaphore: with GCC's library a thread can sleep on
/// for ever although its turn has come. Serves while the program ends, too.
auto& helpers = *new ConcurrentQueue(std::vector<int>(mostHelpers));

AssetKind::Finish Keep(const std::string& name, const FileRange& file) {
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
  return found.Share();
}

BundleLoader::BundleLoader(FileRange file, std::vector<std::shared_ptr<const Bundle>> needed)
    : file_(std::move(file)), needed_(std::move(needed)), thread_([this] { Read(); }) {}

void BundleLoader::LetGo::operator()(BundleLoader* loader) const {
  static auto& leaving = *new std::vector<std::unique_ptr<BundleLoader>>;  // also serves while the program ends
  loader->isWanted_ = false;
  leaving.emplace_back(loader);
  std::erase_if(leaving, [](auto& each) { return bool(each->isDecoded_); });
}

void BundleLoader::Read() {
  try {
    PackFileSystem pack(file_);
    for (auto& name : pack.GetFiles()) {
      auto* kind = AssetKind::first;
      while (kind && !name.ends_with(kind->ending_)) kind = kind->next_;
      files_.push_back({name, *pack.GetRange(name), kind, {}, {}});
    }
    std::vector<std::jthread> threads;
    for (size_t i = 1; i < std::min(mostHelpers, files_.size()); i++) threads.emplace_back([this] { Decode(); });
    Decode();
    threads.clear();
    for (auto& file : files_) order_.push_back(&file);
    std::stable_sort(order_.begin(), order_.end(), [](auto* a, auto* b) {
      return (a->Kind ? a->Kind->order_ : 0) < (b->Kind ? b->Kind->order_ : 0);
    });
  } catch (...) {
    error_ = std::current_exception();
  }
  isDecoded_ = true;
}

void BundleLoader::Decode() {
  for (size_t i; isWanted_ && (i = next_++) < files_.size();) {
    auto& [fileName, range, kind, finish, assets] = files_[i];
    auto name = fileName.substr(0, kind ? fileName.size() - kind->ending_.size() : fileName.rfind('.'));
    Finally giveBack([helper = helpers.Dequeue()] { helpers.Enqueue(helper); });
    try {
      finish = (kind ? kind->decode_ : Keep)(name, range);
    } catch (const std::exception& error) {
      finish = [message = std::string(error.what())](Bundle&) { throw std::runtime_error(message); };
    }
  }
}

bool BundleLoader::Step() {
  if (!isDecoded_) return false;
  if (error_) std::rethrow_exception(error_);
  for (auto start = std::chrono::steady_clock::now(); finished_ < order_.size();) {
    Finish(*order_[finished_++]);
    if (std::chrono::steady_clock::now() - start > MainThreadShare) break;
  }
  if (finished_ < order_.size()) return false;
  *bundle_ = {};
  for (auto& file : files_)
    for (auto& asset : file.Assets) bundle_->Add(asset);
  return true;
}

void BundleLoader::Finish(File& file) {
  auto before = bundle_->GetAssets().size();
  current = this;
  try {
    std::exchange(file.Finish, nullptr)(*bundle_);
    current = nullptr;
  } catch (const std::exception& error) {
    current = nullptr;
    throw std::runtime_error(fmt::format("{}: {}", file.Name, error.what()));
  }
  auto& assets = bundle_->GetAssets();
  file.Assets.assign(assets.begin() + ptrdiff_t(before), assets.end());
}

}  // namespace Kas
