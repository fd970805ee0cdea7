#include "debug/GameDebugMenuListener.h"

#include "content/G.h"
#include "content/PackDownloadHelper.h"
#include "core/CamScaler.h"
#include "core/GameSetting.h"
#include "core/Requests.h"
#include "debug/DebugHud.h"
#include "debug/DebugVirtualPad.h"
#include "debug/HistoryInfo.h"
#include "debug/SaveTools.h"
#include "engine/Log.h"
#include "engine/graphics/Device.h"
#include "engine/platform/Platform.h"
#include "engine/platform/Window.h"
#include "game/GameManager.h"
#include "game/TitlePage.h"
#include "protocol/game/Galleries.h"
#include "protocol/game/Menus.h"
#include "protocol/game/Survival.h"
#include "protocol/game/System.h"
#include "protocol/game_ka2/Exploration.h"
#include "protocol/game_ka2/Survival.h"
#include "save/SaveDataManager.h"
#include "screens/galleries/Ka2CharacterGalleryView.h"
#include "screens/novel/Ka2NovelView.h"
#include "screens/pocketbook/PbMap.h"
#include "screens/story/Ka2TansakuView.h"
#include "screens/story/MessageView.h"
#include "screens/story/SelectView.h"
#include "screens/story/TansakuView.h"
#include "screens/survival/SurvivalActionSelectView.h"
#include "screens/survival/SurvivalActionSettingView.h"
#include "screens/survival/SurvivalCollectView.h"
#include "screens/trial/ClimaxInferView.h"
#include "screens/trial/GironView.h"
#include "screens/trial/Ka1BulletView.h"
#include "screens/trial/Ka2BulletView.h"
#include "screens/trial/MtbView.h"
#include "ui/AppBrowser.h"
#include "ui/DebugLog.h"
#include "ui/DownloadDialog.h"
#include "ui/Popup.h"

