#pragma once

#include "core/SharedRecords.h"
#include "protocol/game/DrawFrame.h"
#include "standin/Pictures.h"
#include "standin/Text.h"

namespace Kas::Standin {

struct Line;

/// A place on a screen of 1920 x 1080, from its top left corner. Other screens show more around it.
struct Area {
  float X = 0, Y = 0, Width = 0, Height = 0;
  static Area Read(const Line& line, std::string_view text);  // "20,40,300,200"
};

struct Rgb {
  uint8_t R = 255, G = 255, B = 255;
  static Rgb Read(const Line& line, size_t index, std::string_view otherwise = "");  // "#F6EEDD"
};
/// What a title's words on paper are written in.
constexpr Rgb GetInk(bool isKa1) { return isKa1 ? Rgb{0x14, 0x1F, 0x45} : Rgb{0x12, 0x3B, 0x36}; }

struct Place {
  float X = 0, Y = 0;
};

/// A person's picture, where what stands at the bottom stands lower by this.
inline Area GetPersonArea(float drop) { return {360, drop, 0, 0}; }

/// What lies over what.
namespace Order {
constexpr int Room = 90, People = 100, Cover = 148, Beside = 149, Shade = 150, Window = 200, Label = 210, Text = 300,
              Rows = 400, Notice = 800, Fade = 900;
}

/// Of a motion that comes to rest: how far it is.
inline float EaseOut(float part) { return 1 - (1 - part) * (1 - part) * (1 - part); }

/// Gathers one frame's picture into the records that the front end reads.
class Canvas {
 public:
  using Letter = Game::DrawFrame::FontInfo;
  enum Box { Speech, Label, Rows, Games, Notice, Hands, Chatter };  // of text, which fade and stack on their own
  static constexpr int BoxCount = 256;

  Canvas(SpriteMem* sprites, FontControlInfoMem* boxes, bool isEnglish, Rgb ink = GetInk(true))
      : sprites_(sprites), boxes_(boxes), isEnglish_(isEnglish), ink_(ink) {}

  /// The core's screen space, in which touches come, and back.
  static Place FromCore(const Game::KasVector2& place);
  static Game::KasVector2 ToCore(Place place);

  void Begin(const Game::DrawFrame& frame);
  /// What is drawn from now on is turned clockwise around this place, until the next Turn.
  void Turn(float degrees = 0, Place middle = {});
  /// At its own size, unless the area has one. What is written next lies on it: letters wait until it's loaded, too.
  bool Draw(const Pictures::Picture& picture, Area area, float alpha, int order, bool isBackground = false);
  /// Its lower edge moved to the right, as cloth does in the wind.
  void DrawLeaning(const Pictures::Picture& picture, Area area, float lean, float alpha, int order, bool isBackground);
  /// Darker, as if seen through this colour.
  void DrawTinted(const Pictures::Picture& picture, Area area, Rgb tint, float alpha, int order);
  void DrawEndless(const Pictures::Picture& picture, Place corner, float alpha, int order);
  void DrawPart(const Pictures::Picture& picture, Area area, float alpha, int order, float shownHeight);
  void Fill(Area area, Rgb color, float topAlpha, float bottomAlpha, int order);
  void Write(std::u16string_view text, float x, float baseline, float size, Weight weight, Rgb color, float alpha,
             int box);
  void WriteCentred(std::u16string_view text, float x, float baseline, float size, Weight weight, Rgb color,
                    float alpha, int box);
  /// A letter as a mirror shows it, centred on x.
  void WriteMirrored(char16_t letter, float x, float baseline, float size, Rgb color, int box);
  void SetBox(int box, float alpha, int order);

  /// Records as they are.
  void Add(const SpriteMem& sprite, bool isBackground) { Take(isBackground) = sprite; }
  void SetBox(int box, const FontControlInfoMem& control) { boxes_[box] = control; }
  /// Letters side by side, all with the first one's fields; with its code as well, if it has one.
  void Write(std::u16string_view text, Letter letter);
  void End(FrontEnd& frontEnd);

 private:
  float GetBaseSize(Weight weight) const { return weight == Weight::Bold ? 49 : isEnglish_ ? 23 : 31; }
  SpriteMem& Take(bool isBackground);  // the next free one
  SpriteMem& Add(bool isBackground, Area area, int order);
  Game::KasVector2 Turned(float x, float y) const;  // of the core
  Letter MakeLetter(float x, float baseline, float size, Weight weight, Rgb color, float alpha, int box);

  SpriteMem* sprites_;
  FontControlInfoMem* boxes_;
  bool isEnglish_;
  Rgb ink_;  // of the log
  int counts_[2] = {};
  bool isPictureThere_ = true;  // the last one that was drawn
  float degrees_ = 0, sine_ = 0, cosine_ = 1;
  Game::KasVector2 middle_;
  Game::DrawFrame frame_;
  std::vector<uint32_t> colors_;  // a font type each
  size_t sentColors_ = 0;
};

}  // namespace Kas::Standin
