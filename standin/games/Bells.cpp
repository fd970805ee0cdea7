#include <algorithm>
#include <cmath>

#include "standin/games/Beat.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// The Four-Second Passenger: two cars ring to each other in the fog. "beat bells": the left bell "o", the right one
/// "x", and the lamp "!". "beat code": arrows, one after the other.
class Bells : public Beat {
 public:
  Bells(Menus& menus, const Line& line)
      : Beat(menus, line, 0.5f, line.Get(0) == "code" ? "^>v<" : "ox!"), isCode_(line.Get(0) == "code") {}

 private:
  using Mode = decltype(state_.Ka2HsTrial.Mode);
  void Enter() override { BeginScreen(); }
  void BeginScreen();
  void RowBegins() override {
    if (!isCode_) BeginScreen();  // the lamp's key comes and goes
  }
  Sounds::Event GetNote(char sign) const override {
    if (sign == '!') return Sounds::Lamp;
    return sign == 'o' || sign == '<' || sign == 'v' ? Sounds::LeftBell : Sounds::RightBell;
  }
  bool IsRemarkFirst() const override { return true; }
  void Show(Outcome outcome) override {
    state_.Ka2HsTrial.Mode = outcome == Outcome::Won    ? Mode::ModeMtb2Win
                             : outcome == Outcome::Late ? Mode::ModeMtb2Timeout
                                                        : Mode::ModeMtb2Lose;
    frames_.Pass(0.5f);
  }
  void Leave() override {
    state_.Ka2HsTrial.Mode = {};
    state_.Ka2HsTrial.MtbFever = false;
  }
  char GetSign() const override;
  float GetGrace() const override { return isCode_ ? 0.25f : 0; }  // a tap on an arrow is told when it ends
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
  for (auto* later : {"lit", "done", "missed"}) pictures.Get(std::string("games/dot-") + later);  // there in time
  for (size_t i = 0; i < GetSigns().size(); ++i) DrawBeat(canvas, pictures, i);
  if (!isCode_) {
    DrawBell(canvas, pictures, 'o', 480);
    DrawBell(canvas, pictures, 'x', 1440);
  }
  DrawHead(canvas, pictures);
}

/// It swings for a moment after it was struck.
void Bells::DrawBell(Canvas& canvas, Pictures& pictures, char sign, float x) const {
  constexpr float rings = 0.5f;  // beats
  bool isRung = false;
  for (size_t i = 0; i < GetSigns().size(); ++i)
    isRung |= GetSigns()[i] == sign && GetMark(i) == Mark::Hit && GetTime() - float(i) < rings;
  pictures.Get("games/bell-rung");  // is there when it's struck
  float half = isRung ? 240 : 170, high = isRung ? 240 : 190;
  canvas.Draw(pictures.Get(isRung ? "games/bell-rung" : "games/bell"), {x - half, 924 - high, 0, 0}, 1,
              Stage::LayerOrder + 4);
}

/// Beats run along the paper, and have to be struck in the gate.
void Bells::DrawBeat(Canvas& canvas, Pictures& pictures, size_t beat) const {
  constexpr float apart = 210, gate = 960;
  if (IsRest(beat)) return;
  float away = float(beat) - GetTime(), x = gate + apart * away;
  if (std::abs(x - gate) > 1040 + session_.Stage.GetReach()) return;
  char sign = GetSigns()[beat];
  auto mark = GetMark(beat);
  bool isLit = mark == Mark::Coming && away < 0.3f;
  float y = sign == 'o' ? 640 : sign == 'x' ? 728 : 684, size = isLit ? 1.3f : 1;
  std::string name = "games/dot-";
  if (isCode_) {
    constexpr std::string_view signs = "^>v<";
    constexpr const char* ways[] = {"up", "right", "down", "left"};
    name = std::string("games/sign-") + ways[signs.find(sign)];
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
