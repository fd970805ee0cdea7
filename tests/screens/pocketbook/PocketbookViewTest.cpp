#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "core/Preferences.h"
#include "engine/ui/EventSystem.h"
#include "protocol/game/ScriptFlags.h"
#include "protocol/game/System.h"
#include "render/FontManager.h"
#include "save/OptionManager.h"
#include "screens/parts/OptionPanel.h"
#include "screens/pocketbook/PocketbookView.h"
#include "tests/content/MasterTables.h"
#include "tests/ui/MainUiTest.h"
#include "ui/GameViews.h"

namespace Kas {

class PocketbookViewTest : public MainUiTest {
 protected:
  PocketbookViewTest() {
    Open<Component>("ui/Managers");
    auto& object = Templates::Get("pocketbook/PocketbookView").Copy(*AppBrowser::GetViewHolder());
    GameViews::Add("PocketbookView", object);
    view = object.Get<PocketbookView>();
    frame.IsGameMain = true;
    frame.ScriptCtr.MenuState = 3;
    frame.ScriptData.FlgData = {Game::SCDATA_FLG_PB_OPEN};
    for (float x : {10.f, 20.f}) {  // the player uses the mouse, whatever an earlier test did
      InputQueue::Push({EventType::MouseMoved, 0, {x, 0}, {}});
      Scene::Step();
    }
  }
  ~PocketbookViewTest() override { GameViews::Clear(); }

  void Play(double seconds = 0) {
    double end = Time::Game + seconds;
    do {
      view->UpdateView(frame);
      AppBrowser::ShowCurtain(false);
      Scene::Step();
    } while (Time::Game < end);
  }
  void OpenPage(int page) {
    frame.PbState.Current = frame.PbState.Next = page;
    Play(0.5);
  }

  Ref<PocketbookView> view;
  Game::UpdateFrame frame;
};

TEST_F(PocketbookViewTest, TheFirstPageOffersWhatTheStoryAllows) {
  using namespace Game;
  struct Case {
    const char* Description;
    int Flags, Thread, MessageFlag, Machine;
    const char* Offered;
  };
  constexpr int all = SCDATA_FLG_PB_OPEN | SCDATA_FLG_PB_MAP | SCDATA_FLG_PB_KOTODAMA | SCDATA_FLG_PB_CONTROL;
  const Case cases[] = {
      {"all", all, 1, 2, 0, "Map Threads Gifts People System Rules Auto AutoOn Log View Help "},
      {"nothing learned yet, nobody speaks", all, 0, 0, 0, "Map Gifts People System Rules Log Help "},
      {"no book yet", SCDATA_FLG_PB_MAP, 1, 2, 0, "Auto AutoOn Log View "},
      {"for a moment only", all | SCDATA_FLG_BIT08, 1, 0, 0, "Map Threads Rules Log Help "},
      {"beside the prize machine", all, 1, 2, 20, "Gifts AutoOn Help "},
  };
  OpenPage(0);
  for (auto& [description, flags, thread, message, machine, offered] : cases) {
    SCOPED_TRACE(description);
    frame.ScriptData.FlgData = {flags};
    frame.ScriptData.KotodamaNumGet = thread;
    frame.ScriptData.SpfFlg = {message};
    frame.Lotterbox.Mode = machine;
    Play();
    std::string names;
    for (auto& button : view->PbTop->Buttons)
      if (button->Interactable && button->GetObject().Name != "Quit") names += button->GetObject().Name + " ";
    EXPECT_EQ(names, offered);
  }
}

TEST_F(PocketbookViewTest, LeavingTheFirstPageTellsTheCoreAndClosesIt) {
  OpenPage(0);
  TakeControls();
  TakeRequests<Game::PbRequest>();
  AppBrowser::Instance->OnBackButtonClick();
  auto requests = TakeRequests<Game::PbRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_EQ(requests[0].Mode, Game::PbRequest::PbMode::Close);
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlMenuBack}));

  frame.ScriptCtr.MenuState = 4;
  Play(0.1);
  EXPECT_TRUE(view->PbTop->GetObject().IsActive());
  view->PbTop->OnMapButtonClick();  // too late
  EXPECT_TRUE(TakeRequests<Game::PbRequest>().empty());
  Play(0.5);
  EXPECT_FALSE(view->PbTop->GetObject().IsActive());
  frame.ScriptCtr.MenuState = 3;
  frame.PbState.Current = 1;
  Play();
  OpenPage(0);
  EXPECT_TRUE(view->PbTop->GetObject().IsActive());
}

TEST_F(PocketbookViewTest, BetweenItsPagesTheBookHidesTheStory) {
  auto isHidden = [&] { return view->Backdrop->IsActiveInScene(); };
  frame.PbState.Current = 0;
  Play(0.1);
  EXPECT_FALSE(isHidden()) << "the story is visible while the book opens";
  Play(0.5);
  EXPECT_FALSE(isHidden()) << "the story is visible behind a page, where the core may draw";
  view->PbTop->OnSystemButtonClick();
  Play();
  EXPECT_TRUE(isHidden());
  frame.PbState.Current = frame.PbState.Next = 6;
  Play(0.1);
  EXPECT_TRUE(isHidden());
  Play(0.5);
  EXPECT_FALSE(isHidden());
  OpenPage(0);
  frame.PbState.Next = int(Game::PbRequest::PbMode::Close);
  frame.ScriptCtr.MenuState = 4;
  Play(0.1);
  EXPECT_FALSE(isHidden()) << "the story is visible while the book closes";
}

