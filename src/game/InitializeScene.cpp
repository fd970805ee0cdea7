#include "game/InitializeScene.h"

#include "content/G.h"
#include "content/PreloadResource.h"
#include "content/ResourceCache.h"
#include "core/AppUtil.h"
#include "core/GameSetting.h"
#include "core/Marker.h"
#include "core/Preferences.h"
#include "core/PrefsFormatter.h"
#include "core/PromiseEx.h"
#include "engine/Log.h"
#include "engine/async/Tween.h"
#include "engine/platform/Platform.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Template.h"
#include "game/DependencyResolver.h"
#include "game/GameManager.h"
#include "game/TitlePage.h"
#include "input/Hid.h"
#include "save/OptionManager.h"
#include "save/SaveDataManager.h"
#include "screens/LoadOrder.h"
#include "screens/story/MoviePlayerView.h"
#include "ui/Browser.h"
#include "ui/Popup.h"
#include "ui/WindowTemplate.h"

namespace Kas {

REGISTER(InitializeScene);

Task InitializeScene::Initialize() {
  DependencyResolver::ResolveConfig();
  DebugView->Redraw();
  Scene::Load("start/Preferences");
  Configured.Fire(*this);
  if (!TitleSelectorEnabled) TitleSelector->Unlock();
  while (TitleSelector->Locked) co_await NextFrame();
  while (!PrefsFormatter::Initialized()) co_await NextFrame();

  Templates::Look = GameSetting::IsKa1 ? "blue" : "car";
  progress_ = Templates::Get("start/Progress").Copy(GetObject()).Get<InitializeProgress>();
  PlayLogo();
  for (bool isDone = false; !isDone;) {
    Hid::Enabled = false;
    auto loading = LoadAll();
    try {
      co_await loading;
      isDone = true;
    } catch (const SaveDataManager::NoStorage& error) {
      progress_->ShowFailure(error.what(), *progress_->NoStorage);
    } catch (const std::exception& error) {
      progress_->ShowFailure(error.what(), *progress_->Failure);
    }
    Hid::Enabled = true;
    while (progress_->IsFailureShown()) co_await NextFrame();
  }

  Loaded.Fire(*this);
  DebugView->Redraw();
  ImportDemoSave();
  auto game = GameManager::Instance->Init();
  co_await game;
  while (VideoPlayer->IsPlaying()) co_await NextFrame();
  VideoPlayer->GetObject().SetActive(false);
  BackgroundGray->SetActive(true);
  progress_->ProgressPanel->GetObject().SetActive(false);
  OptionManager::Instance->Init();  // only now, since it sends the core the volumes
  Browser::FadeOut(0);              // the page uncovers the screen
  constexpr float seconds = 0.5f;
  auto fade = Tween::Run(*this, 1, 0, seconds / GameSetting::FadeSpeed, [this](float alpha) { Root->Alpha = alpha; });
  co_await AsWait(fade);
  OpenFirstPage();
  if (GameSetting::IsKa1) OptionManager::Instance->Init();
  GetObject().Destroy();
}

void InitializeScene::PlayLogo() {
  auto page = Asset<Sprite>::Get(Templates::Look + "/page");
  for (auto& background : {BackgroundGray, Ref(VideoPlayer->GetObject())}) background->Get<Image>()->Sprite = page;
  if (MoviePlayerView::SkipOpening) return;
  VideoPlayer->GetObject().SetActive(true);
  constexpr int defaultVolume = 5;
  VideoPlayer->Volume = float(Preferences::GetInt("VolumeBgm", defaultVolume)) / defaultVolume;
  VideoPlayer->StartPlay(GameSetting::IsKa1 ? "movies/LogoMovieHalvor.mp4" : "movies/LogoMovieHalvor2.mp4");
  BackgroundGray->SetActive(false);
}

/// May be called again after a failure.
Task InitializeScene::LoadAll() {
  SaveDataManager::CheckStorage();
  if (!GameManager::HasInstance()) {
    Scene::Load("start/Managers");
    SaveDataManager::Instance->Init();
    ScreenLocker::PushBackKeyHandler(DependencyResolver::BackKeyHandler);
  }
  auto tag = DependencyResolver::ResolveConfigTask();
  co_await tag;
  DebugView->Redraw();
  if (!InitializeDownloadPanel::UseEmbededFile) progress_->ShowGauge();
  auto packs = progress_->DownloadPanel->DownloadInitialPack();
  co_await packs;
  auto files = progress_->DownloadPanel->DownloadCfs();
  co_await files;

  constexpr int steps = 30;
  progress_->RedrawGauge("Initializing (loading master data)", 1, steps);
  G::FileSystem = RogueFileSystem::Instance;
  G::LoadAll();
  ResourceCache::Init();
  progress_->RedrawGauge("Initializing (preloadAssets)", 2, steps);
  PreloadScreens();
  progress_->RedrawGauge("Initializing", steps, steps);
}

/// Leaves out damaged screens, so that the others can still be used.
void InitializeScene::PreloadScreens() {
  WindowTemplate::RegisterAll();
  for (std::string path : LoadOrder::Get(GameSetting::IsKa1)) {
    auto name = LoadOrder::GetName(path);
    try {
      PreloadResource::Register(name, Templates::Load(path));
    } catch (const std::exception& error) {
      Log::Error("{}", error.what());
      brokenScreens_ += "\n" + name;
    }
  }
}

// ---- the first page

/// The page's address in the link that opened the program, else the address stored for this start, else nothing.
static std::string TakeLink() {
  auto stored = UrlSchemeReceiver::GetUrlScheme();
  auto link = Platform::Get().GetLaunchLink();
  auto colon = link.find(':');
  return colon == link.npos || colon + 1 == link.size() ? stored : link.substr(colon + 1);
}

/// The name of the page that an address leads to; empty when there is none.
static std::string FindPage(const std::string& url) try {
  PageOption option;
  option.SetAddress(url);
  auto name = option.GetPath();
  name.erase(0, name.rfind('/') + 1);
  if (WindowTemplate::IsForDevelopers(name) && !GameSetting::DebugMenuEnabled) return "";
  return name.ends_with("Page") && PreloadResource::Find(ToLower(name)) ? name : "";
} catch (const std::exception& error) {
  Log::Error("{}", error.what());
  return "";
}

static Task GoToInGame(std::string url) {
  while (!Browser::IsInGame()) co_await NextFrame();
  Browser::GoTo(url);
}

/// A link may come from anywhere, so its page may not exist. Pages other than the title page open on top of it, so that
/// there is a way back.
void InitializeScene::OpenFirstPage() {
  if (!brokenScreens_.empty()) Popup::QueueNotice(Marker::T("一部の画面が壊れています。{0}").Format({brokenScreens_}));
  const std::string titlePage = "TitlePage";
  auto link = TakeLink(), url = link.empty() ? StartUrl : link;
  if (url.empty()) url = titlePage;
  else Log::Info("{}", Marker::D("URLが指定されました, url={0}").Format({url}).Text());

  auto page = FindPage(url);
  if (page == titlePage) {
    Browser::GoTo(url, {.Param = link.empty() ? std::any() : TitlePage::FromLink()});
    return;
  }
  if (!page.empty() && link.empty()) {
    Browser::GoTo(url).Done([] { Browser::FadeIn(1); });
    return;
  }
  if (page.empty()) Popup::QueueNotice(Marker::T("このリンクは開けません。"));
  else PromiseEx::AsPromise(GoToInGame(url)).Done();
  Browser::GoTo(titlePage);
}

/// Imports a save for tests of the save page, but only once.
void InitializeScene::ImportDemoSave() {
  constexpr auto key = "ImportDemoSaveData";
  constexpr int done = 2;
  if (!IsImportDemoSaveData || Preferences::GetInt(key) >= done) return;
  Log::Info("{}", Marker::D("デバッグデータを読み込みます").Text());
  auto file = "static/" + AppUtil::GetTitleDir() + "/all/savedata_template/1_ForDemo/full_data.bin";
  try {
    auto record = RogueFileSystem::Instance->ReadAllBytes(file);
    if (!TitlePage::IsRecord(record)) throw std::runtime_error(file + ": this is not a save");
    SaveDataManager::Instance->DeleteAllSaveData();
    SaveDataManager::Instance->SaveBinary(1, record);
    Preferences::SetInt(key, done);
  } catch (const std::exception& error) {
    Log::Error("{}", error.what());
  }
}

}  // namespace Kas