namespace Kas {

using Item = DebugMenu::Item;
using Actions = DebugMenu::Actions;

static void Hide() { DebugMenu::Instance->Hide(); }

Item GameDebugMenuListener::MakeDebugMenuTree() {
  Item root;
  for (auto& row : G::DebugMenuInfos) {
    auto depth = std::min(row.Name.find_first_not_of('*'), row.Name.size());
    auto* parent = &root;
    for (size_t i = 0; i < depth; ++i) {
      if (parent->Children.empty()) throw std::runtime_error("Invalid DebugMenuInfo level at " + row.Name);
      parent = &parent->Children.back();
    }
    parent->Children.push_back({row.Name.substr(depth), row.Action, row.Shortcut});
  }
  return root;
}

void GameDebugMenuListener::Init() { DebugMenu::Open(MakeDebugMenuTree(), GetActions(), true); }

// ---- Scenes

void GameDebugMenuListener::JumpScene(int chapter, int scene, int subscene) {
  TitlePage::GotoScene(chapter, scene, subscene);
  Hide();
}

static std::string GetSceneName(const Master::SceneSummary& row) {
  for (auto* scene : G::FindSceneDescByChapter(row.Chapter, true))
    if (scene->Scene == row.Scene) return scene->Name;
  return Marker::D("(不明)").Text();
}

static void SelectScene() {
  std::vector<std::string> paths;
  for (auto& row : G::SceneSummaries)
    paths.push_back(fmt::format("C{}:{}/S{}:{}/{}:{}", row.Chapter,
                                G::FindChapterDescByChapter(row.Chapter, true)->Name, row.Scene, GetSceneName(row),
                                row.Subscene, row.SceneName));
  DebugMenu::OpenTree(Marker::D("シーン選択"), paths, [](int chosen) {
    auto& row = G::SceneSummaries.at(size_t(chosen));
    GameDebugMenuListener::JumpScene(row.Chapter, row.Scene, row.Subscene);
  });
}

namespace {
struct Place {
  int Chapter = 0, Scene = 0, Subscene = 0;  // no chapter: the title has no such scene
};
}  // namespace

/// Adds a jump to each kind of play, in both titles.
static void AddJumps(Actions& actions) {
  static const struct {
    const char* Name;
    Place Ka1, Ka2;
  } jumps[] = {
      {"KaiwaTest", {}, {3, 1, 102}},
      {"GironTest", {4, 102, 0}, {5, 202, 0}},
      {"MtbTest", {4, 126, 0}, {}},
      {"AnagramTest", {4, 112, 0}, {5, 222, 0}},
      {"CliminalTest", {1, 117, 0}, {5, 215, 0}},
      {"ClimaxInferTest", {2, 124, 0}, {1, 234, 0}},
      {"ChoiceTest", {2, 107, 0}, {2, 207, 0}},
      {"TansakuTest", {2, 5, 22}, {2, 6, 104}},
      {"FreeTimeTest", {2, 14, 0}, {2, 6, 104}},
      {"ReActionTest", {1, 3, 135}, {}},
      {"SpotSelectTest", {}, {1, 215, 0}},
      {"KotodamaSelectTest", {}, {1, 203, 0}},
      {"LaneDiveTest", {}, {2, 221, 0}},
      {"PtaTest", {}, {5, 238, 0}},
      {"HanronTest", {}, {1, 226, 0}},
      {"TesselTest1", {2, 14, 0}, {2, 14, 0}},
  };
  for (auto& jump : jumps)
    actions[jump.Name] = [&jump] {
      auto& place = GameSetting::IsKa1 ? jump.Ka1 : jump.Ka2;
      if (place.Chapter) GameDebugMenuListener::JumpScene(place.Chapter, place.Scene, place.Subscene);
    };
}

// ---- Settings

static bool Flip(bool& value) { return value = !value; }

/// Lets the survival mode play by itself, with all messages and choices on the way.
static void AutoPlaySurvival() {
  bool isOn = Flip(SurvivalCollectView::Skip);
  SurvivalActionSettingView::Skip = MessageView::AutoSkip = isOn;
  SurvivalActionSelectView::ShortcutNum = isOn ? 1 : 0;
  SelectView::AutoSelect = isOn ? 2 : 0;
}

static void AddSwitches(Actions& actions) {
  static const struct {
    const char* Name;
    std::vector<bool*> Settings;
    bool Hides = false;
  } switches[] = {
      {"TrialTimeOut", {&GameSetting::TrialTimeOut, &GironView::TrialDead}, true},
      {"TrialDead", {&GameSetting::TrialDead}, true},
      {"TrialClear", {&GameSetting::TrialClear}, true},
      {"TrialTimeOver", {&GironView::TrialTimeOver}},
      {"MtbWin", {&MtbView::OnePunch}},
      {"MtbImmortal", {&MtbView::Immortal}},
      {"LogGiron", {&Ka1BulletView::LogEnabled, &Ka2BulletView::LogEnabled}},
      {"NovelAutoSkip", {&Ka2NovelView::AutoSkip}},
  };
  for (auto& entry : switches)
    actions[entry.Name] = [&entry] {
      for (auto* setting : entry.Settings) Flip(*setting);
      if (entry.Hides) Hide();
    };

  static const struct {
    const char* Name;
    int *Setting, Value;
  } difficulties[] = {
      {"InferenceDifficultyEasy", &GameSetting::TrialInferenceDifficulty, 1},
      {"InferenceDifficultyNormal", &GameSetting::TrialInferenceDifficulty, 2},
      {"InferenceDifficultyHard", &GameSetting::TrialInferenceDifficulty, 3},
      {"ActionDifficultyEasy", &GameSetting::TrialIActionDifficulty, 1},
      {"ActionDifficultyNormal", &GameSetting::TrialIActionDifficulty, 2},
      {"ActionDifficultyHard", &GameSetting::TrialIActionDifficulty, 3},
  };
  for (auto& entry : difficulties) actions[entry.Name] = [&entry] { *entry.Setting = entry.Value; };

  actions["TrialClearOnce"] = [] { GameSetting::TrialClearOnce = true; };
  actions["OpenKa2CharacterGallery"] = [] { Ka2CharacterGalleryView::ForceActive = true; };
  actions["AutoPlaySurvival"] = AutoPlaySurvival;
  actions["SkipInfer"] = [] {
    ClimaxInferView::SkipInfer = true;
    Hide();
  };
  actions["SetNoFailureForInfer"] = [] {
    ClimaxInferView::NoFailure = true;
    DebugMenu::Instance->CloseAll();
  };
  actions["TesselDebugFastTravelOnOff"] = [] {
    Log::Info("{}", Marker::D("ファストトラベル切替:{0}").Format({Flip(PbMap::DebugFastTravel)}).Text());
    Hide();
  };
  actions["TesselDebugFastTravelGoLimitOnOff"] = [] {
    Log::Info("{}", Marker::D("ファストトラベルGO制限切替:{0}").Format({Flip(PbMap::DebugGoLimitFlag)}).Text());
    Hide();
  };
}

// ---- What the core is asked for

static void SendSurvivalRequest(int ticket, bool isGoodwillFull) {
  if (GameSetting::IsKa1)
    WriteMessage(Game::Ka1SurvivalDebugRequest{.Ticket = ticket, .SurvGoodwillAll = isGoodwillFull});
  else WriteMessage(GameKa2::Ka2SurvivalDebugRequest{.Ticket = ticket, .SurvGoodwillAll = isGoodwillFull});
}

template <class Request>
static void SendAndHide() {
  WriteMessage(Request{});
  Hide();
}

static void AddRequests(Actions& actions) {
  actions["UnlockAllEventGalleryItems"] = [] { WriteMessage(Game::Ka1EventGalleryRequest{.UnlockAll = true}); };
  actions["UnlockAllMovieGalleryItems"] = [] { WriteMessage(Game::Ka1MovieGalleryRequest{.UnlockAll = true}); };
  actions["PlaceTicketZero"] = [] { SendSurvivalRequest(0, false); };
  actions["PlaceTicketMax"] = [] { SendSurvivalRequest(99, false); };
  actions["SurvGoodwillAll"] = [] { SendSurvivalRequest(-1, true); };
  actions["UnlockAllPomeliItems"] = [] { WriteMessage(GameKa2::Ka2PomeliDebugRequest{.UnlockAllItems = true}); };
  actions["AllProfLevelMax"] = SendAndHide<Game::DebugProfLevelMaxRequest>;
  actions["HaveAllPresents"] = SendAndHide<Game::DebugPresentMaxRequest>;
  actions["HaveAllSurvivalItems"] = SendAndHide<Game::DebugSurvivalItemMaxRequest>;
  actions["HaveAllSkill"] = SendAndHide<Game::DebugAllSkillRequest>;
  actions["MedalMax"] = [] { WriteMessage(Game::MedalRequest{.Value = 999}); };
  actions["MedalZero"] = [] { WriteMessage(Game::MedalRequest{.Value = 0}); };
}

// ---- Packs

static void AdditionalDownload();

static void ReopenPacks() {
  DebugMenu::Instance->Close();
  AdditionalDownload();
}

namespace {
struct Pack {
  const char* Name;
  PackDownloadHelper::PackageType Type;
  bool IsLanguage;
};
}  // namespace

static void Fetch(const Pack& pack) {
  DownloadDialog::OpenIfNotDownloaded({.PackageType = pack.Type, .ForceDownload = pack.IsLanguage})
      .Done([](bool isDownloaded) {
        Log::Info("Download OK={}", isDownloaded);
        ReopenPacks();
      });
}

static void AskToDelete(const Pack& pack) {
  auto question = Marker::D("{0}を削除しますか？").Format({Marker::D(pack.Name).Text()});
  Popup::Open({.Message = question.Text(), .FirstFocusYesButton = false}).Done([&pack](bool isYes) {
    if (!isYes) return;
    PackDownloadHelper helper(pack.Type);
    helper.DeletePack();
    ReopenPacks();
    auto* result = helper.IsDownloaded() ? "{0}はプログラムに含まれています" : "{0}を削除しました";
    Popup::OpenSingle(Marker::D(result).Format({Marker::D(pack.Name).Text()}), Marker::T("閉じる").Text());
  });
}

static void AdditionalDownload() {
  using enum PackDownloadHelper::PackageType;
  static const Pack packs[] = {{"日本語（２章以降）", AdditionalJp, true},
                               {"英語（２章以降）", AdditionalUs, true},
                               {"中国語（２章以降）", AdditionalCh, true},
                               {"キャラクターギャラリー", ChracterGallery, false},
                               {"アルティメットギャラリー", UltimateGallery, false}};
  std::vector<std::string> rows;
  for (auto& pack : packs)
    rows.push_back(
        fmt::format("{}({})", Marker::D(pack.Name).Text(), PackDownloadHelper(pack.Type).IsDownloaded() ? "O" : "X"));
  DebugMenu::OpenTree(Marker::D("Pack"), rows, [](int chosen) {
    auto& pack = packs[chosen];
    PackDownloadHelper(pack.Type).IsDownloaded() ? AskToDelete(pack) : Fetch(pack);
  });
}

// ---- The rest

static void HideUi() {
  if (auto browser = AppBrowser::Instance) browser->DebugHideAllUI();
  if (auto view = GameViews::Find<TansakuView>()) view->DebugHideAllUI();
  if (auto view = GameViews::Find<Ka2TansakuView>()) view->DebugHideAllUI();
  DebugMenu::Show(false);
  WriteMessage(Game::SequenceViewRequest{.Select = true, .Enter = true, .SelectId = -99});
}

static void ProbeOther() {
  static const std::pair<const char*, void (*)()> probes[] = {
      {"解像度720p", [] { Window::Resize(Screen::Width * 720 / std::max(Screen::Height, 1), 720); }},
      {"セーブデータのエクスポート", SaveTools::ExportAll},
      {"クラウド同期", [] { SaveDataManager::Instance->SyncCloud(); }},
      {"クラウド同期（強）", [] { SaveDataManager::Instance->SyncCloudWithRebuild(); }},
      {"システム言語",
       [] { Popup::OpenSingle(Marker::RawText(Platform::Get().GetLanguage()), Marker::T("閉じる").Text()); }},
  };
  std::vector<std::string> rows;
  for (auto& [name, run] : probes) rows.push_back(Marker::D(name).Text());
  DebugMenu::OpenTree(Marker::D("プローブテスト"), rows, [](int chosen) { probes[chosen].second(); });
}

static void SaveScreenShot() {
  auto file = Platform::Get().GetDataFolder() / "hoge.png";
  Device::ReadScreen().Save(file);
  Log::Info("screenshot {}", file.string());
  DebugLog::Text = file.string() + "\n";
}

static void ShowEdges() {
  auto edges = Platform::Get().GetUnsafeEdges();
  DebugLog::Text =
      fmt::format("notch {} (ui pixel)\nsafearea {},{} {}x{} (pixel)",
                  CamScaler::CurrentScreenInfo ? CamScaler::CurrentScreenInfo->UiNotchSize : 0, edges.Left,
                  edges.Bottom, Screen::Width - edges.Left - edges.Right, Screen::Height - edges.Top - edges.Bottom);
}

static void AskToDeleteSaves() {
  DebugMenu::Ask(Marker::D("セーブデータをすべて削除しますか？"), SaveTools::DeleteAll);
}

static void ClearHistory() {
  HistoryInfo::Clear("");
  Hide();
  GameDebugMenuListener::Init();
}

Actions GameDebugMenuListener::GetActions() {
  Actions actions{
      {"SelectScene", SelectScene},
      {"ImportSaveData", SaveTools::AskForFolder},
      {"DeleteSaveData", AskToDeleteSaves},
      {"ImportSaveDataByExportCode", SaveTools::AskForExportCode},
      {"GotoSaveDataPage", SaveTools::OpenServerPage},
      {"AdditionalDownload", AdditionalDownload},
      {"ShowDebugHud", DebugHud::Toggle},
      {"ShowVirtualPad", DebugVirtualPad::Toggle},
      {"ShowFps", [] { DebugMenu::Flip(DebugMenu::Instance->FrameRate); }},
      {"DebugLog", [] { DebugMenu::Flip(DebugMenu::Instance->Log->GetObject().GetParent()); }},
      {"DebugHideUI", HideUi},
      {"GoToSoundTestPage", [] { Browser::GoTo("SoundTestPage"); }},
      {"SaveScreenShot", SaveScreenShot},
      {"DisableDebugMenu", DebugMenu::Disable},
      {"ClearDebugHistory", ClearHistory},
      {"ProbeOther", ProbeOther},
      {"ProbeTest1", [] { GameManager::Instance->Restart(); }},
      {"ProbeTest2", ShowEdges},
      {"ProbeTest3", [] {}},
      {"ProbeTest4", [] {}},
  };
  AddJumps(actions);
  AddSwitches(actions);
  AddRequests(actions);
  return actions;
}

}  // namespace Kas
