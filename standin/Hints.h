#pragma once

#include "standin/SpeechWindow.h"

namespace Kas::Standin {

/// A sign that shows what each key or pad button does, for players who see no buttons on the screen. There is one for
/// reading, and others for lists and large pictures.
class Hints {
 public:
  Hints(const SpeechWindow& window, std::string languageFolder)
      : window_(window), languageFolder_(std::move(languageFolder)) {}

  /// Reads a line `hints`, which says where the sign is. Returns false for other lines.
  bool Configure(const Line& line);

  void Show(bool areShown) { areShown_ = areShown; }
  /// Sets the sign for a list or a large picture. An empty name brings back the sign for reading.
  void SetPicture(std::string name) { pictureName_ = std::move(name); }
  void ShowWayBack(bool isShown) { hasWayBack_ = isShown; }  // shows the way back instead of the menu
  bool HasWayBack() const { return hasWayBack_; }
  /// Shows the sign for auto mode, even if the others are hidden.
  void ShowAutoMode(bool isShown) { showsAutoMode_ = isShown; }

  void Draw(Canvas& canvas, Pictures& pictures, float bottomShift) const;

 private:
  const SpeechWindow& window_;
  std::string languageFolder_, pictureName_;
  struct {
    float Right = 0, Y = 0, LowRight = 0;  // the first two above the window; the last at the screen's bottom edge
  } place_;
  bool areShown_ = false, hasWayBack_ = false, showsAutoMode_ = false;
};

}  // namespace Kas::Standin
