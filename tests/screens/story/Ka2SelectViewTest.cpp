#include "core/GameSetting.h"
#include "input/VirtualInputManager.h"
#include "screens/story/Ka2SelectView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class Ka2SelectViewTest : public ViewTest<Ka2SelectView> {
 protected:
  Ka2SelectViewTest() : ViewTest("story/Ka2SelectView") { Set(GameSetting::IsKa1, false); }

  /// Plays one frame in a mode of the core, or as many as fit into the given seconds.
  void Play(int mode, double seconds = 0) {
    frame.ScriptCtr.SelectMode = mode;
    UpdateView(seconds);
  }

  void Offer(const std::vector<std::u16string>& answers) {
    SetAnswers(answers);
    for (int mode : {1, 2, 4}) Play(mode);
  }

  void Tap(int number) {
    auto button = GetButton(number).Get<Button>();
    if (button->IsInteractable()) button->Press();
  }
  Object& GetButton(int number) { return view.Contents->ResolveName("Button:" + std::to_string(number)); }
  std::vector<int> TakeAnswers() {
    std::vector<int> answers;
    for (auto& request : TakeRequests<GameKa2::Ka2UpdateSelectRequest>()) answers.push_back(request.Select);
    return answers;
  }
};

TEST_F(Ka2SelectViewTest, SendsATapOnceTheAnswersAreReady) {
  struct Case {
    const char* Description;
    std::vector<std::u16string> Answers;
    double TapAt;
    std::vector<int> Sent;  // in the three frames after the tap
  };
  const Case cases[] = {
      {"too early", {u"left", u"right"}, 0.7, {0, 0, 0}},
      {"in time", {u"left", u"right"}, 0.85, {2, 0, 0}},
      {"yes or no", {u"はい", u"いいえ"}, 0.35, {2, 0, 0}},
      {"two such words among three", {u"はい", u"いいえ", u"left"}, 0.35, {0, 0, 0}},
      {"three such words", {u"はい", u"いいえ", u"はい"}, 0.35, {0, 0, 0}},
  };
  for (auto& [description, answers, tapAt, sent] : cases) {
    SCOPED_TRACE(description);
    Offer(answers);
    Play(5, tapAt);
    TakeAnswers();
    Tap(2);
    for (int i = 0; i < 3; ++i) Play(5);
    EXPECT_EQ(TakeAnswers(), sent);
    Play(6, 0.1);
    Play(0, 0.6);
    EXPECT_FALSE(view.GetState().Active);
  }
}

/// A core may leave a choice without its last modes, and begin the next choice in the middle.
TEST_F(Ka2SelectViewTest, AnswersWaitHoweverTheLastChoiceWasLeft) {
  using Modes = std::vector<int>;
  for (auto& modes : {Modes{4}, Modes{0, 2, 4}, Modes{6, 4}, Modes{15, 4}}) {
    SCOPED_TRACE(testing::PrintToString(modes));
    Offer({u"left", u"right"});
    Play(5, 1);
    for (int mode : modes) Play(mode);
    Play(5, 0.5);
    EXPECT_FALSE(GetButton(1).Get<Button>()->IsInteractable());
    Play(5, 0.3);
    TakeAnswers();
    Tap(1);
    Play(5);
    EXPECT_EQ(TakeAnswers(), std::vector{1});
    Play(0, 1);
  }
}

TEST_F(Ka2SelectViewTest, ClosingTheLastChoiceLeavesTheNextOneOpen) {
  Offer({u"left", u"right"});
  Play(5, 0.8);
  Play(6, 0.6);
  Play(0);
  Offer({u"left", u"right"});
  Play(5, 0.2);
  Scene::Step();
  EXPECT_TRUE(view.Animator->IsInState("Open"));
}

TEST_F(Ka2SelectViewTest, BuildsAStairInTheSkinOfTheScene) {
  Offer({u"A", u"B", u"C"});
  for (auto [number, x, y] : {std::tuple(1, 160, 0), {2, 80, -120}, {3, 0, -240}}) {
    auto& rect = *GetButton(number).GetParent()->Get<Rect>();
    EXPECT_EQ(rect.Position, (Vector2{float(x), float(y)})) << number;
    EXPECT_EQ(rect.Size.X, 256 + 576);
  }
  struct Case {
    const char* Description;
    int Trial, GameMode, Window;
    const char* Light;
  };
  const Case cases[] = {
      {"story", 0, 0, 3, "ka2/choices/AdvChoicePl001"},
      {"an unknown window keeps the skin", 0, 0, 7, "ka2/choices/AdvChoicePl001"},
      {"trial", 4, 1, 0, "ka2/choices/TrialChoicePl000"},
      {"survival", 0, 1, 0, "ka2/choices/SvChoicePl000"},
  };
  for (auto& [description, trial, gameMode, window, light] : cases) {
    frame.Ka2HsTrial.Mode = decltype(frame.Ka2HsTrial.Mode)(trial);
    frame.ScriptCtr.GameMode = gameMode;
    frame.Ka2ScriptData.WakData = {window};
    Offer({u"A"});
    EXPECT_EQ(GetButton(1).GetParent()->Get<ChoiceButton>()->ButtonFlashImage->Sprite, Asset<Sprite>::Get(light))
        << description;
  }
}

