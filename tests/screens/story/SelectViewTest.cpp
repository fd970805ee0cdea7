#include "engine/scene/Palette.h"
#include "engine/ui/CanvasGroup.h"
#include "screens/story/SelectView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class SelectViewTest : public ViewTest<SelectView> {
 protected:
  SelectViewTest() : ViewTest("story/SelectView") {}

  /// Plays a mode of the core (1 open, 3 offer, 4 choose, 6 close): one frame, or as many as fit into the seconds.
  void Play(int mode, double seconds = 0) {
    frame.ScriptCtr.SelectMode = mode;
    UpdateView(seconds);
  }

  void Offer(const std::vector<std::u16string>& answers) {
    SetAnswers(answers);
    Play(1);
    Play(3);
  }

  Object& GetButton(int number) { return view.Contents->ResolveName("choice:" + std::to_string(number)); }
};

TEST_F(SelectViewTest, SendsATapOnceTheRowsAreReady) {
  struct Case {
    const char* Description;
    std::vector<std::u16string> Answers;
    int AutoSelect;
    double TapAt;           // on the second row
    std::vector<int> Sent;  // in this frame and the next two
  };
  const Case cases[] = {
      {"too early", {u"left", u"right"}, 0, 1.0, {}},
      {"in time", {u"left", u"right"}, 0, 1.1, {2, -1, -1}},
      {"chosen without a tap", {u"left", u"right"}, 1, 1.1, {1, 1, 1}},
      {"yes or no, with a wait of its own", {u"【はい】", u"いいえ"}, 0, 0.3, {2, -1, -1}},
      {"more than yes or no", {u"はい", u"いいえ", u"left"}, 0, 0.3, {}},
  };
  Set(SelectView::WaitSecondForYesNo, 0.2f);
  for (auto& [description, answers, autoSelect, tapAt, sent] : cases) {
    SCOPED_TRACE(description);
    Set(SelectView::AutoSelect, autoSelect);
    Offer(answers);
    Play(4, tapAt);
    TakeRequests<Game::UpdateMessageRequest>();

    GetButton(2).Get<Button>()->Press();
    for (int i = 0; i < 3; ++i) Play(4);
    std::vector<int> selected;
    for (auto& request : TakeRequests<Game::UpdateMessageRequest>()) selected.push_back(request.Selected);
    EXPECT_EQ(selected, sent);
  }
}

TEST_F(SelectViewTest, AnExtraTapDoesntAnswerTheNextQuestion) {
  Offer({u"left", u"right"});
  Play(4, 1.2);
  GetButton(1).Get<Button>()->Press();
  Play(4);
  GetButton(2).Get<Button>()->Press();  // too late: the core already has an answer
  for (int mode : {5, 6, 0}) Play(mode);
  Offer({u"stay", u"go"});
  TakeRequests<Game::UpdateMessageRequest>();
  Play(4, 1.2);
  for (auto& request : TakeRequests<Game::UpdateMessageRequest>()) EXPECT_EQ(request.Selected, -1);
}

TEST_F(SelectViewTest, ClosesHoweverShortlyItWasOpen) {
  SetAnswers({u"left", u"right"});
  for (int mode : {1, 3, 6, 0}) {  // within one rendered frame
    frame.ScriptCtr.SelectMode = mode;
    view.UpdateView(frame);
  }
  Play(0, 0.5);
  EXPECT_FALSE(view.Contents->IsActive());

  Offer({u"left", u"right"});
  Play(0, 0.5);  // a core may leave out the last modes
  Play(1, 0.5);
  EXPECT_EQ(view.Contents->Get<CanvasGroup>()->Alpha, 0) << "the last answers are hidden before the next ones come";
}

TEST_F(SelectViewTest, BuildsAStair) {
  struct Case {
    const char* Text;
    float Y, Width, TextLeft;
    Color TextColor;
  };
  auto fresh = Palette::Read("Cotton"), taken = Palette::Read("Blue3");
  const Case cases[] = {{"A", 96, 954, 128, fresh}, {"B", -24, 929, 103, taken}, {"C", -144, 904, 78, fresh}};
  Offer({u"A", u"【B】", u"C"});
  frame.ScriptCtr.Choice.Values[1].Selected = true;
  Play(3);
  int number = 0;
  for (auto& [text, y, width, textLeft, textColor] : cases) {
    SCOPED_TRACE(text);
    auto row = GetButton(++number).GetParent()->Get<ChoiceButton>();
    EXPECT_EQ(row->Text->Text, text);
    EXPECT_EQ(row->GetRect().Position.Y, y);
    EXPECT_EQ(row->Button->GetRect().Size.X, width);
    EXPECT_EQ(row->Text->GetRect().GetOffsetMin().X, textLeft);
    EXPECT_EQ(row->Text->Color, textColor);
  }
  EXPECT_EQ(view.Choice->GetRect().Position.Y, 96);
}

TEST_F(SelectViewTest, RingsAndWordsAreAligned) {
  for (size_t count : {3u, 5u}) {
    Offer(std::vector<std::u16string>(count, u"A"));
    std::set<std::pair<float, float>> edges;
    for (auto& row : view.Choice->GetRows()) {
      auto& text = row->Text->GetRect();
      auto& ring = *row->GetObject().ResolveName("Ring").Get<Rect>();
      edges.emplace(std::round(text.GetWorldCenter().X - text.GetFullSize().X / 2),
                    std::round(ring.GetWorldCenter().X));
      float inside = row->Button->GetRect().ToLocal(ring.GetWorldCenter()).X - row->Button->GetRect().GetRectangle().X;
      EXPECT_GE(inside, 18) << count;
    }
    EXPECT_EQ(edges.size(), 1u) << count;
  }
}

TEST_F(SelectViewTest, OpensAndClosesAsTheCoreSays) {
  struct Case {
    const char* Description;
    int Mode, Gallery;
    double Seconds;
    bool IsActive, IsShown, IsClosing;
  };
  const Case cases[] = {
      {"nothing to choose", 0, 0, 0.0, false, false, false},
      {"opens", 1, 0, 0.0, true, true, false},
      {"offers", 3, 0, 0.5, true, true, false},
      {"waits, in a replayed event", 4, 2, 0.5, true, true, false},
      {"closes, since the replay was left", 4, 1, 0.0, true, true, true},
      {"still closes", 0, 1, 0.1, false, true, true},
      {"is gone", 0, 1, 0.2, false, false, false},
  };
  for (auto& [description, mode, gallery, seconds, isActive, isShown, isClosing] : cases) {
    SCOPED_TRACE(description);
    frame.UpdateShinmitsuEventGallery.Mode = gallery;
    Play(mode, seconds);
    EXPECT_EQ(view.GetState().Active, isActive);
    EXPECT_EQ(view.Contents->IsActive(), isShown);
    EXPECT_EQ(view.AnimatorExtension->IsPlayingAnimation(), isClosing);
  }
}

}  // namespace Kas
