#include "tests/ui/MainUiTest.h"

namespace Kas {

TEST_F(MainUiTest, PopupAnswers) {
  auto answer = Popup::Open({.Message = "?"});
  Play(0.1);
  auto popup = Scene::GetRoot().GetBelow<Popup>();
  ASSERT_TRUE(popup);
  popup->YesButton->Press();
  EXPECT_TRUE(answer.GetValue());
}

}  // namespace Kas