TEST_F(Ka2SelectViewTest, AllAnswersStayOnTheScreen) {
  struct Case {
    size_t Count, Length;
    bool IsTrial;
  };
  for (auto [count, length, isTrial] :
       {Case{1, 90, false}, {3, 60, false}, {7, 8, false}, {7, 60, true}, {12, 8, true}}) {
    SCOPED_TRACE(fmt::format("{} of {}", count, length));
    frame.Ka2ScriptData.SpfFlg.assign(4, isTrial ? -1 : 0);
    Offer(std::vector(count, std::u16string(length, u'答')));
    Play(5, 0.9);
    for (size_t i = 1; i <= count; ++i) {
      auto& button = *GetButton(int(i)).Get<Rect>();
      auto box = button.GetRectangle();
      auto placement = button.GetPlacement();
      auto low = placement({box.X, box.Y}), high = placement({box.X + box.Width, box.Y + box.Height});
      EXPECT_GE(low.X, -960) << i;
      EXPECT_LE(high.X, 960) << i;
      EXPECT_GE(low.Y, -540) << i;
      EXPECT_LE(high.Y, 540) << i;
      EXPECT_EQ(GetButton(int(i)).Find("Face")->Get<Rect>()->GetFullSize().X, button.GetFullSize().X)
          << "the button is as wide as its picture";
    }
    Play(0, 0.6);
  }
}

TEST_F(Ka2SelectViewTest, AnUnfinishedChoiceLeavesNothing) {
  auto& alpha = view.Contents->Get<CanvasGroup>()->Alpha;
  frame.ScriptCtr.GameMode = 1;
  for (int i = 0; i < 2; ++i) {  // the second choice begins before the first has gone
    Offer({u"A", u"B"});
    Play(15, 0.7);
    EXPECT_EQ(alpha, 1);
    Play(0, 0.1);
  }
  Offer({u"A", u"B"});
  Play(15, 0.7);
  Play(1, 0.5);
  EXPECT_EQ(alpha, 0) << "the last answers are hidden before the next ones come";
  Play(0, 1);
  EXPECT_FALSE(view.Contents->IsActive());
}

TEST_F(Ka2SelectViewTest, LongAnswersStayOnTheScreen) {
  auto getRightEnd = [&] {  // returns the right end of the highest answer
    Play(5, 0.5);
    auto& plate = *GetButton(1).Find("Face")->Get<Rect>();
    return plate.GetWorldCenter().X + plate.GetFullSize().X / 2;
  };
  auto& position = view.Choice->GetObject().Get<Rect>()->Position.X;
  float before = position;
  Offer(std::vector(5, std::u16string(18, u'答')));
  EXPECT_NEAR(getRightEnd(), 960 - 96, 1);
  EXPECT_LT(position, before);
  Offer({u"A", u"B"});
  EXPECT_LT(getRightEnd(), 960 - 96);
  EXPECT_EQ(position, before);
}

TEST_F(Ka2SelectViewTest, ASurvivalChoiceIsConfirmedAFrameLater) {
  frame.ScriptCtr.GameMode = 1;
  Offer({u"A", u"B"});
  Play(15);
  TakeAnswers();
  Tap(1);
  for (auto [answer, isConfirmed] : {std::pair(1, false), {0, true}}) {
    Play(15);
    EXPECT_EQ(TakeAnswers(), std::vector{answer});
    Game::UpdateFrameRequest request{.CtrlList = std::vector<bool>(size_t(Game::KaCtrl::CtrlCount))};
    VirtualInputManager::GameUpdate(request);
    EXPECT_EQ(request.CtrlList[size_t(Game::KaCtrl::CtrlMenuEnter)], isConfirmed);
  }
  Tap(2);
  Play(15);
  Play(0, 1);  // the core has continued at once
  Offer({u"A", u"B"});
  frame.ScriptCtr.SelectMode = 15;
  EXPECT_TRUE(PlayFrame().empty()) << "the previous answer doesn't confirm the next choice";
}

}  // namespace Kas
