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
/// slot 0 is the autosave.
class SaveDataManager : public MonoSingleton<SaveDataManager> {
 public:
  FIELD(std::vector<Asset<Sprite>>, SaveDataLogoForLangsKa1);  // for thumbnails, by language
  FIELD(std::vector<Asset<Sprite>>, SaveDataLogoForLangsKa2);

  SETTING(bool, LogEnabled, false);
  SETTING(bool, AutoSaveEnabled, true);
  SETTING(float, AutoSaveInterval, 60);  // seconds
  SETTING(int, MaxSlot, 30);             // slots up to this one are always shown
  SETTING(bool, SyncEnabled, true);
  SETTING(std::string, ServerUrl);  // of the save server, without a trailing slash; if empty, nothing is sent

  /// Makes the records' keys in the store.
  struct KeyGen {
    static constexpr uint64_t KindSaveData = 1, KindTitleKa1 = 0, KindTitleKa2 = 32;
    static uint64_t KindTitle();
    static QuillonCabinet::CabinetKey SaveDataPrefix(Master::LangType language);
    static QuillonCabinet::CabinetKey SaveDataKey(Master::LangType language, int slot);
    static int ParseSaveDataKey(uint64_t key);
  };

  /// Opens the store. This succeeds even if the disk can't be used; then each save throws the reason.
  void Init();
  struct NoStorage : std::runtime_error {
    using std::runtime_error::runtime_error;
  };
  /// Throws NoStorage when there are no saves yet and new ones could not be written.
  static void CheckStorage();

  /// Completes the record with time, title and thumbnail, and returns once it is safely on the disk. If that fails, it
  /// throws, and the slot stays as it was.
  void Save(int slot, Game::SaveData record, const Texture& capture = {});
  /// Saves an encoded record. Throws if it can't be decoded.
  void SaveBinary(int slot, const Bytes& record);
  /// Returns none if the slot is empty. Throws if its record can't be read; other slots aren't affected.
  std::optional<Game::SaveData> Load(int slot) const;
  bool Has(int slot) const;  // whether the slot holds a record, even an unreadable one; slot 0 is the autosave
  /// Returns the number of the last slot to show.
  int GetSlotCount() const;
  void DeleteAllSaveData();  // of this title and language
  bool HasSaves() const;     // of this title and language only
  bool HasSavesInOtherLanguages() const;

  /// Keeps the latest state that the core offers, until the next autosave writes it.
  void SetAutoSaveData(Game::SaveData record);
  /// Writes that state now. Returns false if there is none, or if it can't be written; then the next autosave tries
  /// again.
  bool CommitAutoSaveData();

  /// Uploads what was saved since the last time.
  void SyncCloud();
  void SyncCloudWithRebuild();  // rebuilds the log, and uploads all of it

  /// Shows the player that a save has failed, and why.
  static void ReportFailure(const std::exception& error);

  Asset<Sprite> GetLogo() const;  // of the current title, in its language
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
  void ShowFinding(Finding finding);
  void RetryCloudSync();
  void StartCloudSync();

  std::shared_ptr<QuillonCabinet::Cabinet::FileStorage> storage_;
  std::unique_ptr<QuillonCabinet::Cabinet> cabinet_;
  std::unique_ptr<QuillonCabinet::CloudSyncWorker> cloudSync_;  // none while saves aren't uploaded
  std::optional<Game::SaveData> autoSave_;
  std::shared_ptr<RenderTarget> autoSavePicture_;
  bool hasAutoSaveFailed_ = false, hasQuit_ = false;
  std::set<Finding> findings_;  // already reported in this run
  double lastAutosaveAt_ = 0, lastSyncAt_ = 0, lastLockAt_ = 0;
};

}  // namespace Kas
