#pragma once

#include "standin/SpeechWindow.h"

namespace Kas::Standin {

/// Answers that no screen draws, or the title's menu. Of a long list, some rows are in view.
class RowList {
 public:
  explicit RowList(const SpeechWindow& window) : window_(window) {}

  /// "rows" and "items" say how answers and the title's menu look.
  bool Configure(const Line& line);

  struct Row {
    std::u16string Text;
    bool WasTaken = false;
    std::string Detail = "";   // stands in the window while the row is chosen
    std::string Picture = "";  // the same beside the list: a person, or something wide
    bool IsToRead = false;     // it leads nowhere
    bool IsToHear = false;     // somebody speaks
  };
  enum class Kind { Answers, Title };
  void Show(std::vector<Row> rows, Kind kind = Kind::Answers);
  void Close() { rows_.clear(); }
  void Highlight(int row);
  int Find(const Game::KasVector2& touch) const;  // at a place in the core's screen space; -1 for none

  void Draw(Canvas& canvas, Pictures& pictures, float drop) const;

 private:
  struct Look {
    std::string Picture;       // and PICTURE-lit; both lie centred on their row
    float X, Y, StepX, StepY;  // the first row's middle, and the way to the next
    float TextX;               // from the middle
    Rgb Color, LitColor;
  };
  const Look& GetLook() const { return kind_ == Kind::Title ? titleLook_ : look_; }
  int GetCountInView() const { return std::min(int(rows_.size()), most_); }
  bool AreClose() const { return kind_ == Kind::Title && GetCountInView() > mostAboveWindow; }
  float GetHeight() const;        // a part of the usual one
  Place GetPlace(int row) const;  // its middle
  void DrawBeside(Canvas& canvas, Pictures& pictures, float drop) const;

  static constexpr int mostAboveWindow = 4, mostWithoutWindow = 6, mostOfTitle = 7;
  // A story without such pictures has words in the same places.
  static constexpr Rgb lamp{0xFF, 0xC6, 0x5A};
  Look look_{"", 1404, 264, 0, 120, -324, {}, lamp}, titleLook_{"", 312, 702, 0, 96, -144, {}, lamp};

  const SpeechWindow& window_;
  std::vector<Row> rows_;
  Kind kind_{};
  int highlighted_ = 0, first_ = 0, most_ = 0;  // the last two: in view
};

}  // namespace Kas::Standin
