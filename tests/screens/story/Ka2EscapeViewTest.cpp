#include "core/CoreFrame.h"
#include "core/GameSetting.h"
#include "engine/ui/UiTree.h"
#include "protocol/game/FrameRequest.h"
#include "save/SaveDataManager.h"
#include "screens/story/Ka2EscapeView.h"
#include "tests/ui/MainUiTest.h"

namespace Kas {

class Ka2EscapeViewTest : public MainUiTest {
 protected:
  using Request = GameKa2::Ka2EscapeRequest;
  using Mode = enum GameKa2::Ka2Escape::Mode;

  Ka2EscapeViewTest() {
    Set(GameSetting::IsKa1, false);
    OpenUi("car");
    auto& object = Templates::Get("story/Ka2EscapeView").Copy(*AppBrowser::GetViewHolder());
    view = object.Get<Ka2EscapeView>();
    CoreFrame::UpdateFrameRequest = std::make_shared<Game::UpdateFrameRequest>();
    CoreFrame::UpdateFrameRequest->CtrlList.resize(size_t(Game::KaCtrl::CtrlCount));
  }

  void Play(Mode mode, double seconds = 0) {
    frame.Ka2Escape.Mode = mode;
    view->UpdateView(frame);
    MainUiTest::Play(seconds);
    TakeRequests<Request>();
  }
  Vector2 GetItemPosition(int item) const { return view->DragItemIcon[size_t(item)]->GetWorldCenter(); }

  /// Drags a finger. Returns the requests: "on 2" when thing 2 is taken, "off 1" when it is put on thing 1, and so on.
  std::string Drag(Vector2 from, Vector2 to) {
    SendEvent(EventType::TouchBegan, from);
    SendEvent(EventType::TouchMoved, from + (to - from) * 0.5f);
    SendEvent(EventType::TouchMoved, to);
    SendEvent(EventType::TouchEnded, to);
    std::string text;
    for (auto& request : TakeRequests<Request>()) {
      if (request.Open) text += fmt::format("open {} ", request.SelectId);
      if (request.Useon) text += fmt::format("on {} ", request.SelectId);
      if (request.Useoff) text += fmt::format("off {} ", request.SelectId);
      if (request.Select) text += fmt::format("dial {} ", request.SelectId);
      if (request.UpCursor || request.DownCursor)
        text += fmt::format("{} {} ", request.UpCursor ? "up" : "down", request.SelectId);
    }
    return text;
  }

