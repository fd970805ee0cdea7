#pragma once

#include <algorithm>

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A game of rhythm, such as `beat seam`. Each piece `right ooo.x` is a row of beats; `.` is a rest. The piece's text
/// is shown with the row where the game has a place for it. A beat may be answered a little early or late; the third
/// miss within a row is a wrong answer, and the row begins again. Each derived class decides what the signs look like,
/// and which controls answer them.
class Beat : public MiniGame {
 public:
  Beat(Menus& menus, const Line& line, float seconds, std::string_view signs);

 protected:
  enum class Mark { Coming, Hit, Missed };

  Answer Ask() override;
  void PlaySound(Outcome outcome) override;
  float GetSeconds() const override;  // the time limit: twice as long as all rows take

  /// Returns the sign that the player gave in this frame; 0 for none.
  virtual char GetSign() const = 0;
  virtual void OnRowBegin() {}
  virtual Sounds::GameSound GetHitSound(char) const { return Sounds::Hit; }  // the sound of a sign that was hit
  virtual float GetExtraTolerance() const { return 0; }  // beats by which an answer may come even later
  virtual float GetSpeedFactor() const { return 1; }     // the factor by which the player speeds it up
  /// Whether the remark about a new sign comes before its row, rather than after it.
  virtual bool IsRemarkFirst() const { return false; }

  const Line& GetRow() const {
    return *rows_[std::min(size_t(Get(Key::Row)), rows_.size() - 1)];
  }  // after the last row, still the last row
  std::string_view GetSigns() const { return GetRow().Arguments[1]; }
  /// Beats since the row began: 2.5 is halfway between the third and the fourth one.
  float GetTime() const { return float(time_) / 180 / seconds_; }
  float GetTolerance() const;  // beats by which an answer may be early or late
  float GetProgress() const;   // how much of all rows is done, from 0 to 1
  Mark GetMark(size_t beat) const { return beat < marks_.size() ? marks_[beat] : Mark::Coming; }
  bool IsRest(size_t beat) const { return GetSigns()[beat] == '.'; }

 private:
  void BeginCount();
  void SetUpRow();
  void BeginRow();
  bool IsWaiting() const override;
  Answer GetRemark() const;
  void Set(size_t beat, Mark mark);

  std::vector<const Line*> rows_;
  const int firstRow_;  // the row with which the player started, or came back
  float seconds_;       // length of a beat
  std::vector<Mark> marks_;
  int time_ = 0, missed_ = 0;
};

}  // namespace Kas::Standin
