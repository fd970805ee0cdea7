#include "core/PromiseEx.h"
#include "engine/ui/CanvasGroup.h"
#include "render/AnimationOneshotPlay.h"
#include "tests/SceneTest.h"
#include "ui/widgets/AnimationExtension.h"
#include "ui/widgets/AnimatorEx.h"

namespace Kas {

class AnimationExtensionTest : public SceneTest {
 protected:
  Object& holder = Scene::GetRoot().AddChild("Holder");
  Object& object = holder.AddChild("Model");
  ClipAnimation& animation = [this]() -> ClipAnimation& {
    object.Add<CanvasGroup>();
    auto& animation = object.Add<ClipAnimation>();
    animation.Clips = {Asset<Clip>::Get("system/FadeIn")};
    return animation;
  }();

  void Play(double seconds) {
    for (double end = Time::Game + seconds; Time::Game < end;) Scene::Step();
  }
};

TEST_F(AnimationExtensionTest, ReportsEachEnd) {
  auto& extension = object.Add<AnimationExtension>();
  int ends = 0;
  extension.OnFinished.Add([&] { ++ends; });
  Promise<> second;
  animation.Play();
  auto first = extension.Finished();
  first.Done([&] {
    animation.Play();
    second = extension.Finished();  // asked for while the first end is being reported
  });
  Play(0.1);
  EXPECT_TRUE(first.IsPending());
  Play(0.2);
  EXPECT_TRUE(first.IsResolved());
  EXPECT_TRUE(second.IsPending());
  Play(0.3);
  EXPECT_TRUE(second.IsResolved());
  EXPECT_EQ(ends, 2);
  EXPECT_THROW(extension.PlaySound(0), std::out_of_range);
}

TEST_F(AnimationExtensionTest, AnAnimatorsStatesAreWaitedFor) {
  object.SetActive(false);
  auto& animator = object.Add<Animator>();
  animator.States = Asset<AnimatorStates>::Get("system/Highlight");
  object.SetActive(true);
  Play(0.05);
  ASSERT_TRUE(animator.IsInState("Selected"));
  auto ended = PromiseEx::AsPromise(AnimatorEx::WaitEnd(animator));
  auto selectedAgain = PromiseEx::AsPromise(AnimatorEx::WaitState(animator, "Selected"));
  EXPECT_TRUE(ended.IsPending());
  Play(0.2);
  EXPECT_TRUE(ended.IsResolved());
  animator.SetTrigger("Clicked");
  Play(0.3);
  EXPECT_TRUE(selectedAgain.IsPending());
  Play(0.2);
  EXPECT_TRUE(selectedAgain.IsResolved());

  auto missing = PromiseEx::AsPromise(AnimatorEx::WaitState(animator, "Nowhere"));
  auto skipped = PromiseEx::AsPromise(AnimatorEx::WaitState(animator, "Selected"));
  animator.SetTrigger("Clicked");
  animator.SetTrigger("Selected");
  animator.SetTrigger("Clicked");
  Play(0.05);
  EXPECT_TRUE(missing.IsResolved());
  EXPECT_TRUE(skipped.IsResolved());

  auto lost = PromiseEx::AsPromise(AnimatorEx::WaitState(animator, "Clicked"));
  object.SetActive(false);
  Play(0.05);
  EXPECT_TRUE(lost.IsResolved());
}

TEST_F(AnimationExtensionTest, AModelDisappearsByPlayingBackwards) {
  auto& play = object.Add<AnimationOneshotPlay>();
  Play(0.3);
  auto& alpha = object.Get<CanvasGroup>()->Alpha;
  EXPECT_EQ(alpha, 1);
  play.ReversePlay();
  play.ReversePlay();
  play.ResetPlay();  // too late
  EXPECT_TRUE(holder.IsActive());
  Play(0.1);
  EXPECT_NEAR(alpha, 0.5, 0.1);
  Play(0.15);
  EXPECT_FALSE(holder.IsActive());

  holder.SetActive(true);
  Play(0.3);
  EXPECT_EQ(alpha, 1);
  play.ResetPlay();
  EXPECT_FALSE(holder.IsActive());
}

}  // namespace Kas
