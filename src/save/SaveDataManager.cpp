#include "save/SaveDataManager.h"

#include "core/GameSetting.h"
#include "engine/Log.h"
#include "engine/async/Time.h"
#include "engine/net/WebRequest.h"
#include "engine/platform/Platform.h"
#include "protocol/Codec.h"
#include "protocol/Handlers.h"
#include "render/CameraManager.h"
#include "render/SpriteManager.h"
#include "save/SaveData.h"
#include "save/SavedNotice.h"
#include "save/Thumbnail.h"
#include "save/cabinet/LogFormat.h"
#include "ui/Popup.h"

namespace Kas {

REGISTER(SaveDataManager);

using QuillonCabinet::Cabinet;
using QuillonCabinet::CabinetKey;

static constexpr size_t CommitBufferSize = 1 << 20, MinRebuildSize = 10 << 20;
static constexpr float RebuildFactor = 8;
static constexpr double SyncInterval = 60, LockInterval = 0.5;

static const bool onSave = Handlers::On<Game::WriteSaveData>([](auto& message) {
  try {
    auto capture = SpriteManager::HasInstance() ? SpriteManager::Instance->GetTexture(message.CaptureTexNo) : Texture();
    SaveDataManager::Instance->Save(message.SlotNumber, message.Data, capture);
    SavedNotice::Show();
  } catch (const std::exception& error) {
    SaveDataManager::ReportFailure(error);
  }
});
static const bool onAutoSave = Handlers::On<Game::WriteAutoSaveData>(
    [](auto& message) { SaveDataManager::Instance->SetAutoSaveData(message.Data); });

uint64_t SaveDataManager::KeyGen::KindTitle() { return GameSetting::IsKa1 ? KindTitleKa1 : KindTitleKa2; }

CabinetKey SaveDataManager::KeyGen::SaveDataPrefix(Master::LangType language) {
  return CabinetKey().Store(8, KindSaveData | uint64_t(language) * 2 | KindTitle());
}

CabinetKey SaveDataManager::KeyGen::SaveDataKey(Master::LangType language, int slot) {
  if (slot < 0 || slot > 0xFFFF) throw std::out_of_range(fmt::format("there is no save slot {}", slot));
  return SaveDataPrefix(language).Store(16, uint64_t(slot));
}

int SaveDataManager::KeyGen::ParseSaveDataKey(uint64_t key) { return int(key >> 40 & 0xFFFF); }

std::filesystem::path SaveDataManager::GetCabinetPath() { return Platform::Get().GetDataFolder() / "savedata.qc"; }

void SaveDataManager::Init() {
  storage_ = std::make_shared<Cabinet::FileStorage>(GetCabinetPath().string(), CommitBufferSize, MinRebuildSize,
                                                    RebuildFactor, true);
  storage_->OnFinding = [this](Finding finding) { ShowFinding(finding); };
  cabinet_ = std::make_unique<Cabinet>(storage_);
  if (!ServerUrl.empty() && !WebRequest::IsSafe(ServerUrl))
    Log::Error("[SaveDataManager] {}: saves are only sent over https, or to this machine", ServerUrl);
  StartCloudSync();
}

void SaveDataManager::CheckStorage() try {
  auto& files = NativeFileSystem::Get();
  auto path = GetCabinetPath().string();
  if (files.Exists(path)) return;  // players with saves may continue; saving reports a full disk
  auto probe = path + ".trial";
  files.WriteAtomically(probe, QuillonCabinet::LogFormat::Header);
  files.Delete(probe);
  if (files.GetFreeSpace(path) < 2 * MinRebuildSize)  // for the log and its previous version
    throw std::system_error(std::make_error_code(std::errc::no_space_on_device), path);
} catch (const std::system_error& error) {
  throw NoStorage(fmt::format("{}: {}", Platform::Get().GetDataFolder().string(), error.code().message()));
}

/// Shows the player each finding once while the program runs.
void SaveDataManager::ShowFinding(Finding finding) {
  if (!findings_.insert(finding).second) return;
  Popup::QueueNotice(finding == Finding::Damaged
                         ? Marker::T("セーブデータの一部が壊れていました。\n古い状態のセーブがあるかもしれません。")
                         : Marker::T("セーブデータが外から変更されたため、\n今のセーブで書き直しました。"));
}

/// Tries the server again, since what kept it from being reached may have gone.
void SaveDataManager::RetryCloudSync() {
  if (cloudSync_) cloudSync_->Reconnect();
  else StartCloudSync();
  SyncCloud();
}

void SaveDataManager::StartCloudSync() {
  if (!SyncEnabled || !WebRequest::IsSafe(ServerUrl) || storage_->GetOpenError()) return;
  try {
    auto accountFile = GetCabinetPath().string() + ".cloudsync";
    cloudSync_ = std::make_unique<QuillonCabinet::CloudSyncWorker>(ServerUrl, accountFile, *storage_);
  } catch (const std::exception& error) {
    Log::Error("[SaveDataManager] saves can't be copied to the server: {}", error.what());
  }
}

Asset<Sprite> SaveDataManager::GetLogo() const {
  auto& logos = GameSetting::IsKa1 ? SaveDataLogoForLangsKa1 : SaveDataLogoForLangsKa2;
  auto language = size_t(GameSetting::Lang);
  return language < logos.size() ? logos[language] : Asset<Sprite>();
}

/// A save without a picture is better than none.
template <class Call>
static auto TryPicture(Call call) -> decltype(call()) {
  try {
    return call();
  } catch (const std::exception& error) {
    Log::Error("[SaveDataManager] no thumbnail: {}", error.what());
    return {};
  }
}

void SaveDataManager::Save(int slot, Game::SaveData record, const Texture& capture) {
  record.ImagePng = capture ? TryPicture([&] { return MakeThumbnail(capture, GetLogo().GetShared().get()); }) : Bytes();
  Store(slot, std::move(record));
}

void SaveDataManager::Store(int slot, Game::SaveData record) {
  record.SavedAt = Game::GetFileTime();
  record.IsSmartphone = true;
  record.Subtitle = Game::GetDisplayTitle(record);
  Game::Compress(record);
  SaveBinary(slot, Dump(record));
}

void SaveDataManager::SaveBinary(int slot, const Bytes& record) {
  ParseFrom<Game::SaveData>(record);
  cabinet_->Put(KeyGen::SaveDataKey(GameSetting::Lang, slot), record);
  Commit();
  SyncCloud();
}

/// Writes the changes. If that fails, undoes them, since they would be gone at the next start.
void SaveDataManager::Commit() {
  try {
    cabinet_->Commit();
  } catch (const std::exception&) {
    cabinet_->Revert();
    throw;
  }
}

std::optional<Game::SaveData> SaveDataManager::Load(int slot) const {
  auto record = cabinet_->Get(KeyGen::SaveDataKey(GameSetting::Lang, slot));
  if (record.IsEmpty()) return {};
  return ParseFrom<Game::SaveData>(record.Text());
}

bool SaveDataManager::Has(int slot) const {
  return cabinet_ && !cabinet_->Get(KeyGen::SaveDataKey(GameSetting::Lang, slot)).IsEmpty();
}

int SaveDataManager::GetSlotCount() const {
  int count = MaxSlot;
  for (auto [key, record] : cabinet_->GetPrefixed(KeyGen::SaveDataPrefix(GameSetting::Lang)))
    count = std::max(count, KeyGen::ParseSaveDataKey(key));
  return count;
}

void SaveDataManager::DeleteAllSaveData() {
  for (auto [key, record] : cabinet_->GetPrefixed(KeyGen::SaveDataPrefix(GameSetting::Lang))) cabinet_->Delete(key);
  Commit();
}

bool SaveDataManager::HasSaves() const {
  if (!cabinet_) return false;
  for (auto [key, record] : cabinet_->GetPrefixed(KeyGen::SaveDataPrefix(GameSetting::Lang))) return true;
  return autoSave_.has_value();
}

bool SaveDataManager::HasSavesInOtherLanguages() const {
  if (!cabinet_) return false;
  for (auto language : {Master::LangType::Ja, Master::LangType::ZhTw, Master::LangType::En})
    if (language != GameSetting::Lang)
      for (auto [key, record] : cabinet_->GetPrefixed(KeyGen::SaveDataPrefix(language))) return true;
  return false;
}

void SaveDataManager::SyncCloud() {
  if (cloudSync_) cloudSync_->Sync();
}

void SaveDataManager::SyncCloudWithRebuild() {
  storage_->Rebuild();
  SyncCloud();
}

/// Returns the last finished picture, or none before the first.
static Texture GetLastPicture() {
  if (!CameraManager::HasInstance()) return {};
  auto& picture = CameraManager::Instance->GetPostEffect2D().GetLastCapturedTexture();
  return picture ? picture->GetTexture() : Texture();
}

/// Takes the thumbnail at once, so that it shows the saved place, however late the record is written.
void SaveDataManager::SetAutoSaveData(Game::SaveData record) {
  if (LogEnabled) Log::Info("SetAutoSaveData size={}", record.Data.size());
  autoSave_ = std::move(record);
  autoSavePicture_ = nullptr;
  if (auto capture = GetLastPicture())
    autoSavePicture_ = TryPicture([&] { return DrawThumbnail(capture, GetLogo().GetShared().get()); });
  if (hasQuit_) CommitAutoSaveData();  // it came with the core's last frame
}

bool SaveDataManager::CommitAutoSaveData() {
  if (!AutoSaveEnabled || !autoSave_) return false;
  try {
    auto record = *autoSave_;
    record.ImagePng = autoSavePicture_ ? TryPicture([&] { return autoSavePicture_->Read().EncodePng(); }) : Bytes();
    Store(0, std::move(record));
  } catch (const std::exception& error) {
    if (!std::exchange(hasAutoSaveFailed_, true)) ReportFailure(error);  // once, not every minute
    return false;
  }
  hasAutoSaveFailed_ = false;
  autoSave_.reset();
  return true;
}

void SaveDataManager::ReportFailure(const std::exception& error) {
  Log::Warning("[SaveDataManager] {}", error.what());
  auto message = Marker::T("セーブできませんでした。");
  if (auto* cause = dynamic_cast<const std::system_error*>(&error)) {
    auto& code = cause->code();
    if (NativeFileSystem::IsDiskFull(code)) message = Marker::T("空き容量が足りないため、\nセーブできませんでした。");
    if (code == std::errc::permission_denied || code == std::errc::read_only_file_system)
      message = Marker::T("保存先に書き込めないため、\nセーブできませんでした。");
    if (code == std::errc::device_or_resource_busy)
      message = Marker::T("このゲームがもうひとつ開いているため、\nセーブできませんでした。");
  }
  Popup::QueueNotice(message);
}

void SaveDataManager::Update() {
  if (storage_ && Time::Real >= lastLockAt_ + LockInterval) {
    lastLockAt_ = Time::Real;
    storage_->RenewLock();  // another copy of the game may have written its last save and ended since
  }
  if (Time::Real >= lastSyncAt_ + SyncInterval) {
    lastSyncAt_ = Time::Real;
    RetryCloudSync();
  }
  if (!AutoSaveEnabled || !autoSave_ || Time::Real < lastAutosaveAt_ + AutoSaveInterval) return;
  lastAutosaveAt_ = Time::Real;  // even when it fails, so that a full disk isn't tried in every frame
  CommitAutoSaveData();
}

void SaveDataManager::ApplicationFocused(bool hasFocus) {
  if (!hasFocus) CommitAutoSaveData();
}

void SaveDataManager::ApplicationPaused(bool isPaused) {
  if (isPaused) CommitAutoSaveData();
}

void SaveDataManager::ApplicationQuit() {
  hasQuit_ = true;
  CommitAutoSaveData();
  cloudSync_.reset();
}

}  // namespace Kas
