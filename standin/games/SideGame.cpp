#include "standin/games/SideGame.h"

#include <algorithm>
#include <cmath>

#include "protocol/game_ka2/Exploration.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

MiniGame::Answer SideGame::Ask() {
  for (;;) {
    auto end = PlayRound();
    if (end == End::Left) return Leaves();
    if (end == End::Again) continue;
    session_.Sounds.Signal(end == End::Won ? Sounds::Hit : Sounds::Miss);
    end_ = std::string(line_.Get(0)) + (end == End::Won ? "-won" : "-lost");
    bool isOver = menus_.Ask(menus_.GetRows({"play-again", "leave-game"})) == 1;
    end_.clear();
    if (isOver) return Leaves();
  }
}

SideGame::End SideGame::AskInPause() {
  constexpr int help = 1;
  constexpr End ends[] = {End::None, End::None, End::Again, End::Left};
  CoverScope cover(session_.Stage, !session_.HasScreens);
  int choice;
  while ((choice = menus_.AskOpened(menus_.GetRows({"return", "help", "play-again", "leave-game"}))) == help)
    menus_.ShowRules();
  return ends[std::max(choice, 0)];
}

bool SideGame::IsLowerPressed() {
  lowerButton_.Follow(frames_);
  return lowerButton_.WasShort();
}

Place SideGame::GetWay() const {
  Place way{float(frames_.IsHeld(CtrlMenuRight) - frames_.IsHeld(CtrlMenuLeft)),
            float(frames_.IsHeld(CtrlMenuDown) - frames_.IsHeld(CtrlMenuUp))};
  if (auto hands = frames_.Find<Game::UpdateFrameRequest>()) way.X += hands->LstickX, way.Y -= hands->LstickY;
  if (auto stick = frames_.Find<Game::InputPadData>()) way.X += stick->LeftPadAxisX, way.Y += stick->LeftPadAxisY;
  if (auto stick = frames_.Find<GameKa2::Ka2UpdateQuenfoldRequest>()) way.X += stick->MoveX;
  float length = std::max(std::hypot(way.X, way.Y), 1.f);
  return {way.X / length, way.Y / length};
}

void SideGame::DrawTop(Canvas& canvas, Pictures& pictures) const {
  if (end_.empty()) {
    if (!IsHelpOpen()) DrawHands(canvas, pictures);
    return;
  }
  constexpr Rgb enamel{0xF8, 0xF0, 0xDA}, pine{0x12, 0x3B, 0x36};
  constexpr int order = Stage::LayerOrder + 30;
  float top = GetTop(), edge = session_.Stage.GetTop();
  if (top > edge) canvas.Fill({420, edge, 1080, top - edge + 1}, pine, 1, 1, order);  // it still hangs from there
  canvas.SetBox(Canvas::Games, 1, order + 1);
  canvas.Draw(pictures.Get("games/ask"), {420, top, 0, 0}, 1, order);
  canvas.WriteCentred(ToUtf16(session_.GetWord(end_)), 960, top + 54, 44, Weight::Regular, enamel, 1, Canvas::Games);
}

}  // namespace Kas::Standin