TEST_F(PocketbookViewTest, AThreadIsReadAndHandedToTheStory) {
  using Mode = Game::Ka1PbCommon::Mode;
  for (bool isSelectMode : {false, true}) {
    SCOPED_TRACE(isSelectMode);
    frame.PbState.IsSelectMode = isSelectMode;
    auto& page = *(isSelectMode ? view->KotodamaSelect : view->Kotodama);
    page.Fill({.KotodamaList = {{.Id = 5, .Name = "No light"},
                                {.Id = 7, .Name = "The humming"},
                                {.Id = 9, .Name = "Nine steps"}},
               .IsSelectMode = isSelectMode});
    frame.PbState.Current = 9;
    Play();
    OpenPage(2);
    auto setMode = [&](Mode mode, double seconds) {
      frame.Ka1PbKotodama.Mode = mode;
      Play(seconds);
    };
    setMode(Mode::PbListModeList, 0.1);
    EXPECT_EQ(AppBrowser::IsBackButton(), !isSelectMode);
    EXPECT_EQ(page.ButtonPosting && page.ButtonPosting->GetObject().IsActiveInScene(), isSelectMode);

    TakeRequests<Game::KotodamaViewRequest>();
    auto& rows = page.List->GetRows();
    for (int row : {0, 1, 1}) page.OnClickListButton(rows[size_t(row)]->GetObject());
    auto requests = TakeRequests<Game::KotodamaViewRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_EQ(requests[0].SelectId, 7);

    setMode(Mode::PbListModeListOut, 1);
    EXPECT_TRUE(page.List->DetailWidget->GetObject().IsActive());
    EXPECT_FALSE(page.List->ListWidget->GetObject().IsActive());
    page.SetDetailView({.No = 2, .Name = "Nine steps", .Desc = "Suzu heard them."});  // a core needn't send the id
    setMode(Mode::PbListModeDetails, 0.1);
    setMode(Mode::PbListModeListBack, 1);
    EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());
    EXPECT_EQ(page.List->SelectId, 9);
    EXPECT_EQ(page.List->ChosenTexts[0]->Text, "Suzu heard them.")
        << "the description stays, since the core may send it only once";
    page.SetDetailView({.No = 30});  // of a list that has been replaced
    setMode(Mode::PbListModeDetails, 0.1);
    setMode(Mode::PbListModeListBack, 1);
    EXPECT_EQ(page.List->SelectId, 9);

    setMode(Mode::PbListModeListOut, 1);
    setMode(Mode::PbListModeListIn, 1);
    EXPECT_FALSE(page.List->DetailWidget->GetObject().IsActive())
        << "the detail page is closed once its thread has been taken";
  }
}

/// A core may describe an entry only when it is opened.
TEST_F(PocketbookViewTest, TheLastDescriptionIsNotShownForAnotherEntry) {
  auto& threads = *view->Kotodama;
  auto& gifts = *view->Present;
  threads.SetDetailView({.Id = 7, .No = 1, .Desc = "Someone was counting."});
  gifts.SetDetailView({.Id = 4, .Desc = "Please keep away from water."});
  threads.Fill({.KotodamaList = {{.Id = 0, .Name = "No light"}, {.Id = 7, .Name = "The humming"}}});
  gifts.Fill({.PresentList = {{.Id = 1, .Name = "Flute", .Get = true, .Count = 1},
                              {.Id = 4, .Name = "Boat", .Get = true, .Count = 1}}});
  EXPECT_EQ(threads.List->ChosenTexts[0]->Text, "");
  EXPECT_EQ(gifts.List->ChosenTexts[0]->Text, "");
  gifts.List->Select(4);
  EXPECT_EQ(gifts.List->ChosenTexts[0]->Text, "Please keep away from water.");
}

TEST_F(PocketbookViewTest, AGiftIsLookedAtAndGiven) {
  frame.PbState.IsSelectMode = true;
  frame.Ka1PbPresent.Mode = PbListMode::PbListModeList;
  auto& page = *view->PresentSelect;
  page.Fill({.PresentList = {{.Id = 1, .Name = "Flute", .Get = true, .Count = 0},
                             {.Id = 2, .Name = "Plums", .Get = false, .Count = 3},
                             {.Id = 4, .Name = "Boat", .Get = true, .Count = -1}}});
  OpenPage(3);
  TakeRequests<Game::PresentViewRequest>();
  page.OnClickOkButton();  // too early
  Play(0.2);
  auto& rows = page.List->GetRows();
  for (auto& row : rows) {
    page.OnClickListButton(row->GetObject());
    page.OnClickPosting();
  }
  auto requests = TakeRequests<Game::PresentViewRequest>();  // only the boat is owned, and it isn't counted
  ASSERT_EQ(requests.size(), 3u);
  EXPECT_TRUE(requests[2].Post && requests[2].SelectId == 4);
  Play(0.5);
  EXPECT_FALSE(page.GetObject().IsActive());

  frame.PbState.Current = 0;
  Play();
  OpenPage(3);
  Play(0.2);
  TakeControls();
  page.OnClickOkButton();
  page.SetDetailView({.Id = 4, .Desc = "Please keep away from water."});
  Play(1.2);
  EXPECT_TRUE(page.List->DetailWidget->GetObject().IsActive());
  AppBrowser::Instance->OnBackButtonClick();  // to the list
  Play(1);
  EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());
  EXPECT_TRUE(TakeRequests<Game::PbRequest>().empty());
  AppBrowser::Instance->OnBackButtonClick();  // and out
  EXPECT_EQ(TakeRequests<Game::PbRequest>().size(), 1u);
  EXPECT_EQ(TakeControls(), (std::vector{Game::KaCtrl::CtrlMenuBack, Game::KaCtrl::CtrlMenuBack}));
  page.Fill({});
  page.OnClickPosting();
  EXPECT_TRUE(TakeRequests<Game::PresentViewRequest>().size() == 1u);  // the request that opened the detail page
}

