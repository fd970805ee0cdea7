#include "protocol/game/Link.h"
#include "protocol/game/Menus.h"
#include "standin/menus/Belongings.h"
#include "tests/standin/Player.h"

/// The core does without the parts that a story leaves out.
namespace Kas::Standin {

/// Returns the last picture seen after some frames. An error would end them before, and be the last thing seen.
static std::string PlayAWhile(Player& player, const std::string& story) {
  player.ChooseControl = [&player, frames = 0](auto&) mutable {
    if (++frames > 300) player.Add(Game::TerminateRequest{});
    return 0;
  };
  player.Play("=== Story.txt\n" + story);
  return player.Seen.empty() ? "" : player.Seen.back();
}

TEST(LittleStoryTest, ButtonHelpWorksWithoutAnIcon) {
  Player player;
  player.HasScreens = false;  // so that the help for the pad's buttons is shown at once
  EXPECT_EQ(PlayAWhile(player, "room hill\npick\n  * right ren\ntable hands\npick | Choose\n"), "hill");
}

TEST(LittleStoryTest, WalkWorksInAFlatPicture) {
  Player player;
  EXPECT_EQ(PlayAWhile(player, "scene Hill\nroom hill\nwalk until Hill\n  * Hill 1,1,9,9 | A stone\n"), "hill");
}

TEST(LittleStoryTest, TheBriefingWorksWithoutATableOfNews) {
  Player player;
  player.HasScreens = false;
  EXPECT_EQ(PlayAWhile(player, "room hill\nopen briefing\n"), "hill");
}

/// The front end has sketches of its own, and turns from one to the next.
TEST(LittleStoryTest, SketchesAreTurnedWithoutATable) {
  constexpr int memories = 3, sketches = 2, next = 99;
  Player player;
  player.TitleButton = memories;
  int turns = 0;
  player.OnFrame = [&](auto& frame) {
    bool isInMenu = frame.Ka1MainMenu.Mode == Game::Ka1MainMenu::Mode::ModeMainMenuMain,
         isInChest = frame.Ka1ExtraMain.Mode == Game::Ka1ExtraMain::Mode::ModeExtraMainMain;
    int row = isInMenu ? memories : isInChest ? sketches : 0;
    if (frame.UpdateGallery.Mode == 1 || row > 0) player.Add(Game::SequenceViewRequest{.Enter = true, .SelectId = row});
    if (frame.UpdateGallery.Mode != 4) return;
    player.Add(Game::SequenceViewRequest{.Select = true, .SelectId = next});
    ++turns;
  };
  PlayAWhile(player, "title hill\nsay | A hill.\n");
  EXPECT_GT(turns, 1);
}

/// A story without `end` goes back to its first line as if it had one.
TEST(LittleStoryTest, TheLastWordsAreNotLeftOnTheTitle) {
  constexpr int menuMode = 4;
  Player player;
  bool hasSpoken = false;
  std::optional<std::u16string> speechAtTitle;
  player.ChooseControl = [&](auto&) {  // reads the words before it continues
    hasSpoken |= player.Speech.ends_with(u'.');
    return int(hasSpoken ? Game::KaCtrl::CtrlMessNext : Game::KaCtrl::CtrlDigitalDown);
  };
  player.OnFrame = [&](auto& frame) {
    if (!hasSpoken || frame.Title.ModeId != menuMode) return;
    speechAtTitle = player.Speech;
    player.Add(Game::TerminateRequest{});
  };
  player.Play("=== Story.txt\ntitle hill\nsay | A hill.\n");
  EXPECT_EQ(speechAtTitle, u"");
}

/// Without a drum in the story, the drum's page would be empty, and have no way back.
TEST(LittleStoryTest, TheDrumIsLockedWhereNoStoryHasIt) {
  for (std::string drum : {"", "open drum\n"}) {
    Script script("=== Story.txt\nroom hill\n" + drum);
    std::vector<char> buffer(100'000);
    FrontEnd frontEnd(buffer, nullptr);
    Profile profile("");
    Session session(frontEnd, script, profile, Game::LoadConfigResponse{.IsKa1 = true},
                    Canvas(SpriteMemBlock, FontControlInfoMemBlock, true));
    profile.Set(Key::Beads, 3);
    Belongings(session).UpdateFrameState();
    EXPECT_EQ(session.Frames.State.UpdateSequence.LotterboxFlag, !drum.empty());
  }
}

}  // namespace Kas::Standin
