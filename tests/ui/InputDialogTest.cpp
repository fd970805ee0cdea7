#include "tests/ui/MainUiTest.h"
#include "ui/InputDialog.h"
#include "ui/widgets/TapEffect.h"

namespace Kas {

class InputDialogTest : public MainUiTest {
 protected:
  InputDialog& GetDialog() { return *AppBrowser::Instance->GetObject().GetInChildren<InputDialog>(); }
  void TapButton() { Tap(GetDialog().ButtonText->GetRect().GetWorldCenter()); }
};

TEST_F(InputDialogTest, AnswersWithWhatWasTyped) {
  auto answer = InputDialog::Open({.Message = Marker::D("番号"), .ButtonText = Marker::D("決定")});
  Play(0.6);
  EXPECT_EQ(GetDialog().MessageText->Text, "番号");
  Press(Key::Escape);  // nothing but the button closes it
  Tap(GetDialog().InputField->GetRect().GetWorldCenter());
  InputQueue::Push({EventType::Typed, 0, {}, "S12"});
  Press(Key::S);  // types a letter now, and confirms nothing
  EXPECT_TRUE(answer.IsPending());
  TapButton();
  EXPECT_EQ(answer.GetValue(), "S12");

  answer = InputDialog::Open({});
  Play(0.6);
  TapButton();
  EXPECT_EQ(answer.GetValue(), "");
}

TEST_F(InputDialogTest, EachTouchHasOneEffect) {
  auto count = [] {
    size_t shown = 0;
    for (auto& effect : AppBrowser::Instance->GetObject().GetAllInChildren<TapEffect>())
      shown += effect->GetObject().IsActiveInScene();
    return shown;
  };
  SendEvent(EventType::TouchBegan, {100, 100});
  SendEvent(EventType::TouchMoved, {300, 100});
  EXPECT_EQ(count(), 1);
  SendEvent(EventType::TouchEnded, {300, 100});
  SendEvent(EventType::TouchBegan, {-100, 100});
  EXPECT_EQ(count(), 2);
}

}  // namespace Kas