TEST_F(PocketbookViewTest, KeysReachTheButtonsOfListAndDetailPage) {
  frame.PbState.IsSelectMode = true;
  frame.Ka1PbPresent.Mode = PbListMode::PbListModeList;
  auto& page = *view->PresentSelect;
  page.Fill({.PresentList = {{.Id = 1, .Get = true, .Count = 1}, {.Id = 2, .Get = true, .Count = 1}}});
  OpenPage(3);
  for (int visit : {1, 2}) {
    SCOPED_TRACE(visit);
    EventSystem::BeginNavigating();
    page.List->GetRows()[0]->GetObject().Get<Selectable>()->Select();
    Play(0.5);
    page.OnClickOkButton();
    Play(1.5);
    ASSERT_TRUE(EventSystem::GetSelected() && EventSystem::GetSelected()->Get<Selectable>());
    for (float direction : {-1.f, 1.f}) {  // to the arrows and back
      EventSystem::SendMove({direction, 0});
      Play();
    }
    AppBrowser::Instance->OnBackButtonClick();
    Play(1.5);
  }
}

/// The arrows on a detail page lead from the gift whose row was opened to other gifts.
TEST_F(PocketbookViewTest, TheGiftOnTheDetailPageIsGiven) {
  frame.PbState.IsSelectMode = true;
  frame.Ka1PbPresent.Mode = PbListMode::PbListModeList;
  auto& page = *view->PresentSelect;
  auto looksMissing = [&] { return page.GiveButton->GetBool("Missing"); };
  const Game::PresentInfoList gifts{.PresentList = {{.Id = 1, .Name = "Flute", .Get = true, .Count = 1},
                                                    {.Id = 2, .Name = "Plums", .Get = false, .Count = 0},
                                                    {.Id = 4, .Name = "Boat", .Get = true, .Count = 3}}};
  page.Fill(gifts);
  OpenPage(3);
  Play(0.3);
  page.OnClickOkButton();
  page.SetDetailView({.Id = 1, .Desc = "It has eight holes."});
  Play(1.5);
  EXPECT_EQ(page.List->Place->Text, "1 / 3");
  TakeRequests<Game::PresentViewRequest>();
  page.SetDetailView({.Id = 2, .Desc = "Sour."});
  Play();
  EXPECT_TRUE(looksMissing());
  page.OnClickPosting();
  EXPECT_TRUE(TakeRequests<Game::PresentViewRequest>().empty());
  page.SetDetailView({.Id = 4, .Desc = "Please keep away from water."});
  Play();
  EXPECT_FALSE(looksMissing());
  page.Fill(gifts);
  EXPECT_EQ(page.List->ChosenNames[0]->Text, "Boat") << "the gift on the open detail page stays chosen";
  AppBrowser::Instance->OnBackButtonClick();
  Play(1.5);
  EXPECT_EQ(page.List->SelectId, 4);
  EXPECT_EQ(page.List->ChosenTexts[0]->Text, "Please keep away from water.")
      << "the description stays, since the core may send it only once";
  page.OnClickOkButton();
  Play(1.5);
  page.SetDetailView({.Id = 1, .Desc = "It has eight holes."});
  TakeRequests<Game::PresentViewRequest>();
  page.OnClickPosting();
  auto requests = TakeRequests<Game::PresentViewRequest>();
  ASSERT_EQ(requests.size(), 1u);
  EXPECT_TRUE(requests[0].Post && requests[0].SelectId == 1);
}

TEST_F(PocketbookViewTest, AGiftIsGivenOnceHoweverOftenItIsPressed) {
  frame.PbState.IsSelectMode = true;
  frame.Ka1PbPresent.Mode = PbListMode::PbListModeList;
  auto& page = *view->PresentSelect;
  page.Fill({.PresentList = {{.Id = 1, .Name = "Flute", .Get = true, .Count = 1}}});
  for (int visit = 0; visit < 2; ++visit) {
    OpenPage(3);
    Play(0.5);
    TakeRequests<Game::PresentViewRequest>();
    for (int i = 0; i < 8; ++i) {
      page.GiveButton->GetObject().Get<Button>()->Press();
      Play(0.02);
    }
    EXPECT_EQ(TakeRequests<Game::PresentViewRequest>().size(), 1u);
    OpenPage(0);
  }
}

