#pragma once

#include <optional>

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// A picture at its place, and how it moves there.
struct Piece {
  std::string Picture, Motion;
  float X = 0, Y = 0;

  static Piece Read(const Line& line, size_t first = 0);  // "PICTURE X Y sway"
};

/// Who speaks, and what is being said: it's written letter by letter.
class SpeechWindow {
 public:
  /// Lines such as "window PICTURE X Y unroll" say how it looks.
  bool Configure(const Line& line);

  void Say(std::string_view speaker, std::string_view text);
  /// A long text's lines, as many at a time as the window holds.
  static std::vector<std::string> GetPages(std::string_view text);
  void WriteAll() {
    if (isThere_) now_.Written = 1e6f;
  }
  bool IsWritten() const;
  void ShowNext(bool isShown) { now_.IsNextShown = isShown; }  // the mark that waits, also without a window
  bool IsNextShown() const { return now_.IsNextShown; }
  void ShowAuto(bool isAuto) { isAuto_ = isAuto; }  // the story reads on by itself
  bool IsAuto() const { return isAuto_; }
  /// At once, or while a page comes to cover it.
  void Hide(bool isHidden, float seconds = 0) {
    now_.IsHidden = isHidden;
    staying_ = int(seconds * 60);
  }
  bool IsHidden() const { return now_.IsHidden; }
  void Close() { now_.IsOpen = now_.IsNextShown = false; }
  bool IsOpen() const { return now_.IsOpen; }
  bool IsShown() const { return openness_ > 0; }  // while it closes as well
  float GetAlpha() const { return std::min(1.f, openness_ * 2); }

  /// What is in the window, to bring it back after something else was there.
  struct Speech {
    std::u16string Speaker, Text;
    float Written = 0;  // letters so far
    bool IsOpen = false, IsHidden = false, IsNextShown = false;
  };
  const Speech& GetSpeech() const { return now_; }
  void SetSpeech(Speech speech);

  Rgb GetShade() const { return shade_.value_or(Rgb{0, 0, 0}); }  // the title's darkness

  /// Once for each frame. Its place is as much lower as the screen's edge.
  void Draw(Canvas& canvas, Pictures& pictures, float drop);
  /// A picture that opens as the window does.
  void DrawOpening(Canvas& canvas, const Pictures::Picture& picture, Area area, float openness) const;

 private:
  void BreakWords();
  float GetLineHeight() const { return text_.LineHeight * textScale_; }
  float GetFirstBaseline() const;
  void DrawSpeech(Canvas& canvas, Pictures& pictures, float drop);
  void DrawNext(Canvas& canvas, Pictures& pictures, float drop) const;

  Piece window_, label_, next_;
  float nextApart_ = 0;  // a second mark, while the story reads on by itself; 0 for none
  struct {
    float X = 240, Y = 880, Size = 44, LineHeight = 72, Width = 1440;
    Rgb Color;
  } text_;
  struct {
    float X = 408, Y = 782, Size = 38;
    Rgb Color;
  } name_;
  std::optional<Rgb> shade_;

  Speech now_;
  std::vector<std::u16string> lines_;  // of the text, as the window holds them
  float textScale_ = 1, pace_ = 1;     // letters in each frame
  float openness_ = 0;
  bool isAuto_ = false;
  bool isThere_ = true;  // its picture: before that, nothing is written that nobody could read
  int staying_ = 0;      // frames until it is hidden
  int frame_ = 0;
};

}  // namespace Kas::Standin
