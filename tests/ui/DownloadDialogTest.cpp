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

  Ref<Popup> GetPopup() { return AppBrowser::Instance->GetObject().GetPart("WindowTop").GetBelow<Popup>(); }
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

TEST_F(DownloadDialogTest, FetchesWhatThePlayerWants) {
  auto declined = DownloadDialog::OpenIfNotDownloaded(gallery);
  EXPECT_TRUE(ScreenLocker::HasModal()) << "while the server is asked, something is shown, and nothing else taken";
  Answer("MB)", false);
  StepUntil([&] { return !declined.IsPending(); });
  EXPECT_FALSE(declined.GetValue());
  TakeControls();
  auto left = DownloadDialog::OpenIfNotDownloaded(gallery);
  StepUntil([&] { return GetPopup() && GetPopup()->YesButton->Interactable; });
  GetPopup()->OnModalBackKeyPushed();
  StepUntil([&] { return !left.IsPending(); });
  EXPECT_TRUE(TakeControls().empty()) << "the core would leave the menu below";

  auto answerOnceOnline = [&] {
    StepUntil([&] { return bool(GetPopup()); });
    Device.HasNetwork = true;
    Answer("失敗", true);
  };
  Device.HasNetwork = false;
  auto fetched = DownloadDialog::OpenIfNotDownloaded(gallery), same = DownloadDialog::OpenIfNotDownloaded(gallery);
  answerOnceOnline();
  Answer("MB)", true);
  for (int time : {1, 2}) {
    SCOPED_TRACE(time);
    Device.HasNetwork = false;  // lost on the way
    answerOnceOnline();
  }
  StepUntil([&] { return !fetched.IsPending(); });
  EXPECT_TRUE(fetched.GetValue());
  StepUntil([&] { return !same.IsPending(); });
  EXPECT_TRUE(same.GetValue());
  EXPECT_TRUE(RogueFileSystem::Instance);
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
  auto again = DownloadDialog::OpenIfNotDownloaded(gallery);
  EXPECT_TRUE(again.GetValue());
}

/// Neither before the download nor in its midst are they asked again and again.
TEST_F(DownloadDialogTest, WhoStaysOfflineGetsOut) {
  Device.HasNetwork = false;
  auto before = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("失敗", true);
  StepUntil([&] { return !before.IsPending(); });
  EXPECT_FALSE(before.GetValue());

  Device.HasNetwork = true;
  auto amidst = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("MB)", true);
  Device.HasNetwork = false;
  Answer("失敗", true);
  StepUntil([&] { return !amidst.IsPending(); });
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);
}

/// A core that stops takes them along. The next game begins without a question, and the player may ask again.
TEST_F(DownloadDialogTest, EndsWithThePageThatAsked) {
  auto asked = DownloadDialog::OpenIfNotDownloaded(gallery);
  ScreenLocker::UnlockAll();
  StepUntil([&] { return !asked.IsPending(); });
  EXPECT_FALSE(asked.GetValue());
  EXPECT_EQ(ScreenLocker::ModelCount(), 0);

  auto begun = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("MB)", true);
  StepUntil([] { return bool(AppBrowser::Instance->GetObject().GetPart("WindowTop").GetBelow<DownloadDialog>()); });
  ScreenLocker::UnlockAll();
  StepUntil([&] { return !begun.IsPending(); });
  EXPECT_FALSE(begun.GetValue());
  auto again = DownloadDialog::OpenIfNotDownloaded(gallery);
  Answer("MB)", true);
  StepUntil([&] { return !again.IsPending(); });
  EXPECT_TRUE(again.GetValue());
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

TEST_F(DownloadDialogTest, WhatTheStoryNeedsIsAskedForUntilItIsThere) {
  Set(GameSetting::IsKa1, false);
  OpenUi("car");
  auto view = Templates::Get("menus/Ka2SaveDialogView").Copy(*AppBrowser::GetViewHolder()).Get<Ka2SaveDialogView>();
  Game::UpdateFrame frame;
  frame.Ka2SaveDialog.DownloadRequired = true;
  auto isThere = [&](int mode) {
    frame.Ka2SaveDialog.Mode = mode;
    view->UpdateView(frame);
    auto requests = TakeRequests<GameKa2::Ka2UpdateSaveDialogRequest>();
    return !requests.empty() && requests.back().DownloadComplated;
  };
  Set(GameSetting::CfsUrl, Server.GetUrl() + "nowhere/");
  EXPECT_FALSE(isThere(1) || isThere(13));
  Answer("失敗", true);
  Play(0.2);
  Log::Lines.clear();
  Set(GameSetting::CfsUrl, Server.GetUrl());
  EXPECT_FALSE(isThere(13));
  StepUntil([&] { return GetPopup() && GetPopup()->YesButton->Interactable; });
  GetPopup()->OnModalBackKeyPushed();  // nobody can decline
  Answer("MB)", true);
  StepUntil([&] { return isThere(13); });
}

}  // namespace Kas
