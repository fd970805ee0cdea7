#include "tests/ui/MainUiTest.h"
#include "ui/InputDialog.h"
#include "ui/widgets/TapEffect.h"

namespace Kas {

class InputDialogTest : public MainUiTest {
 protected:
  InputDialog& GetDialog() { return *AppBrowser::Instance->GetObject().GetBelow<InputDialog>(); }
  void TapButton() { Tap(GetDialog().ButtonText->GetRect().GetWorldCenter()); }
};

TEST_F(InputDialogTest, AnswersWithWhatWasTyped) {
  auto answer = InputDialog::Open({.Message = Marker::D("番号"), .ButtonText = Marker::D("決定")});
  Play(0.6);
  EXPECT_EQ(GetDialog().MessageText->Text, "番号");
  Press(Key::Escape);  // nothing but the button closes it
  Tap(GetDialog().InputField->GetRect().GetWorldCenter());
  EventDoor::Push({Happening::Typed, 0, {}, "S12"});
  Press(Key::S);  // a letter now, and nothing else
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
    for (auto& effect : AppBrowser::Instance->GetObject().GetAllBelow<TapEffect>())
      shown += effect->GetObject().IsActiveInScene();
    return shown;
  };
  Happen(Happening::TouchBegan, {100, 100});
  Happen(Happening::TouchMoved, {300, 100});
  EXPECT_EQ(count(), 1);
  Happen(Happening::TouchEnded, {300, 100});
  Happen(Happening::TouchBegan, {-100, 100});
  EXPECT_EQ(count(), 2);
}

}  // namespace Kas