  Ref<Ka2EscapeView> view;
  Game::UpdateFrame frame;
};

TEST_F(Ka2EscapeViewTest, ThingsAreOpenedOrUsedOnWhateverTheyAreDroppedOn) {
  Play(Mode::EscapeStartWait, 1);
  EXPECT_EQ(Drag(GetItemPosition(2), GetItemPosition(2)), "open 2 ");
  EXPECT_EQ(Drag(GetItemPosition(0), GetItemPosition(3) + Vector2{100, 0}), "on 0 off 4 ");  // the nearest thing
  EXPECT_EQ(Drag(GetItemPosition(0), {0, 300}), "on 0 off -1 ");
  EXPECT_EQ(Drag(GetItemPosition(0), GetItemPosition(0) + Vector2{0, 18}), "open 0 ");  // hardly moved
  EXPECT_EQ(view->DragItemIcon[0]->Position, (Vector2{0, 0}));
  SendEvent(EventType::TouchBegan, GetItemPosition(0));
  SendEvent(EventType::TouchMoved, {0, 300});
  Play(Mode::EscapeDefault);  // the puzzles end while it is held
  SendEvent(EventType::TouchEnded, {0, 300});
  Play(Mode::EscapeStartWait, 1);
  EXPECT_EQ(view->DragItemIcon[0]->Position, (Vector2{0, 0}));

  Drag(GetItemPosition(2), GetItemPosition(2));
  Play(Mode::EscapeItemDetail, 0.5);
  EXPECT_EQ(Drag(GetItemPosition(0), {0, 200}), "on 0 off 2 ");  // the thing that is shown large
  Drag(GetItemPosition(0), GetItemPosition(4));
  Play(Mode::EscapeScriptWait1);
  Play(Mode::EscapeItemDetail, 0.5);
  EXPECT_EQ(Drag(GetItemPosition(1), {0, 200}), "on 1 off 4 ");  // the thing on which another was used is shown now
  frame.Ka2ScriptData.Status = 1;
  frame.IsDisplayMessageWindow = true;
  Play(Mode::EscapeItemDetail);
  EXPECT_EQ(Drag(GetItemPosition(0), {0, 200}), "");  // somebody speaks: touching the window advances the text
}

TEST_F(Ka2EscapeViewTest, TheRoomIsNotTouchedThroughTheShelf) {
  Play(Mode::EscapeStartWait, 1);
  auto between = (GetItemPosition(0) + GetItemPosition(1)) * 0.5f;
  EXPECT_TRUE(UiTree::FindHit(between));
  EXPECT_FALSE(UiTree::FindHit(between + Vector2{0, 300}));
}

TEST_F(Ka2EscapeViewTest, AFingerTurnsTheDialThatItIsOn) {
  Play(Mode::EscapeNumberInputWait, 0.5);  // the first dial is selected at once
  for (auto& arrows : view->DialArrows) EXPECT_EQ(arrows->IsActive(), &arrows == &view->DialArrows[0]);
  auto dial = view->NumberUi->Find("Dial:2")->Get<Rect>()->GetWorldCenter();
  EXPECT_EQ(Drag(dial, dial), "dial 2 ");
  EXPECT_EQ(Drag(dial, dial + Vector2{0, 180}), "dial 2 down 2 down 2 ");
  EXPECT_EQ(Drag(dial, dial - Vector2{0, 160}), "dial 2 up 2 up 2 ");
}

TEST_F(Ka2EscapeViewTest, APasswordHasSevenLetters) {
  Play(Mode::EscapePasswordInputWait, 0.5);
  auto& key = *view->KeyboardUi->Find("Keys/Key:K");
  key.GetInChildren<Label>()->Text = "カ";
  for (int i = 0; i < 9; ++i) view->OnClickKeyboardButton(key);
  auto sent = TakeRequests<Request>();
  ASSERT_EQ(sent.size(), 7u);
  EXPECT_EQ(sent.back().Password, "カカカカカカカ");
  view->OnClickKeyboardBSButton();
  Play(Mode::EscapePasswordInputWait2);
  view->OnClickKeyboardOKButton();
  EXPECT_EQ(TakeRequests<Request>().at(0).Password, "カカカカカカ");
  Play(Mode::EscapeDefault);
  Play(Mode::EscapePasswordInputWait);  // another try
  view->OnClickKeyboardBSButton();
  EXPECT_TRUE(TakeRequests<Request>().empty());
}

TEST_F(Ka2EscapeViewTest, KeysWriteAPasswordToo) {
  EventSystem::BeginNavigating();
  Play(Mode::EscapePasswordInputWait, 0.5);
  for (Vector2 direction : {Vector2{1, 0}, {0, -1}}) {
    EventSystem::SendMove(direction);
    EventSystem::SendSubmit();
  }
  EXPECT_EQ(view->Typed->Text, "BK");
  frame.Ka2ScriptData.Status = 1;
  for (bool isSpeaking : {true, false}) {
    frame.IsDisplayMessageWindow = isSpeaking;
    Play(Mode::EscapePasswordInputWait2, 0.5);
    EXPECT_EQ(EventSystem::WantsNavigation(), !isSpeaking) << "while somebody speaks, keys advance the text";
  }
  Play(Mode::EscapeStartWait);
  EXPECT_FALSE(EventSystem::WantsNavigation()) << "keys belong to the core again";
}

TEST_F(Ka2EscapeViewTest, NothingIsSavedWhileAPuzzleIsOpen) {
  Set(SaveDataManager::AutoSaveEnabled, true);
  for (auto [mode, saves] : {std::pair(Mode::EscapeStartWait, true),
                             {Mode::EscapeNumberInputWait, false},
                             {Mode::EscapeDefault, true},
                             {Mode::EscapeItemDetail, false}}) {
    Play(mode);
    EXPECT_EQ(SaveDataManager::AutoSaveEnabled, saves) << int(mode);
  }
  view->GetObject().Destroy();  // the core starts again
  Scene::Step();
  EXPECT_TRUE(SaveDataManager::AutoSaveEnabled);
}

}  // namespace Kas