TEST_F(PocketbookViewTest, APersonIsReadAboutPageByPage) {
  frame.Ka1PbReport.Mode = PbListMode::PbListModeList;
  auto& page = *view->Report;
  OpenPage(4);
  const Game::ReportInfoList people{.ReportList = {{.Id = 1}, {.Id = 2, .Page = 2, .Star = true}}};
  auto getShownId = [&] { return page.Headers[0]->Info.Id; };
  for (int i = 0; i < 2; ++i) {
    page.SetSelectChara(2);
    page.Fill(people);  // the second time, it is too soon to send the selection again
    EXPECT_EQ(getShownId(), 1);
  }
  Play(0.5);
  page.OnClickListButton(page.List->GetRows()[0]->GetObject());
  Play(0.5);
  page.OnClickListButton(page.List->GetRows()[1]->GetObject());
  page.OnClickOkButton();  // too early after the other tap
  Play(0.5);
  page.OnClickPageButton();  // there is no detail page yet
  page.OnClickOkButton();
  Play(1);
  EXPECT_TRUE(page.TapGuideObject->IsActiveInScene());
  page.Fill(people);
  EXPECT_TRUE(getShownId() == 2 && page.List->SelectId == 2)
      << "the person whose detail page the core draws stays chosen";
  page.OnClickPageButton();
  Play(0.5);
  page.OnClickLeftButton();
  page.SetSelectChara(1);
  EXPECT_FALSE(page.TapGuideObject->IsActive());
  page.SetSelectChara(30);  // a person who isn't in the list
  Play(0.5);
  AppBrowser::Instance->OnBackButtonClick();
  Play(1);
  EXPECT_TRUE(page.List->ListWidget->GetObject().IsActive());

  std::string sent;
  for (auto& request : TakeRequests<Game::ReportViewRequest>())
    sent += request.Select ? "select " : request.Enter ? "enter " : request.RightPage ? "page " : "left ";
  EXPECT_EQ(sent, "select select select enter page left select ");
  AppBrowser::Instance->OnBackButtonClick();
  EXPECT_FALSE(page.GetObject().IsActive());
}

/// Next to the list, there is half as much room for a name as on a person's own detail page.
TEST_F(PocketbookViewTest, NamesFitIntoTheirHeaders) {
  auto programs = std::filesystem::read_symlink("/proc/self/exe").parent_path();
  UnionFileSystem::Members content;
  for (auto& pack : std::filesystem::directory_iterator(programs / "packs/ka1"))
    content.push_back(std::make_shared<PackFileSystem>(pack.path()));
  Set(RogueFileSystem::Instance, std::make_shared<const UnionFileSystem>(content));
  Set(GameSetting::Lang, Master::LangType::En);
  OpenPage(4);
  int count = 0;
  for (int person = 1; person <= 7; ++person)
    for (auto& header : view->Report->Headers) {
      auto& name = *header->NameImage;
      name.Show(person);
      auto& rect = name.Image->GetRect();
      EXPECT_LE(rect.GetFullSize().X * rect.Scale.X, rect.GetParentRect()->GetFullSize().X + 0.1f) << person;
      count += name.Image->GetObject().IsActive();
    }
  EXPECT_EQ(count, 14);
}

TEST_F(PocketbookViewTest, NamesWithoutAPictureAreShownAsText) {
  MasterTables().Add(std::vector<Master::Character>{{.Id = 2, .Name = "Sawa"}}).Load();
  OpenPage(4);
  auto& page = *view->Report;
  page.Fill({.ReportList = {{.Id = 2}}});
  view->Backlog->Log->SetLines(std::vector<Game::BacklogInfoList::BacklogInfo>{{.Kind = 1, .Chara = 2}});
  OpenPage(9);
  auto& log = view->Backlog->Log->LogScrollView->Content->GetObject();
  for (auto& name : {page.List->GetRows()[0]->GetObject().Get<ReportInfoParam>()->NameImage, page.Headers[0]->NameImage,
                     page.Headers[1]->NameImage, log.GetAllInChildren<LogInfoParam>().back()->NameImage})
    EXPECT_EQ(name->GetObject().Get<Label>()->Text, "Sawa");
  MasterTables().Load();
}

TEST_F(PocketbookViewTest, OptionsAreSentAndStoredAtOnce) {
  OpenPage(10);
  auto panel = view->Option->GetObject().GetInChildren<OptionPanel>();
  TakeRequests<Game::OptionRequest>();
  panel->BgmSlider->Set(3);
  panel->FpsCameraAnime->Flip();
  auto requests = TakeRequests<Game::OptionRequest>();
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_EQ(requests[1].BgmVol, 30);
  EXPECT_EQ(requests[1].FpsCameraAnime, 0);

  OptionManager::Instance->VolumeBgm = 8;  // as after a restart, only what is stored counts
  OpenPage(0);
  OpenPage(10);
  EXPECT_EQ(panel->BgmSlider->Value, 3);
  EXPECT_TRUE(TakeRequests<Game::OptionRequest>().empty());  // showing them changes nothing

  panel->OnDefaultButtonClick();
  EXPECT_EQ(panel->BgmSlider->Value, 5);
  EXPECT_TRUE(panel->FpsCameraAnime->IsOn);
  EXPECT_EQ(Preferences::GetInt("VolumeBgm", 0), 5);
}

