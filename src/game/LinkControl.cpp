#include "content/G.h"
#include "core/AppUtil.h"
#include "core/CamScaler.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Requests.h"
#include "engine/Log.h"
#include "engine/assets/UnionFileSystem.h"
#include "engine/platform/Platform.h"
#include "game/GameManager.h"
#include "protocol/Handlers.h"
#include "protocol/game/PocketbookLists.h"
#include "protocol/game/Script.h"
#include "protocol/game/System.h"
#include "render/FontManager.h"
#include "screens/trial/GironView.h"

namespace Kas {

// ---- The frame: its state, and what is to be seen

static const bool onUpdateFrame = Handlers::On<Game::UpdateFrame>(
    [](std::shared_ptr<const Game::UpdateFrame> frame) { GameManager::Instance->UpdateFrame(std::move(frame)); });
static const bool onSpriteList = Handlers::On<Game::SpriteList>(
    [](std::shared_ptr<const Game::SpriteList> list) { GameManager::Instance->SetLatestSpriteList(std::move(list)); });
static const bool onDrawFrame = Handlers::On<Game::DrawFrame>(
    [](std::shared_ptr<const Game::DrawFrame> frame) { GameManager::Instance->SetLatestDrawFrame(std::move(frame)); });

// ---- The link itself

static const bool onFrameInfo = Handlers::On<Game::FrameInfo>([](auto& info) {
  if (info.Type == Game::FrameInfo::Type::FrameStart && GameManager::ShowFrameApi)
    Log::Info("[FrameInfo] {}", info.Name);
});
static const bool onFreeMessage = Handlers::On<Game::FreeMessage>([](auto& message) {
  if (GameManager::ShowMessageApi) Log::Info("[FreeMessage] {}:{}", message.Name, message.Message);
});
static const bool onWaitForAck = Handlers::On<Game::WaitForAck>([](auto&) { WriteMessage(Game::WaitForAckRequest{}); });

// ---- Messages that need no action

static const bool onOptionInfo = Handlers::On<Game::OptionInfo>([](auto&) {});  // the player's own are used
static const bool onScriptInfo = Handlers::On<Game::ScriptInfo>([](auto&) {});
static const bool onKotodamaList = Handlers::On<Game::PbKotodamaList>([](auto& list) {
  for (auto& entry : list.PbKotodama) Log::Info("{}, {}", entry.ListNo, AppUtil::UnicodeToString(entry.Name));
});

// ---- The handshake

/// Copies the core's archive, from which it reads its scenes, to the data folder. If that fails, an older copy is used.
static std::string CopyArchive(const std::string& name) {
  auto copy = Platform::Get().GetDataFolder() / name;
  auto archive = RogueFileSystem::Instance->ReadAllBytes("static/" + AppUtil::GetTitleDir() + "/all/" + name);
  try {
    ReplaceFile(copy, archive);
  } catch (const std::exception& error) {
    Log::Exception(error);
  }
  return copy;
}

static void OnLoadConfig(const Game::LoadConfig& config) {
  auto commit = config.CommitId.substr(0, 8);
  if (commit != GameSetting::CommitId) {
    Log::Write(LogLevel::Warning, Marker::D("DLLのコミットIDが違います！注意してください！ Editor={0}, DLL={1}")
                                      .Format({GameSetting::CommitId, commit})
                                      .Text());
    Log::Warning(
        "The core and this program come from different builds. If the core is your own, that is fine: write "
        "'GameSetting.CommitId = {}' into Config.txt to turn off this warning.",
        commit);
  }
  if (FontManager::HasInstance()) FontManager::Instance->SetLanguage(GameSetting::Lang);

  Game::LoadConfigResponse response{.IsKa1 = GameSetting::IsKa1,
                                    .TouchEnabled = GameSetting::TouchEnabled,
                                    .HidePadUi = GameSetting::HidePadUi,
                                    .KotodamaSpeedFont = GironView::KotodamaSpeedFont,
                                    .KotodamaSpeedBullet = GironView::KotodamaSpeedBullet,
                                    .Lang = GameSetting::Lang,
                                    .DebugStartEnabled = GameSetting::DebugStartEnabled,
                                    .DebugStartChapter = GameSetting::DebugStartChapter,
                                    .DebugStartScene = GameSetting::DebugStartScene,
                                    .DebugStartSubscene = GameSetting::DebugStartSubscene,
                                    .VoiceLang = GameSetting::VoiceLang};
  auto archive = AppUtil::GetTitleDir() + "_data.wad";
  response.FileMappings = {{.Filename = archive, .LocalPath = CopyArchive(archive)}};
  if (FontManager::HasInstance()) response.GlyphInfos = FontManager::Instance->MakeGlyphInfo();
  for (auto& message : G::I18nMessages)
    if (message.Lang == GameSetting::Lang) response.I18nMessage.push_back(message);

  auto coreScreen = CamScaler::MeasureCoreScreen();
  response.ScreenWidth = coreScreen.Width;
  response.ScreenHeight = coreScreen.Height;
  auto& screen = *CamScaler::CurrentScreenInfo;
  response.DeviceScreenWidth = screen.Width;
  response.DeviceScreenHeight = screen.Height;
  response.NotchSize = screen.UiNotchSize;
  WriteMessage(response);
}
static const bool onLoadConfig = Handlers::On<Game::LoadConfig>(OnLoadConfig);

}  // namespace Kas
