#include <gtest/gtest.h>

#include "core/SharedRecords.h"
#include "standin/menus/Gallery.h"

namespace Kas::Standin {

/// Whoever sees it again has long found what was hidden there, and needn't look at an empty room.
TEST(EveningAgainTest, GoesOnAfterItsGames) {
  Script script(R"(=== Main.txt
person marit | Marit
table evenings
  lamp Car | The lifted lamp
scene Car
  room cabin
  say marit | The lamp again.
  room hut/door
  look until Lamp
    * Lamp lamp | A lamp
  room cabin
  say marit | So I’m lifting mine.
  choose
    * Lamp | Wave
scene Lamp
  say marit | There.
=== rooms/hut
camera door 0 0 0 1 1 1 45
model lamp 0 0 0 1 1 1)");
  std::vector<char> buffer(1000);
  FrontEnd frontEnd{buffer, nullptr};
  Kept kept{""};
  Session session(frontEnd, script, kept, Game::LoadConfigResponse{.Lang = Master::LangType::En},
                  Canvas(SpriteMemBlock, FontControlInfoMemBlock, true));
  std::vector<std::string> played;
  session.PlayLines = [&](auto& lines) {
    for (auto& line : lines) played.emplace_back(line.Command == "say" ? line.Text.back() : line.Get(0));
  };
  Belongings belongings(session);
  Gallery(session, belongings, "evenings").Play(0);
  EXPECT_EQ(played, (std::vector<std::string>{"cabin", "The lamp again.", "cabin", "So I’m lifting mine."}));
}

}  // namespace Kas::Standin