TEST_F(PocketbookViewTest, ALongLogOpensAtItsEndAndMakesOnlyTheRowsThatAreSeen) {
  Game::BacklogInfoList::BacklogInfo line, name{.Kind = 1, .Chara = 1};
  for (char letter : std::string("Nine notes, slowly, as if someone was counting."))
    line.Fonts.push_back({.Code = letter});
  line.Fonts.push_back({.Code = -1});                                                 // not a character
  FontManager::Instance->LoadFontTypeInfo({{.Zoom = 64, .FCol1 = -1, .FCol2 = -1}});  // white, for a dark background
  std::vector<Game::BacklogInfoList::BacklogInfo> lines;
  for (int i = 0; i < 1000; ++i) lines.insert(lines.end(), {name, line, line});
  auto& log = *view->Backlog->Log;
  log.SetLines(lines);  // before the page was ever shown
  OpenPage(9);
  EXPECT_EQ(log.LogScrollView->GetFraction().Y, 0);
  auto rows = log.LogScrollView->Content->GetObject().GetAllInChildren<LogInfoParam>();
  EXPECT_LE(rows.size(), 13u);
  for (auto& row : rows) {
    if (!row->Text->IsActiveInScene()) continue;
    EXPECT_GT(row->Text->GetAllInChildren<Label>().back()->OutlineWidth, 0) << "white glyphs have an outline on paper";
  }

  for (int i = 0; i < 2; ++i) EventSystem::SendMove({0, 1});  // the first move only highlights the current position
  EXPECT_GT(log.LogScrollView->GetFraction().Y, 0);

  lines.resize(1500);
  for (auto& letter : lines.back().Fonts) letter.Type = 1;
  log.SetLines(lines);
  Play(0.1);
  auto labels = log.LogScrollView->Content->GetObject().GetAllInChildren<Label>();
  auto isPlain = [](auto& label) { return label->GetObject().IsActiveInScene() && label->OutlineWidth == 0; };
  EXPECT_TRUE(std::ranges::any_of(labels, isPlain)) << "glyphs of an unknown type have no outline";
  EXPECT_EQ(log.LogScrollView->GetFraction().Y, 0);
  log.LogScrollView->SetFraction({0, 1});
  Play(0.1);
  EXPECT_LE(log.LogScrollView->Content->GetObject().GetAllInChildren<LogInfoParam>().size(), 30u);
}

TEST_F(PocketbookViewTest, TheSystemPageAsksTheCore) {
  frame.ScriptData.FlgData = {Game::SCDATA_FLG_PB_OPEN};
  OpenPage(6);
  EXPECT_FALSE(view->System->SaveButton->Interactable);
  frame.ScriptCtr.BriefingMode = 1;
  frame.CanSave = true;
  Play();
  EXPECT_TRUE(view->System->SaveButton->Interactable);

  TakeRequests<Game::SystemRequest>();
  view->System->OnLoadButtonClick();
  view->System->OnSaveButtonClick();
  view->System->OnOptionButtonClick();  // too soon after the other button
  Play();
  std::string sent;
  for (auto& request : TakeRequests<Game::SystemRequest>())
    sent += request.SaveButtonClicked     ? "save "
            : request.LoadButtonClicked   ? "load "
            : request.OptionButtonClicked ? "options "
                                          : "";
  EXPECT_EQ(sent, "save load ");

  for (int otherPage : {7, 8, 10, 11, 15}) {
    OpenPage(otherPage);
    frame.PbState.Current = frame.PbState.Next = 6;
    Play();
    EXPECT_EQ(view->System->GetRect().AnchorMin.X, 0) << "the page is in its place again after page " << otherPage;
  }
  frame.PbState.Next = 16;
  Play(0.5);
  EXPECT_FALSE(view->System->GetObject().IsActive());
}

/// The options are shown next to the same tiles as on the system page.
TEST_F(PocketbookViewTest, ATileNextToTheOptionsOpensItsPage) {
  frame.ScriptData.FlgData = {Game::SCDATA_FLG_PB_OPEN | Game::SCDATA_FLG_PB_SAVE};
  struct Case {
    const char* Tile;
    bool Game::SystemRequest::*IsRequested;
    int Next;  // the next page; with 16, some cores close the options first
  };
  const Case cases[] = {{"Save", &Game::SystemRequest::SaveButtonClicked, 10},
                        {"Load", &Game::SystemRequest::LoadButtonClicked, 6},
                        {"Title", &Game::SystemRequest::TitlebackButtonClicked, 16}};
  for (auto& [tile, isRequested, next] : cases) {
    SCOPED_TRACE(tile);
    OpenPage(6);
    OpenPage(10);
    for (auto& button : view->Option->GetObject().GetAllInChildren<Button>())
      if (button->GetObject().Name == tile) button->Press();
    TakeRequests<Game::SystemRequest>();
    frame.PbState.Next = next;
    Play(1);  // until the core has left the options
    for (auto& request : TakeRequests<Game::SystemRequest>()) EXPECT_FALSE(request.*isRequested);
    OpenPage(6);
    Play(0.5);
    auto requests = TakeRequests<Game::SystemRequest>();
    EXPECT_EQ(std::ranges::count_if(requests, [&](auto& request) { return request.*isRequested; }), 1);
  }
}

/// A core may leave the options for another page. What was pressed in them must have no effect at the next visit.
TEST_F(PocketbookViewTest, ATileIsForgottenWhenTheCoreGoesElsewhere) {
  constexpr int closes = 16, noPage = 255;
  for (int elsewhere : {0, closes, noPage}) {
    OpenPage(6);
    OpenPage(10);
    view->Option->GetObject().ResolveName("Title").Get<Button>()->Press();
    if (elsewhere == closes) frame.PbState.Next = closes;
    else OpenPage(elsewhere);
    Play(0.5);
    OpenPage(0);
    TakeRequests<Game::SystemRequest>();
    OpenPage(6);
    for (auto& request : TakeRequests<Game::SystemRequest>()) EXPECT_FALSE(request.TitlebackButtonClicked) << elsewhere;
  }
}

