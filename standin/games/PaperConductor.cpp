#include <algorithm>
#include <cmath>
#include <set>

#include "standin/games/SideGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// "open paper": a conductor cut from paper walks through Tilda's exercise book. Each lamp on a page wants to be lit
/// before there is light at home, where the page turns. He hops over gaps in the paper; the ink in them blots him.
class PaperConductor : public SideGame {
 public:
  PaperConductor(Menus& menus, const Line& line) : SideGame(menus, line) {}

 private:
  static constexpr float floor = 888, ink = 2000, home = 1640, begin = 510;
  struct Step {
    float X, Y;  // the ground from there on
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
  const float* FindPost() const;  // that he stands at, and that isn't lit
  float GetGround(float x) const;
  bool IsDone() const { return lit_.size() == pages[page_].Posts.size(); }

  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawConductor(Canvas& canvas, Pictures& pictures) const;

  size_t page_ = 0;
  std::set<float> lit_;  // posts of this page
  Place at_;
  float start_ = begin;  // where he goes on when he was blotted
  float facing_ = 1, fall_ = 0, walked_ = 0;
  bool isInAir_ = false, wasUp_ = false;
  bool waits_ = false;  // at a new beginning, until the stick is let go
  int left_ = lives;
};

static const RegisterGame<PaperConductor> registered("open paper", RegisterGameBase::Second);

/// As their pictures have them. On the first page, a pencil lies over the gap.
const std::vector<PaperConductor::Page> PaperConductor::pages{
    {"games/paper-1", {470, 1250}, {{735, 862}, {1232, floor}}},
    {"games/paper-2", {560, 1200}, {{800, ink}, {1000, floor}}},
    {"games/paper-3", {500, 925, 1255}, {{620, ink}, {800, floor}, {1020, ink}, {1190, floor}}},
    {"games/paper-4", {480, 810, 1120}, {{560, ink}, {740, floor}, {880, ink}, {1060, floor}, {1180, ink}}},
};

/// Each page ends with the steps to the house.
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
  left_ = lives;
  Open(0);
  auto end = End::None;
  while (end == End::None) {
    state_.Ka2Quenfold = {.Active = true, .Mode = 30};
    NextFrame();
    isInAir_ ? Hop() : Walk();
    bool wantsPause = IsLowerPressed() || frames_.IsPressed(CtrlQuenfoldStart);
    bool isHome = IsDone() && at_.X >= home, isLast = page_ + 1 == pages.size();
    if (left_ == 0) end = End::Lost;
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
  at_ = {begin, floor};
  facing_ = 1;
  isInAir_ = false;
  waits_ = page > 0;
}

void PaperConductor::Walk() {
  constexpr float speed = 4.5f, runs = 1.5f, climbs = 12, hops = 15, deep = 60;
  auto way = GetWay();
  waits_ = waits_ && way.X != 0;
  if (waits_) way.X = 0;
  if (way.X != 0) facing_ = way.X > 0 ? 1 : -1;
  float step = way.X * speed * (frames_.IsHeld(CtrlRun) ? runs : 1);
  walked_ = step == 0 ? 0 : walked_ + 1;
  at_.X = std::clamp(at_.X + step, 60.f, home + 20);
  float ground = GetGround(at_.X);
  isInAir_ = ground > at_.Y + deep;
  fall_ = 0;
  if (!isInAir_) at_.Y += std::clamp(ground - at_.Y, -climbs, climbs);
  bool isUp = frames_.IsHeld(CtrlQuenfoldUp) || way.Y < -0.6f;
  if (isUp && !std::exchange(wasUp_, isUp)) {
    isInAir_ = true;
    fall_ = -hops;
  }
  wasUp_ = isUp;
  if (frames_.IsPressed(CtrlMenuEnter)) Light();
}

/// Always as far, and forward.
void PaperConductor::Hop() {
  constexpr float speed = 6.5f, weight = 0.68f, edge = 30;
  bool isInGap = at_.Y > floor + edge;
  if (!isInGap) at_.X = std::clamp(at_.X + facing_ * speed, 60.f, home + 20);
  at_.Y += fall_ += weight;
  float ground = isInGap ? ink : GetGround(at_.X);
  if (fall_ > 0 && at_.Y >= ground) {
    at_.Y = ground;
    isInAir_ = false;
  }
  if (at_.Y > 1300) Fall();
}

void PaperConductor::Fall() {
  --left_;
  session_.Sounds.Signal(Sounds::Miss);
  at_ = {start_, GetGround(start_)};
  isInAir_ = false;
  waits_ = true;
}

const float* PaperConductor::FindPost() const {
  constexpr float reach = 150;
  for (auto& post : pages[page_].Posts)
    if (std::abs(post - at_.X) < reach && !lit_.contains(post)) return &post;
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
  auto draw = [&](const char* name, float x, float y, int above) {
    canvas.Draw(pictures.Get(name), {x, y, 0, 0}, 1, order + above);
  };
  draw(pages[page_].Picture, -210, -180, 0);
  if (page_ + 1 < pages.size()) pictures.Get(pages[page_ + 1].Picture);  // is there when the page turns
  for (float post : lit_) draw("games/paper-lit", post - 150, 508, 1);
  if (IsDone()) draw("games/paper-home", 1510, 542, 1);
  if (auto* post = FindPost()) draw("games/paper-unlit", *post - 80, 574, 1);
  draw("games/paper-shadow", at_.X - 90, GetGround(at_.X) - 5, 1);  // over a gap, far below
  DrawConductor(canvas, pictures);
  for (int i = 0; i < lives && !IsHelpOpen(); ++i)
    canvas.Draw(pictures.Get("games/paper-coat"), {60 + float(i) * 72, session_.Stage.GetTop() + 36, 78, 86},
                i < left_ ? 1 : 0.25f, order + 10);
  DrawTop(canvas, pictures);
}

/// Pieces of paper with brads: his legs swing around theirs, eight pictures a second.
void PaperConductor::DrawConductor(Canvas& canvas, Pictures& pictures) const {
  constexpr float swings[] = {0, 10, 20, 10};
  float swing = swings[int(walked_ / 7.5f) % 4] * facing_;
  auto draw = [&](const char* name, float x, float y, float width, float height) {
    canvas.Draw(pictures.Get(name), {at_.X + x * facing_, at_.Y + y, width * facing_, height}, 1,
                Stage::LayerOrder + 2);
  };
  Place brad{at_.X + 6 * facing_, at_.Y - 112};
  canvas.Turn(-swing, brad);
  draw("games/paper-leg-back", -144, -262, 300, 300);
  canvas.Turn(swing, brad);
  draw("games/paper-leg-front", -144, -262, 300, 300);
  canvas.Turn();
  draw("games/paper-coat", -150, -420, 390, 430);
}

}  // namespace Kas::Standin
