#include <algorithm>
#include <cmath>

#include "standin/games/Beat.h"
#include "standin/games/Needle.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 1: a seam is undone. The player pulls out a stitch with each beat, and rests at the knots. What someone said
/// lies under the seam, and comes off with it.
class Seam : public Beat {
 public:
  Seam(Menus& menus, const Line& line) : Beat(menus, line, 0.5f, "o") {}

 private:
  void Enter() override {
    session_.Stage.SetPerson("");
    frames_.SetModeAndWait(state_.TrialData.Mode, Mode::ModeMtbIn, 0.3f);
    state_.TrialData.Mode = Mode::ModeMtbGame;
  }
  void Show(Outcome outcome) override {
    state_.TrialData.Mode = outcome == Outcome::Won    ? Mode::ModeMtbWin
                            : outcome == Outcome::Late ? Mode::ModeMtbTimeout
                                                       : Mode::ModeMtbLose;
    frames_.Wait(0.6f);
  }
  void Leave() override { state_.TrialData.Mode = {}; }
  char GetSign() const override {
    bool isStruck = frames_.IsPressed(CtrlTrialShootSilent) || frames_.IsPressed(CtrlTrialShoot) ||
                    (!session_.HasScreens && frames_.IsPressed(CtrlMenuEnter));
    return isStruck ? 'o' : 0;
  }
  float GetExtraTolerance() const override { return 0.25f; }  // a tap is only reported when it ends
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawStitch(Canvas& canvas, Pictures& pictures, size_t beat);

  using Mode = decltype(state_.TrialData.Mode);
  static constexpr float y = 560;
  Point GetPoint(float beat) const { return {960 + 150 * (beat - float(GetSigns().size() - 1) / 2), y}; }
};

void Seam::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  constexpr Rgb ink{0x14, 0x1F, 0x45}, night{0x0F, 0x18, 0x38};
  canvas.Fill({-210, -180, 2340, 1440}, night, 0.6f, 0.6f, order);
  canvas.DrawTiled(pictures.Get("games/long"), {-210, 276}, 1, order + 1);
  float done = std::clamp(GetTime() / float(GetSigns().size()), 0.f, 1.f);
  canvas.WriteCentred(ToUtf16(session_.Localize(GetRow().Text)), 960, 440 - 60 * done * done, 72, Weight::Bold, ink,
                      1 - 0.8f * done, Canvas::Games);
  for (size_t i = 0; i < GetSigns().size(); ++i) DrawStitch(canvas, pictures, i);

  // The needle goes from one stitch to the next, and lies on it with the beat. Its thread comes from beyond the screen.
  float at = std::clamp(GetTime(), -1.f, float(GetSigns().size()));
  auto point = GetPoint(at);
  float lifted = 46 * std::abs(std::sin(at * 3.14159f));
  DrawNeedle(canvas, pictures, {point.X + 1040, y - 922 - lifted}, {point.X, y - 26 - lifted}, order + 8);
  DrawHeader(canvas, pictures);
}

/// Draws a stitch. When its turn comes, a ring closes around it.
void Seam::DrawStitch(Canvas& canvas, Pictures& pictures, size_t beat) {
  constexpr int order = Stage::LayerOrder + 3;
  auto [x, middle] = GetPoint(float(beat));
  if (IsRest(beat)) {
    canvas.Draw(pictures.Get("games/knot"), {x - 24, middle - 33, 48, 66}, 1, order);
    return;
  }
  auto mark = GetMark(beat);
  auto* picture = mark == Mark::Hit ? "games/seam-out" : mark == Mark::Missed ? "games/seam-tight" : "games/seam";
  canvas.Draw(pictures.Get(picture), {x - 56, middle - 24, 0, 0}, 1, order);
  float beatsLeft = float(beat) - GetTime();
  if (mark != Mark::Coming || beatsLeft > 1.5f || beatsLeft < -0.3f) return;
  float size = 120 + 130 * std::max(beatsLeft, 0.f);
  canvas.Draw(pictures.Get("games/ring"), {x - size / 2, middle - size / 2, size, size}, 1 - beatsLeft / 1.5f,
              order + 1);
}

static const RegisterGame<Seam> registered("beat seam");

}  // namespace Kas::Standin
