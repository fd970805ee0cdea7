#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

#include "standin/FrontLayout.h"
#include "standin/games/SideGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Pomeli, the lamp moth: `open pomeli`. The dark climbs to the lamps, one after the other, and puts them out. It melts
/// in the ring of light that she spreads, and all of it when she glows. Five lamps have to last until the morning.
class LampMoth : public SideGame {
 public:
  LampMoth(Menus& menus, const Line& line) : SideGame(menus, line) { lit_.fill(true); }

 private:
  static constexpr int lamps = 9, needed = 5;
  static constexpr float night = 60;  // seconds
  struct Dark {
    float X = 0;
    int Lamp = 0;      // the lamp to which it climbs
    float Height = 0;  // from 0 to 1, where it reaches the lamp
    bool Melts = false, IsInRing = false;
  };

  void Enter() override;
  void Leave() override;
  End PlayRound() override;
  End Pause();
  void Fly();
  void Rise();
  void Glow();
  int FindLamp(float x) const;  // the nearest lit lamp
  static float GetLampX(int lamp) { return 320 + 160 * float(lamp); }
  static Point GetPoint(const Dark& dark) { return {dark.X, std::lerp(860.f, 300.f, dark.Height)}; }

  /// On a tall screen, the front end fades out the picture further up, and would hide what hangs there.
  float GetTop() const override { return std::max(SideGame::GetTop(), -FrontLayout::LampMothHeadroom); }
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawMoth(Canvas& canvas, Pictures& pictures);

  std::array<bool, lamps> lit_{};
  std::vector<Dark> darks_;
  Point position_{960, 600}, direction_;
  float time_ = 0, nextDark_ = 0, dash_ = 0, beat_ = 0;  // seconds
  int glow_ = 0;                                         // how much has melted since she last glowed
  bool hasRing_ = false;
  std::minstd_rand random_{std::random_device{}()};

  static constexpr int glowsAfter = 6;
  static constexpr float frame = 1 / 60.f;
};

static const RegisterGame<LampMoth> registered("open pomeli", RegisterGameBase::Second);

void LampMoth::Enter() {
  session_.Stage.SetPerson("");
  frames_.SetModeAndWait(state_.Ka2Progress.Mode, decltype(state_.Ka2Progress.Mode)::EprogressSceneLapetteMode);
}

void LampMoth::Leave() {
  state_.Ka2PomeliGame = {};
  frames_.SetModeAndWait(state_.Ka2Progress.Mode, {});
}

// ---- a night

SideGame::End LampMoth::PlayRound() {
  auto& game = state_.Ka2PomeliGame;
  lit_.fill(true);
  darks_.clear();
  position_ = {960, 600};
  time_ = nextDark_ = dash_ = 0;
  glow_ = glowsAfter;
  game = {.SceneMode = decltype(game.SceneMode)::SceneModeGame,
          .GameMode = decltype(game.GameMode)::ModeMain,
          .GameMoveReady = true};
  auto end = End::None;
  while (end == End::None) {
    RunPausedFrame();
    // The ring shares its key with the menu, which stays closed while the ring is held.
    bool wantsMenu = frames_.IsPressed(CtrlShowHandbook) && !frames_.IsHeld(CtrlPomeliMagicalCircle);
    if (IsMenuPressed() || wantsMenu || frames_.IsPressed(CtrlPause)) end = Pause();
    time_ += frame;
    Fly();
    Rise();
    if (time_ >= night) end = End::Won;
    if (std::count(lit_.begin(), lit_.end(), true) < needed) end = End::Lost;
  }
  hasRing_ = false;
  direction_ = {};
  position_ = {520, 600};  // next to the answers
  if (end == End::Won) darks_.clear();
  game = {.SceneMode = decltype(game.SceneMode)::SceneModeUnknown};
  return end;
}

SideGame::End LampMoth::Pause() {
  if (!session_.HasScreens) return AskInPause();
  enum { Resume = 2, Restart, Exit };
  auto& isPaused = state_.Ka2PomeliGame.GamePause;
  isPaused = true;
  int choice = 0;
  while (choice == 0) {
    frames_.Next();
    choice = frames_.FindChoice(&GameKa2::Ka2PomeliGameRequest::GamePause);
  }
  isPaused = false;
  session_.Sounds.Play(Sounds::Press);
  return choice == Restart ? End::Again : choice == Exit ? End::Left : End::None;
}

/// Moves her, very slowly while she holds the ring.
void LampMoth::Fly() {
  constexpr float speed = 15, slow = 0.12f, fast = 2.5f, dashSeconds = 0.25f;
  direction_ = GetDirection();
  hasRing_ = frames_.IsHeld(CtrlPomeliMagicalCircle);
  if (frames_.IsPressed(CtrlPomeliJump)) dash_ = dashSeconds;
  if (frames_.IsPressed(CtrlPomeliTransform)) Glow();
  dash_ = std::max(dash_ - frame, 0.f);
  float pace = speed * (dash_ > 0 ? fast : hasRing_ ? slow : 1);
  position_ = {std::clamp(position_.X + direction_.X * pace, 240.f, 1680.f),
               std::clamp(position_.Y + direction_.Y * pace, 400.f, 680.f)};
}

