#include <algorithm>

#include "protocol/game_ka2/Trial.h"
#include "standin/games/Panels.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The Four-Second Passenger: drawings are laid into a book, two on each page. Each is judged as soon as it lies there.
class DrawingBook : public Panels {
 public:
  DrawingBook(Menus& menus, const Line& line) : Panels(menus, line) {}

 private:
  static constexpr size_t shown = 4;  // on two pages
  enum Mode { Choosing = 6, Laid = 7, Wrong = 9, Closing = 200 };

  void Enter() override {
    session_.Stage.SetPerson("");
    state_.Ka2ClimaxInfer.Active = true;
    state_.Ka2ClimaxInfer.Mode = Choosing;
    frames_.Pass(0.2f);
  }
  void Show(Outcome outcome) override {
    state_.Ka2ClimaxInfer.Mode = Laid;
    frames_.Pass(0.3f);
    state_.Ka2ClimaxInfer.Mode = outcome == Outcome::Won ? Closing : Wrong;
    frames_.Pass(outcome == Outcome::Won ? 1.5f : 0.3f);
  }
  void Leave() override { state_.Ka2ClimaxInfer = {}; }

  bool IsJudgedAtOnce() const override { return true; }
  bool IsTouching() override;
  void TurnFullPage();
  static Area GetSpot(size_t panel);  // in the open book, as it lies on a usual screen
  Area GetPlace(size_t panel) const override;
  /// Where a part of the book comes to lie. On a screen held upright, the right page is below the left one, and both
  /// are as large as can be.
  Area Lay(Area part, bool isRight) const;
  float GetGain() const;
  Area GetTray(size_t patch) const override { return {336 + 324 * float(patch), 768, 288, 230}; }
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawPages(Canvas& canvas, Pictures& pictures);

  PageEnds ends_{state_};
  int openPage_ = 0;  // the last one on which something was missing
};

/// Once its last drawing lies there.
void DrawingBook::TurnFullPage() {
  int page = Get("page"), last = int((panels_.size() - 1) / shown);
  for (size_t i = size_t(page) * shown; i < std::min(panels_.size(), size_t(page + 1) * shown); ++i)
    if (panels_[i].IsMissing && GetPlaced(i) < 0) {
      openPage_ = page;
      return;
    }
  if (page != openPage_ || page == last) return;
  frames_.Pass(0.6f);
  session_.Sounds.Play(Sounds::Highlight);
  Set("page", page + 1);
}

bool DrawingBook::IsTouching() {
  TurnFullPage();
  auto hands = frames_.Find<GameKa2::Ka2UpdateClimaxInferRequest>();
  bool isTouched = hands && hands->Pushed;
  if (isTouched) aim_.TouchAt(Canvas::FromCore({float(hands->PosX), float(hands->PosY)}));
  // Directions turn pages, too; a mark that they move needs other buttons for that.
  int last = int((panels_.size() - 1) / shown),
      step = aim_.IsSteered() ? frames_.IsPressed(CtrlClimaxBarRight) - frames_.IsPressed(CtrlClimaxBarLeft)
                              : frames_.IsPressed(CtrlClimaxPageRight) - frames_.IsPressed(CtrlClimaxPageLeft);
  if (step != 0) {
    session_.Sounds.Play(Sounds::Highlight);
    Set("page", std::clamp(Get("page") + step, 0, last));
  }
  ends_.Tell(Get("page") == 0, Get("page") == last);
  return aim_.IsSteered() ? TouchByButton() : isTouched;
}

namespace {
constexpr Area book{84, 134, 1752, 554};
constexpr float aboveTray = 752;
bool IsOnRight(size_t panel) { return panel % 4 > 1; }
}  // namespace

Area DrawingBook::GetSpot(size_t panel) {
  constexpr float places[] = {144, 552, 984, 1392};
  return {places[panel % shown], 216, 384, 307};
}

/// Those on other pages are nowhere.
Area DrawingBook::GetPlace(size_t panel) const {
  if (panel / shown != size_t(Get("page"))) return {};
  return Lay(GetSpot(panel), IsOnRight(panel));
}

