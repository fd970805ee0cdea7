#include <algorithm>
#include <cmath>
#include <iterator>

#include "protocol/game/TrialGames.h"
#include "standin/FrontLayout.h"
#include "standin/games/Panels.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 1: pictures are sewn onto a long cloth, which moves sideways.
class PictureCloth : public Panels {
 public:
  PictureCloth(Menus& menus, const Line& line) : Panels(menus, line) {}

 private:
  static constexpr float step = 504, width = 456, height = 432;
  static constexpr Point tellAt = FrontLayout::TellButton;
  static constexpr float tellWidth = 200, tellHeight = 104;
  enum Mode { Sewing = 5, Answering = 201, Telling = 300, Wrong = 310 };

  void Enter() override;
  void Show(Outcome outcome) override;
  void Leave() override;
  void ReportHolding(bool isHolding) override { state_.ClimaxInfer.Holding = isHolding; }
  void SetReady(bool isReady) override { state_.ClimaxInfer.StartAnswer = isReady; }
  bool UpdateTouch() override;
  bool WantsToTell() override;
  Area GetPlace(size_t panel) const override { return {228 + step * float(panel) - scroll_, 240, width, height}; }
  Area GetTray(size_t patch) const override { return {312 + 228 * float(patch), 826, 182, 172}; }

  void Scroll(float to);
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawPanel(Canvas& canvas, Pictures& pictures, size_t panel);
  void DrawFold(Canvas& canvas) const;
  void DrawTray(Canvas& canvas, Pictures& pictures);

  float scroll_ = 0, scrollTo_ = 0;
  bool isTold_ = false;
};

void PictureCloth::Enter() {
  session_.Stage.SetPerson("");
  frames_.SetModeAndWait(state_.ClimaxInfer.Mode, Sewing, 0.2f);
}

/// While somebody tells the finished story, the cloth moves from one picture to the next.
void PictureCloth::Show(Outcome outcome) {
  auto& mode = state_.ClimaxInfer.Mode;
  mode = Answering;
  SetReady(false);
  frames_.Next();
  if (outcome == Outcome::Won) {
    isTold_ = true;
    frames_.Wait(0.3f);  // until the front end's button for telling it has faded
    mode = Telling;
    for (size_t i = 0; i < panels_.size(); ++i) {
      Scroll(step * (float(i) - 1));
      ShowText(line_.Get(0), *panels_[i].Piece);
    }
    session_.Stage.Window.Close();
  }
  frames_.SetModeAndWait(mode, Telling);
  frames_.SetModeAndWait(mode, Wrong, 0.3f);
}

void PictureCloth::Leave() { state_.ClimaxInfer = {}; }

// ---- the player's hands

void PictureCloth::Scroll(float to) {
  scrollTo_ = std::clamp(to, 0.f, std::max(step * (float(panels_.size()) - 3), 0.f));
}

bool PictureCloth::UpdateTouch() {
  constexpr float pixel = 1080 / 544.f, fast = 30;
  auto request = frames_.Find<Game::UpdateClimaxInferRequest>();
  if (request && (request->Touch || request->Release || request->BarLeft || request->BarRight))
    session_.SwitchToTouch();
  if (aim_.UsesKeys()) {
    if (int direction = frames_.IsPressed(CtrlClimaxBarRight) - frames_.IsPressed(CtrlClimaxBarLeft))
      Scroll(scrollTo_ + step * float(direction));
    return TouchByButton();
  }
  if (!request) return false;
  if (request->Touch || request->Release) aim_.Position = Canvas::FromCore(request->Position);
  if (int direction = request->BarRight - request->BarLeft) Scroll(scrollTo_ + step * float(direction));
  if (int direction = request->BarRightBt - request->BarLeftBt) Scroll(scrollTo_ + fast * float(direction));
  if (request->ViewScrollSpeed != 0) {
    Scroll(scroll_ + request->ViewScrollSpeed * pixel);
    scroll_ = scrollTo_;
  }
  return request->Touch && (held_ >= 0 || !request->Dragging);
}

bool PictureCloth::WantsToTell() {
  auto request = frames_.Find<Game::UpdateClimaxInferRequest>();
  bool isOnButton =
      std::abs(aim_.Position.X - tellAt.X) < tellWidth / 2 && std::abs(aim_.Position.Y - tellAt.Y) < tellHeight / 2;
  return frames_.IsPressed(CtrlShowEvidence) || (request && request->ShowEvidence) || (aim_.IsPressed() && isOnButton);
}

// ---- the picture

