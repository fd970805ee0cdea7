#pragma once

#include <filesystem>
#include <optional>
#include <set>

#include "core/Singleton.h"
#include "engine/assets/Asset.h"
#include "engine/graphics/Sprite.h"
#include "protocol/game/System.h"
#include "protocol/master/Master.h"
#include "save/cloud/CloudSyncWorker.h"

namespace Kas {

class RenderTarget;

/// Stores what the core saves, and reads it back for the screens. Each title and text language has slots of its own;
/// slot 0 is the auto save.
class SaveDataManager : public MonoSingleton<SaveDataManager> {
 public:
  FIELD(std::vector<Asset<Sprite>>, SaveDataLogoForLangsKa1);  // for thumbnails, by language
  FIELD(std::vector<Asset<Sprite>>, SaveDataLogoForLangsKa2);

  SETTING(bool, LogEnabled, false);
  SETTING(bool, AutoSaveEnabled, true);
  SETTING(float, AutoSaveInterval, 60);  // seconds
  SETTING(int, MaxSlot, 30);             // the last one that is always shown
  SETTING(bool, SyncEnabled, true);
  SETTING(std::string, ServerUrl);  // of the save server, without a slash at its end; nothing is sent without one

  /// The names of records in the store.
  struct KeyGen {
    static constexpr uint64_t KindSaveData = 1, KindTitleKa1 = 0, KindTitleKa2 = 32;
    static uint64_t KindTitle();
    static QuillonCabinet::CabinetKey SaveDataPrefix(Master::LangType language);
    static QuillonCabinet::CabinetKey SaveDataKey(Master::LangType language, int slot);
    static int ParseSaveDataKey(uint64_t key);
  };

  /// Opens the store. It serves even when the disk refuses; then each save fails and tells why.
  void Init();
  struct NoPlace : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  /// Throws NoPlace when there are no saves yet and none could be kept.
  static void CheckPlace();

  /// Completes the record with time, title and thumbnail. Returns when it is safely on the disk, or throws; then the
  /// slot is as it was.
  void Save(int slot, Game::SaveData record, const Texture& capture = {});
  /// Takes an encoded record; throws when it is none.
  void SaveBinary(int slot, const Bytes& record);
  /// None when the slot is empty. Throws when its record can't be read; other slots aren't concerned.
  std::optional<Game::SaveData> Load(int slot) const;
  bool Has(int slot) const;  // anything, readable or not; 0 is the automatic save
  /// The last slot to show.
  int GetSlotCount() const;
  void DeleteAllSaveData();  // of this title and language
  bool HasSaves() const;     // the same
  bool HasSavesInOtherLanguages() const;

  /// Keeps the latest state that the core offers; it is written now and then.
  void SetAutoSaveData(Game::SaveData record);
  /// Writes it now. False when there is none, or it can't be written; then it is tried again later.
  bool CommitAutoSaveData();

  /// Uploads what was saved since the last time.
  void SyncCloud();
  void SyncCloudWithRebuild();  // everything, in one piece

  /// Tells the player that a save has failed, and why.
  static void ReportFailure(const std::exception& error);

  Asset<Sprite> GetLogo() const;  // of the running title, in its language
  QuillonCabinet::Cabinet& GetCabinet() const { return *cabinet_; }
  static std::filesystem::path GetCabinetPath();

  void Update() override;
  void ApplicationFocused(bool hasFocus) override;
  void ApplicationPaused(bool isPaused) override;
  void ApplicationQuit() override;

 private:
  using Finding = QuillonCabinet::Cabinet::FileStorage::Finding;
  void Store(int slot, Game::SaveData record);
  void Commit();
  void Tell(Finding finding);
  void KeepCloudSync();
  void StartCloudSync();

  std::shared_ptr<QuillonCabinet::Cabinet::FileStorage> storage_;
  std::unique_ptr<QuillonCabinet::Cabinet> cabinet_;
  std::unique_ptr<QuillonCabinet::CloudSyncWorker> cloudSync_;  // none when it is off
  std::optional<Game::SaveData> autoSave_;
  std::shared_ptr<RenderTarget> autoSavePicture_;
  bool hasAutoSaveFailed_ = false, hasQuit_ = false;
  std::set<Finding> findings_;  // in this run
  double lastAutosaveAt_ = 0, lastSyncAt_ = 0, lastLockAt_ = 0;
};

}  // namespace Kas
