#include <algorithm>
#include <cmath>

#include "standin/games/Beat.h"
#include "standin/games/Needle.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The Ninth Blue: the thread is pulled out, a stitch with each beat, and a rest at the knot. What someone said lies
/// under the seam, and comes off with it.
class Seam : public Beat {
 public:
  Seam(Menus& menus, const Line& line) : Beat(menus, line, 0.5f, "o") {}

 private:
  void Enter() override {
    session_.Stage.SetPerson("");
    frames_.Stay(state_.TrialData.Mode, Mode::ModeMtbIn, 0.3f);
    state_.TrialData.Mode = Mode::ModeMtbGame;
  }
  void Show(Outcome outcome) override {
    state_.TrialData.Mode = outcome == Outcome::Won    ? Mode::ModeMtbWin
                            : outcome == Outcome::Late ? Mode::ModeMtbTimeout
                                                       : Mode::ModeMtbLose;
    frames_.Pass(0.6f);
  }
  void Leave() override { state_.TrialData.Mode = {}; }
  char GetSign() const override {
    bool isStruck = frames_.IsPressed(CtrlTrialShootSilent) || frames_.IsPressed(CtrlTrialShoot) ||
                    (!session_.HasScreens && frames_.IsPressed(CtrlMenuEnter));
    return isStruck ? 'o' : 0;
  }
  float GetGrace() const override { return 0.25f; }  // a tap is told when it ends
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawStitch(Canvas& canvas, Pictures& pictures, size_t beat);

  using Mode = decltype(state_.TrialData.Mode);
  static constexpr float y = 560;
  Place GetPlace(float beat) const { return {960 + 150 * (beat - float(GetSigns().size() - 1) / 2), y}; }
};

void Seam::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  constexpr Rgb ink{0x14, 0x1F, 0x45}, night{0x0F, 0x18, 0x38};
  canvas.Fill({-210, -180, 2340, 1440}, night, 0.6f, 0.6f, order);
  canvas.DrawEndless(pictures.Get("games/long"), {-210, 276}, 1, order + 1);
  float done = std::clamp(GetTime() / float(GetSigns().size()), 0.f, 1.f);
  canvas.WriteCentred(ToUtf16(session_.In(GetRow().Text)), 960, 440 - 60 * done * done, 72, Weight::Bold, ink,
                      1 - 0.8f * done, Canvas::Games);
  for (size_t i = 0; i < GetSigns().size(); ++i) DrawStitch(canvas, pictures, i);

  // The needle goes from one stitch to the next, and lies on it with the beat. Its thread comes from beyond the screen.
  float at = std::clamp(GetTime(), -1.f, float(GetSigns().size()));
  auto place = GetPlace(at);
  float lifted = 46 * std::abs(std::sin(at * 3.14159f));
  DrawNeedle(canvas, pictures, {place.X + 1040, y - 922 - lifted}, {place.X, y - 26 - lifted}, order + 8);
  DrawHead(canvas, pictures);
}

/// A ring closes around the stitch whose turn it is.
void Seam::DrawStitch(Canvas& canvas, Pictures& pictures, size_t beat) {
  constexpr int order = Stage::LayerOrder + 3;
  auto [x, middle] = GetPlace(float(beat));
  if (IsRest(beat)) {
    canvas.Draw(pictures.Get("games/knot"), {x - 24, middle - 33, 48, 66}, 1, order);
    return;
  }
  auto mark = GetMark(beat);
  auto* look = mark == Mark::Hit ? "games/seam-out" : mark == Mark::Missed ? "games/seam-tight" : "games/seam";
  canvas.Draw(pictures.Get(look), {x - 56, middle - 24, 0, 0}, 1, order);
  float left = float(beat) - GetTime();
  if (mark != Mark::Coming || left > 1.5f || left < -0.3f) return;
  float size = 120 + 130 * std::max(left, 0.f);
  canvas.Draw(pictures.Get("games/ring"), {x - size / 2, middle - size / 2, size, size}, 1 - left / 1.5f, order + 1);
}

static const RegisterGame<Seam> registered("beat seam");

}  // namespace Kas::Standin
