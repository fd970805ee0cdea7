#pragma once

#include "standin/Canvas.h"
#include "standin/Script.h"

namespace Kas::Standin {

/// A card that hangs from the top edge for some seconds and says what the player has gained, with a small picture. It
/// is in the middle, or next to the person on the screen.
class Notice {
 public:
  explicit Notice(std::string languageFolder) : languageFolder_(std::move(languageFolder)) {}

  /// Reads the layout of the card from a line `notice`. Returns false for other lines.
  bool Configure(const Line& line);

  void Show(std::string_view text, std::string picture, bool isBeside);
  /// Shows a card whose picture already contains the words. It comes from the language's folder.
  void Show(std::string card, bool isBeside);
  bool IsShown() const { return !card_.empty(); }

  void Draw(Canvas& canvas, Pictures& pictures, float bottomShift);

 private:
  struct {
    float X = 0, TextX = 156, Y = 96, Size = 44;
    Rgb Color;
    Area Picture{45, 22, 77, 96};
  } look_;
  std::string languageFolder_, card_, picture_;
  std::u16string text_;
  float age_ = 0;  // seconds
  bool isBeside_ = false;
};

}  // namespace Kas::Standin
