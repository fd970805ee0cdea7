#include "tests/screens/StoryTest.h"
#include "ui/widgets/AnswerStair.h"

namespace Kas {

class EveryScreenTest : public StoryTest {
 protected:
  void Play(Twist twist) {
    twist_ = twist;
    auto lines = ReadStory();
    Wait(0.2);
    ASSERT_FALSE(IsInTheWay()) << "before it begins";
    std::string before;  // the word of the line before
    for (auto& line : lines) {
      if (twist == Twist::Restart && &line == &lines[lines.size() / 2]) {
        OpenScreen();
        Wait(0.5);
      }
      Follow(line);
      if (twist == Twist::Elsewhere && line[0] == "wait" && before == "frame") GoElsewhere();
      before = line[0];
    }
    frame_ = {};
    Wait(2);
    EXPECT_FALSE(ScreenLocker::IsLocked() || ScreenLocker::HasModal()) << "input stays locked";
  }

  /// In pixels, from the screen's own labels and from the windows that it opens.
  void MeasureTexts() {
    constexpr float leastWord = 10.5f, leastSentence = 13;  // of 720 across
    auto labels = GetScreen().GetAllBelow<Label>();
    for (auto& label : ScreenLocker::Instance->WindowTop->GetAllBelow<Label>()) labels.push_back(label);
    for (auto& label : labels) {
      if (!label->GetObject().IsActiveInScene() || label->Text.empty()) continue;
      float size = label->Size * label->GetRect().GetPlacement().YAxis.Y * UiSpace::GetScale();
      EXPECT_GE(size, label->Wraps ? leastSentence : leastWord) << label->GetObject().Name << ": " << label->Text;
    }
  }

  /// The answers of a choice, also for a finger.
  void MeasureAnswers() {
    constexpr float least = 44;  // pixels, of 720 across
    for (auto& stair : GetScreen().GetAllBelow<AnswerStair>())
      for (auto& row : stair->GetRows()) {
        auto& button = row->Button->GetRect();
        float height = button.GetFullSize().Y * button.GetPlacement().YAxis.Y * UiSpace::GetScale();
        EXPECT_GE(height, least) << row->Text->Text;
        EXPECT_TRUE(UiSpace::GetScreen().Contains(row->Text->GetRect().GetWorldCenter())) << row->Text->Text;
      }
  }

 private:
  /// The core leaves without a word to the screen, and comes back.
  void GoElsewhere() {
    if (ScreenLocker::HasModal()) return;  // which the player has to answer first
    auto frame = std::exchange(frame_, {});
    Wait(0.2);
    for (int i = 0; i < 10 && IsInTheWay(); ++i) Wait(0.5);
    ASSERT_FALSE(IsInTheWay()) << "it stays";
    frame_ = frame;
    Wait(0.1);
  }
};

TEST_P(EveryScreenTest, PlaysItsStoryInAllLanguagesAndWithAnyCore) {
  using enum Master::LangType;
  for (auto language : {Ja, ZhTw, En}) {
    SCOPED_TRACE(int(language));
    ASSERT_NO_FATAL_FAILURE(Open(language));
    ASSERT_NO_FATAL_FAILURE(Play(Twist::None));
  }
  for (auto twist : {Twist::EmptyLists, Twist::OneEntry, Twist::AHundred, Twist::UnknownIds, Twist::LongWords,
                     Twist::SlowCore, Twist::Restart, Twist::Elsewhere}) {
    SCOPED_TRACE(int(twist));
    ASSERT_NO_FATAL_FAILURE(Open(En));
    ASSERT_NO_FATAL_FAILURE(Play(twist));
  }
}

/// On a wide screen, fingers and mice are also beside its middle.
TEST_P(EveryScreenTest, WhatTakesTouchesEverywhereReachesTheEdges) {
  constexpr int width = 2340;
  constexpr float middle = 1900;
  Device::OpenOffscreen(width, 1080);
  CamScaler::ResetAspect();
  ASSERT_NO_FATAL_FAILURE(Open(Master::LangType::En));
  Wait(0.1);
  for (auto& catcher : GetScreen().GetAllBelow<Catcher>()) {
    float caught = catcher->GetRect().GetFullSize().X;
    EXPECT_FALSE(caught > middle && caught < width) << catcher->GetObject().Name;
  }
}

/// The one that the program opens.
TEST_P(EveryScreenTest, WordsAndAnswersAreLargeEnoughInASmallWindow) {
  using enum Master::LangType;
  for (auto language : {Ja, ZhTw, En}) {
    SCOPED_TRACE(int(language));
    Device::OpenOffscreen(1280, 720);
    CamScaler::ResetAspect();
    ASSERT_NO_FATAL_FAILURE(Open(language));
    for (auto& line : ReadStory()) {
      if (line[0] != "picture") Follow(line);
      else MeasureTexts(), MeasureAnswers();  // when all has come to rest
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, EveryScreenTest, testing::ValuesIn(FindScreens()),
                         [](auto& info) { return LoadOrder::GetName(info.param); });

}  // namespace Kas
