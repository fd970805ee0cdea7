#include <algorithm>
#include <cmath>

#include "standin/games/Needle.h"
#include "standin/games/Spell.h"

namespace Kas::Standin {

/// Title 1: letters sail by on paper boats, in three rows.
class BoatSpell : public Spell {
 public:
  BoatSpell(Menus& menus, const Line& line) : Spell(menus, line) {}

 private:
  Letter Drift(int number, int count, float seconds) const override;
  float GetHitRadius() const override { return 110; }
  /// Whether a letter is behind Suzu, who folds the boats, if the story has her. On tall screens, she stands lower, and
  /// the far rows pass above her.
  bool IsHidden(const Letter& letter) const override {
    constexpr float hair = 330;  // top of her hair
    bool isBeside = letter.Middle.X <= 110 || letter.Middle.X >= 440;
    bool hasSuzu = session_.Stage.Pictures.Get("suzu").Width > 0;
    return hasSuzu && !isBeside && letter.Middle.Y + 60 * letter.Scale > hair + session_.Stage.GetBottomShift();
  }
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawWord(Canvas& canvas, Pictures& pictures);
  Point GetPoint(size_t letter) const;
};

/// Letters in the near rows are larger, and faster.
BoatSpell::Letter BoatSpell::Drift(int number, int count, float seconds) const {
  constexpr struct { float Y, Scale, Speed; } rows[] = {{388, 0.95f, 60}, {540, 1.2f, -80}, {716, 1.5f, 105}};
  float sideMargin = session_.Stage.GetSideMargin(), trackLength = 2400 + 2 * sideMargin,
        trackStart = -220 - sideMargin;
  int row = (number * 2 + 2) % 3, inRow = (count + 2) / 3;
  auto& [y, scale, speed] = rows[row];
  float start = (float(number / 3) + 0.25f * float(row)) * trackLength / float(inRow);
  float x = std::fmod(std::fmod(start + 1300 + speed * seconds, trackLength) + trackLength, trackLength) + trackStart;
  return {0, {x, y + 8 * std::sin(seconds * 1.3f + float(number))}, scale, number};
}

Point BoatSpell::GetPoint(size_t letter) const {
  float step = word_.size() > 6 ? 156 : 168;
  return {960 + step * (float(letter) - float(word_.size()) / 2) + (step - 144) / 2, 864};
}

void BoatSpell::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  constexpr Rgb vat{0x14, 0x1F, 0x45}, madder{0xB5, 0x40, 0x2B};
  canvas.Draw(pictures.Get("games/stream"), {-210, -180, 0, 0}, 1, order);
  canvas.DrawTiled(pictures.Get("games/river"), {-210 - std::fmod(float(Get(Key::Drift)) / 4, 390.f), 120}, 0.7f,
                   order);
  auto letters = GetLetters(true);
  std::stable_sort(letters.begin(), letters.end(), [](auto& one, auto& other) { return one.Scale < other.Scale; });
  for (auto& letter : letters) {
    auto& [code, middle, scale, number] = letter;
    bool isHit = flyingLetter_ && flyingLetter_->Number == number;
    Area area{middle.X - 140 * scale, middle.Y - 110 * scale, 284 * scale, 180 * scale};
    canvas.Draw(pictures.Get("games/boat"), area, 1, order + 1 + int(scale * 2));
    if (IsHidden(letter) || (isHit && flightProgress_ > 0.5f)) continue;  // text is drawn over whatever should hide it
    canvas.WriteCentred({&code, 1}, middle.X, middle.Y + 36 * scale, 60 * scale, Weight::Bold, isHit ? madder : vat, 1,
                        Canvas::Games);
  }
  canvas.Draw(pictures.Get("games/shade"), {-210, 700, 2340, 560}, 0.8f, order + 6);
  canvas.Draw(pictures.Get("suzu"), {20, 200 + session_.Stage.GetBottomShift(), 0, 0}, 1, order + 7);
  DrawWord(canvas, pictures);
  DrawHeader(canvas, pictures);
  aim_.Draw(canvas, pictures, order + 29);
}

/// Draws the word. A letter that was hit comes down to it on the thread.
void BoatSpell::DrawWord(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder + 8;
  constexpr Rgb vat{0x14, 0x1F, 0x45}, cotton{0xF6, 0xEE, 0xDD};
  for (size_t i = 0; i < word_.size(); ++i) {
    auto corner = GetPoint(i);
    bool isNext = i == firstWanted_ + GetFound();
    auto* picture = IsFilled(i) ? "games/letter" : isNext ? "games/letter-next" : "games/letter-none";
    canvas.Draw(pictures.Get(picture), {corner.X - 4, corner.Y - 4, 0, 0}, 1, order);
    if (IsFilled(i)) canvas.WriteCentred({&word_[i], 1}, corner.X + 72, 968, 92, Weight::Bold, vat, 1, Canvas::Games);
  }
  if (!flyingLetter_) return;
  auto to = GetPoint(firstWanted_ + GetFound());
  Point from{to.X + 72, to.Y + 20};
  float out = std::min(flightProgress_ * 2, 1.f), back = std::max(flightProgress_ * 2 - 1, 0.f);
  Point tip{std::lerp(from.X, flyingLetter_->Middle.X, out - back),
            std::lerp(from.Y, flyingLetter_->Middle.Y, out - back)};
  DrawNeedle(canvas, pictures, from, tip, order + 1);
  if (back > 0)
    canvas.WriteCentred({&flyingLetter_->Code, 1}, tip.X, tip.Y + 30, 92, Weight::Bold, cotton, 1, Canvas::Games);
}

static const RegisterGame<BoatSpell> registered("spell", RegisterGameBase::First);

}  // namespace Kas::Standin
