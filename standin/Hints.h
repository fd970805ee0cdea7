#pragma once

#include "standin/SpeechWindow.h"

namespace Kas::Standin {

/// Signs that tell which button does what, for those who see no buttons: one for reading, and one for what is open.
class Hints {
 public:
  Hints(const SpeechWindow& window, std::string languageFolder)
      : window_(window), languageFolder_(std::move(languageFolder)) {}

  /// "hints" says where they are.
  bool Configure(const Line& line);

  void Show(bool areShown) { areShown_ = areShown; }
  void Set(std::string picture) { open_ = std::move(picture); }  // for what is open; empty: for reading
  void TellWayBack(bool tells) { hasWayBack_ = tells; }          // beside reading on, in place of the menu
  bool HasWayBack() const { return hasWayBack_; }
  void TellAuto(bool tells) { tellsAuto_ = tells; }  // that the story reads on by itself, also without hints

  void Draw(Canvas& canvas, Pictures& pictures, float drop) const;

 private:
  const SpeechWindow& window_;
  std::string languageFolder_, open_;
  struct {
    float Right = 0, Y = 0, LowRight = 0;  // above the window; at the screen's lower edge
  } place_;
  bool areShown_ = false, hasWayBack_ = false, tellsAuto_ = false;
};

}  // namespace Kas::Standin
