#include <algorithm>
#include <cmath>

#include "protocol/game_ka2/Trial.h"
#include "standin/FrontLayout.h"
#include "standin/games/Debate.h"
#include "standin/games/Plate.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

static constexpr int order = Stage::LayerOrder;
static constexpr Point board{192, 252};
static constexpr float radiansPerDegree = 0.017453292f, ringTop = 672, sinkDepth = 300;
static constexpr int sockets = 7;

/// Title 2: a debate with a single person, who has one board, while the player has lenses in a ring. The player chooses
/// a lens, and cuts through the weak word: `debate lenses`.
class LensDebate : public Debate {
 public:
  LensDebate(Menus& menus, const Line& line) : Debate(menus, line, sockets) { ReadStatements(); }

 private:
  using Mode = decltype(state_.Ka2HsTrial.Mode);
  using Sword = decltype(state_.Ka2HsHanron.SwordMode);

  void SetPhase(Phase phase) override;
  void ShowRack(int) override {}
  Answer Ask() override;
  void ChooseLens();
  bool IsCutting();
  bool IsCuttingByHand();
  bool Crosses(const Target& word) const;

  bool IsAiming() const override { return !isChoosing_; }
  std::string_view GetButtonHelpRow() const override { return isChoosing_ ? "ring" : ""; }
  float GetRowWidth() const override { return 640; }
  void DrawStatements(Canvas& canvas, Pictures& pictures) override;
  void DrawBeam(Canvas& canvas, Pictures& pictures, Area plate) const;
  void DrawRack(Canvas& canvas, Pictures& pictures) override;
  void DrawShot(Canvas& canvas, Pictures& pictures) override;
  Area GetRowOnWholeRack(size_t) const override { return {}; }

  Point GetSocket(float degrees) const;
  Point GetLens(size_t number) const;

  std::optional<Point> touchStart_;  // where a cut began
  Point cutFrom_, cutTo_;
  float sunk_ = sinkDepth;  // how far the ring has sunk, while it isn't needed
  bool isChoosing_ = false;
  bool hasCut_ = false;  // the player has cut while the ring was still up
};

void LensDebate::SetPhase(Phase phase) {
  constexpr Mode modes[] = {Mode::ModeHanronIn,           Mode::ModeHanronScript,  Mode::ModeHanronKotodamaHit,
                            Mode::ModeHanronKotodamaMiss, Mode::ModeHanronTimeout, Mode::ModeHanronDead};
  state_.Ka2HsTrial.Mode = phase == Phase::Over ? Mode::ModeNon : modes[int(phase)];
  if (phase == Phase::Over) state_.Ka2HsHanron = {};
}

MiniGame::Answer LensDebate::Ask() {
  Get(Key::Chosen) ? frames_.IgnoreStrayTaps() : ChooseLens();
  for (;;) {
    RunFrame();
    aim_.Update();
    bool wantsRing = frames_.IsPressed(CtrlL) || frames_.IsPressed(CtrlTrialNextBullet);
    if (wantsRing) ChooseLens();
    if (!std::exchange(hasCut_, false) && !IsCutting()) continue;
    FlyShot();
    if (std::any_of(weakWords_.begin(), weakWords_.end(), [this](auto& word) { return Crosses(word); }))
      return Find(GetTicket().Arguments[0]);
    session_.Sounds.PlayGameSound(Sounds::Miss);
    shotProgress_ = -1;
  }
}

/// Shows the ring until a lens is chosen. A player who cuts at once uses the lens that is lit.
void LensDebate::ChooseLens() {
  isChoosing_ = true;
  auto& ring = state_.Ka2HsHanron;
  ring.SwordMax = int(tickets_.size());
  frames_.SetModeAndWait(ring.SwordMode, Sword::KotodamaSetIn, 0.2f);
  ring.SwordMode = Sword::KotodamaSetDisp;
  for (bool isChosen = false; !isChosen;) {
    RunFrame();
    int count = int(tickets_.size()), step = frames_.IsPressed(CtrlMenuRight) - frames_.IsPressed(CtrlMenuLeft);
    if (step != 0) Set(Key::Ticket, (Get(Key::Ticket) + count + step) % count);
    if (!frames_.IsButtonHeld()) aim_.Update();
    hasCut_ = IsCuttingByHand() && cutFrom_.Y < ringTop;
    isChosen = hasCut_ || frames_.IsPressed(CtrlMenuBack) || frames_.IsPressed(CtrlMenuEnter);
    auto request = frames_.Find<GameKa2::Ka2UpdateHanronRequest>();
    if (!request || request->SelectedSword < 0 || request->SelectedSword >= count) continue;
    Set(Key::Ticket, request->SelectedSword);
    isChosen = true;
  }
  session_.Sounds.Play(Sounds::Choice);
  Set(Key::Chosen, 1);
  isChoosing_ = false;
  frames_.SetModeAndWait(ring.SwordMode, Sword::KotodamaSetOut, 0.2f);
  ring.SwordMode = Sword::Non;
  touchStart_.reset();
}

/// Whether the player cuts. With keys or a pad, a press at the mark is enough.
bool LensDebate::IsCutting() {
  if (!aim_.IsPressed()) return IsCuttingByHand();
  cutFrom_ = {aim_.Position.X - 300, aim_.Position.Y + 40};
  cutTo_ = {aim_.Position.X + 300, aim_.Position.Y - 40};
  return true;
}

