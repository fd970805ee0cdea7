#pragma once

#include "standin/SpeechWindow.h"

namespace Kas::Standin {

/// The list of answers, or the title's menu, where the core draws them. Long lists scroll.
class RowList {
 public:
  explicit RowList(const SpeechWindow& window) : window_(window) {}

  /// Reads a line `rows` or `items`, which says how answers or the title's menu look. Returns false for other lines.
  bool Configure(const Line& line);

  struct Row {
    std::u16string Text;
    bool WasTaken = false;
    std::string Detail = "";   // the window shows it while the row is selected
    std::string Picture = "";  // shown next to the list meanwhile: a person, or a wide picture
    bool IsTextOnly = false;   // choosing it does nothing
    bool HasVoice = false;     // choosing it plays a voice
  };
  enum class Kind { Answers, Title };
  void Show(std::vector<Row> rows, Kind kind = Kind::Answers);
  void Close() { rows_.clear(); }
  void Highlight(int row);
  int Find(const Game::KasVector2& touch) const;  // the row at this position on the core's screen; -1 for none

  void Draw(Canvas& canvas, Pictures& pictures, float bottomShift) const;

 private:
  struct Look {
    std::string Picture;       // behind each answer; PICTURE-lit is behind the selected row
    float X, Y, StepX, StepY;  // the first row's centre, and the distance to the next one's
    float TextX;               // where the text begins, from the row's centre
    Rgb Color, LitColor;
  };
  const Look& GetLook() const { return kind_ == Kind::Title ? titleLook_ : look_; }
  int GetCountInView() const { return std::min(int(rows_.size()), maxInView_); }
  bool IsCompact() const { return kind_ == Kind::Title && GetCountInView() > maxAboveWindow; }
  float GetHeight() const;  // of a row, relative to the usual height
  Point GetMiddle(int row) const;
  void DrawBeside(Canvas& canvas, Pictures& pictures, float bottomShift) const;

  static constexpr int maxAboveWindow = 4, maxWithoutWindow = 6, maxOfTitle = 7;
  // If a story has no lines `rows` and `items`, its lists are text without pictures, in the same positions.
  static constexpr Rgb lamp{0xFF, 0xC6, 0x5A};
  Look look_{"", 1404, 264, 0, 120, -324, {}, lamp}, titleLook_{"", 312, 702, 0, 96, -144, {}, lamp};

  const SpeechWindow& window_;
  std::vector<Row> rows_;
  Kind kind_{};
  int highlighted_ = 0, firstInView_ = 0, maxInView_ = 0;
};

}  // namespace Kas::Standin
