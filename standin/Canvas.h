#pragma once

#include "core/SharedRecords.h"
#include "protocol/game/DrawFrame.h"
#include "standin/Pictures.h"
#include "standin/Text.h"

namespace Kas::Standin {

struct Line;

/// An area on a screen of 1920 x 1080, measured from its top left corner. Screens of another shape show more around it.
struct Area {
  float X = 0, Y = 0, Width = 0, Height = 0;
  static Area Read(const Line& line, std::string_view text);  // `20,40,300,200`
};

struct Rgb {
  uint8_t R = 255, G = 255, B = 255;
  static Rgb Read(const Line& line, size_t index, std::string_view fallback = "");  // `#F6EEDD`
};
/// Returns the colour in which a title writes on paper.
constexpr Rgb GetInk(bool isKa1) { return isKa1 ? Rgb{0x14, 0x1F, 0x45} : Rgb{0x12, 0x3B, 0x36}; }

/// A position on the same screen.
struct Point {
  float X = 0, Y = 0;
};

/// Returns where a person's picture is drawn. On a tall screen, it is lower by `bottomShift`.
inline Area GetPersonArea(float bottomShift) { return {360, bottomShift, 0, 0}; }

/// Draw orders. Things with a higher one cover those with a lower one.
namespace Order {
constexpr int Room = 90, People = 100, Cover = 148, Beside = 149, Shade = 150, Window = 200, Label = 210, Text = 300,
              Rows = 400, Notice = 800, Fade = 900;
}

/// Makes a motion slow down towards its end: returns how much of the way is done after the part `t` of the time.
inline float EaseOut(float t) { return 1 - (1 - t) * (1 - t) * (1 - t); }

/// The picture of a frame, as the sprites, text boxes and glyphs that the front end reads.
class Canvas {
 public:
  using Letter = Game::DrawFrame::FontInfo;
  /// Text boxes: each has its own alpha and draw order.
  enum Box { Speech, Label, Rows, Games, Notice, ButtonHelp, Chatter };
  static constexpr int BoxCount = 256;

  Canvas(SpriteMem* sprites, FontControlInfoMem* boxes, bool isEnglish, Rgb ink = GetInk(true))
      : sprites_(sprites), boxes_(boxes), isEnglish_(isEnglish), ink_(ink) {}

  /// Convert positions from and to the core's screen space, in which the front end reports touches.
  static Point FromCore(const Game::KasVector2& point);
  static Game::KasVector2 ToCore(Point point);

  void Begin(const Game::DrawFrame& frame);
  /// Turns everything that is drawn from now on clockwise around this position. The next call replaces it.
  void SetRotation(float degrees = 0, Point middle = {});
  /// Draws a picture at its own size, unless the area has one. Until the picture is loaded, text that is written after
  /// it isn't shown either.
  bool Draw(const Pictures::Picture& picture, Area area, float alpha, int order, bool isBackground = false);
  /// Draws a picture with its bottom edge shifted to the right, like cloth in the wind.
  void DrawSkewed(const Pictures::Picture& picture, Area area, float lean, float alpha, int order, bool isBackground);
  /// Draws a picture multiplied by this colour.
  void DrawTinted(const Pictures::Picture& picture, Area area, Rgb tint, float alpha, int order);
  void DrawTiled(const Pictures::Picture& picture, Point corner, float alpha, int order);
  void DrawPart(const Pictures::Picture& picture, Area area, float alpha, int order, float shownHeight);
  void Fill(Area area, Rgb color, float topAlpha, float bottomAlpha, int order);
  void Write(std::u16string_view text, float x, float baseline, float size, Weight weight, Rgb color, float alpha,
             int box);
  void WriteCentred(std::u16string_view text, float x, float baseline, float size, Weight weight, Rgb color,
                    float alpha, int box);
  /// Writes a glyph as a mirror shows it, centred on x.
  void WriteMirrored(char16_t letter, float x, float baseline, float size, Rgb color, int box);
  void SetBox(int box, float alpha, int order);

  /// Add records that a story has set itself, unchanged.
  void Add(const SpriteMem& sprite, bool isBackground) { TakeSprite(isBackground) = sprite; }
  void SetBox(int box, const FontControlInfoMem& control) { boxes_[box] = control; }
  /// Writes a text whose glyphs all have the fields of the given one. If that has a character code, it replaces each
  /// character of the text.
  void Write(std::u16string_view text, Letter letter);
  void End(FrontEnd& frontEnd);

 private:
  float GetBaseSize(Weight weight) const { return weight == Weight::Bold ? 49 : isEnglish_ ? 23 : 31; }
  SpriteMem& TakeSprite(bool isBackground);  // returns the next unused sprite
  SpriteMem& Add(bool isBackground, Area area, int order);
  Game::KasVector2 Rotate(float x, float y) const;  // in the core's screen space
  Letter MakeLetter(float x, float baseline, float size, Weight weight, Rgb color, float alpha, int box);

  SpriteMem* sprites_;
  FontControlInfoMem* boxes_;
  bool isEnglish_;
  Rgb ink_;  // the colour of the log's text
  int counts_[2] = {};
  bool isPictureLoaded_ = true;  // whether the picture that was drawn last is loaded
  float degrees_ = 0, sine_ = 0, cosine_ = 1;
  Game::KasVector2 middle_;
  Game::DrawFrame frame_;
  std::vector<uint32_t> colors_;  // each is a font type for the front end
  size_t sentColors_ = 0;
};

}  // namespace Kas::Standin
