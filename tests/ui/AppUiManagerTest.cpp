#include "tests/ui/MainUiTest.h"
#include "ui/AppUiManager.h"
#include "ui/widgets/AppButton.h"

namespace Kas {

TEST_F(MainUiTest, OneHighlightMovesToThePressedButton) {
  for (bool isOn : {false, true}) {
    Set(AppUiManager::TouchEnabled, isOn);
    std::vector<Ref<AppButton>> buttons;
    for (float x : {-400.f, 400.f}) {
      auto& button = Add<AppButton>(*AppBrowser::Instance->ViewHolder, {x, 0}, {200, 100});
      button.GetObject().Add<Image>();
      button.Target = button.GetObject().Get<Image>();
      button.GetRect().Pivot = {0, 0.5f};
      buttons.push_back(button);
    }
    EXPECT_EQ(buttons[0]->Transition == Transition::None, isOn);
    auto& highlight = AppUiManager::Current->HighlightImage->GetObject();
    Tap({-350, 0});
    EXPECT_EQ(highlight.IsActive(), isOn);
    if (!isOn) continue;
    EXPECT_EQ(highlight.Get<Rect>()->GetWorldCenter(), (Vector2{-300, 0}));
    EXPECT_EQ(highlight.Get<Rect>()->Size, (Vector2{200, 100}));
    SendEvent(EventType::TouchBegan, {500, 0});
    EXPECT_EQ(highlight.Get<Rect>()->GetWorldCenter(), (Vector2{-300, 0}));  // while it shows the click
    SendEvent(EventType::TouchEnded, {900, 0});
    Play(0.5);
    SendEvent(EventType::TouchBegan, {500, 0});
    EXPECT_EQ(highlight.Get<Rect>()->GetWorldCenter(), (Vector2{500, 0}));
    SendEvent(EventType::TouchEnded, {900, 0});
  }
}

}  // namespace Kas