/// The front end sends where a cut begins, and a place far out on its line.
bool LensDebate::IsCuttingByHand() {
  auto request = frames_.Find<GameKa2::Ka2UpdateHanronRequest>();
  if (!request) return false;
  if (request->Touch) touchStart_ = aim_.Position;
  if (!request->Dragged || !touchStart_) return false;
  cutFrom_ = *std::exchange(touchStart_, {});
  cutTo_ = aim_.Position;
  aim_.TouchAt(cutFrom_);  // keys continue where the finger began, not far out
  return true;
}

/// Whether the cut passes through the word.
bool LensDebate::Crosses(const Target& word) const {
  constexpr int steps = 400;
  for (int i = 0; i <= steps; ++i) {
    float t = float(i) / steps;
    if (word.Contains({std::lerp(cutFrom_.X, cutTo_.X, t), std::lerp(cutFrom_.Y, cutTo_.Y, t)}, 4)) return true;
  }
  return false;
}

// ---- the picture

void LensDebate::DrawStatements(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb pine{0x12, 0x3B, 0x36};
  auto& statement = GetStatement();
  canvas.Draw(pictures.Get("games/fog-room"), {-210, -180, 0, 0}, 1, order);
  auto& person = pictures.Get(statement.Person + "-lamp");
  canvas.Draw(person, {1720, 0, -640, 1260}, 1, order + 1);                  // mirrored: they look at the board
  canvas.Fill({-210, 700, 2340, 560}, {0x15, 0x0D, 0x20}, 0, 1, order + 2);  // their lower part fades into the dark
  canvas.Draw(pictures.Get("games/board"), {board.X, board.Y, 0, 0}, 1, order + 3);
  float baseline = board.Y + (statement.Rows.size() == 1 ? 166 : 114);
  for (auto& row : statement.Rows) {
    auto weakArea = WriteRow(canvas, row, board.X + 384 - GetTextWidth(row) / 2, baseline, pine, pine);
    baseline += 106;
    if (!weakArea) continue;
    Area plate{weakArea->X - 12, weakArea->Y - 12, weakArea->Width + 24, 104};
    DrawPlate(canvas, pictures, plate, order + 5);
    weakWords_.push_back({plate, 0, {}});
    if (Get(Key::Chosen) || isChoosing_) DrawBeam(canvas, pictures, plate);
  }
}

/// Draws a beam from the chosen lens to the word, below which it is as wide and as level as the word.
void LensDebate::DrawBeam(Canvas& canvas, Pictures& pictures, Area plate) const {
  Point to{plate.X + plate.Width / 2, plate.Y + plate.Height / 2}, from = GetLens(size_t(Get(Key::Ticket)));
  canvas.DrawSkewed(pictures.Get("games/beam-" + GetTicket().Arguments[0]), {plate.X, to.Y, plate.Width, from.Y - to.Y},
                    from.X - to.X, 1, order + 4, false);
}

Point LensDebate::GetSocket(float degrees) const {
  constexpr auto middle = FrontLayout::Lenses;
  constexpr float radius = FrontLayout::LensRadius;
  return {middle.X + radius * std::sin(degrees * radiansPerDegree),
          middle.Y + sunk_ - radius * std::cos(degrees * radiansPerDegree)};
}
/// Returns the position of a lens. Lenses are in the ring's sockets, around its top.
Point LensDebate::GetLens(size_t number) const {
  int first = (sockets - int(tickets_.size())) / 2;
  return GetSocket(FrontLayout::LensStep * float(int(number) + first - sockets / 2));
}

void LensDebate::DrawRack(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb enamel{0xF8, 0xF0, 0xDA};
  sunk_ += ((isChoosing_ ? 0.f : sinkDepth) - sunk_) * 0.2f;
  canvas.Draw(pictures.Get("games/ring"), {468, ringTop + sunk_, 0, 0}, 1, order + 10);
  auto draw = [&](const std::string& name, Point at, float half, int level) {
    canvas.Draw(pictures.Get(name), {at.X - half, at.Y - half, 0, 0}, 1, order + level);
  };
  for (int i = -sockets / 2; i <= sockets / 2; ++i)
    draw("games/socket", GetSocket(FrontLayout::LensStep * float(i)), 64, 11);
  for (size_t i = 0; i < tickets_.size(); ++i) {
    bool isLit = int(i) == Get(Key::Ticket);
    draw("games/lens-" + tickets_[i]->Arguments[0] + (isLit ? "-lit" : ""), GetLens(i), isLit ? 150 : 72,
         isLit ? 13 : 12);
  }
  if (!isChoosing_ && !Get(Key::Chosen)) return;
  // The text is in the ring, or above it while the ring is sunk. In between, it fades out while the lenses pass.
  float halfway = sinkDepth - 2 * sunk_;
  canvas.WriteCentred(ToUtf16(session_.Localize(GetTicket().Text)), 960, halfway > 0 ? 984 : 904, 40, Weight::Bold,
                      enamel, std::abs(halfway) / sinkDepth, Canvas::Games);
}

void LensDebate::DrawShot(Canvas& canvas, Pictures& pictures) {
  float angle = std::atan2(cutTo_.Y - cutFrom_.Y, cutTo_.X - cutFrom_.X) / radiansPerDegree;
  float length = std::min(std::hypot(cutTo_.X - cutFrom_.X, cutTo_.Y - cutFrom_.Y), 1400.f) * shotProgress_;
  canvas.SetRotation(angle, cutFrom_);
  canvas.Draw(pictures.Get("games/cut"), {cutFrom_.X, cutFrom_.Y - 12, length, 24}, 1, order + 20);
  canvas.SetRotation();
}

static const RegisterGame<LensDebate> registered("debate lenses", RegisterGameBase::Second);

}  // namespace Kas::Standin
