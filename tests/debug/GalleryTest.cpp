#include "debug/Gallery.h"
#include "engine/ui/UiTree.h"
#include "tests/engine/ui/UiTest.h"

namespace Kas {

class GalleryTest : public UiTest {
 protected:
  Gallery& Get() { return *Scene::GetRoot().GetBelow<Gallery>(); }
  void TapOn(const char* name) {
    Tap(Get().GetObject().GetNamed(name).Get<Rect>()->GetWorldCenter());
    Step(30);
  }
};

TEST_F(GalleryTest, EveryPageOfBothTitlesCanBeUsed) {
  Set(Templates::Look, "blue");
  Open<Gallery>("debug/Gallery");
  for (std::string look : {"blue", "car"}) {
    SCOPED_TRACE(look);
    Step(2);
    EXPECT_EQ(Templates::Look, look);
    TapOn("Ask");
    ASSERT_TRUE(Get().Popup->GetObject().IsActive());
    TapOn("Chapter:3");  // covered; nothing is selected now
    for (auto key : {Key::Left, Key::Right, Key::Enter}) Press(key);
    Step(30);
    EXPECT_EQ(Get().Said->Text, "Answer:false");
    EXPECT_FALSE(Get().Popup->GetObject().IsActive());

    TapOn("Music");
    EXPECT_EQ(Get().GetObject().GetNamed("Music").Get<Slider>()->Value, 5);
    TapOn("Fast");
    EXPECT_FALSE(Get().GetObject().GetNamed("Even").Get<Toggle>()->IsOn);
    TapOn("Chapter:2");
    EXPECT_EQ(Get().Said->Text, "Chapter:2");
    for (auto [tab, control] : {std::pair("Tab:1", "Choice:2"), {"Tab:2", "Card:1"}, {"Tab:3", "Memories"}}) {
      TapOn(tab);
      TapOn(control);
      EXPECT_EQ(Get().Said->Text, control);
    }
    TapOn("Tab:0");
    UiTree::Gather();
    Step();
    EXPECT_FALSE(UiTree::Gather());  // nothing moves
    TapOn("Back");
  }
}

}  // namespace Kas
