#include <algorithm>
#include <cmath>

#include "protocol/game/Trial.h"
#include "protocol/game_ka2/Trial.h"
#include "standin/games/Spot.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// A choice of one of several people, who are side by side: `pick`, with a piece for each.
class Pick : public MiniGame {
 public:
  Pick(Menus& menus, const Line& line) : MiniGame(menus, line) {
    for (auto& piece : line.Options)
      for (auto subject : GetSubjects(piece))
        if (subject != "late" && subject != "lost" && std::count(people_.begin(), people_.end(), subject) == 0)
          people_.emplace_back(subject);
    if (people_.empty()) line.Fail("there is nobody to pick");
  }

 private:
  void Enter() override {
    session_.Stage.SetPerson("");
    isChosen_ = false;
    drawnLight_ = GetLight();
    state_.Criminal.Mode = 2;  // ready
    SetPhase(In);
    frames_.Wait(0.3f);
    SetPhase(Running);
  }

  Answer Ask() override {
    for (;;) {
      RunFrame();
      if (int step = frames_.IsPressed(CtrlMenuRight) - frames_.IsPressed(CtrlMenuLeft); step != 0) Move(step);
      if (!frames_.IsPressed(CtrlMenuEnter)) continue;
      if (isChosen_) return Find(people_[size_t(Get(Key::At))]);
      session_.Sounds.Play(Sounds::Refusal);
    }
  }

  /// Moves the light. It starts between two people, so the first step leads to one of these.
  void Move(int step) {
    if (!std::exchange(isChosen_, true) && step < 0) step = 0;
    int count = int(people_.size());
    Set(Key::At, (Get(Key::At) + count + step) % count);
    session_.Sounds.Play(Sounds::Highlight);
  }

  void Show(Outcome outcome) override {
    SetPhase(outcome == Outcome::Late ? TimedOut : Chosen);
    frames_.Wait(0.5f);
  }

  void Leave() override {
    state_.Criminal.Mode = 0;
    state_.TrialData.Mode = {};
    state_.Ka2HsTrial.Mode = {};
  }

  /// Both titles have these phases in the same order, but with different numbers.
  enum Phase { In, Running, TimedOut, Chosen };
  void SetPhase(Phase phase) {
    using Mode = enum Game::HsTrial::Mode;
    using Ka2Mode = enum GameKa2::Ka2HsTrial::Mode;
    if (session_.IsKa1) state_.TrialData.Mode = Mode(int(Mode::ModeCriminalSelectIn) + phase);
    else state_.Ka2HsTrial.Mode = Ka2Mode(int(Ka2Mode::ModeCriminalSelectIn) + phase);
  }

  float GetPatienceX() const override { return 48; }  // next to the outermost cloth
  void Draw(Canvas& canvas, Pictures& pictures) override;

  /// The light falls on nobody until the player has moved the row, so that a press that was meant to continue the text
  /// names nobody.
  float GetLight() const { return float(Get(Key::At)) + (isChosen_ ? 0 : 0.5f); }

  std::vector<std::string> people_;
  bool isChosen_ = false;
  float drawnLight_ = 0;  // where the light is drawn, on its way to GetLight()
};

static const RegisterGameBase registered("pick", [](Menus& menus, const Line& line) -> std::unique_ptr<MiniGame> {
  if (line.Arguments.empty()) return std::make_unique<Pick>(menus, line);
  if (menus.GetSession().IsKa1) return nullptr;
  return std::make_unique<Spot>(menus, line);
});

// ---- the picture

namespace {
/// The position and size of a person's cloth. The chosen one is in the middle; the first and the last place are off the
/// screen.
struct Hanging {
  float X, Scale;
};
}  // namespace
static constexpr Hanging places[] = {{-380, 0.5f},  {96, 0.6f},   {384, 0.72f}, {744, 1},
                                     {1225, 0.72f}, {1565, 0.6f}, {2100, 0.5f}};

static Hanging GetPlace(float steps) {
  float at = std::clamp(steps + 3, 0.f, 6.f);
  int before = std::min(int(at), 5);
  float t = at - float(before);
  auto &from = places[before], &to = places[before + 1];
  return {std::lerp(from.X, to.X, t), std::lerp(from.Scale, to.Scale, t)};
}

void Pick::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb night{0x0F, 0x18, 0x38}, mist{0xC9, 0xD8, 0xDA}, vat{0x14, 0x1F, 0x45}, dim{0xA8, 0xAB, 0xB7};
  constexpr int order = Stage::LayerOrder;
  canvas.Fill({-210, -180, 2340, 1440}, night, 0.8f, 0.8f, order);
  canvas.Draw(pictures.Get("games/light"), {630, -180, 0, 0}, 1, order + 1);
  canvas.Draw(pictures.Get("games/pole"), {-210, 192, 0, 0}, 1, order + 1);
  DrawHeader(canvas, pictures);

  int count = int(people_.size());
  float distance = std::remainder(GetLight() - drawnLight_, float(count));  // the short way round
  drawnLight_ = std::abs(distance) < 0.06f ? GetLight() : drawnLight_ + std::copysign(0.06f, distance);
  for (int i = 0; i < count; ++i) {
    float steps = std::remainder(float(i) - drawnLight_, float(count));
    auto place = GetPlace(steps);
    bool isLit = std::abs(steps) < 0.5f;
    auto draw = [&](const std::string& name, int level) {
      auto& picture = pictures.Get(name);
      Area area{place.X - 6 * place.Scale, 210, float(picture.Width) * place.Scale,
                float(picture.Height) * place.Scale};
      canvas.DrawTinted(picture, area, isLit ? Rgb() : dim, 1, order + level);
    };
    int level = isLit ? 6 : 2;
    draw(isLit ? "games/cloth-lit" : "games/cloth", level);
    draw("games/hang-" + people_[size_t(i)], level + 1);
    auto name = ToUtf16(session_.GetName(people_[size_t(i)]));
    float x = place.X + 216 * place.Scale;
    if (isLit) canvas.Draw(pictures.Get("games/name"), {x - 168, 780, 0, 0}, 1, order + 9);
    canvas.WriteCentred(name, x, isLit ? 830 : 210 + 612 * place.Scale + 54, 40, Weight::Bold, isLit ? vat : mist, 1,
                        Canvas::Games);
  }
}

}  // namespace Kas::Standin