float DrawingBook::GetGain() const {
  constexpr float head = 110, widest = 2.1f;
  if (!session_.Stage.IsUpright()) return 1;
  return std::clamp((aboveTray - session_.Stage.GetTop() - head) / (2 * book.Height), 1.f, widest);
}

Area DrawingBook::Lay(Area part, bool isRight) const {
  constexpr float edge = 12, right = 1920 - edge;
  float gain = GetGain();
  if (gain == 1) return part;
  float x = isRight ? right - (book.X + book.Width - part.X) * gain : edge + (part.X - book.X) * gain;
  float top = aboveTray - book.Height * gain * (isRight ? 1.f : 2.f);
  return {x, top + (part.Y - book.Y) * gain, part.Width * gain, part.Height * gain};
}

void DrawingBook::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  canvas.Draw(pictures.Get("games/page"), {-210, -180, 0, 0}, 1, order);
  DrawPages(canvas, pictures);
  canvas.Draw(pictures.Get("games/tray"), {288, 852, 0, 0}, 1, order + 4);
  for (size_t i = 0; i < patches_.size(); ++i) {
    if (int(i) == held_ || IsPlaced(int(i))) continue;
    auto area = GetTray(i);
    canvas.Turn(i % 2 ? 2 : -2, {area.X + 144, area.Y + 115});
    canvas.Draw(pictures.Get(patches_[i]), area, 1, order + 5);
    canvas.Turn();
  }
  canvas.Draw(pictures.Get("games/tray-edge"), {288, 984, 0, 0}, 1, order + 6);
  DrawHead(canvas, pictures);
  if (held_ < 0) return aim_.Draw(canvas, pictures, order + 29);
  Area held{aim_.At.X - 144, aim_.At.Y - 115, 288, 230};
  canvas.Turn(5, aim_.At);
  canvas.Draw(pictures.Get("games/held"), {held.X - 9, held.Y - 9, 0, 0}, 1, order + 26);
  canvas.Draw(pictures.Get(patches_[size_t(held_)]), held, 1, order + 27);
  canvas.Turn();
}

void DrawingBook::DrawPages(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder + 1;
  constexpr Rgb ink{0x4B, 0x30, 0x59};
  float gain = GetGain(), size = 34 * gain;
  auto draw = [&](const std::string& name, float x, float y, bool isRight, int above) {
    auto& picture = pictures.Get(name);
    canvas.Draw(picture, Lay({x, y, float(picture.Width), float(picture.Height)}, isRight), 1, order + above);
  };
  draw("games/book", book.X, book.Y, false, 0);
  if (gain > 1) draw("games/book", book.X, book.Y, true, 0);
  for (size_t i = 0; i < panels_.size(); ++i) {
    auto place = GetPlace(i), spot = GetSpot(i);
    if (place.Width <= 0) continue;
    auto& [picture, piece, isMissing] = panels_[i];
    int placed = isMissing ? GetPlaced(i) : -1;
    if (isMissing && placed < 0) {
      bool isOver = over_ < 0 || int(i) == over_;  // what is open is lit
      float edge = isOver ? 30 : 8;
      draw(isOver ? "games/gap-lit" : "games/gap", spot.X - edge, spot.Y - edge, IsOnRight(i), 1);
    } else {
      canvas.Draw(pictures.Get(placed >= 0 ? patches_[size_t(placed)] : picture), place, 1, order + 1);
      draw("games/tape", spot.X + 146, spot.Y - 17, IsOnRight(i), 2);
    }
    float baseline = place.Y + place.Height + 55 * gain;
    for (auto& row : BreakLines(ToUtf16(session_.In(piece->Text)), size, Weight::Regular, place.Width)) {
      canvas.Write(row, place.X, baseline, size, Weight::Regular, ink, 1, Canvas::Games);
      baseline += 42 * gain;
    }
  }
}

static const RegisterGame<DrawingBook> registered("panels", RegisterGameBase::Second);

}  // namespace Kas::Standin
