#include "core/SeparatorAttribute.h"
#include "core/Util.h"
#include "core/WindowsExtension.h"
#include "engine/platform/InputQueue.h"
#include "engine/ui/Rect.h"
#include "tests/SceneTest.h"

namespace Kas {

class UtilTest : public SceneTest {
 protected:
  Object& AddPath(std::vector<std::string> names) {
    Ref<Object> object = Scene::GetRoot();
    for (auto& name : names) object = object->AddChild(name);
    return *object;
  }
};

TEST_F(UtilTest, IdsComeFromTheNearestNameWithAColon) {
  EXPECT_EQ(Util::GetId(AddPath({"List:9", "Button:4", "Label"})), 4);
  EXPECT_EQ(Util::GetStringId(AddPath({"List:9", "Row:3:on"})), "3");
  EXPECT_EQ(Util::GetStringId(AddPath({"Button:"})), "");
  EXPECT_EQ(Util::GetId(AddPath({"Row: -7 "})), -7);
  EXPECT_EQ(Util::GetStringId(AddPath({"Plain", "Label"})), std::nullopt);
  for (auto* name : {"Plain", "Button:", "Row:x", "Row:3x", "Row:99999999999"})
    EXPECT_THROW(Util::GetId(AddPath({name})), std::invalid_argument) << name;
}

TEST_F(UtilTest, SearchesAreDepthFirst) {
  auto& top = AddPath({"Top"});
  top.AddChild("A").AddChild("Found").AddChild("Deep");
  auto& destroyed = top.AddChild("Gone");
  destroyed.AddChild("Hidden");
  destroyed.Destroy();
  auto& second = top.AddChild("Found");
  second.Add<Rect>();
  second.SetActive(false);

  std::string order;
  for (auto& object : Util::EachChildren(top)) order += object.Name + " ";
  EXPECT_EQ(order, "A Found Deep Found ");
  EXPECT_EQ(Util::FindByName(top, "Found")->GetParent()->Name, "A");
  EXPECT_EQ(&Util::FindByName<Rect>(top, "Found")->GetObject(), &second);
  EXPECT_FALSE(Util::FindByName(top, "Top"));
  EXPECT_FALSE(Util::FindByName(top, "Hidden"));
  EXPECT_FALSE(Util::FindAncestorByName(second, "Found"));
  EXPECT_EQ(Util::GetHierarchyPath(*Util::FindByName(top, "Deep")), "Top/A/Found/Deep");
}

TEST_F(UtilTest, ReadsColoursAndStepsThroughLists) {
  EXPECT_EQ(Util::ColorFromString("FF800080"), (Color{1, 128 / 255.f, 0, 128 / 255.f}));
  EXPECT_EQ(Util::ColorFromString("ff8000").A, 1);
  for (auto* text : {"#FF8000", "FF80", "FF80GG", "-1-1-1"})
    EXPECT_THROW(Util::ColorFromString(text), std::invalid_argument) << text;

  std::vector<int> items{1, 2, 3};
  struct Case {
    int Item;
    bool IsLoop;
    int Next, Prev;
  };
  for (auto& [item, isLoop, next, prev] : std::vector<Case>{{2, false, 3, 1},
                                                            {3, true, 1, 2},
                                                            {3, false, 3, 2},
                                                            {1, true, 2, 3},
                                                            {1, false, 2, 1},
                                                            {9, true, 1, 3},
                                                            {9, false, 1, 9}}) {
    EXPECT_EQ(ExtensionMethod::Next(items, item, isLoop), next) << item;
    EXPECT_EQ(ExtensionMethod::Prev(items, item, isLoop), prev) << item;
  }
}

TEST_F(UtilTest, ThePointerIsHiddenWhileTheMouseRests) {
  auto& pointer = Scene::GetRoot().AddChild("Pointer").Add<WindowsExtension>();
  struct Case {
    Vector2 Position;
    double Seconds;
    bool IsShown;
  };
  for (auto& [position, seconds, isShown] : std::vector<Case>{{{0, 0}, 1, true},
                                                              {{8, 0}, 1, true},
                                                              {{16, 0}, 0.9, true},
                                                              {{24, 0}, 0.2, false},
                                                              {{30, 0}, 1, false},
                                                              {{50, 0}, 1, true},
                                                              {{70, 0}, 1, true},
                                                              {{70, 0}, 2.9, true},
                                                              {{70, 0}, 0.2, false},
                                                              {{100, -30}, 1, true}}) {
    InputQueue::Push({EventType::MouseMoved, 0, position, {}});
    InputQueue::Latch();
    Scene::Step(seconds);
    EXPECT_EQ(pointer.IsPointerShown(), isShown) << position.X;
  }
}

static_assert(SeparatorAttribute(SeparatorColor::Default).GetLineColor() == Color{0, 0, 0, 1});
static_assert(SeparatorAttribute("Sound", 2, SeparatorColor(99)).GetLineColor() ==
              SeparatorAttribute::DefaultLineColor);

}  // namespace Kas
