#include "core/GameSetting.h"
#include "screens/trial/Ka2BriefingView.h"
#include "tests/screens/ViewTest.h"

namespace Kas {

class Ka2BriefingViewTest : public ViewTest<Ka2BriefingView> {
 protected:
  Ka2BriefingViewTest() : ViewTest("trial/Ka2BriefingView") { Set(GameSetting::IsKa1, false); }

  GameKa2::Ka2UpdateAdvBriefingRequest Play(int mode, double seconds = 0) {
    frame.Ka2AdvBriefing.Mode = decltype(frame.Ka2AdvBriefing.Mode)(mode);
    UpdateView(seconds);
    return TakeRequests<GameKa2::Ka2UpdateAdvBriefingRequest>().back();
  }
};

TEST_F(Ka2BriefingViewTest, ATapThatContinuesTheStoryChoosesNothing) {
  Play(4, 0.6);
  auto& item = view.Main->GetObject().ResolveName("Menu:3");
  view.OnClickButton(item);
  EXPECT_EQ(Play(4).SelectMain, 0);
  Play(4, 0.2);
  view.OnClickButton(item);
  EXPECT_EQ(Play(4).SelectMain, 3);
  EXPECT_EQ(Play(4).SelectMain, 0);
}

TEST_F(Ka2BriefingViewTest, TheChosenSkillIsSentInEveryFrame) {
  frame.Ka2AdvBriefing.Skills = {{.Id = 0, .Name = {'a'}, .Sp = 2, .Equipped = true},
                                 {.Id = 1, .Name = {0xFF1F}, .Sp = 3, .Equipped = false}};
  Play(1);
  EXPECT_EQ(Play(5).SelectSkill, 0);
  EXPECT_TRUE(view.SkillSet->RemoveButton->IsActive());
  auto& second = view.SkillSet->GetObject().ResolveName("Button:1");
  EXPECT_EQ(second.Get<SkillInfo>()->SkillPoint->Text, "") << "an unknown skill has no price";
  second.Get<Button>()->Press();
  for (int i = 0; i < 3; ++i) EXPECT_EQ(Play(5).SelectSkill, 1);
  EXPECT_TRUE(view.SkillSet->EquipButton->IsActive());
  Play(4);
  frame.Ka2AdvBriefing.Skills = {{.Id = 0}, {.Id = 1}};  // the core needn't repeat the names
  Play(5);
  EXPECT_EQ(view.SkillSet->SkillName->Text, "a");
  EXPECT_TRUE(view.SkillSet->EquipButton->IsActive());
  Play(4);
  frame.Ka2AdvBriefing.Skills.clear();
  EXPECT_EQ(Play(5).SelectSkill, 0) << "the previous list is kept, and begins at its top";
}

}  // namespace Kas
