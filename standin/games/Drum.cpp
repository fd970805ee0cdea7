#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <random>

#include "standin/FrontLayout.h"
#include "standin/games/PageGame.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// A lottery: the player stakes beads, pulls the cord, and wins a gift, knotted into a cloth; in title 2, tokens bring
/// a capsule. The more are staked, the surer the gift is a new one.
class Drum : public PageGame {
 public:
  Drum(Menus& menus, const Line& line) : PageGame(menus, line), gifts_(GetRows("gifts")) {}

 private:
  enum Mode { Open = 20, Pulling = 100, Ka2Pulling = 22, Ka2Prize = 26 };
  static constexpr int maxStake = 3;  // beads in the dish

  void Enter() override {
    session_.Stage.SetPerson("");
    GiveFirstBeads(Key::KnowsDrum, maxStake);
    SetMode(Open);
    frames_.Next();
  }
  void Leave() override {
    SetMode(0);
    frames_.Next();
  }
  void SetMode(int mode) {
    if (session_.IsKa1) state_.Lotterbox.Mode = decltype(state_.Lotterbox.Mode)(mode);
    else state_.Ka2Lotterbox.Mode = decltype(state_.Ka2Lotterbox.Mode)(mode);
  }
  Answer Ask() override;
  void Pull();
  void Refuse(std::string_view word);
  size_t PickGift() const;
  /// Whether all of its gifts have been won.
  bool IsEmpty() const {
    return std::all_of(gifts_.begin(), gifts_.end(),
                       [this](auto* gift) { return session_.Profile.Get(Key::Gift + gift->Arguments[0]) > 0; });
  }
  int GetBeads() const { return session_.Profile.Get(Key::Beads); }
  std::string GetName(size_t gift) const { return Key::Gift + gifts_[gift]->Arguments[0]; }

  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawDrum(Canvas& canvas, Pictures& pictures) const;

  std::vector<const Line*> gifts_;
  int staked_ = 0, prize_ = -1;
  float pullProgress_ = 1;  // 0 to 1 while the cord moves, and something falls
};

MiniGame::Answer Drum::Ask() {
  for (;;) {
    RunPausedFrame();
    if (frames_.IsPressed(CtrlShowHandbook)) {
      if (session_.IsKa1) SetMode(Pulling);  // without its buttons, which would be in front of the help
      menus_.OpenMachinesMenu();
      SetMode(Open);
    }
    int before = staked_;
    int change = frames_.IsPressed(CtrlMenuUp) - frames_.IsPressed(CtrlMenuDown);
    if (session_.IsKa1 && frames_.IsScreenPressed()) change = -change;  // its screen counts the other way round
    if (change > 0) staked_ = std::min({staked_ + 1, GetBeads(), maxStake});
    if (change < 0) staked_ = 0;
    if (staked_ != before) session_.Sounds.Play(Sounds::Highlight);
    if (frames_.IsPressed(CtrlMenuEnter)) Pull();
    if (frames_.IsPressed(CtrlLeaveArea) || frames_.IsPressed(CtrlMenuBack)) return MakeLeaveAnswer();
  }
}

void Drum::Refuse(std::string_view word) {
  session_.Sounds.Play(Sounds::Refusal);
  SetMode(0);
  ShowWord(word);
  session_.Stage.Window.Close();
  SetMode(Open);
}

/// Takes only the beads that the player has put into the dish, so that continuing the text with the same button spends
/// nothing.
void Drum::Pull() {
  if (IsEmpty()) return Refuse("drum-empty");
  if (staked_ == 0 && GetBeads() == 0) return Refuse("no-beads");
  if (staked_ == 0) return Refuse("put-in");
  SetMode(session_.IsKa1 ? Pulling : Ka2Pulling);
  session_.Profile.Set(Key::Beads, GetBeads() - staked_);
  prize_ = int(PickGift());
  staked_ = 0;
  session_.Profile.Set(GetName(size_t(prize_)), session_.Profile.Get(GetName(size_t(prize_))) + 1);
  for (pullProgress_ = 0; pullProgress_ < 1; pullProgress_ = std::min(pullProgress_ + 1 / 50.f, 1.f)) frames_.Next();
  session_.Sounds.PlayGameSound(Sounds::Gift);
  if (!session_.IsKa1) {
    SetMode(Ka2Prize);
    frames_.Wait(0.5f);
  }
  SetMode(Open);
}

