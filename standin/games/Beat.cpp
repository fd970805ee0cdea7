#include "standin/games/Beat.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace Kas::Standin {

static constexpr float countInBeats = 4;  // counted before a row begins

Beat::Beat(Menus& menus, const Line& line, float seconds, std::string_view signs)
    : MiniGame(menus, line), firstRow_(Get(Key::Row)), seconds_(seconds) {
  for (auto& piece : line.Options) {
    if (piece.Arguments[0] != "right") continue;
    auto row = piece.Get(1);
    bool isKnown = row.find_first_not_of(fmt::format(".{}", signs)) == row.npos;
    if (!isKnown || row.find_first_not_of('.') == row.npos)
      piece.Fail(fmt::format("'{}' is not a row of beats like {}.", row, signs));
    rows_.push_back(&piece);
  }
  if (rows_.empty()) line.Fail("there is no row of beats");
  BeginCount();
}

float Beat::GetSeconds() const {
  size_t beats = 0;
  for (auto* row : rows_) beats += row->Get(1).size() + size_t(countInBeats);
  return std::max(2 * seconds_ * float(beats), 60.f);
}

/// Starts a little early, so that the first beat of the count is heard, too.
void Beat::BeginCount() { time_ = -int(countInBeats * seconds_ * 180) - 1; }
void Beat::SetUpRow() {
  marks_.assign(GetSigns().size(), Mark::Coming);
  BeginCount();
  missed_ = 0;
}
void Beat::BeginRow() {
  SetUpRow();
  OnRowBegin();
}

/// The game tolerates more each time it was lost, so that players who can't keep the beat don't get stuck.
float Beat::GetTolerance() const {
  float usual = HasSkill(line_.Get(0) == "track" ? "hill-legs" : "good-ear") ? 0.2f : 0.15f;
  return std::min((usual + 0.04f * float(GetLosses())) / seconds_, 0.5f);
}

float Beat::GetProgress() const {
  float rowProgress = std::clamp(GetTime() / float(GetSigns().size()), 0.f, 1.f);
  return std::min((float(Get(Key::Row)) + rowProgress) / float(rows_.size()), 1.f);
}

/// Returns the remark about one of the row's signs, if it wasn't made yet.
MiniGame::Answer Beat::GetRemark() const {
  for (char sign : GetSigns())
    if (auto* piece = FindExactly(std::string_view(&sign, 1)); piece && !Get(Key::Seen + piece->Arguments[0]))
      return {.Name = "remark", .Piece = piece, .IsRemark = true};
  return {};
}

void Beat::Set(size_t beat, Mark mark) {
  marks_[beat] = mark;
  bool isHit = mark == Mark::Hit;
  session_.Sounds.PlayGameSound(isHit ? GetHitSound(GetSigns()[beat]) : Sounds::Miss);
  missed_ += !isHit;
}

/// After the player has come, or come back, the first sign stands still until it's answered: there is time to look.
bool Beat::IsWaiting() const {
  size_t first = std::min(GetSigns().find_first_not_of('.'), GetSigns().size());
  return Get(Key::Row) <= firstRow_ && GetTime() >= float(first) && GetMark(first) == Mark::Coming;
}

/// Only the end of the time needs a sound here: each sign has made its own, and so has each row's end.
void Beat::PlaySound(Outcome outcome) {
  if (outcome == Outcome::Late) session_.Sounds.PlayGameSound(Sounds::Miss);
}

MiniGame::Answer Beat::Ask() {
  constexpr int maxMissed = 3;
  if (size_t(Get(Key::Row)) >= rows_.size()) return {.Name = "beat", .IsRight = true};
  if (auto remark = GetRemark(); IsRemarkFirst() && remark.Piece) return remark;
  for (BeginRow();;) {
    float before = GetTime();
    RunFrame();
    if (!IsWaiting()) time_ += int(3 * GetSpeedFactor());
    float now = GetTime();
    auto end = float(marks_.size());
    if (now < 0 && std::floor(now) > std::floor(before)) session_.Sounds.PlayGameSound(Sounds::Beat);
    char sign = GetSign();
    for (size_t i = 0; i < marks_.size(); ++i) {
      if (marks_[i] != Mark::Coming || IsRest(i)) continue;
      if (now > float(i) + GetTolerance() + GetExtraTolerance()) Set(i, Mark::Missed);
      else if (sign && now > float(i) - GetTolerance()) Set(i, sign == GetSigns()[i] ? Mark::Hit : Mark::Missed);
      else break;
      sign = 0;
    }
    if (missed_ >= maxMissed) return Find("");
    if (now >= end && before < end)
      session_.Sounds.PlayGameSound(Sounds::Word);  // heard before the next row is counted
    if (now < end + 1) continue;
    auto remark = GetRemark();
    MiniGame::Set(Key::Row, Get(Key::Row) + 1);
    // Otherwise, the progress shown would run ahead while somebody speaks.
    if (size_t(Get(Key::Row)) < rows_.size()) SetUpRow();
    return remark.Piece ? remark : Ask();
  }
}

}  // namespace Kas::Standin
