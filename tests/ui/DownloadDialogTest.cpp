#include "content/InitializeDownloadPanel.h"
#include "core/GameSetting.h"
#include "protocol/game/UpdateFrame.h"
#include "screens/menus/Ka2SaveDialogView.h"
#include "tests/content/DownloadTest.h"
#include "tests/ui/MainUiTest.h"
#include "ui/DownloadDialog.h"

namespace Kas {

class DownloadDialogTest : public MainUiTest {
 protected:
  DownloadDialogTest() : Device(FakePlatform::Install()) {
    Scene::GetRoot().AddChild("Downloader").Add<Downloader>();
    ServeContent(Server);
    Set(InitializeDownloadPanel::UseEmbededFile, false);
    Set(GameSetting::CfsUrl, Server.GetUrl());
    Set(GameSetting::CfsTag, "kas-master");
  }
  ~DownloadDialogTest() override {
    Scene::Clear();
    Device.Remove();
    RogueFileSystem::Instance = nullptr;
    Downloader::Interrupt = Downloader::DownloadInterrupt = false;
  }

  Ref<Popup> GetPopup() { return AppBrowser::Instance->GetObject().GetDescendant("WindowTop").GetInChildren<Popup>(); }
  /// Waits for a popup whose text holds this, and answers it.
  void Answer(const std::string& text, bool isYes) {
    StepUntil([&] { return GetPopup() && GetPopup()->YesButton->Interactable; });
    EXPECT_NE(GetPopup()->MessageObj->Text.find(text), std::string::npos) << GetPopup()->MessageObj->Text;
    (isYes ? GetPopup()->YesButton : GetPopup()->NoButton)->Press();
    Step();
  }

  FakePlatform& Device;
  HttpServer Server;
  const DownloadDialog::Option gallery{.PackageType = PackDownloadHelper::PackageType::UltimateGallery};
};

TEST_F(DownloadDialogTest, DownloadsOnlyWhatThePlayerAccepts) {
  auto declined = DownloadDialog::OpenIfNotDownloaded(gallery);
  EXPECT_TRUE(ScreenLocker::HasModal()) << "a window blocks other input while the server is asked";
  Answer("MB)", false);
  StepUntil([&] { return !declined.IsPending(); });
  EXPECT_FALSE(declined.GetValue());
  TakeControls();
  auto closed = DownloadDialog::OpenIfNotDownloaded(gallery);
  StepUntil([&] { return GetPopup() && GetPopup()->YesButton->Interactable; });
  GetPopup()->OnModalBackKeyPushed();
  StepUntil([&] { return !closed.IsPending(); });
  EXPECT_TRUE(TakeControls().empty()) << "the core doesn't get the back key, with which it would leave the menu below";

  auto answerOnceOnline = [&] {
    StepUntil([&] { return bool(GetPopup()); });
    Device.HasNetwork = true;
    Answer("失敗", true);
  };
  Device.HasNetwork = false;
  auto fetched = DownloadDialog::OpenIfNotDownloaded(gallery), second = DownloadDialog::OpenIfNotDownloaded(gallery);
  answerOnceOnline();
  Answer("MB)", true);
  for (int time : {1, 2}) {
    SCOPED_TRACE(time);
    Device.HasNetwork = false;  // lost on the way
    answerOnceOnline();
  }
  StepUntil([&] { return !fetched.IsPending(); });
  EXPECT_TRUE(fetched.GetValue());
  StepUntil([&] { return !second.IsPending(); });
  EXPECT_TRUE(second.GetValue());
  EXPECT_TRUE(RogueFileSystem::Instance);
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
  auto alreadyDownloaded = DownloadDialog::OpenIfNotDownloaded(gallery);
  EXPECT_TRUE(alreadyDownloaded.GetValue());
}

/// Players who stay offline are told so once, before the download or during it, and not again and again.
TEST_F(DownloadDialogTest, GivesUpWhenThePlayerStaysOffline) {
  Device.HasNetwork = false;
  auto offlineAtFirst = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("失敗", true);
  StepUntil([&] { return !offlineAtFirst.IsPending(); });
  EXPECT_FALSE(offlineAtFirst.GetValue());

  Device.HasNetwork = true;
  auto offlineLater = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("MB)", true);
  Device.HasNetwork = false;
  Answer("失敗", true);
  StepUntil([&] { return !offlineLater.IsPending(); });
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
}

/// When the core stops, pages close together with their dialogs. The next game begins without a question, and the
/// player may start the download again.
TEST_F(DownloadDialogTest, EndsWithThePageThatAsked) {
  auto closedWhileAsking = DownloadDialog::OpenIfNotDownloaded(gallery);
  ScreenLocker::UnlockAll();
  StepUntil([&] { return !closedWhileAsking.IsPending(); });
  EXPECT_FALSE(closedWhileAsking.GetValue());
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);

  auto closedWhileLoading = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("MB)", true);
  StepUntil([] {
    return bool(AppBrowser::Instance->GetObject().GetDescendant("WindowTop").GetInChildren<DownloadDialog>());
  });
  ScreenLocker::UnlockAll();
  StepUntil([&] { return !closedWhileLoading.IsPending(); });
  EXPECT_FALSE(closedWhileLoading.GetValue());
  auto nextDownload = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("MB)", true);
  StepUntil([&] { return !nextDownload.IsPending(); });
  EXPECT_TRUE(nextDownload.GetValue());
}

TEST_F(DownloadDialogTest, EndsWhenTheServerFails) {
  Set(GameSetting::CfsUrl, Server.GetUrl() + "nowhere/");
  auto failed = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("失敗", true);
  StepUntil([&] { return !failed.IsPending(); });
  EXPECT_FALSE(failed.GetValue());

  Set(GameSetting::CfsUrl, Server.GetUrl());
  auto noPack = fmt::format("{0}\tcommon-ka1-ultimate_g.tp\t4\t\t{0}\t4\t0\n", ServeData(Server, "none"));
  Server.Serve("tag/kas-master-initialpack", {.Body = ServeData(Server, noPack)});
  auto unreadable = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("MB)", true);
  Answer("失敗", true);
  StepUntil([&] { return !unreadable.IsPending(); });
  EXPECT_FALSE(unreadable.GetValue());
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
  Log::Lines.clear();
}

TEST_F(DownloadDialogTest, RequiredContentIsOfferedUntilItIsDownloaded) {
  Set(GameSetting::IsKa1, false);
  OpenUi("car");
  auto view = Templates::Get("menus/Ka2SaveDialogView").Copy(*AppBrowser::GetViewHolder()).Get<Ka2SaveDialogView>();
  Game::UpdateFrame frame;
  frame.Ka2SaveDialog.DownloadRequired = true;
  auto isDownloaded = [&](int mode) {
    frame.Ka2SaveDialog.Mode = mode;
    view->UpdateView(frame);
    auto requests = TakeRequests<GameKa2::Ka2UpdateSaveDialogRequest>();
    return !requests.empty() && requests.back().DownloadComplated;
  };
  Set(GameSetting::CfsUrl, Server.GetUrl() + "nowhere/");
  EXPECT_FALSE(isDownloaded(1) || isDownloaded(13));
  Answer("失敗", true);
  Play(0.2);
  Log::Lines.clear();
  Set(GameSetting::CfsUrl, Server.GetUrl());
  EXPECT_FALSE(isDownloaded(13));
  StepUntil([&] { return GetPopup() && GetPopup()->YesButton->Interactable; });
  GetPopup()->OnModalBackKeyPushed();  // there is no way to decline
  Answer("MB)", true);
  StepUntil([&] { return isDownloaded(13); });
}

}  // namespace Kas
