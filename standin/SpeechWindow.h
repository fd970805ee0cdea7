#pragma once

#include <optional>

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// A picture at its place, and how it moves there.
struct Piece {
  std::string Picture, Motion;
  float X = 0, Y = 0;

  static Piece Read(const Line& line, size_t first = 0);  // `PICTURE X Y sway`
};

/// The message window: shows who speaks, and writes what they say character by character.
class SpeechWindow {
 public:
  /// Reads a line such as `window PICTURE X Y unroll`, which says how the window looks. Returns false for other lines.
  bool Configure(const Line& line);

  void Say(std::string_view speaker, std::string_view text);
  /// Splits a long text into pages that fit into the window.
  static std::vector<std::string> GetPages(std::string_view text);
  void WriteAll() {
    if (isPictureReady_) speech_.Written = 1e6f;
  }
  bool IsWritten() const;
  /// Shows or hides the mark that asks for a tap. It is also shown without a window.
  void ShowNextMark(bool isShown) { speech_.IsNextMarkShown = isShown; }
  bool IsNextMarkShown() const { return speech_.IsNextMarkShown; }
  void ShowAuto(bool isAuto) { isAuto_ = isAuto; }  // the story continues by itself
  bool IsAuto() const { return isAuto_; }
  /// Hides the window or shows it again. If a page is going to cover it, it stays visible for these seconds.
  void Hide(bool isHidden, float seconds = 0) {
    speech_.IsHidden = isHidden;
    framesUntilHidden_ = int(seconds * 60);
  }
  bool IsHidden() const { return speech_.IsHidden; }
  void Close() { speech_.IsOpen = speech_.IsNextMarkShown = false; }
  bool IsOpen() const { return speech_.IsOpen; }
  bool IsShown() const { return openness_ > 0; }  // also while it closes
  float GetAlpha() const { return std::min(1.f, openness_ * 2); }

  /// The window's content, kept to show it again after something else was there.
  struct Speech {
    std::u16string Speaker, Text;
    float Written = 0;  // how many characters are written so far
    bool IsOpen = false, IsHidden = false, IsNextMarkShown = false;
  };
  const Speech& GetSpeech() const { return speech_; }
  void SetSpeech(Speech speech);

  Rgb GetShade() const { return shade_.value_or(Rgb{0, 0, 0}); }  // the title's colour for darkened pictures

  /// Draws the window. Call it in each frame. `bottomShift` is how much lower the screen's bottom edge is than usual,
  /// and the window with it.
  void Draw(Canvas& canvas, Pictures& pictures, float bottomShift);
  /// Draws a picture that opens as the window does.
  void DrawOpening(Canvas& canvas, const Pictures::Picture& picture, Area area, float openness) const;

 private:
  void BreakWords();
  float GetLineHeight() const { return text_.LineHeight * textScale_; }
  float GetFirstBaseline() const;
  void DrawSpeech(Canvas& canvas, Pictures& pictures, float bottomShift);
  void DrawNextMark(Canvas& canvas, Pictures& pictures, float bottomShift) const;

  Piece window_, label_, nextMark_;
  float secondMarkDistance_ = 0;  // in auto mode, the distance to a second mark; 0 for none
  struct {
    float X = 240, Y = 880, Size = 44, LineHeight = 72, Width = 1440;
    Rgb Color;
  } text_;
  struct {
    float X = 408, Y = 782, Size = 38;
    Rgb Color;
  } name_;
  std::optional<Rgb> shade_;

  Speech speech_;
  std::vector<std::u16string> lines_;  // the text, broken into the window's lines
  float textScale_ = 1, pace_ = 1;     // pace_ is in characters per frame
  float openness_ = 0;
  bool isAuto_ = false;
  bool isPictureReady_ = true;  // its picture is loaded: before that, no text is written
  int framesUntilHidden_ = 0;
  int frame_ = 0;
};

}  // namespace Kas::Standin
