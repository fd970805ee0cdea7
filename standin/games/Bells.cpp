#include <algorithm>
#include <cmath>

#include "standin/games/Beat.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 2: two cars ring to each other in the fog. The signs of `beat bells` are `o` for the left bell, `x` for the
/// right one and `!` for the lamp; those of `beat code` are arrows.
class Bells : public Beat {
 public:
  Bells(Menus& menus, const Line& line)
      : Beat(menus, line, 0.5f, line.Get(0) == "code" ? "^>v<" : "ox!"), isCode_(line.Get(0) == "code") {}

 private:
  using Mode = decltype(state_.Ka2HsTrial.Mode);
  void Enter() override { BeginScreen(); }
  void BeginScreen();
  void OnRowBegin() override {
    if (!isCode_) BeginScreen();  // only rows with the lamp have a key for it
  }
  Sounds::GameSound GetHitSound(char sign) const override {
    if (sign == '!') return Sounds::Lamp;
    return sign == 'o' || sign == '<' || sign == 'v' ? Sounds::LeftBell : Sounds::RightBell;
  }
  bool IsRemarkFirst() const override { return true; }
  void Show(Outcome outcome) override {
    state_.Ka2HsTrial.Mode = outcome == Outcome::Won    ? Mode::ModeMtb2Win
                             : outcome == Outcome::Late ? Mode::ModeMtb2Timeout
                                                        : Mode::ModeMtb2Lose;
    frames_.Wait(0.5f);
  }
  void Leave() override {
    state_.Ka2HsTrial.Mode = {};
    state_.Ka2HsTrial.MtbFever = false;
  }
  char GetSign() const override;
  // A tap on an arrow is only reported when it ends.
  float GetExtraTolerance() const override { return isCode_ ? 0.25f : 0; }
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawBell(Canvas& canvas, Pictures& pictures, char sign, float x) const;
  void DrawBeat(Canvas& canvas, Pictures& pictures, size_t beat) const;

  bool isCode_;
};

void Bells::BeginScreen() {
  session_.Stage.SetPerson("");
  state_.Ka2HsTrial.Mode = Mode::ModeMtb2In;
  state_.Ka2HsTrial.MtbFever = GetSigns().find('!') != std::string_view::npos;
  frames_.Next();
  state_.Ka2HsTrial.Mode = isCode_ ? Mode::ModeMtb2Last : Mode::ModeMtb2Game;
}

char Bells::GetSign() const {
  struct Sign {
    Game::KaCtrl Control;
    char Letter;
  };
  constexpr Sign bells[] = {{CtrlShoot, 'o'},     {CtrlTriangle, 'x'}, {CtrlTrialConcentrate, '!'}, {CtrlMenuLeft, 'o'},
                            {CtrlMenuRight, 'x'}, {CtrlMenuUp, '!'},   {CtrlMenuDown, '!'}};
  constexpr Sign arrows[] = {{CtrlPtaUp, '^'},  {CtrlPtaDown, 'v'},  {CtrlPtaLeft, '<'},  {CtrlPtaRight, '>'},
                             {CtrlMenuUp, '^'}, {CtrlMenuDown, 'v'}, {CtrlMenuLeft, '<'}, {CtrlMenuRight, '>'}};
  auto find = [this](auto& signs) {
    auto found = std::find_if(std::begin(signs), std::end(signs),
                              [this](auto& sign) { return frames_.IsPressed(sign.Control); });
    return found == std::end(signs) ? char(0) : found->Letter;
  };
  return isCode_ ? find(arrows) : find(bells);
}

void Bells::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  canvas.Draw(pictures.Get("games/cars"), {-210, -180, 0, 0}, 1, order);
  canvas.Draw(pictures.Get("games/gate"), {790, 494, 0, 0}, 1, order + 1);
  for (auto* later : {"lit", "done", "missed"}) pictures.Get(std::string("games/dot-") + later);  // preloads
  for (size_t i = 0; i < GetSigns().size(); ++i) DrawBeat(canvas, pictures, i);
  if (!isCode_) {
    DrawBell(canvas, pictures, 'o', 480);
    DrawBell(canvas, pictures, 'x', 1440);
  }
  DrawHeader(canvas, pictures);
}

/// Draws a bell, which swings for a moment after it was struck.
void Bells::DrawBell(Canvas& canvas, Pictures& pictures, char sign, float x) const {
  constexpr float ringBeats = 0.5f;
  bool isRung = false;
  for (size_t i = 0; i < GetSigns().size(); ++i)
    isRung |= GetSigns()[i] == sign && GetMark(i) == Mark::Hit && GetTime() - float(i) < ringBeats;
  pictures.Get("games/bell-rung");  // preloads it
  float half = isRung ? 240 : 170, height = isRung ? 240 : 190;
  canvas.Draw(pictures.Get(isRung ? "games/bell-rung" : "games/bell"), {x - half, 924 - height, 0, 0}, 1,
              Stage::LayerOrder + 4);
}

/// Draws a beat, which moves along the paper and has to be struck in the gate.
void Bells::DrawBeat(Canvas& canvas, Pictures& pictures, size_t beat) const {
  constexpr float beatDistance = 210, gate = 960;
  if (IsRest(beat)) return;
  float beatsAhead = float(beat) - GetTime(), x = gate + beatDistance * beatsAhead;
  if (std::abs(x - gate) > 1040 + session_.Stage.GetSideMargin()) return;
  char sign = GetSigns()[beat];
  auto mark = GetMark(beat);
  bool isLit = mark == Mark::Coming && beatsAhead < 0.3f;
  float y = sign == 'o' ? 640 : sign == 'x' ? 728 : 684, size = isLit ? 1.3f : 1;
  std::string name = "games/dot-";
  if (isCode_) {
    constexpr std::string_view signs = "^>v<";
    constexpr const char* directions[] = {"up", "right", "down", "left"};
    name = std::string("games/sign-") + directions[signs.find(sign)];
    for (auto* later : {"-lit", "-done"}) pictures.Get(name + later);
    name += mark == Mark::Hit ? "-done" : isLit ? "-lit" : "";
    if (mark == Mark::Missed) name = "games/dot-missed";
  } else {
    name += mark == Mark::Missed ? "missed"
            : mark == Mark::Hit  ? "done"
            : isLit              ? "lit"
            : sign == 'o'        ? "left"
            : sign == 'x'        ? "right"
                                 : "lamp";
  }
  auto& picture = pictures.Get(name);
  float width = float(picture.Width) * size, height = float(picture.Height) * size;
  canvas.Draw(picture, {x - width / 2, y - height / 2, width, height}, 1, Stage::LayerOrder + 2);
}

static const RegisterGame<Bells> registered("beat", RegisterGameBase::Second);

}  // namespace Kas::Standin
