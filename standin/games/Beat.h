#pragma once

#include <algorithm>

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// Signs that come in time: "beat seam". Each "right ooo.x" is a row of beats, whose words come off when it's done; "."
/// is a rest. A beat may be missed by a little; the third miss in a row is a wrong answer, and the row begins again.
/// What the signs look like, and what answers them, each kind of it decides.
class Beat : public MiniGame {
 public:
  Beat(Menus& menus, const Line& line, float seconds, std::string_view signs);

 protected:
  enum class Mark { Coming, Hit, Missed };

  Answer Ask() override;
  void Sound(Outcome outcome) override;
  float GetSeconds() const override;  // twice the time of all rows

  /// Which sign the player gave in this frame; 0 for none.
  virtual char GetSign() const = 0;
  virtual void RowBegins() {}
  virtual Sounds::Event GetNote(char) const { return Sounds::Hit; }  // of a sign that was met
  virtual float GetGrace() const { return 0; }                       // beats by which a sign may come later
  virtual float GetHurry() const { return 1; }                       // how much faster it goes
  /// Whether it's said of a new sign before its row, and not after it.
  virtual bool IsRemarkFirst() const { return false; }

  const Line& GetRow() const {
    return *rows_[std::min(size_t(Get(Key::Row)), rows_.size() - 1)];
  }  // the last one stays
  std::string_view GetSigns() const { return GetRow().Arguments[1]; }
  /// Beats since the row began: 2.5 is halfway between the third and the fourth one.
  float GetTime() const { return float(time_) / 180 / seconds_; }
  float GetWindow() const;    // beats by which an answer may be early or late
  float GetProgress() const;  // through all rows, from 0 to 1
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
  const int firstRow_;  // that is played since the player came
  float seconds_;       // of a beat
  std::vector<Mark> marks_;
  int time_ = 0, missed_ = 0;
};

}  // namespace Kas::Standin
