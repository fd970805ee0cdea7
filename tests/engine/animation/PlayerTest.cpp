#include "engine/animation/ClipAnimation.h"
#include "engine/animation/SpriteAnimation.h"
#include "engine/animation/UIPlayable.h"
#include "engine/ui/Rect.h"
#include "tests/SceneTest.h"

namespace Kas {

namespace {

class Witness : public Component {
 public:
  METHOD(Note, std::string_view word);
  std::string Notes;
};
REGISTER(Witness);
void Witness::Note(std::string_view word) { Notes += std::string(word) + " "; }

/// Plays another clip as soon as a clip enables it.
class Starter : public Component {
 public:
  void Enabled() override { GetObject().GetInParent<ClipAnimation>()->Play("Slide"); }
};
REGISTER(Starter);

}  // namespace

class PlayerTest : public SceneTest {
 protected:
  PlayerTest() {
    part_.Add<Rect>().Size = {20, 20};
    object_.SetActive(false);
  }
  void Step(double seconds) {
    for (int i = int(seconds / 0.05 + 0.5); i > 0; --i) Scene::Step(0.05);
  }
  std::string TakeNotes() { return std::exchange(witness_.Notes, ""); }

  Object& object_ = Scene::GetRoot().AddChild("Object");
  Rect& rect_ = object_.Add<Rect>();
  Witness& witness_ = object_.Add<Witness>();
  Object& part_ = object_.AddChild("Part");
};

TEST_F(PlayerTest, AClipWritesOnlyWhileItMoves) {
  auto& animation = object_.Add<ClipAnimation>();
  animation.Clips = {Asset<Clip>::Get("Slide"), Asset<Clip>::Get("Turn")};
  object_.SetActive(true);
  EXPECT_EQ(TakeNotes(), "start ");
  Step(0.25);
  EXPECT_NEAR(rect_.Position.X, 25, 0.01);
  EXPECT_EQ(part_.Get<Rect>()->Size, (Vector2{30, 50}));  // between its old size and the clip's
  Step(0.25);
  EXPECT_FALSE(part_.IsActive());
  Step(0.5);
  EXPECT_NEAR(rect_.Position.X, 100, 0.01);
  EXPECT_EQ(TakeNotes(), "end ");
  EXPECT_TRUE(animation.IsPlaying());
  rect_.Position.X = 7;
  Step(0.5);
  EXPECT_FALSE(animation.IsPlaying());
  EXPECT_EQ(rect_.Position.X, 7);

  animation.Find("Slide")->Time = 1;
  animation.Find("Slide")->Speed = -1;
  animation.Play();
  Step(0.25);
  EXPECT_NEAR(rect_.Position.X, 75, 0.01);
  Step(0.8);
  EXPECT_FALSE(animation.IsPlaying());

  animation.Play("Turn");
  Step(1.1);
  EXPECT_NEAR(rect_.Rotation, 18, 0.1);
  EXPECT_EQ(TakeNotes(), "turn turn ");
  EXPECT_FALSE(animation.Play("Unknown"));
}

TEST_F(PlayerTest, AnInterruptedClipStartsAnew) {
  auto& animation = object_.Add<ClipAnimation>();
  animation.Clips = {Asset<Clip>::Get("Slide"), Asset<Clip>::Get("Turn")};
  const std::function<void()> interruptions[] = {
      [&] { object_.SetActive(false), object_.SetActive(true); },
      [&] { animation.Stop(), animation.Play(); },
      [&] { animation.Play("Turn"), animation.Play("Slide"); },
  };
  object_.SetActive(true);
  for (auto& interrupt : interruptions) {
    Step(0.5);
    EXPECT_NEAR(rect_.Position.X, 50, 0.01);
    interrupt();
    EXPECT_EQ(rect_.Position.X, 0);
  }
  Step(0.5);
  animation.Replay(-2);
  EXPECT_EQ(rect_.Position.X, 100);
  Step(0.25);
  EXPECT_NEAR(rect_.Position.X, 50, 0.01);
  animation.Replay();
  EXPECT_EQ(rect_.Position.X, 0);
  Step(1);
  animation.Play();  // in the same frame in which it ended
  EXPECT_EQ(rect_.Position.X, 0);
}

TEST_F(PlayerTest, AClipThatStartsAnotherFiresItsEventsOnce) {
  auto& animation = object_.Add<ClipAnimation>();
  animation.Clips = {Asset<Clip>::Get("Show"), Asset<Clip>::Get("Slide")};
  part_.SetActive(false);
  part_.Add<Starter>();
  object_.SetActive(true);
  EXPECT_TRUE(animation.IsPlaying("Slide"));
  EXPECT_EQ(TakeNotes(), "start ");
}

TEST_F(PlayerTest, AClipThatIsStartedByAnotherBeginsAtItsBeginning) {
  auto& animation = object_.Add<ClipAnimation>();
  animation.Clips = {Asset<Clip>::Get("Late"), Asset<Clip>::Get("Slide")};
  part_.Add<Starter>();
  object_.SetActive(true);
  animation.Play("Late");
  Step(0.5);
  EXPECT_TRUE(animation.IsPlaying("Slide"));
  EXPECT_TRUE(part_.IsActive());
  EXPECT_EQ(part_.Get<Rect>()->Size, (Vector2{20, 20}));
}

TEST_F(PlayerTest, AnimatorsThatBuildOnEachOtherInACircleAreRefused) {
  EXPECT_THROW(Asset<AnimatorStates>::Get("Circle"), std::runtime_error);
  EXPECT_EQ(Asset<AnimatorStates>::Get("Door")->Name, "Door");
}

TEST_F(PlayerTest, OnlyARestartingStateTakesItsTriggerAgain) {
  auto& animator = object_.Add<Animator>();
  animator.States = Asset<AnimatorStates>::Get("Door");
  object_.SetActive(true);
  for (auto trigger : {"Ring", "Ring", "Knock", "Knock"}) {
    animator.SetTrigger(trigger);
    Step(0.05);
  }
  EXPECT_EQ(TakeNotes(), "ring ring knock ");
}

TEST_F(PlayerTest, AnAnimatorAppliesTriggersAndValuesInItsStep) {
  rect_.Position.X = 10;
  auto& animator = object_.Add<Animator>();
  animator.States = Asset<AnimatorStates>::Get("Door");
  animator.SetTrigger("Knock");  // kept while the object is inactive
  object_.SetActive(true);
  EXPECT_TRUE(animator.IsTriggerSet("Knock"));
  EXPECT_FALSE(animator.IsInState("Closed"));
  Step(0.05);
  EXPECT_TRUE(animator.IsInState("Knock"));
  Step(0.1);
  EXPECT_EQ(TakeNotes(), "knock ");
  EXPECT_TRUE(animator.IsInState("Closed"));

  animator.SetTrigger("Nonsense");
  animator.SetBool("Open", true);
  EXPECT_FALSE(animator.IsInState("Closed"));
  Step(0.25);
  EXPECT_NEAR(rect_.Position.X, 55, 0.01);
  EXPECT_FALSE(animator.HasStateEnded());
  Step(0.25);
  EXPECT_TRUE(animator.IsInTag("still"));
  Step(0.25);
  EXPECT_NEAR(rect_.Position.X, 55, 0.01);  // the new state doesn't animate it, so it fades back
  Step(0.25);
  EXPECT_EQ(rect_.Position.X, 10);

  rect_.Position.X = 60;  // a value that code sets is kept from now on
  animator.SetBool("Open", false);
  Step(0.25);
  EXPECT_EQ(rect_.Position.X, 60);
  object_.SetActive(false);
  object_.SetActive(true);
  EXPECT_TRUE(animator.IsInState("Closed"));
  EXPECT_EQ(rect_.Position.X, 60);
}

TEST_F(PlayerTest, AnAnimatorRestoresBothCoordinatesOfAValue) {
  auto& animator = object_.Add<Animator>();
  animator.States = Asset<AnimatorStates>::Get("Parts");
  object_.SetActive(true);
  auto enter = [&](const char* state) {
    animator.SetTrigger(state);
    Step(0.5);
  };
  enter("Small");
  EXPECT_EQ(rect_.Scale, (Vector2{0.5f, 0.5f}));
  enter("Normal");
  EXPECT_EQ(rect_.Scale, (Vector2{1, 1}));
}

TEST_F(PlayerTest, CodeMaySetTheCoordinateThatAnAnimatorLeavesAlone) {
  auto& animator = object_.Add<Animator>();
  animator.States = Asset<AnimatorStates>::Get("Door");
  rect_.Position = {10, 0};
  object_.SetActive(true);
  animator.SetBool("Open", true);
  Step(0.25);
  rect_.Position.Y = 30;
  animator.SetTrigger("Knock");
  Step(0.05);
  EXPECT_EQ(rect_.Position, (Vector2{10, 30}));
  animator.SetTrigger("Opened");
  Step(0.05);
  rect_.Position = {20, 40};  // during the fade, which then leaves it alone
  Step(0.5);
  EXPECT_EQ(rect_.Position, (Vector2{20, 40}));
}

/// In floating-point numbers, ten tenths of a second are a little less than one.
TEST_F(PlayerTest, AStateEndsHoweverItsFramesAddUp) {
  auto& animator = object_.Add<Animator>();
  animator.States = Asset<AnimatorStates>::Get("Door");
  object_.SetActive(true);
  animator.SetTrigger("Ring");
  for (int i = 0; i < 12; ++i) Scene::Step(0.1);
  EXPECT_TRUE(animator.HasStateEnded());
}

TEST_F(PlayerTest, APlayableReportsTheEndOfItsStates) {
  auto& playable = object_.Add<UIPlayable>();
  playable.States = Asset<AnimatorStates>::Get("Panel");
  TypeOf(&playable.Ended)
      .Read(&playable.Ended, "Open: Witness.Note(open); Witness.Note(twice); Close: Witness.Note(closed)", object_);
  std::string endings;
  auto note = [&](char letter) { return [&endings, letter] { endings += letter; }; };
  playable.Play("Close", note('a'));  // the object is inactive: the callback waits for the next end of Close
  object_.SetActive(true);
  EXPECT_EQ(playable.GetCurrentState(), nullptr);

  playable.Play("Open", note('b'));
  Step(0.5);
  playable.Play("Close");
  Step(0.2);
  EXPECT_EQ(endings, "");
  Step(0.05);
  EXPECT_EQ(endings, "a");
  playable.Play("Open");
  Step(1);
  EXPECT_EQ(endings, "ab");
  EXPECT_EQ(TakeNotes(), "start closed start end open twice ");
  Step(0.3);
  EXPECT_EQ(playable.GetCurrentStateName(), "Open");
  EXPECT_EQ(TakeNotes(), "turn ");  // the clip that follows

  playable.Play("Gone", note('c'));  // nothing to play, so it ends at once
  playable.Play("Unknown", note('d'));
  EXPECT_EQ(endings, "abcd");
}

TEST_F(PlayerTest, SpriteAnimationsKeepTheirSpeedAndStartWhereTheyShould) {
  auto& image = object_.Add<Image>();
  auto& animation = object_.Add<SpriteAnimation>();
  std::vector<Asset<Sprite>> sprites;
  for (int i = 0; i < 4; ++i) sprites.push_back(std::make_shared<const Sprite>());
  animation.Sprites = sprites;
  animation.AnimationSpeed = 2;
  animation.InitialAnimation = 2.5f;
  object_.SetActive(true);
  std::string shown;
  for (int frame = 0; frame < 10; ++frame) {
    Scene::Step(0.05);
    shown += char('0' + (std::find(sprites.begin(), sprites.end(), image.Sprite) - sprites.begin()));
  }
  EXPECT_EQ(shown, "2330001122");
}

}  // namespace Kas
