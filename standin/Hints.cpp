#include "standin/Hints.h"

namespace Kas::Standin {

bool Hints::Configure(const Line& line) {
  if (line.Command != "hints") return false;
  place_ = {line.GetNumber(0, 0), line.GetNumber(1, 0), line.GetNumber(2, 0)};
  return true;
}

/// The sign takes the place of the small buttons above the window, and fades with it; without a window, it stands at
/// the bottom edge. Players with keys or a pad always see when auto mode is on.
void Hints::Draw(Canvas& canvas, Pictures& pictures, float bottomShift) const {
  bool isPlaced = place_.Right > 0;  // otherwise, the story has no line `hints`
  if (!isPlaced || (!areShown_ && !(window_.IsAuto() && showsAutoMode_ && window_.IsNextMarkShown()))) return;
  bool isLow = !window_.IsShown();
  if ((isLow || window_.IsHidden()) && pictureName_.empty()) return;
  auto* reading = window_.IsAuto() ? "hint-auto" : hasWayBack_ ? "hint-again" : "hint-read";
  auto name = languageFolder_ + (pictureName_.empty() ? reading : pictureName_);
  float alpha = isLow ? 1 : window_.GetAlpha(), right = isLow ? place_.LowRight : place_.Right;
  for (auto* device : Pictures::DeviceSuffixes) {
    auto& picture = pictures.Get(name + device);
    float y = isLow ? 1080 - float(picture.Height) : place_.Y;
    canvas.Draw(picture, {right - float(picture.Width), y + bottomShift, 0, 0}, alpha, Order::Window - 1);
  }
}

}  // namespace Kas::Standin
