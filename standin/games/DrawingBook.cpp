#include <algorithm>

#include "protocol/game_ka2/Trial.h"
#include "standin/games/Panels.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 2: drawings are laid into a book, two on each page. Each is judged as soon as it lies there.
class DrawingBook : public Panels {
 public:
  DrawingBook(Menus& menus, const Line& line) : Panels(menus, line) {}

 private:
  static constexpr size_t perSpread = 4;  // on two pages
  enum Mode { Choosing = 6, Laid = 7, Wrong = 9, Closing = 200 };

  void Enter() override {
    session_.Stage.SetPerson("");
    state_.Ka2ClimaxInfer.Active = true;
    frames_.SetModeAndWait(state_.Ka2ClimaxInfer.Mode, Choosing, 0.2f);
  }
  void Show(Outcome outcome) override {
    frames_.SetModeAndWait(state_.Ka2ClimaxInfer.Mode, Laid, 0.3f);
    state_.Ka2ClimaxInfer.Mode = outcome == Outcome::Won ? Closing : Wrong;
    frames_.Wait(outcome == Outcome::Won ? 1.5f : 0.3f);
  }
  void Leave() override { state_.Ka2ClimaxInfer = {}; }

  bool IsJudgedAtOnce() const override { return true; }
  bool UpdateTouch() override;
  void TurnFullPage();
  Area GetPlace(size_t panel) const override;
  Area GetTray(size_t patch) const override { return {336 + 324 * float(patch), 768, 288, 230}; }
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawPages(Canvas& canvas, Pictures& pictures);

  PageEnds ends_{state_};
  int incompletePage_ = 0;  // the last page on which something was missing
};

/// Turns the page once its last drawing is in place.
void DrawingBook::TurnFullPage() {
  int page = Get(Key::Page), last = int((panels_.size() - 1) / perSpread);
  for (size_t i = size_t(page) * perSpread; i < std::min(panels_.size(), size_t(page + 1) * perSpread); ++i)
    if (panels_[i].IsMissing && GetPlaced(i) < 0) {
      incompletePage_ = page;
      return;
    }
  if (page != incompletePage_ || page == last) return;
  frames_.Wait(0.6f);
  session_.Sounds.Play(Sounds::Highlight);
  Set(Key::Page, page + 1);
}

bool DrawingBook::UpdateTouch() {
  TurnFullPage();
  auto request = frames_.Find<GameKa2::Ka2UpdateClimaxInferRequest>();
  bool isTouched = request && request->Pushed;
  if (isTouched) aim_.TouchAt(Canvas::FromCore({.X = float(request->PosX), .Y = float(request->PosY)}));
  // Directions turn pages, too. While they move a mark, other buttons turn pages.
  int last = int((panels_.size() - 1) / perSpread),
      step = aim_.UsesKeys() ? frames_.IsPressed(CtrlClimaxBarRight) - frames_.IsPressed(CtrlClimaxBarLeft)
                             : frames_.IsPressed(CtrlClimaxPageRight) - frames_.IsPressed(CtrlClimaxPageLeft);
  if (step != 0) {
    session_.Sounds.Play(Sounds::Highlight);
    Set(Key::Page, std::clamp(Get(Key::Page) + step, 0, last));
  }
  ends_.Report(Get(Key::Page) == 0, Get(Key::Page) == last);
  return aim_.UsesKeys() ? TouchByButton() : isTouched;
}

/// Drawings on other pages have no area.
Area DrawingBook::GetPlace(size_t panel) const {
  constexpr float places[] = {144, 552, 984, 1392};
  if (panel / perSpread != size_t(Get(Key::Page))) return {};
  return {places[panel % perSpread], 216, 384, 307};
}

void DrawingBook::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  canvas.Draw(pictures.Get("games/page"), {-210, -180, 0, 0}, 1, order);
  DrawPages(canvas, pictures);
  canvas.Draw(pictures.Get("games/tray"), {288, 852, 0, 0}, 1, order + 4);
  for (size_t i = 0; i < patches_.size(); ++i) {
    if (int(i) == held_ || IsPlaced(int(i))) continue;
    auto area = GetTray(i);
    canvas.SetRotation(i % 2 ? 2 : -2, {area.X + 144, area.Y + 115});
    canvas.Draw(pictures.Get(patches_[i]), area, 1, order + 5);
    canvas.SetRotation();
  }
  canvas.Draw(pictures.Get("games/tray-edge"), {288, 984, 0, 0}, 1, order + 6);
  DrawHeader(canvas, pictures);
  if (held_ < 0) return aim_.Draw(canvas, pictures, order + 29);
  Area held{aim_.Position.X - 144, aim_.Position.Y - 115, 288, 230};
  canvas.SetRotation(5, aim_.Position);
  canvas.Draw(pictures.Get("games/held"), {held.X - 9, held.Y - 9, 0, 0}, 1, order + 32);  // in front of all letters
  canvas.Draw(pictures.Get(patches_[size_t(held_)]), held, 1, order + 33);
  canvas.SetRotation();
}

void DrawingBook::DrawPages(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder + 1;
  constexpr Rgb ink{0x4B, 0x30, 0x59};
  canvas.Draw(pictures.Get("games/book"), {84, 134, 0, 0}, 1, order);
  for (size_t i = 0; i < panels_.size(); ++i) {
    auto area = GetPlace(i);
    if (area.Width <= 0) continue;
    auto& [picture, piece, isMissing] = panels_[i];
    int placed = isMissing ? GetPlaced(i) : -1;
    if (isMissing && placed < 0) {
      // All gaps are lit until the drawing in hand is over one.
      bool isLit = targetPanel_ < 0 || int(i) == targetPanel_;
      float edge = isLit ? 30 : 8;
      canvas.Draw(pictures.Get(isLit ? "games/gap-lit" : "games/gap"), {area.X - edge, area.Y - edge, 0, 0}, 1,
                  order + 1);
    } else {
      canvas.Draw(pictures.Get(placed >= 0 ? patches_[size_t(placed)] : picture), area, 1, order + 1);
      canvas.Draw(pictures.Get("games/tape"), {area.X + 146, area.Y - 17, 0, 0}, 1, order + 2);
    }
    float baseline = 578;
    for (auto& row : BreakLines(ToUtf16(session_.Localize(piece->Text)), 34, Weight::Regular, 384)) {
      canvas.Write(row, area.X, baseline, 34, Weight::Regular, ink, 1, Canvas::Games);
      baseline += 42;
    }
  }
}

static const RegisterGame<DrawingBook> registered("panels", RegisterGameBase::Second);

}  // namespace Kas::Standin