TEST_F(PocketbookViewTest, TilesBesideTheOptionsAreLockedLikeTheSystemPages) {
  frame.ScriptCtr.BriefingMode = 1;
  for (bool canSave : {false, true}) {
    frame.CanSave = canSave;
    OpenPage(6);
    OpenPage(10);
    EXPECT_EQ(view->Option->SaveButton->Interactable, canSave);
    EXPECT_EQ(view->Option->LoadButton->Interactable, canSave);
  }
}

/// Loads master data with these places only.
static void LoadPlaces(const std::vector<Master::FastTravelDesc>& places) { MasterTables().Add(places).Load(); }

TEST_F(PocketbookViewTest, TheMapLeadsToPlacesAndPeople) {
  constexpr int here = 1, ren = 1 << 3, toku = 1 << 5, suzu = 1 << 6;
  LoadPlaces(
      {{.Id = 5, .Permanent = true, .Order = 2},
       {.Id = 7, .Permanent = true, .Order = 1, .From = 70, .Door = 8, .Start = 9, .Flag1a = 1 << 3, .Flag1b = 1 << 4},
       {.Id = 9, .Order = 0},
       {.Id = 201, .Permanent = true, .Order = 2}});
  auto& page = *view->Map;
  auto send = [&](std::vector<Game::MapInfo> infos) {
    for (auto& info : infos) page.Apply(info);
  };
  frame.ScriptData.MapFloorJumpFlg = 1;
  frame.ScriptData.MainFilname0 = 1;
  OpenPage(1);
  send({{.Id = -1, .Omit = true, .Name = "Bank"},
        {.Id = 5, .Omit = true, .Chara = ren, .Mapflag = here},
        {.Id = 7, .Omit = true},
        {.Id = 9, .Omit = true},             // nobody is there
        {.Id = 9, .Map = 2, .Chara = toku},  // on another floor
        {.Id = 201, .Omit = true},
        {.Id = 44, .Omit = true, .Chara = suzu},  // unknown
        {.Id = -4, .Omit = true, .Chara = suzu},
        {.Id = -2},  // ignored
        {.Id = -2, .Omit = true},
        {.Id = -2, .Omit = true}});  // changes nothing
  std::string names;
  auto& rows = page.List->GetRows();
  for (auto& row : rows) names += std::to_string(row->Info.Id) + " ";
  EXPECT_EQ(names, "7 5 201 ");

  struct Case {
    const char* Description;
    size_t Row;
    int Progress, Speech;
    bool CanGo;
  };
  const Case cases[] = {
      {"free", 0, 3, 0, true},          {"somebody speaks", 0, 3, 2, false},       {"already there", 1, 3, 0, false},
      {"no way there", 2, 3, 0, false}, {"the story forbids it", 0, 40, 0, false}, {"not yet", 0, 6, 0, false}};
  for (auto& [description, row, progress, speech, canGo] : cases) {
    SCOPED_TRACE(description);
    page.OnClickListButton(rows[row]->GetObject());
    frame.ScriptData.MainFilname1 = progress;
    frame.ScriptData.SpfFlg = {speech};
    Play(0.5);
    EXPECT_EQ(page.ButtonGo->Interactable, canGo);
    EXPECT_TRUE(page.GoGroup->GetObject().IsActive());
  }

  auto getPerson = [&](int number) -> Object& {
    return page.GetObject().ResolveName("Person:" + std::to_string(number));
  };
  TakeRequests<Game::UpdateMapRequest>();
  page.OnClickCharaButton(getPerson(3));
  page.OnClickCharaButton(getPerson(6));  // isn't on the map
  page.OnClickCharaButton(getPerson(5));
  auto requests = TakeRequests<Game::UpdateMapRequest>();
  ASSERT_EQ(requests.size(), 2u);
  EXPECT_EQ(requests[0].SelectId, 5);
  EXPECT_TRUE(requests[1].SetFloor && requests[1].SelectMap == 2);
  send({{.Id = -1, .Omit = true},
        {.Id = 7, .Omit = true},
        {.Id = 9, .Map = 2, .Omit = true, .Chara = toku},
        {.Id = -2, .Omit = true}});
  EXPECT_EQ(page.List->GetSelected()->Info.Id, 9);

  page.OnClickListButton(rows[1]->GetObject());
  for (auto [progress, place] : {std::pair(3, 70), {34, 70}, {35, 7}}) {  // sometimes through its door
    frame.ScriptData.MainFilname1 = progress;
    Play(0.6);
    TakeRequests<Game::UpdateMapRequest>();
    page.OnClickGoButton();
    requests = TakeRequests<Game::UpdateMapRequest>();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_TRUE(requests[0].Enter && requests[0].SelectId == place) << progress;
  }
  LoadPlaces({});
}

