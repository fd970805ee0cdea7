#pragma once

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// Hangs from the top edge for a while, with a small picture of what was gained: beside the person, or in the middle.
class Notice {
 public:
  explicit Notice(std::string languageFolder) : languageFolder_(std::move(languageFolder)) {}

  /// "notice" says how it looks.
  bool Configure(const Line& line);

  void Show(std::string_view text, std::string picture, bool isBeside);
  /// A card that has its own words in it, from lang/.
  void Show(std::string card, bool isBeside);
  bool IsShown() const { return !card_.empty(); }

  void Draw(Canvas& canvas, Pictures& pictures, float drop);

 private:
  struct {
    float X = 0, TextX = 0, Y = 96, Size = 44;
    Rgb Color;
    Area Picture;
  } look_;
  std::string languageFolder_, card_, picture_;
  std::u16string text_;
  float age_ = 0;  // seconds
  bool isBeside_ = false;
};

}  // namespace Kas::Standin
