#include "standin/games/Beat.h"

#include <algorithm>
#include <cmath>

namespace Kas::Standin {

static constexpr float ahead = 4;  // beats before a row's first one

Beat::Beat(Menus& menus, const Line& line, float seconds) : MiniGame(menus, line), seconds_(seconds) {
  for (auto& piece : line.Options)
    if (piece.Arguments[0] == "right") rows_.push_back(&piece);
  if (rows_.empty()) line.Refuse("there is no row of beats");
}

float Beat::GetSeconds() const {
  size_t beats = 0;
  for (auto* row : rows_) beats += row->Get(1).size() + size_t(ahead);
  return std::max(2 * seconds_ * float(beats), 60.f);
}

void Beat::BeginRow() {
  marks_.assign(GetSigns().size(), Mark::Coming);
  time_ = -int(ahead * seconds_ * 180);
  missed_ = 0;
}

void Beat::Set(size_t beat, Mark mark) {
  marks_[beat] = mark;
  bool isHit = mark == Mark::Hit;
  session_.Sounds.Signal(isHit ? Sounds::Hit : Sounds::Miss);
  Judged(beat, isHit);
  missed_ += !isHit;
}

MiniGame::Answer Beat::Ask() {
  constexpr int mostMissed = 3;
  for (BeginRow();;) {
    Frame();
    time_ += 3;
    float window = 0.15f / seconds_, now = GetTime();
    char sign = GetSign();
    for (size_t i = 0; i < marks_.size(); ++i) {
      if (marks_[i] != Mark::Coming || IsRest(i)) continue;
      if (now > float(i) + window) Set(i, Mark::Missed);
      else if (sign && now > float(i) - window) Set(i, sign == GetSigns()[i] ? Mark::Hit : Mark::Missed);
      else break;
      sign = 0;
    }
    if (missed_ >= mostMissed) return Find("");
    if (now < float(marks_.size()) + 1) continue;
    session_.Sounds.Signal(Sounds::Word);
    MiniGame::Set("row", Get("row") + 1);
    if (size_t(Get("row")) == rows_.size()) return {.What = "beat", .IsRight = true};
    BeginRow();
  }
}

}  // namespace Kas::Standin