/// A core may describe another floor at any time or never, and needn't send the number of floors.
TEST_F(PocketbookViewTest, OnlyTheCoreDisablesTheFloorArrows) {
  LoadPlaces({{.Id = 5, .Permanent = true}});
  frame.ScriptData.MapFloorJumpFlg = 1;
  auto& page = *view->Map;
  auto isGoShown = [&] { return page.GoGroup->GetObject().IsActive(); };
  auto canTurn = [&] {
    auto arrow = page.GetObject().ResolveName("RightFloor").Get<Button>();
    return arrow->GetObject().IsActiveInScene() && arrow->IsInteractable();
  };
  auto send = [&](const std::string& floor) {
    for (int id : {-1, 5, -2}) page.Apply(Game::MapInfo{.Id = id, .Omit = true, .Name = floor});
    Play(0.5);
  };
  OpenPage(1);
  for (std::string floor : {"", "Attic"})
    for (double wait : {0., 0.3, 1., 3.}) {
      SCOPED_TRACE(testing::Message() << floor << " after " << wait << " s");
      send("Bank");
      EXPECT_TRUE(isGoShown() && page.ButtonGo->Interactable);
      page.OnClickRightFloorButton();
      Play(wait);
      EXPECT_FALSE(isGoShown()) << "the button is hidden, since it would lead to a place on the previous floor";
      EXPECT_TRUE(canTurn());
      send(floor);
      EXPECT_TRUE(isGoShown() && canTurn());
    }
  page.OnClickRightFloorButton();
  Play(3);
  page.OnClickListButton(page.List->GetSelected()->GetObject());
  Play();
  EXPECT_TRUE(isGoShown() && canTurn()) << "the buttons are back if the core sends no other floor";

  frame.PageEnds = frame.FirstPage | frame.LastPage;
  CoreFrame::LastUpdateFrame = std::make_shared<Game::UpdateFrame>(frame);
  Play();
  EXPECT_FALSE(canTurn());
  LoadPlaces({});
}

TEST_F(PocketbookViewTest, GoLeavesTheAreaWhileNoJumpIsPossible) {
  using enum Game::KaCtrl;
  LoadPlaces({{.Id = 5, .Permanent = true}});
  auto& page = *view->Map;
  for (bool hasPlace : {true, false}) {
    SCOPED_TRACE(hasPlace);
    OpenPage(1);
    for (int id : {-1, 5, -2})
      if (hasPlace || id < 0) page.Apply(Game::MapInfo{.Id = id, .Omit = true});
    Play(0.8);
    if (!hasPlace) page.OnClickRightFloorButton();  // the core sends no other floor
    Play(0.5);
    EXPECT_TRUE(page.GoGroup->GetObject().IsActive() && page.ButtonGo->Interactable);
    TakeControls();
    TakeRequests<Game::PbRequest>();
    page.ButtonGo->Press();
    EXPECT_EQ(TakeControls(), (std::vector{CtrlLeaveArea, CtrlMenuBack}));
    EXPECT_EQ(TakeRequests<Game::PbRequest>().size(), 1u);
    EXPECT_FALSE(page.GetObject().IsActive());
    Play(3);  // some cores take their time
    OpenPage(0);
    Play(1);
    EXPECT_EQ(TakeControls(), (std::vector{CtrlMenuBack, CtrlLeaveArea}))
        << "the book is closed, and the player leaves the area";
  }
  LoadPlaces({});
}

TEST_F(PocketbookViewTest, TheChosenPlaceIsInSightWhereverTheListStood) {
  std::vector<Master::FastTravelDesc> places;
  for (int id = 0; id < 20; ++id) places.push_back({.Id = id, .Permanent = true, .Order = id});
  LoadPlaces(places);
  EventSystem::BeginNavigating();
  OpenPage(1);
  for (float fraction : {1.f, 0.f}) {
    auto list = view->Map->GetObject().GetInChildren<ScrollView>();
    list->SetFraction({0, fraction});
    view->Map->Apply(Game::MapInfo{.Id = -1, .Omit = true});
    for (auto& place : places) view->Map->Apply(Game::MapInfo{.Id = place.Id, .Omit = true});
    view->Map->Apply(Game::MapInfo{.Id = -2, .Omit = true});
    Play(1);
    EXPECT_NEAR(list->GetFraction().Y, 1, 0.02);
    frame.PbState.Current = 0;
    Play(0.1);
    OpenPage(1);
  }
  LoadPlaces({});
}

TEST_F(PocketbookViewTest, KeysBeginWhereThePlayerCanGoAndAClosedMapLeavesNoBackButton) {
  LoadPlaces({{.Id = 5, .Permanent = true}, {.Id = 7, .Permanent = true}});
  EventSystem::BeginNavigating();
  OpenPage(1);
  constexpr int here = 5;
  for (int id : {-1, here, 7, -2}) view->Map->Apply(Game::MapInfo{.Id = id, .Omit = true, .Mapflag = id == here});
  EXPECT_EQ(view->Map->List->GetSelected()->Info.Id, 7);
  EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(view->Map->List->GetSelected()->GetObject()));

  frame.Ka1PbMap.Mode = Game::Ka1PbMap::Mode::PbMapModeMain;
  Play(1);
  auto& backButton = view->GetState().AppBrowserState.ShowBackButton;
  ASSERT_TRUE(backButton.Value);
  backButton.Value();
  frame.PbState.Next = 0;
  Play();
  EXPECT_FALSE(backButton.Value) << "the back button is gone, since a second press would close the book";
  OpenPage(255);
  EXPECT_FALSE(backButton.Overrided);
  LoadPlaces({});
}

