#include "core/GameSetting.h"
#include "screens/story/Ka2CheckWindowView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class Ka2CheckWindowViewTest : public ViewTest<Ka2CheckWindowView> {
 protected:
  Ka2CheckWindowViewTest() : ViewTest("story/Ka2CheckWindowView") { Set(GameSetting::IsKa1, false); }

  void Play(int mode, double seconds = 0) {
    frame.Ka2CheckWindow.Mode = decltype(frame.Ka2CheckWindow.Mode)(mode);
    UpdateView(seconds);
  }
  std::vector<int> TakeAnswers() {
    std::vector<int> answers;
    for (auto& request : TakeRequests<GameKa2::Ka2UpdateCheckWindowRequest>()) answers.push_back(request.Select);
    return answers;
  }
};

TEST_F(Ka2CheckWindowViewTest, OpensTheWindowThatTheQuestionNeeds) {
  struct Case {
    int Type, Lines;
    Ref<Ka2Dialog> Dialog;  // none: the core draws it
    bool HasPrice;
  };
  const Case cases[] = {{0, 1, None, false},
                        {1, 4, view.YesNoLessThan4Lines, false},
                        {1, 5, view.YesNoGreaterThan5Lines, false},
                        {2, 5, view.LackOfMedals, true},
                        {3, 1, view.YesNoLessThan4Lines, true}};
  for (auto& [type, lines, dialog, hasPrice] : cases) {
    SCOPED_TRACE(testing::Message() << type << ", " << lines);
    frame.Ka2CheckWindow.Type = decltype(frame.Ka2CheckWindow.Type)(type);
    frame.Ka2CheckWindow.Line = lines;
    Play(1);
    Play(2, 0.4);
    for (auto& each : {view.YesNoLessThan4Lines, view.YesNoGreaterThan5Lines, view.LackOfMedals})
      EXPECT_EQ(each->IsShown(), each == dialog);
    EXPECT_EQ(view.MedalInfo->IsActive(), hasPrice);
    Play(4);
    Play(0);
    EXPECT_EQ(view.Contents->IsActive(), bool(dialog)) << "the program's own window fades out by itself";
    Play(0, 0.4);
    EXPECT_FALSE(view.Contents->IsActive());
  }
}

TEST_F(Ka2CheckWindowViewTest, AnswersOnlyWhileTheCoreWaits) {
  frame.Ka2CheckWindow.Type = GameKa2::Ka2CheckWindow::Type::ECheckWindowTypeYesAndNo;
  auto& yes = view.YesNoLessThan4Lines->GetObject().ResolveName("Answer:1");
  Play(1);
  Play(2);
  view.OnSelectClick(yes);
  Play(2);
  Play(3);
  view.OnSelectClick(yes);
  Play(3);
  Play(3);
  EXPECT_EQ(TakeAnswers(), (std::vector{0, 1, 0}));
}

TEST(Ka2DialogTest, ConvertsOnlyTheFirstColourOfAText) {
  const std::pair<const char*, const char*> cases[] = {
      {"no colour", "no colour"},
      {"<CLT 34>a<CLT> and <CLT 34>b<CLT>", "<color=#80d4ffff>a</color> and <color=#80d4ffff>b</color>"},
      {"<CLT 33>a<CLT> <CLT 31>b<CLT>", "<color=#ff8080ff>a</color> <CLT 31>b</color>"},
      {"<CLT 30>would be invisible<CLT>", "would be invisible"},
      {"<CLT 99>unknown<CLT>", "unknown"},
      {"<CLT 3", "<CLT 3"},
      {"<CLT x><CLT >", "<CLT x>"},
  };
  for (auto& [text, shown] : cases) EXPECT_EQ(Ka2Dialog::Parse(text), shown);
}

}  // namespace Kas
