#include "standin/Hints.h"

namespace Kas::Standin {

bool Hints::Configure(const Line& line) {
  if (line.Command != "hints") return false;
  place_ = {line.GetNumber(0, 0), line.GetNumber(1, 0), line.GetNumber(2, 0)};
  return true;
}

/// In place of the small buttons above the window, and with it; otherwise at the lower edge. Whoever has buttons in
/// hand always reads that the story goes on by itself.
void Hints::Draw(Canvas& canvas, Pictures& pictures, float drop) const {
  bool isPlaced = place_.Right > 0;  // a story may bring none
  if (!isPlaced || (!areShown_ && !(window_.IsAuto() && tellsAuto_ && window_.IsNextShown()))) return;
  bool isLow = !window_.IsShown();
  if ((isLow || window_.IsHidden()) && open_.empty()) return;
  auto* reading = window_.IsAuto() ? "hint-auto" : hasWayBack_ ? "hint-again" : "hint-read";
  auto name = languageFolder_ + (open_.empty() ? reading : open_);
  float alpha = isLow ? 1 : window_.GetAlpha(), right = isLow ? place_.LowRight : place_.Right;
  for (auto* device : Pictures::Devices) {
    auto& picture = pictures.Get(name + device);
    float y = isLow ? 1080 - float(picture.Height) : place_.Y;
    canvas.Draw(picture, {right - float(picture.Width), y + drop, 0, 0}, alpha, Order::Window - 1);
  }
}

}  // namespace Kas::Standin
