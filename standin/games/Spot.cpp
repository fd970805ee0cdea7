#include "standin/games/Spot.h"

#include <algorithm>

#include "protocol/game_ka2/Trial.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The drawing lies in the middle of the screen; areas are in its own units, of which it is 240 wide.
static constexpr float unitsWide = 240;
static constexpr Point corner{480, 156};

void Spot::Enter() {
  session_.Stage.SetPerson("");
  if (Get(Key::Aims)) aim_.Position = {float(Get(Key::X)), float(Get(Key::Y))};
  SetPhase(In);
  frames_.IgnoreStrayTaps();
}

MiniGame::Answer Spot::Ask() {
  SetPhase(Running);  // also after an answer without a scene
  do {
    RunFrame();
    aim_.Update();
    // This screen reports only touches, so a touch counts even if its position is the same as before.
    if (auto& tap = frames_.GetTap()) aim_.PointAt(Canvas::FromCore(*tap));
    if (aim_.UsesKeys()) KeepOnSheet();
  } while (!(frames_.GetTap() || aim_.IsPressed()) || !IsOnSheet());
  Set(Key::Aims, 1);
  Set(Key::X, int(aim_.Position.X));
  Set(Key::Y, int(aim_.Position.Y));
  return FindAt({(aim_.Position.X - corner.X) / scale_, (aim_.Position.Y - corner.Y) / scale_});
}

bool Spot::IsOnSheet() const {
  return aim_.Position.X > corner.X && aim_.Position.Y > corner.Y && aim_.Position.X < corner.X + size_.X &&
         aim_.Position.Y < corner.Y + size_.Y;
}

/// Keeps the mark on the drawing, since it would be lost behind the question.
void Spot::KeepOnSheet() {
  if (size_.X <= 2 || size_.Y <= 2) return;  // the drawing isn't there yet
  aim_.Position.X = std::clamp(aim_.Position.X, corner.X + 1, corner.X + size_.X - 1);
  aim_.Position.Y = std::clamp(aim_.Position.Y, corner.Y + 1, corner.Y + size_.Y - 1);
}

MiniGame::Answer Spot::FindAt(Point point) const {
  for (auto& piece : line_.Options)
    for (auto subject : GetSubjects(piece)) {
      auto [x, y, width, height] = Area::Read(piece, subject);
      if (point.X >= x && point.Y >= y && point.X < x + width && point.Y < y + height) return Find(subject);
    }
  return Find("");
}

void Spot::Show(Outcome) {
  session_.Sounds.Play(Sounds::Choice);
  for (auto phase : {Chosen, Closing}) {
    SetPhase(phase);
    frames_.Wait(0.3f);
  }
}

void Spot::Leave() { state_.Ka2HsTrial.Mode = {}; }

void Spot::SetPhase(Phase phase) {
  using Mode = decltype(state_.Ka2HsTrial.Mode);
  state_.Ka2HsTrial.Mode = Mode(int(Mode::ModeSpotSelectIn) + phase);
}

void Spot::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb night{0x1B, 0x12, 0x2A};
  constexpr int order = Stage::LayerOrder;
  canvas.Fill({-210, -180, 2340, 1440}, night, 0.6f, 0.6f, order);
  auto& drawing = pictures.Get(line_.Arguments[0]);
  if (drawing.IsReady) {
    size_ = {float(drawing.Width), float(drawing.Height)};
    scale_ = size_.X / unitsWide;
  }
  canvas.Draw(drawing, {corner.X, corner.Y, 0, 0}, 1, order + 1);
  aim_.Draw(canvas, pictures, order + 2);
  DrawHeader(canvas, pictures);
}

}  // namespace Kas::Standin
