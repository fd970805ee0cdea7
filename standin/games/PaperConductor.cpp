#include <algorithm>
#include <cmath>
#include <set>

#include "standin/games/SideGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// `open paper`: a conductor cut from paper walks through Tilda's exercise book. Once each lamp on a page is lit, there
/// is light at home, where the page turns. He hops over gaps in the paper; the ink in them blots him.
class PaperConductor : public SideGame {
 public:
  PaperConductor(Menus& menus, const Line& line) : SideGame(menus, line) {}

 private:
  static constexpr float floor = 888, ink = 2000, home = 1640, begin = 510;
  struct Step {
    float X, Y;  // the height of the ground from there on
  };
  struct Page {
    const char* Picture;
    std::vector<float> Posts;
    std::vector<Step> Ground;
  };
  static const std::vector<Page> pages;
  static constexpr int lives = 3;

  void Enter() override {
    session_.Stage.SetPerson("");
    frames_.Next();
  }
  void Leave() override {
    state_.Ka2Quenfold = {};
    frames_.Next();
  }
  End PlayRound() override;
  End Pause();
  void Open(size_t page);
  void Walk();
  void Hop();
  void Light();
  void Fall();
  const float* FindPost() const;  // the unlit lamp at which he stands, if any
  float GetGround(float x) const;
  bool IsDone() const { return lit_.size() == pages[page_].Posts.size(); }

  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawConductor(Canvas& canvas, Pictures& pictures) const;

  size_t page_ = 0;
  std::set<float> lit_;  // the posts on this page that are lit
  Point position_;
  float start_ = begin;  // where he begins again after a fall into the ink
  float facing_ = 1, fallSpeed_ = 0, walked_ = 0;
  bool isInAir_ = false, wasUp_ = false;
  bool waitsForRelease_ = false;  // at a new beginning, until the stick is released
  int livesLeft_ = lives;
};

static const RegisterGame<PaperConductor> registered("open paper", RegisterGameBase::Second);

/// The lamps and the ground, as the pictures have them. On the first page, a pencil lies over the gap.
const std::vector<PaperConductor::Page> PaperConductor::pages{
    {"games/paper-1", {470, 1250}, {{735, 862}, {1232, floor}}},
    {"games/paper-2", {560, 1200}, {{800, ink}, {1000, floor}}},
    {"games/paper-3", {500, 925, 1255}, {{620, ink}, {800, floor}, {1020, ink}, {1190, floor}}},
    {"games/paper-4", {480, 810, 1120}, {{560, ink}, {740, floor}, {880, ink}, {1060, floor}, {1180, ink}}},
};

/// Returns the height of the ground. Each page ends with the steps to the house.
float PaperConductor::GetGround(float x) const {
  constexpr Step steps[] = {{1320, 840}, {1416, 792}, {1512, 744}};
  float y = floor;
  for (auto& step : pages[page_].Ground)
    if (x >= step.X) y = step.Y;
  for (auto& step : steps)
    if (x >= step.X) y = step.Y;
  return y;
}

// ---- from page to page

SideGame::End PaperConductor::PlayRound() {
  livesLeft_ = lives;
  Open(0);
  auto end = End::None;
  while (end == End::None) {
    state_.Ka2Quenfold = {.Active = true, .Mode = 30};
    RunPausedFrame();
    isInAir_ ? Hop() : Walk();
    bool wantsPause = IsMenuPressed() || frames_.IsPressed(CtrlQuenfoldStart);
    bool isHome = IsDone() && position_.X >= home, isLast = page_ + 1 == pages.size();
    if (livesLeft_ == 0) end = End::Lost;
    else if (isHome && isLast) end = End::Won;
    else if (isHome) Open(page_ + 1);
    else if (wantsPause) end = Pause();
    else if (frames_.IsPressed(CtrlPause)) menus_.ShowRules();
  }
  state_.Ka2Quenfold = {};
  return end;
}

SideGame::End PaperConductor::Pause() {
  state_.Ka2Quenfold = {};
  return AskInPause();
}

void PaperConductor::Open(size_t page) {
  if (page > 0) session_.Sounds.Play(Sounds::Page);
  page_ = page;
  lit_.clear();
  start_ = begin;
  position_ = {begin, floor};
  facing_ = 1;
  isInAir_ = false;
  waitsForRelease_ = page > 0;
}

