#pragma once

#include <unordered_map>

#include "content/PkgObjectData.h"
#include "content/ResourceCache.h"
#include "engine/graphics/Texture.h"
#include "protocol/game/Files.h"

namespace Kas {

/// Stands in for the core's file system. The core requests files at addresses in its memory, and later identifies an
/// asset by such an address; this class knows which asset that is. The memory itself is never filled.
class PkgResourceManager : public MonoSingleton<PkgResourceManager> {
 public:
  FIELD(Color, DummyTextureColor, White);
  SETTING(bool, LogEnabled, false);
  SETTING(bool, AddressLogEnabled, false);

  enum class AddressKind { File, PackedContent };
  enum class AddressStatus { Initialized, Loading, Ready, Released };

  struct AddressInfo {
    int64_t Address = 0;
    AddressKind Kind = AddressKind::File;
    AddressStatus Status = AddressStatus::Initialized;
    ResourceCache::Entry Resource;  // none for scripts and fonts, which only the core itself reads
    AnyAsset Asset;                 // a file's main asset, or the element of a pack

    // Of a file:
    std::string FilePath, CallerFuncName;
    int FileNo = 0;
    ResourceReference Reference;

    // Of an element:
    std::shared_ptr<AddressInfo> ParentPack;
    int PackIndex = -1;
    const Kas::PkgObject* PkgObject = nullptr;

    Kas::Asset<PkgObjectData> AsPack() const;  // throws if it isn't a loaded pack
    std::string ToString() const;
  };
  using Info = std::shared_ptr<AddressInfo>;

  Info FindByAddress(int64_t address, bool throwIfNotFound) const;
  Info FindByFileNo(int fileNo) const;

  /// The file's main asset or, with an index, an element of the pack, with a reference that keeps the bundle loaded. If
  /// there is none of type T, logs an error and returns none.
  template <class T>
  static RcObject<T> LoadAsset(const AddressInfo& info, int packIndex = -1) {
    auto asset = (packIndex < 0 ? info.Asset : GetElement(info, packIndex)).template As<T>();
    if (!asset) LogMissing(info, packIndex);
    return RcObject<T>(info.Resource, asset);
  }
  template <class T>
  RcObject<T> LoadAsset(int64_t address, int packIndex = -1) const {
    return LoadAsset<T>(*FindByAddress(address, true), packIndex);
  }
  std::vector<std::string> GetAddressInfoList() const;  // for the debug tools
  /// Call this when a new core starts, which uses addresses of its own.
  void ForgetAddresses();

  /// Returns the texture that replaces missing ones.
  const Texture& GetDummyTexture();

  Game::FileLoadAsyncResult ProcessFileLoadAsync(const Game::FileLoadAsync& request);
  Game::FileLoadCheckResult ProcessFileLoadCheck(const Game::FileLoadCheck& request) const;
  Game::FileLoadEndResult ProcessFileLoadEnd(const Game::FileLoadEnd& request);
  Game::MemPacAddrGetResult ProcessMemPacAddrGet(const Game::MemPacAddrGet& request);

  /// Returns the name of the bundle for one of the core's files, in the current language: "ka1/data/jp/cg/a" for
  /// "archive:ka1/data/us/cg/A.png".
  static std::string GetFileName(std::string path);

 private:
  static AnyAsset GetElement(const AddressInfo& info, int packIndex);
  static void LogMissing(const AddressInfo& info, int packIndex);
  void StartLoad(const Info& info, const std::string& bundle);
  void Register(const Info& info);
  void Remove(const Info& info);

  std::unordered_map<int64_t, Info> byAddress_;
  std::unordered_map<int, Info> byFileNo_;
  std::optional<Texture> dummyTexture_;
};

}  // namespace Kas