TEST_F(PocketbookViewTest, AFloorThatComesTwiceInAFrameShowsPeopleWhereTheyAreNow) {
  LoadPlaces({{.Id = 5, .Permanent = true}, {.Id = 7, .Permanent = true, .Order = 1}});
  OpenPage(1);
  for (int place : {5, 7}) {  // the first place is chosen
    view->Map->Apply(Game::MapInfo{.Id = -1, .Omit = true});
    for (int id : {5, 7}) view->Map->Apply(Game::MapInfo{.Id = id, .Omit = true, .Chara = id == place ? 1 << 3 : 0});
    view->Map->Apply(Game::MapInfo{.Id = -2, .Omit = true});
  }
  Play(0.5);
  auto& person = view->Map->GetObject().ResolveName("Person:3");
  EXPECT_TRUE(person.Get<MapCharaParam>()->Animator->IsInState("ActiveIn"));
  for (int place : {5, 7}) {  // somebody comes to the chosen place, and goes again
    view->Map->Apply(Game::MapInfo{.Id = place, .Omit = true, .Chara = 1 << 3});
    Play(0.5);
    EXPECT_TRUE(person.Get<MapCharaParam>()->Animator->IsInState(place == 5 ? "ActiveCursor" : "ActiveIn"));
  }
  LoadPlaces({});
}

TEST_F(PocketbookViewTest, AnUnreachablePersonIsForgottenWithTheFloor) {
  constexpr int ren = 1 << 3;
  LoadPlaces({{.Id = 5, .Permanent = true}, {.Id = 7, .Permanent = true}});
  auto& page = *view->Map;
  auto send = [&](std::vector<Game::MapInfo> places) {
    page.Apply(Game::MapInfo{.Id = -1, .Omit = true});
    for (auto& place : places) page.Apply(place);
    page.Apply(Game::MapInfo{.Id = -2, .Omit = true});
    Play(0.5);
  };
  const Game::MapInfo here{.Id = 5, .Omit = true}, away{.Id = 7, .Map = 2, .Chara = ren};
  OpenPage(1);
  send({here, away});
  page.OnClickCharaButton(page.GetObject().ResolveName("Person:3"));
  send({away});
  EXPECT_FALSE(page.List->GetSelected());
  page.OnClickRightFloorButton();
  send({here});
  EXPECT_TRUE(page.List->GetSelected());
  LoadPlaces({});
}

TEST_F(PocketbookViewTest, TheSystemPageDoesNotOutlastTheGame) {
  constexpr int noPage = 255, closes = 16;
  OpenPage(6);
  frame.PbState.Next = closes;
  Play(0.05);
  frame.IsGameMain = false;  // the title is there before the page has closed
  Play(0.5);
  frame.IsGameMain = true;
  frame.PbState = {.Current = noPage};
  frame.ScriptCtr.MenuState = 0;
  Play(0.5);
  EXPECT_FALSE(view->System->GetObject().IsActive());

  OpenPage(6);
  for (bool isInGame : {false, true}) {  // the core comes back to the same page
    frame.IsGameMain = isInGame;
    Play(0.5);
  }
  EXPECT_TRUE(view->System->GetObject().IsActiveInScene());
}

/// The button next to the list is level with another row.
TEST_F(PocketbookViewTest, BackInTheListKeysAreOnTheChosenRow) {
  frame.Ka1PbKotodama.Mode = PbListMode::PbListModeList;
  auto& threads = *view->Kotodama;
  threads.Fill({.KotodamaList = {{.Id = 5, .Name = "No light"},
                                 {.Id = 7, .Name = "The humming"},
                                 {.Id = 9, .Name = "Nine steps"},
                                 {.Id = 11, .Name = "A bolt"},
                                 {.Id = 12, .Name = "A hat"}}});
  OpenPage(2);
  Play(0.5);
  EventSystem::BeginNavigating();
  for (size_t place : {0u, 4u, 1u}) {
    auto row = Ref<Object>(threads.List->GetRows()[place]->GetObject());
    EventSystem::Select(row);
    Play(0.2);
    EventSystem::SendMove({1, 0});
    EXPECT_EQ(EventSystem::GetSelected(), Ref<Object>(threads.GetObject().ResolveName("Read")));
    EventSystem::SendMove({-1, 0});
    EXPECT_EQ(EventSystem::GetSelected(), row);
  }
}

/// The core closes the book when a gift has been given from its detail page.
TEST_F(PocketbookViewTest, AListIsVisibleAgainAfterItsDetailPage) {
  frame.Ka1PbPresent.Mode = frame.Ka1PbReport.Mode = PbListMode::PbListModeList;
  view->Present->Fill({.PresentList = {{.Id = 1, .Name = "Flute", .Get = true, .Count = 1}}});
  view->Report->Fill({.ReportList = {{.Id = 1}}});
  struct Case {
    int Page;
    Ref<BookList> List;
  };
  for (auto& [page, list] : {Case{3, view->Present->List}, {4, view->Report->List}}) {
    SCOPED_TRACE(page);
    OpenPage(page);
    Play(0.5);
    list->GetObject().ResolveName("Read").Get<Button>()->Press();
    Play(1.5);
    EXPECT_TRUE(list->DetailWidget->GetObject().IsActive());
    EXPECT_TRUE(EventSystem::WantsNavigation())
        << "the back key belongs to the page, even if there is nothing to choose";
    OpenPage(0);
    OpenPage(page);
    EXPECT_EQ(list->ListWidget->GetObject().Get<CanvasGroup>()->Alpha, 1);
  }
}

}  // namespace Kas