void LampMoth::Glow() {
  if (glow_ < glowsAfter) return session_.Sounds.PlayGameSound(Sounds::Miss);
  glow_ = 0;
  session_.Sounds.PlayGameSound(Sounds::Gift);
  for (auto& dark : darks_) dark.Melts = true;
}

/// Lets the dark rise: more and more of it, and faster.
void LampMoth::Rise() {
  constexpr float ringRadius = 300, meltSeconds = 1.2f;
  float progress = time_ / night;
  if (time_ >= nextDark_) {
    nextDark_ = time_ + std::lerp(2.6f, 1.1f, progress);
    int lamp = FindLamp(GetLampX(int(random_() % lamps)));
    darks_.push_back({.X = GetLampX(lamp) + float(random_() % 240) - 120, .Lamp = lamp});
  }
  for (auto& dark : darks_) {
    auto point = GetPoint(dark);
    // Once in the ring, the dark melts as long as she holds the ring, even if it sinks out of it.
    dark.IsInRing =
        hasRing_ && (dark.IsInRing || std::hypot(point.X - position_.X, point.Y - position_.Y) < ringRadius);
    dark.Height += dark.Melts || dark.IsInRing ? -frame / meltSeconds : frame / std::lerp(8.f, 5.f, progress);
    dark.X += (GetLampX(dark.Lamp) - dark.X) * 0.01f;
    glow_ += dark.Height < 0;
    if (dark.Height < 1) continue;
    dark.Height = -1;
    if (lit_[size_t(dark.Lamp)]) session_.Sounds.PlayGameSound(Sounds::Miss);
    lit_[size_t(dark.Lamp)] = false;
    for (auto& other : darks_)
      if (other.Lamp == dark.Lamp) other.Lamp = FindLamp(GetLampX(dark.Lamp));
  }
  std::erase_if(darks_, [](auto& dark) { return dark.Height < 0; });
}

int LampMoth::FindLamp(float x) const {
  int nearest = 0;
  float minDistance = 1e6f;
  for (int lamp = 0; lamp < lamps; ++lamp)
    if (float distance = std::abs(GetLampX(lamp) - x); lit_[size_t(lamp)] && distance < minDistance)
      nearest = lamp, minDistance = distance;
  return nearest;
}

// ---- the picture

void LampMoth::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  constexpr Rgb ember{0xEE, 0x8F, 0x63}, enamel{0xF8, 0xF0, 0xDA};
  canvas.Draw(pictures.Get("games/moth-night"), {-210, -180, 0, 0}, 1, order);
  canvas.Fill({-210, 100, 2340, 752}, ember, 0, 0.7f * time_ / night, order + 1);  // the morning comes
  for (int lamp = 0; lamp < lamps; ++lamp) {
    float lampY = 174 - 10 * std::pow(std::abs(float(lamp) - 4) / 4, 2.f);
    canvas.Draw(pictures.Get(lit_[size_t(lamp)] ? "games/moth-lamp" : "games/moth-lamp-out"),
                {GetLampX(lamp) - 150, lampY - 84, 0, 0}, 1, order + 2);
  }
  pictures.Get("games/moth-dark");  // preloads it
  for (auto& dark : darks_) {
    auto point = GetPoint(dark);
    float size = 360 * (0.3f + 0.6f * dark.Height);
    canvas.Draw(pictures.Get("games/moth-dark"), {point.X - size / 2, point.Y - size * 0.6f, size, size},
                std::min(dark.Height * 8, 1.f), order + 3);
  }
  DrawMoth(canvas, pictures);
  int secondsLeft = int(std::ceil(std::max(night - time_, 0.f)));
  canvas.SetBox(Canvas::Games, 1, order + 31);
  canvas.Write(ToUtf16(fmt::format("{}:{:02}", secondsLeft / 60, secondsLeft % 60)), 96, 180, 44, Weight::Bold, enamel,
               1, Canvas::Games);
  DrawTop(canvas, pictures);
}

/// Her wings beat by getting narrower, six times a second. Dots around her show that she can glow; they come back,
/// faintly at first, as the dark melts.
void LampMoth::DrawMoth(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder + 10;
  auto draw = [&](const char* name, float x, float y, float width, float height, float opacity = 1) {
    canvas.Draw(pictures.Get(name), {position_.X + x, position_.Y + y, width, height}, opacity, order);
  };
  float dots = glow_ >= glowsAfter ? 1 : 0.4f * float(glow_) / glowsAfter;
  if (hasRing_) draw("games/moth-ring", -420, -432, 840, 840);
  if (dots > 0) draw("games/moth-dots", -300, -312, 600, 600, dots);
  float wingWidth = 270 * (0.85f + 0.15f * std::cos((beat_ += frame) * 6 * 6.2832f));
  canvas.SetRotation(direction_.X * 10, position_);
  draw("games/moth-wing", 0, -200, wingWidth, 370);
  draw("games/moth-wing", 0, -200, -wingWidth, 370);
  draw("games/moth-body", -135, -200, 270, 370);
  canvas.SetRotation();
}

}  // namespace Kas::Standin
