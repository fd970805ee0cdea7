#include "standin/games/SideGame.h"

#include <algorithm>
#include <cmath>

#include "protocol/game_ka2/Exploration.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

MiniGame::Answer SideGame::Ask() {
  for (;;) {
    auto end = PlayRound();
    if (end == End::Left) return MakeLeaveAnswer();
    if (end == End::Again) continue;
    session_.Sounds.PlayGameSound(end == End::Won ? Sounds::Hit : Sounds::Miss);
    end_ = std::string(line_.Get(0)) + (end == End::Won ? "-won" : "-lost");
    bool isOver = menus_.Ask(menus_.GetRows({"play-again", "leave-game"})) == 1;
    end_.clear();
    if (isOver) return MakeLeaveAnswer();
  }
}

SideGame::End SideGame::AskInPause() {
  constexpr int help = 1;
  constexpr End ends[] = {End::None, End::None, End::Again, End::Left};
  CoverScope cover(session_.Stage, !session_.HasScreens);
  int choice;
  while ((choice = menus_.AskClosable(menus_.GetRows({"return", "help", "play-again", "leave-game"}))) == help)
    menus_.ShowRules();
  return ends[std::max(choice, 0)];
}

bool SideGame::IsMenuPressed() {
  lowerButton_.Update(frames_);
  return lowerButton_.WasShort();
}

Point SideGame::GetDirection() const {
  Point direction{float(frames_.IsHeld(CtrlMenuRight) - frames_.IsHeld(CtrlMenuLeft)),
                  float(frames_.IsHeld(CtrlMenuDown) - frames_.IsHeld(CtrlMenuUp))};
  if (auto request = frames_.Find<Game::UpdateFrameRequest>())
    direction.X += request->LstickX, direction.Y -= request->LstickY;
  if (auto stick = frames_.Find<Game::InputPadData>())
    direction.X += stick->LeftPadAxisX, direction.Y += stick->LeftPadAxisY;
  if (auto stick = frames_.Find<GameKa2::Ka2UpdateQuenfoldRequest>()) direction.X += stick->MoveX;
  float length = std::max(std::hypot(direction.X, direction.Y), 1.f);
  return {direction.X / length, direction.Y / length};
}

void SideGame::DrawTop(Canvas& canvas, Pictures& pictures) const {
  if (end_.empty()) {
    if (!IsHelpOpen()) DrawButtonHelp(canvas, pictures);
    return;
  }
  constexpr Rgb enamel{0xF8, 0xF0, 0xDA}, pine{0x12, 0x3B, 0x36};
  constexpr int order = Stage::LayerOrder + 30;
  float top = GetTop(), edge = session_.Stage.GetTop();
  // Fills the gap above the plate, so that it still hangs from the screen's edge.
  if (top > edge) canvas.Fill({420, edge, 1080, top - edge + 1}, pine, 1, 1, order);
  canvas.SetBox(Canvas::Games, 1, order + 1);
  canvas.Draw(pictures.Get("games/ask"), {420, top, 0, 0}, 1, order);
  canvas.WriteCentred(ToUtf16(session_.GetWord(end_)), 960, top + 54, 44, Weight::Regular, enamel, 1, Canvas::Games);
}

}  // namespace Kas::Standin
