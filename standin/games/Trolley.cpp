#include <algorithm>
#include <cmath>
#include <utility>

#include "standin/games/Beat.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 2: down the line on the work trolley. `beat track`: `<` and `>` lead to the free rails, `^` jumps over a goat,
/// `v` brakes at a signal.
class Trolley : public Beat {
 public:
  Trolley(Menus& menus, const Line& line) : Beat(menus, line, 0.6f, "^>v<") {}

 private:
  using Mode = decltype(state_.Ka2HsTrial.Mode);
  static constexpr int opening = 140, running = 142, over = 143;
  static constexpr float fadeStart = 1080, railsEnd = 1260;  // only tall screens show this part

  void Enter() override {
    session_.Stage.SetPerson("");
    frames_.SetModeAndWait(state_.Ka2HsTrial.Mode, Mode(opening), 0.3f);
    state_.Ka2HsTrial.Mode = Mode(running);
  }
  void Show(Outcome) override { frames_.SetModeAndWait(state_.Ka2HsTrial.Mode, Mode(over), 0.6f); }
  void Leave() override { state_.Ka2HsTrial.Mode = {}; }

  char GetSign() const override;
  float GetExtraTolerance() const override { return 0.25f; }  // the signs are only seen, not heard
  float GetSpeedFactor() const override { return frames_.IsHeld(CtrlLogicAccel) ? 1.7f : 1; }
  int GetLane(size_t beats) const;  // the rails after this many beats, from -1 to 1
  Point GetPoint(float lane, float beatsAhead) const;

  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawSign(Canvas& canvas, Pictures& pictures, size_t beat) const;
  void DrawNextSign(Canvas& canvas, Pictures& pictures) const;
  void DrawMissed(Canvas& canvas, const Pictures::Picture& sign, float ago) const;
  void DrawProgress(Canvas& canvas, Pictures& pictures) const;

  float lane_ = 0;  // where the trolley is
  size_t bumps_ = 0;
  float jolt_ = 0;  // after a bump, from 1 to 0
};

char Trolley::GetSign() const {
  if (frames_.IsPressed(CtrlLogicJump) || frames_.IsPressed(CtrlMenuUp)) return '^';
  if (frames_.IsPressed(CtrlLogicBrake) || frames_.IsPressed(CtrlMenuDown)) return 'v';
  if (frames_.IsPressed(CtrlMenuLeft)) return '<';
  if (frames_.IsPressed(CtrlMenuRight)) return '>';
  return 0;
}

int Trolley::GetLane(size_t beats) const {
  int lane = 0;
  for (size_t i = 0; i < std::min(beats, GetSigns().size()); ++i)
    lane += (GetSigns()[i] == '>') - (GetSigns()[i] == '<');
  return std::clamp(lane, -1, 1);
}

/// Returns a point on the screen. `beatsAhead` is 0 at the trolley, and grows into the distance.
Point Trolley::GetPoint(float lane, float beatsAhead) const {
  float depth = 1 + std::max(beatsAhead, -0.6f) * 0.9f;
  return {960 + 470 * lane / depth, 330 + 700 / depth};
}

void Trolley::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  canvas.Draw(pictures.Get("games/track"), {-210, -180, 0, 0}, 1, order);
  canvas.Fill({-210, fadeStart, 2340, railsEnd - fadeStart}, {0x0F, 0x24, 0x26}, 0, 1, order);
  for (size_t i = GetSigns().size(); i-- > 0;) DrawSign(canvas, pictures, i);

  // The trolley changes rails and jumps when the player does so. After a miss, it is pushed there, and shakes.
  size_t done = 0, bumps = 0;
  for (size_t i = 0; i < GetSigns().size(); ++i) {
    if (GetMark(i) != Mark::Coming) done = i + 1;
    bumps += GetMark(i) == Mark::Missed;
  }
  jolt_ = bumps > std::exchange(bumps_, bumps) ? 1 : std::max(jolt_ - 1 / 40.f, 0.f);
  float targetLane = float(GetLane(done));
  float lean = (targetLane - lane_) * 12 + 14 * jolt_ * std::sin(jolt_ * 25);
  lane_ += (targetLane - lane_) * 0.12f;
  bool isJumping =
      done > 0 && GetSigns()[done - 1] == '^' && GetMark(done - 1) == Mark::Hit && GetTime() - float(done - 1) < 1;
  float height = isJumping ? 170 * std::sin(std::clamp(GetTime() - float(done - 1) + 0.15f, 0.f, 1.f) * 3.14159f) : 0;
  height += 40 * jolt_ * std::abs(std::sin(jolt_ * 12));
  Point at{960 + 470 * lane_, 940 - height};
  canvas.SetRotation(lean, at);
  canvas.Draw(pictures.Get("games/trolley"), {at.X - 200, at.Y - 420, 0, 0}, 1, order + 12);
  canvas.SetRotation();
  DrawNextSign(canvas, pictures);
  DrawProgress(canvas, pictures);
  DrawHeader(canvas, pictures);
}

