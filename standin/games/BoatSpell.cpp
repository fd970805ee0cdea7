#include <algorithm>
#include <cmath>

#include "standin/games/Needle.h"
#include "standin/games/Spell.h"

namespace Kas::Standin {

/// The Ninth Blue: letters sail by on paper boats, in three rows.
class BoatSpell : public Spell {
 public:
  BoatSpell(Menus& menus, const Line& line) : Spell(menus, line) {}

 private:
  Letter Drift(int number, int count, float seconds) const override;
  float GetReach() const override { return 110; }
  /// Behind Suzu, who folds them, where a story has her. On high screens she stands lower, and the far rows pass above.
  bool IsHidden(const Letter& letter) const override {
    constexpr float hair = 330;  // its top
    bool isBeside = letter.Middle.X <= 110 || letter.Middle.X >= 440;
    bool isThere = session_.Stage.Pictures.Get("suzu").Width > 0;
    return isThere && !isBeside && letter.Middle.Y + 60 * letter.Scale > hair + session_.Stage.GetDrop();
  }
  void Draw(Canvas& canvas, Pictures& pictures) override;
  void DrawWord(Canvas& canvas, Pictures& pictures);
  Place GetPlace(size_t letter) const;
};

/// The near ones are larger, and faster.
BoatSpell::Letter BoatSpell::Drift(int number, int count, float seconds) const {
  constexpr struct { float Y, Scale, Speed; } rows[] = {{388, 0.95f, 60}, {540, 1.2f, -80}, {716, 1.5f, 105}};
  float reach = session_.Stage.GetReach(), way = 2400 + 2 * reach, behind = -220 - reach;
  int row = (number * 2 + 2) % 3, inRow = (count + 2) / 3;
  auto& [y, scale, speed] = rows[row];
  float start = (float(number / 3) + 0.25f * float(row)) * way / float(inRow);
  float x = std::fmod(std::fmod(start + 1300 + speed * seconds, way) + way, way) + behind;
  return {0, {x, y + 8 * std::sin(seconds * 1.3f + float(number))}, scale, number};
}

Place BoatSpell::GetPlace(size_t letter) const {
  float step = word_.size() > 6 ? 156 : 168;
  return {960 + step * (float(letter) - float(word_.size()) / 2) + (step - 144) / 2, 864};
}

void BoatSpell::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder;
  constexpr Rgb vat{0x14, 0x1F, 0x45}, madder{0xB5, 0x40, 0x2B};
  canvas.Draw(pictures.Get("games/stream"), {-210, -180, 0, 0}, 1, order);
  canvas.DrawEndless(pictures.Get("games/river"), {-210 - std::fmod(float(Get(Key::Drift)) / 4, 390.f), 120}, 0.7f,
                     order);
  auto letters = GetLetters(true);
  std::stable_sort(letters.begin(), letters.end(), [](auto& one, auto& other) { return one.Scale < other.Scale; });
  for (auto& letter : letters) {
    auto& [code, middle, scale, number] = letter;
    bool isHit = hit_ && hit_->Number == number;
    Area area{middle.X - 140 * scale, middle.Y - 110 * scale, 284 * scale, 180 * scale};
    canvas.Draw(pictures.Get("games/boat"), area, 1, order + 1 + int(scale * 2));
    if (IsHidden(letter) || (isHit && flown_ > 0.5f)) continue;  // letters lie above all pictures
    canvas.WriteCentred({&code, 1}, middle.X, middle.Y + 36 * scale, 60 * scale, Weight::Bold, isHit ? madder : vat, 1,
                        Canvas::Games);
  }
  canvas.Draw(pictures.Get("games/shade"), {-210, 700, 2340, 560}, 0.8f, order + 6);
  canvas.Draw(pictures.Get("suzu"), {20, 200 + session_.Stage.GetDrop(), 0, 0}, 1, order + 7);
  DrawWord(canvas, pictures);
  DrawHead(canvas, pictures);
  aim_.Draw(canvas, pictures, order + 29);
}

/// What was hit comes down the thread.
void BoatSpell::DrawWord(Canvas& canvas, Pictures& pictures) {
  constexpr int order = Stage::LayerOrder + 8;
  constexpr Rgb vat{0x14, 0x1F, 0x45}, cotton{0xF6, 0xEE, 0xDD};
  for (size_t i = 0; i < word_.size(); ++i) {
    auto place = GetPlace(i);
    bool isNext = i == first_ + GetFound();
    auto* look = IsThere(i) ? "games/letter" : isNext ? "games/letter-next" : "games/letter-none";
    canvas.Draw(pictures.Get(look), {place.X - 4, place.Y - 4, 0, 0}, 1, order);
    if (IsThere(i)) canvas.WriteCentred({&word_[i], 1}, place.X + 72, 968, 92, Weight::Bold, vat, 1, Canvas::Games);
  }
  if (!hit_) return;
  auto to = GetPlace(first_ + GetFound());
  Place from{to.X + 72, to.Y + 20};
  float out = std::min(flown_ * 2, 1.f), back = std::max(flown_ * 2 - 1, 0.f);
  Place tip{std::lerp(from.X, hit_->Middle.X, out - back), std::lerp(from.Y, hit_->Middle.Y, out - back)};
  DrawNeedle(canvas, pictures, from, tip, order + 1);
  if (back > 0) canvas.WriteCentred({&hit_->Code, 1}, tip.X, tip.Y + 30, 92, Weight::Bold, cotton, 1, Canvas::Games);
}

static const RegisterGame<BoatSpell> registered("spell", RegisterGameBase::First);

}  // namespace Kas::Standin