void PaperConductor::Walk() {
  constexpr float speed = 4.5f, runFactor = 1.5f, maxClimb = 12, hopSpeed = 15, gapDepth = 60;
  auto direction = GetDirection();
  waitsForRelease_ = waitsForRelease_ && direction.X != 0;
  if (waitsForRelease_) direction.X = 0;
  if (direction.X != 0) facing_ = direction.X > 0 ? 1 : -1;
  float step = direction.X * speed * (frames_.IsHeld(CtrlRun) ? runFactor : 1);
  walked_ = step == 0 ? 0 : walked_ + 1;
  position_.X = std::clamp(position_.X + step, 60.f, home + 20);
  float ground = GetGround(position_.X);
  isInAir_ = ground > position_.Y + gapDepth;
  fallSpeed_ = 0;
  if (!isInAir_) position_.Y += std::clamp(ground - position_.Y, -maxClimb, maxClimb);
  bool isUp = frames_.IsHeld(CtrlQuenfoldUp) || direction.Y < -0.6f;
  if (isUp && !std::exchange(wasUp_, isUp)) {
    isInAir_ = true;
    fallSpeed_ = -hopSpeed;
  }
  wasUp_ = isUp;
  if (frames_.IsPressed(CtrlMenuEnter)) Light();
}

/// A hop always covers the same distance, and leads forward.
void PaperConductor::Hop() {
  constexpr float speed = 6.5f, gravity = 0.68f, edge = 30;
  bool isInGap = position_.Y > floor + edge;
  if (!isInGap) position_.X = std::clamp(position_.X + facing_ * speed, 60.f, home + 20);
  position_.Y += fallSpeed_ += gravity;
  float ground = isInGap ? ink : GetGround(position_.X);
  if (fallSpeed_ > 0 && position_.Y >= ground) {
    position_.Y = ground;
    isInAir_ = false;
  }
  if (position_.Y > 1300) Fall();
}

void PaperConductor::Fall() {
  --livesLeft_;
  session_.Sounds.PlayGameSound(Sounds::Miss);
  position_ = {start_, GetGround(start_)};
  isInAir_ = false;
  waitsForRelease_ = true;
}

const float* PaperConductor::FindPost() const {
  constexpr float reach = 150;
  for (auto& post : pages[page_].Posts)
    if (std::abs(post - position_.X) < reach && !lit_.contains(post)) return &post;
  return nullptr;
}

void PaperConductor::Light() {
  auto* post = FindPost();
  if (!post) return;
  lit_.insert(*post);
  start_ = *post;
  session_.Sounds.Play(Sounds::Choice);
}

// ---- the picture

void PaperConductor::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  auto draw = [&](const char* name, float x, float y, int level) {
    canvas.Draw(pictures.Get(name), {x, y, 0, 0}, 1, order + level);
  };
  draw(pages[page_].Picture, -210, -180, 0);
  if (page_ + 1 < pages.size()) pictures.Get(pages[page_ + 1].Picture);  // preloads it
  for (float post : lit_) draw("games/paper-lit", post - 150, 508, 1);
  if (IsDone()) draw("games/paper-home", 1510, 542, 1);
  if (auto* post = FindPost()) draw("games/paper-unlit", *post - 80, 574, 1);
  draw("games/paper-shadow", position_.X - 90, GetGround(position_.X) - 5, 1);  // over a gap, far below
  DrawConductor(canvas, pictures);
  for (int i = 0; i < lives && !IsHelpOpen(); ++i)
    canvas.Draw(pictures.Get("games/paper-coat"), {60 + float(i) * 72, session_.Stage.GetTop() + 36, 78, 86},
                i < livesLeft_ ? 1 : 0.25f, order + 10);
  DrawTop(canvas, pictures);
}

/// Draws him from pieces of paper, held together by brads around which his legs swing, in eight pictures a second.
void PaperConductor::DrawConductor(Canvas& canvas, Pictures& pictures) const {
  constexpr float swings[] = {0, 10, 20, 10};
  float swing = swings[int(walked_ / 7.5f) % 4] * facing_;
  auto draw = [&](const char* name, float x, float y, float width, float height) {
    canvas.Draw(pictures.Get(name), {position_.X + x * facing_, position_.Y + y, width * facing_, height}, 1,
                Stage::LayerOrder + 2);
  };
  Point brad{position_.X + 6 * facing_, position_.Y - 112};
  canvas.SetRotation(-swing, brad);
  draw("games/paper-leg-back", -144, -262, 300, 300);
  canvas.SetRotation(swing, brad);
  draw("games/paper-leg-front", -144, -262, 300, 300);
  canvas.SetRotation();
  draw("games/paper-coat", -150, -420, 390, 430);
}

}  // namespace Kas::Standin
