#include "standin/Notice.h"

#include <algorithm>

namespace Kas::Standin {

bool Notice::Configure(const Line& line) {
  if (line.Command != "notice") return false;
  auto number = [&](size_t index) { return line.GetNumber(index, 0); };
  look_ = {number(0), number(1),          number(2),
           number(3), Rgb::Read(line, 4), {number(5), number(6), number(7), number(8)}};
  return true;
}

void Notice::Show(std::string_view text, std::string picture, bool isBeside) {
  Show("notice", isBeside);
  text_ = ToUtf16(text), picture_ = std::move(picture);
}

void Notice::Show(std::string card, bool isBeside) {
  card_ = std::move(card), text_.clear(), picture_.clear(), age_ = 0;
  isBeside_ = isBeside;
}

void Notice::Draw(Canvas& canvas, Pictures& pictures, float bottomShift) {
  constexpr float shownSeconds = 2.5f, slideSeconds = 0.2f;
  canvas.SetBox(Canvas::Notice, text_.empty() ? 0 : 1, Order::Notice + 2);
  if (card_.empty()) return;
  auto& picture = pictures.Get(languageFolder_ + card_);
  if (!picture.IsReady) return;
  age_ += 1 / 60.f;
  float shown = EaseOut(std::clamp(std::min(age_, shownSeconds + 2 * slideSeconds - age_) / slideSeconds, 0.f, 1.f));
  Area card{look_.X, 0, float(picture.Width), float(picture.Height)};
  if (!isBeside_) card.X = (1920 - card.Width) / 2;
  card.Y = (shown - 1) * card.Height - bottomShift;
  canvas.Draw(picture, card, 1, Order::Notice);
  if (!text_.empty()) {
    float shiftX = card.X - look_.X;
    Area area{look_.Picture.X + shiftX, look_.Picture.Y + card.Y, look_.Picture.Width, look_.Picture.Height};
    canvas.SetRotation(-8, {area.X + area.Width / 2, area.Y + area.Height / 2});
    canvas.Draw(pictures.Get(picture_), area, 1, Order::Notice + 1);
    canvas.SetRotation();
    canvas.Write(text_, look_.TextX + shiftX, card.Y + look_.Y, look_.Size, Weight::Bold, look_.Color, 1,
                 Canvas::Notice);
  }
  if (shown <= 0) card_.clear(), text_.clear();
}

}  // namespace Kas::Standin