void PictureCloth::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  scroll_ += (scrollTo_ - scroll_) * 0.15f;
  canvas.Fill({-210, -180, 2340, 1440}, {0x0F, 0x18, 0x38}, 0.6f, 0.6f, order);
  auto& cloth = pictures.Get("games/long");
  canvas.DrawTiled(cloth, {-210, 192}, 1, order + 1);
  for (size_t i = 0; i < panels_.size(); ++i) DrawPanel(canvas, pictures, i);
  if (cloth.IsReady) DrawFold(canvas);
  if (!isTold_) DrawTray(canvas, pictures);
  DrawHeader(canvas, pictures);
  if (isTold_) return;
  if (held_ < 0) return aim_.Draw(canvas, pictures, order + 29);

  constexpr float scale = 0.7f;
  Point corner{aim_.Position.X - width * scale / 2, aim_.Position.Y - height * scale / 2};
  canvas.SetRotation(-6, aim_.Position);
  canvas.Draw(pictures.Get("games/patch"), {corner.X - 10, corner.Y - 10, 484 * scale, 466 * scale}, 1, order + 26);
  canvas.Draw(pictures.Get(patches_[size_t(held_)]), {corner.X, corner.Y, width * scale, height * scale}, 1,
              order + 27);
  canvas.SetRotation(24, corner);
  canvas.Draw(pictures.Get("games/needle"), {corner.X - 60, corner.Y + 10, 125, 31}, 1, order + 28);
  canvas.SetRotation();
}

void PictureCloth::DrawPanel(Canvas& canvas, Pictures& pictures, size_t panel) {
  constexpr int order = Stage::LayerOrder + 2;
  auto area = GetPlace(panel);
  auto& [picture, piece, isMissing] = panels_[panel];
  int placed = isMissing ? GetPlaced(panel) : -1;
  bool isEmpty = isMissing && placed < 0 && !isTold_;
  if (isEmpty) {
    canvas.Draw(pictures.Get(int(panel) == targetPanel_ ? "games/place-lit" : "games/place"), area, 1, order);
    return;
  }
  canvas.Draw(pictures.Get(placed >= 0 ? patches_[size_t(placed)] : picture), area, 1, order);
  canvas.Draw(pictures.Get("games/sewn"), area, 1, order + 1);
}

/// Draws the rolled end of the cloth, under which pictures disappear. The cord with the elders' patience hangs there.
void PictureCloth::DrawFold(Canvas& canvas) const {
  constexpr Rgb cotton{0xF6, 0xEE, 0xDD}, shade{0x0E, 0x16, 0x34};
  constexpr float left = -1200, end = 216, top = 222, height = 468;  // from beyond the screen's edge, between the seams
  constexpr int order = Stage::LayerOrder + 4;
  constexpr float shades[] = {0.24f, 0.15f, 0.08f, 0.03f}, width = 8;
  float rolled = std::min(scroll_ / step, 1.f);  // nothing lies under it at first
  for (int i = 0; i < int(std::size(shades)); ++i)
    canvas.Fill({end + float(i) * width, top, width, height}, shade, rolled * shades[i], rolled * shades[i], order);
  canvas.Fill({left, top, end - left, height}, cotton, 1, 1, order);
}

void PictureCloth::DrawTray(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder + 4;
  constexpr float scale = 0.4f;
  canvas.Draw(pictures.Get("games/tray"), {264, 792, 0, 0}, 1, order);
  for (size_t i = 0; i < patches_.size(); ++i) {
    auto area = GetTray(i);
    if (int(i) == held_ || IsPlaced(int(i))) {
      canvas.Draw(pictures.Get("games/tray-none"), {area.X - 4, area.Y - 4, 0, 0}, 1, order + 1);
      continue;
    }
    canvas.Draw(pictures.Get("games/patch"), {area.X - 6, area.Y - 6, 484 * scale, 466 * scale}, 1, order + 1);
    canvas.Draw(pictures.Get(patches_[i]), area, 1, order + 2);
  }
  bool isReady = state_.ClimaxInfer.StartAnswer;
  if (isReady && session_.HasScreens) return;  // the front end shows a button there
  constexpr Rgb mist{0xB9, 0xD3, 0xD8}, vat{0x14, 0x1F, 0x45};
  canvas.Draw(pictures.Get(isReady ? "games/name" : "games/tell-off"),
              {tellAt.X - tellWidth / 2, tellAt.Y - tellHeight / 2, tellWidth, tellHeight}, 1, order + 1);
  canvas.WriteCentred(ToUtf16(session_.GetWord("tell")), tellAt.X, tellAt.Y + 12, 40, Weight::Bold,
                      isReady ? vat : mist, 1, Canvas::Games);
}

static const RegisterGame<PictureCloth> registered("panels", RegisterGameBase::First);

}  // namespace Kas::Standin