/// Draws what is in the way, and lights on the rails that are free.
void Trolley::DrawSign(Canvas& canvas, Pictures& pictures, size_t beat) const {
  constexpr float viewDistance = 5;  // beats ahead
  float beatsAhead = float(beat) - GetTime();
  if (IsRest(beat) || beatsAhead > viewDistance || beatsAhead < -0.6f) return;
  char sign = GetSigns()[beat];
  int order = Stage::LayerOrder + 2 + int(viewDistance - std::max(beatsAhead, 0.f));
  float lane = float(GetLane(beat)), scale = 1.5f / (1 + std::max(beatsAhead, -0.6f) * 0.9f);
  auto draw = [&](const char* name, Point at, float x, float y, float size) {
    auto& picture = pictures.Get(name);
    bool isEndSeen = session_.Stage.GetBottomShift() > 0;
    float alpha = isEndSeen ? std::clamp((railsEnd - at.Y) / (railsEnd - fadeStart), 0.f, 1.f) : 1;
    canvas.Draw(picture, {at.X - x * size, at.Y - y * size, float(picture.Width) * size, float(picture.Height) * size},
                alpha, order);
  };
  auto at = GetPoint(sign == 'v' ? lane + 0.5f : lane, beatsAhead);  // signals to brake stand beside the lane
  if (sign == '^') draw("games/goat", at, 110, 180, scale);
  else draw("games/signal", at, 60, 160, scale);
  if (sign == '<' || sign == '>')
    for (float further : {0.f, 0.25f, 0.5f})
      draw("games/lit", GetPoint(float(GetLane(beat + 1)), beatsAhead + further), 60, 60, scale * 0.6f);
}

/// Draws the next sign above the trolley. It lights up when it's time.
void Trolley::DrawNextSign(Canvas& canvas, Pictures& pictures) const {
  constexpr float viewDistance = 2.5f;  // beats ahead
  constexpr std::string_view signs = "^>v<";
  constexpr const char* names[] = {"up", "right", "brake", "left"};  // a sign for down would look like "Faster"
  for (size_t i = 0; i < GetSigns().size(); ++i) {
    float beatsAhead = float(i) - GetTime();
    auto index = signs.find(GetSigns()[i]);
    auto mark = GetMark(i);
    if (index == signs.npos) continue;
    auto sign = std::string("games/sign-") + names[index];
    if (mark == Mark::Missed) DrawMissed(canvas, pictures.Get(sign + "-lit"), -beatsAhead);
    if (mark == Mark::Missed || beatsAhead > viewDistance || beatsAhead < -0.5f) continue;
    auto* suffix = mark == Mark::Hit ? "-done" : mark == Mark::Coming && beatsAhead < GetTolerance() ? "-lit" : "";
    float size = 120 * (1.6f - 0.35f * std::max(beatsAhead, 0.f)), ring = size + 80 * std::max(beatsAhead, 0.f);
    Point at{960 + 470 * lane_, 400 - 20 * std::max(beatsAhead, 0.f)};
    for (auto* later : {"-lit", "-done"}) pictures.Get(sign + later);  // preloads
    canvas.Draw(pictures.Get(sign + suffix), {at.X - size / 2, at.Y - size / 2, size, size}, 1, Stage::LayerOrder + 16);
    if (mark == Mark::Coming)
      canvas.Draw(pictures.Get("games/ring-lit"), {at.X - ring / 2, at.Y - ring / 2, ring, ring},
                  1 - beatsAhead / viewDistance, Stage::LayerOrder + 17);
    return;
  }
}

/// Draws a missed sign, which turns red and falls off the trolley.
void Trolley::DrawMissed(Canvas& canvas, const Pictures::Picture& sign, float ago) const {
  constexpr float size = 170, duration = 2;  // beats
  constexpr Rgb red{0xF0, 0x7A, 0x5E};
  float fall = std::max(ago, 0.f) / duration;
  if (fall > 1) return;
  Point at{960 + 470 * lane_ - 420 * fall, 400 - 260 * fall + 700 * fall * fall};
  canvas.SetRotation(-25 * fall, at);
  canvas.DrawTinted(sign, {at.X - size / 2, at.Y - size / 2, size, size}, red, 1 - fall * fall, Stage::LayerOrder + 18);
  canvas.SetRotation();
}

void Trolley::DrawProgress(Canvas& canvas, Pictures& pictures) const {
  constexpr Rgb enamel{0xF8, 0xF0, 0xDA}, lamp{0xFF, 0xC6, 0x5A};
  constexpr int order = Stage::LayerOrder + 20;
  float progress = std::clamp(GetProgress(), 0.f, 1.f),
        top = session_.Stage.GetTop();  // below the signs for the buttons
  canvas.Fill({600, top + 116, 720, 8}, enamel, 0.5f, 0.5f, order);
  canvas.Fill({600, top + 114, 720 * progress, 12}, lamp, 1, 1, order + 1);
  canvas.Draw(pictures.Get("games/eye"), {600 + 720 * progress - 24, top + 96, 48, 48}, 1, order + 2);
  size_t rows = GetPieces("right").size(), row = std::min(size_t(GetProgress() * float(rows)), rows - 1);
  if (auto* stop = session_.Script.FindRow("places", line_.Get(1 + row)))
    canvas.WriteCentred(ToUtf16(session_.Localize(stop->Text)), 960, top + 180, 34, Weight::Bold, enamel, 1,
                        Canvas::Games);
}

static const RegisterGame<Trolley> registered("beat track", RegisterGameBase::Second);

}  // namespace Kas::Standin
