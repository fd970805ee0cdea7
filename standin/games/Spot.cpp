#include "standin/games/Spot.h"

#include <algorithm>

#include "protocol/game_ka2/Trial.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The drawing lies in the middle of the screen; areas are in its own units, of which it is 240 wide.
static constexpr float unitsWide = 240;
static constexpr Place corner{480, 156};

void Spot::Enter() {
  session_.Stage.SetPerson("");
  if (Get(Key::Aims)) aim_.At = {float(Get(Key::X)), float(Get(Key::Y))};
  SetPhase(In);
  frames_.PassStrayTaps();
}

MiniGame::Answer Spot::Ask() {
  SetPhase(Running);  // also after an answer that nobody has answered
  do {
    Frame();
    aim_.Follow();
    // This screen tells only of touches: one that comes back to its last place counts there, too.
    if (auto& tap = frames_.GetTap()) aim_.PointAt(Canvas::FromCore(*tap));
    if (aim_.IsSteered()) KeepOnSheet();
  } while (!(frames_.GetTap() || aim_.IsPressed()) || !IsOnSheet());
  Set(Key::Aims, 1);
  Set(Key::X, int(aim_.At.X));
  Set(Key::Y, int(aim_.At.Y));
  return FindAt({(aim_.At.X - corner.X) / scale_, (aim_.At.Y - corner.Y) / scale_});
}

bool Spot::IsOnSheet() const {
  return aim_.At.X > corner.X && aim_.At.Y > corner.Y && aim_.At.X < corner.X + size_.X &&
         aim_.At.Y < corner.Y + size_.Y;
}

/// The mark would be lost behind the question.
void Spot::KeepOnSheet() {
  if (size_.X <= 2 || size_.Y <= 2) return;  // the drawing isn't there yet
  aim_.At.X = std::clamp(aim_.At.X, corner.X + 1, corner.X + size_.X - 1);
  aim_.At.Y = std::clamp(aim_.At.Y, corner.Y + 1, corner.Y + size_.Y - 1);
}

MiniGame::Answer Spot::FindAt(Place place) const {
  for (auto& piece : line_.Options)
    for (auto what : GetSubjects(piece)) {
      auto [x, y, width, height] = Area::Read(piece, what);
      if (place.X >= x && place.Y >= y && place.X < x + width && place.Y < y + height) return Find(what);
    }
  return Find("");
}

void Spot::Show(Outcome) {
  session_.Sounds.Play(Sounds::Choice);
  for (auto phase : {Chosen, Closing}) {
    SetPhase(phase);
    frames_.Pass(0.3f);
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
  DrawHead(canvas, pictures);
}

}  // namespace Kas::Standin
