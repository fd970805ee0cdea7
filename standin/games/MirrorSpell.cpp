#include <cmath>

#include "standin/games/Spell.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

/// Title 2: letters drift up a dark window, in which everything reads backwards.
class MirrorSpell : public Spell {
 public:
  MirrorSpell(Menus& menus, const Line& line) : Spell(menus, line) {}

 private:
  Letter Drift(int number, int count, float seconds) const override;
  float GetHitRadius() const override { return 100; }
  bool IsHidden(const Letter& letter) const override {
    return letter.Middle.X < 180 || letter.Middle.X > 1740 || letter.Middle.Y < 200 || letter.Middle.Y > 640;
  }
  Point GetPoint(size_t letter) const;
  void Draw(Canvas& canvas, Pictures& pictures) override;
};

/// Letters drift along the rope, two to the right for one up. They don't start at the same time, but in four groups.
MirrorSpell::Letter MirrorSpell::Drift(int number, int count, float seconds) const {
  constexpr float trackLength = 1200, speed = 90;
  float start = -300 + 1900 * float((number * 5) % count) / float(count);
  float along = std::fmod(speed * seconds + trackLength * float((number * 3) % 4) / 4 + 240, trackLength);
  return {0, {start + along, 700 - along / 2}, 1, number};
}

Point MirrorSpell::GetPoint(size_t letter) const {
  float step = word_.size() > 6 ? 132 : 144;
  return {960 + step * (float(letter) - float(word_.size()) / 2) + (step - 120) / 2, 780};
}

void MirrorSpell::Draw(Canvas& canvas, Pictures& pictures) {
  constexpr Rgb enamel{0xF8, 0xF0, 0xDA}, lamp{0xFF, 0xC6, 0x5A}, pine{0x12, 0x3B, 0x36};
  constexpr int order = Stage::LayerOrder;
  canvas.Draw(pictures.Get("games/pane"), {-210, -180, 0, 0}, 1, order);
  auto next = firstWanted_ + GetFound();
  bool isNextShown = IsHintOn() && next < word_.size();
  for (auto& [code, at, scale, number] : GetLetters()) {
    bool isHit = flyingLetter_ && flyingLetter_->Number == number, isNext = isNextShown && code == word_[next];
    if (isHit) continue;
    if (isNext) canvas.Draw(pictures.Get("games/glow"), {at.X - 200, at.Y - 200, 0, 0}, 1, order + 1);
    canvas.SetRotation(number % 2 ? 6 : -7, at);
    canvas.WriteMirrored(code, at.X, at.Y + 56, 156, isNext ? lamp : enamel, Canvas::Games);
    canvas.SetRotation();
  }
  for (size_t i = 0; i < word_.size(); ++i) {
    auto corner = GetPoint(i);
    auto* picture = IsFilled(i) ? "games/letter-set" : i == next ? "games/letter-next" : "games/letter";
    canvas.Draw(pictures.Get(picture), {corner.X - 4, corner.Y - 4, 0, 0}, 1, order + 2);
    if (IsFilled(i)) canvas.WriteCentred({&word_[i], 1}, corner.X + 60, 867, 76, Weight::Bold, pine, 1, Canvas::Games);
  }
  if (flyingLetter_) {  // turns round, and flies to its place
    auto to = GetPoint(next);
    Point at{std::lerp(flyingLetter_->Middle.X, to.X + 60, flightProgress_),
             std::lerp(flyingLetter_->Middle.Y, to.Y + 40, flightProgress_)};
    canvas.WriteCentred({&flyingLetter_->Code, 1}, at.X, at.Y + 50, std::lerp(156.f, 76.f, flightProgress_),
                        Weight::Bold, lamp, 1, Canvas::Games);
  }
  DrawHeader(canvas, pictures);
  aim_.Draw(canvas, pictures, order + 29);
}

static const RegisterGame<MirrorSpell> registered("spell", RegisterGameBase::Second);

}  // namespace Kas::Standin
