#include "tests/screens/StoryTest.h"
#include "ui/widgets/AnswerList.h"

namespace Kas {

class EveryScreenTest : public StoryTest {
 protected:
  void Play(CoreQuirk quirk) {
    quirk_ = quirk;
    auto lines = ReadStory();
    Wait(0.2);
    ASSERT_FALSE(CatchesTouches()) << "the screen takes no touches before it begins";
    std::string previousWord;  // first word of the previous line
    for (auto& line : lines) {
      if (quirk == CoreQuirk::Restart && &line == &lines[lines.size() / 2]) {
        OpenScreen();
        Wait(0.5);
      }
      PlayLine(line);
      if (quirk == CoreQuirk::Elsewhere && line[0] == "wait" && previousWord == "frame") GoElsewhere();
      previousWord = line[0];
    }
    frame_ = {};
    Wait(2);
    EXPECT_FALSE(ScreenLocker::IsLocked() || ScreenLocker::HasModal()) << "input is unlocked again";
  }

  /// Checks that all texts are large enough, on the screen and in the windows that it opens.
  void MeasureTexts() {
    constexpr float minWordSize = 10.5f, minSentenceSize = 13;  // pixels, in a window of 1280 x 720
    auto labels = GetScreen().GetAllInChildren<Label>();
    for (auto& label : ScreenLocker::Instance->WindowTop->GetAllInChildren<Label>()) labels.push_back(label);
    for (auto& label : labels) {
      if (!label->GetObject().IsActiveInScene() || label->Text.empty()) continue;
      float size = label->Size * label->GetRect().GetPlacement().YAxis.Y * UiSpace::GetScale();
      EXPECT_GE(size, label->Wraps ? minSentenceSize : minWordSize) << label->GetObject().Name << ": " << label->Text;
    }
  }

  /// Checks that the answers of a choice are large enough for a finger, and that they are on the screen.
  void MeasureAnswers() {
    constexpr float minHeight = 44;  // pixels, in a window of 1280 x 720
    for (auto& list : GetScreen().GetAllInChildren<AnswerList>())
      for (auto& row : list->GetRows()) {
        auto& button = row->Button->GetRect();
        float height = button.GetFullSize().Y * button.GetPlacement().YAxis.Y * UiSpace::GetScale();
        EXPECT_GE(height, minHeight) << row->Text->Text;
        EXPECT_TRUE(UiSpace::GetScreen().Contains(row->Text->GetRect().GetWorldCenter())) << row->Text->Text;
      }
  }

 private:
  /// Lets the core go elsewhere without notifying the screen, and come back.
  void GoElsewhere() {
    if (ScreenLocker::HasModal()) return;  // which the player has to answer first
    auto frame = std::exchange(frame_, {});
    Wait(0.2);
    for (int i = 0; i < 10 && CatchesTouches(); ++i) Wait(0.5);
    ASSERT_FALSE(CatchesTouches()) << "the screen takes no touches once it has ended";
    frame_ = frame;
    Wait(0.1);
  }
};

TEST_P(EveryScreenTest, PlaysItsStoryInAllLanguagesAndWithAnyCore) {
  using enum Master::LangType;
  for (auto language : {Ja, ZhTw, En}) {
    SCOPED_TRACE(int(language));
    ASSERT_NO_FATAL_FAILURE(Open(language));
    ASSERT_NO_FATAL_FAILURE(Play(CoreQuirk::None));
  }
  for (auto quirk : {CoreQuirk::EmptyLists, CoreQuirk::OneEntry, CoreQuirk::AHundred, CoreQuirk::UnknownIds,
                     CoreQuirk::LongWords, CoreQuirk::SlowCore, CoreQuirk::Restart, CoreQuirk::Elsewhere}) {
    SCOPED_TRACE(int(quirk));
    ASSERT_NO_FATAL_FAILURE(Open(En));
    ASSERT_NO_FATAL_FAILURE(Play(quirk));
  }
}

/// On a wide screen, the player can also touch what is left and right of the usual picture.
TEST_P(EveryScreenTest, FullScreenTouchTargetsReachTheEdges) {
  constexpr int width = 2340;
  constexpr float usualWidth = 1900;
  Device::OpenOffscreen(width, 1080);
  CamScaler::ResetAspect();
  ASSERT_NO_FATAL_FAILURE(Open(Master::LangType::En));
  Wait(0.1);
  for (auto& target : GetScreen().GetAllInChildren<InvisibleTarget>()) {
    float targetWidth = target->GetRect().GetFullSize().X;
    EXPECT_FALSE(targetWidth > usualWidth && targetWidth < width) << target->GetObject().Name;
  }
}

/// The program opens a window of 1280 x 720.
TEST_P(EveryScreenTest, WordsAndAnswersAreLargeEnoughInASmallWindow) {
  using enum Master::LangType;
  for (auto language : {Ja, ZhTw, En}) {
    SCOPED_TRACE(int(language));
    Device::OpenOffscreen(1280, 720);
    CamScaler::ResetAspect();
    ASSERT_NO_FATAL_FAILURE(Open(language));
    for (auto& line : ReadStory()) {
      if (line[0] != "picture") PlayLine(line);
      else MeasureTexts(), MeasureAnswers();  // by now, everything has stopped moving
    }
  }
}

INSTANTIATE_TEST_SUITE_P(, EveryScreenTest, testing::ValuesIn(FindScreens()),
                         [](auto& info) { return LoadOrder::GetName(info.param); });

}  // namespace Kas