size_t Drum::PickGift() const {
  std::random_device random;
  size_t gift = 0;
  for (int i = 0; i < staked_; ++i)
    if (gift = random() % gifts_.size(); session_.Profile.Get(GetName(gift)) == 0) break;
  return gift;
}

void Drum::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb ink{0x14, 0x1F, 0x45}, cotton{0xF6, 0xEE, 0xDD};
  constexpr int order = Stage::LayerOrder;
  canvas.Draw(pictures.Get("games/stall"), {-210, -180, 0, 0}, 1, order);
  DrawDrum(canvas, pictures);
  DrawButtonHelp(canvas, pictures);
  DrawPurse(GetBeads() - staked_, canvas, pictures);

  constexpr Point dish{FrontLayout::Dish.X, FrontLayout::Dish.Y}, beads[] = {{118, 112}, {180, 118}, {242, 112}};
  canvas.Draw(pictures.Get("games/dish"), {dish.X + 18, dish.Y + 84, 0, 0}, 1, order + 10);
  for (int i = 0; i < staked_; ++i)
    canvas.Draw(pictures.Get("games/bead"), {dish.X + beads[i].X - 29, dish.Y + beads[i].Y - 29, 58, 58}, 1,
                order + 11);
  canvas.WriteCentred(ToUtf16(session_.GetWord(fmt::format("beads-{}", staked_))), dish.X + 180, dish.Y + 288, 40,
                      Weight::Bold, cotton, 1, Canvas::Games);

  if (prize_ < 0 || pullProgress_ < 1) return;
  auto scale = 0.9f;
  canvas.Draw(pictures.Get("games/open"), {1392, 706, 0, 0}, 1, order + 10);
  canvas.Draw(pictures.Get(fmt::format("games/gift-{}", prize_ + 1)), {1494, 628, 200 * scale, 240 * scale}, 1,
              order + 11);
  auto name = ToUtf16(session_.Localize(gifts_[size_t(prize_)]->Text));
  float width = std::max(336.f, GetWidth(name, 32, Weight::Bold) + 64);
  canvas.Draw(pictures.Get("games/name"), {1584 - width / 2, 870, width, 78}, 1, order + 12);
  canvas.WriteCentred(name, 1584, 918, 32, Weight::Bold, ink, 1, Canvas::Games);
}

/// Draws the knots, which tumble while the cord is pulled, until one of them falls.
void Drum::DrawDrum(Canvas& canvas, Pictures& pictures) const {
  constexpr int order = Stage::LayerOrder + 1;
  constexpr Point middle{960, 436};
  bool isPulled = pullProgress_ < 1;
  float down = isPulled ? 48 * std::sin(pullProgress_ * 3.14159f) : 0;
  canvas.Draw(pictures.Get("games/cord"), {FrontLayout::Cord.X + 38, FrontLayout::Cord.Y - 4 + down, 0, 0}, 1, order);
  canvas.Draw(pictures.Get("games/drum"), {middle.X - 310, middle.Y - 290, 0, 0}, 1, order + 1);
  canvas.SetRotation(isPulled ? pullProgress_ * 360 : 0, middle);
  if (isPulled || !IsEmpty())
    canvas.Draw(pictures.Get("games/drum-knots"), {middle.X - 222, middle.Y - 222, 0, 0}, 1, order + 2);
  canvas.SetRotation();
  canvas.Draw(pictures.Get("games/drum-glass"), {middle.X - 222, middle.Y - 222, 0, 0}, 1, order + 3);
  if (!isPulled || pullProgress_ < 0.5f) return;
  float t = pullProgress_ * 2 - 1;
  canvas.Draw(pictures.Get("games/knotted"),
              {std::lerp(1080.f, 1522.f, t), std::lerp(600.f, 690.f, t) - 160 * std::sin(t * 3.14159f), 0, 0}, 1,
              order + 12);
}

static const RegisterGame<Drum> registered("open drum");

}  // namespace Kas::Standin
