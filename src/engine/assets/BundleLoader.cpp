#include "engine/assets/BundleLoader.h"

#include <fmt/format.h>
#include <strings.h>

#include <algorithm>
#include <chrono>

#include "engine/assets/PackFileSystem.h"

namespace Kas {
namespace {

constexpr auto MainThreadShare = std::chrono::milliseconds(2);  // of a frame

bool IsSame(std::string_view a, std::string_view b) {
  return a.size() == b.size() && !strncasecmp(a.data(), b.data(), a.size());
}

AssetKind::Finish Keep(const std::string& name, const FileRange& file) {
  return [=](Bundle& bundle) { bundle.Add({name, std::make_shared<const BundledFile>(BundledFile{file})}); };
}

}  // namespace

AnyAsset Bundle::Find(std::string_view name, std::type_index kind) const {
  for (auto& asset : assets_)
    if (asset.GetKind() == kind && IsSame(asset.GetName(), name)) return asset;
  return {};
}

BundleLoader::BundleLoader(FileRange file) : file_(std::move(file)), thread_([this] { Read(); }) {}

void BundleLoader::Read() {
  try {
    PackFileSystem pack(file_);
    for (auto& name : pack.GetFiles()) files_.emplace_back(name, *pack.GetRange(name));
    decoded_.resize(files_.size());
    errors_.resize(files_.size());
    // Half of the processors are left to the frame that is being drawn.
    size_t helpers = std::min<size_t>(std::thread::hardware_concurrency() / 2, files_.size());
    std::vector<std::jthread> threads;
    for (size_t i = 1; i < helpers; i++) threads.emplace_back([this] { Decode(); });
    Decode();
  } catch (...) {
    errors_.push_back(std::current_exception());
  }
  isDecoded_ = true;
}

void BundleLoader::Decode() {
  for (size_t i; (i = next_++) < files_.size();) try {
      auto& [name, file] = files_[i];
      auto* kind = AssetKind::first;
      while (kind && !name.ends_with(kind->ending_)) kind = kind->next_;
      auto dot = kind ? name.size() - kind->ending_.size() : std::min(name.rfind('.'), name.size());
      decoded_[i] = (kind ? kind->decode_ : Keep)(name.substr(0, dot), file);
    } catch (const std::exception& error) {
      errors_[i] = std::make_exception_ptr(std::runtime_error(fmt::format("{}: {}", files_[i].first, error.what())));
    }
}

bool BundleLoader::Step() {
  if (!isDecoded_) return false;
  for (auto& error : errors_)
    if (error) std::rethrow_exception(error);
  for (auto start = std::chrono::steady_clock::now(); finished_ < decoded_.size();) {
    std::exchange(decoded_[finished_++], nullptr)(*bundle_);
    if (std::chrono::steady_clock::now() - start > MainThreadShare) break;
  }
  return finished_ == decoded_.size();
}

}  // namespace Kas
