#include "standin/games/Spell.h"

#include <algorithm>
#include <cmath>

#include "protocol/game/TrialGames.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

Spell::Spell(Menus& menus, const Line& line) : MiniGame(menus, line), aim_(session_) {
  for (auto& piece : line.Options) {
    auto text = ToUtf16(session_.In(piece.Text));
    if (piece.Arguments[0] != "right") {
      others_ += text;
      continue;
    }
    size_t start = text.find(u'['), end = text.find(u']');
    if (start == text.npos || end == text.npos || end < start + 2) piece.Refuse("what is to be hit stands in [ ]");
    first_ = start;
    wanted_ = end - start - 1;
    word_ = text.substr(0, start) + text.substr(start + 1, wanted_) + text.substr(end + 1);
  }
  if (word_.empty()) line.Refuse("there is no word to spell");
}

std::vector<Spell::Letter> Spell::GetLetters(bool withHidden) const {
  int count = int(wanted_ + others_.size());
  std::vector<Letter> letters;
  for (int i = 0; i < count; ++i) {
    auto letter = Drift(i, count, float(Get(Key::Drift)) / 180);
    bool isWanted = size_t(i) < wanted_;
    if ((!withHidden && IsHidden(letter)) || (isWanted && size_t(i) < GetFound())) continue;
    letter.Code = isWanted ? word_[first_ + size_t(i)] : others_[size_t(i) - wanted_];
    letters.push_back(letter);
  }
  return letters;
}

MiniGame::Answer Spell::Ask() {
  Set(Key::Found, std::min(Get(Key::Found), int(wanted_) - 1));  // in another language the word may have been longer
  for (early_.clear();;) {
    Frame();
    Set(Key::Drift, Get(Key::Drift) + int(std::lround(GetPace() * 3)));
    if (frames_.IsPressed(CtrlReload)) Set(Key::Hint, !Get(Key::Hint));
    if (auto shot = GetShot()) early_.push_back(*shot);
    if (early_.empty()) continue;
    auto shot = early_.front();
    early_.pop_front();
    const Letter* nearest = nullptr;
    auto letters = GetLetters();
    for (auto& letter : letters) {  // the last ones are the nearest
      float reach = GetReach() * letter.Scale;
      if (std::hypot(letter.Middle.X - shot.X, letter.Middle.Y - shot.Y) < reach) nearest = &letter;
    }
    if (!nearest) continue;
    Fly(*nearest);
    if (nearest->Code != word_[first_ + GetFound()]) return Find("");
    Set(Key::Found, int(GetFound()) + 1);
    if (GetFound() == wanted_) return {.What = "word", .IsRight = true};
    session_.Sounds.Signal(Sounds::Hit);
  }
}

/// Where the player touches in this frame, if anywhere.
std::optional<Place> Spell::GetShot() {
  aim_.Follow();
  bool isShot = aim_.IsPressed() || (!session_.IsKa1 && frames_.IsPressed(CtrlTrialShootSilent));
  if (auto hands = frames_.Find<Game::UpdateAnagramRequest>(); hands && hands->CharacterShoot) {
    isShot = true;
    aim_.TouchAt(Canvas::FromCore(hands->Position));
  }
  return isShot ? std::optional(aim_.At) : std::nullopt;
}

/// The key that opens the menu is the hint's, too. Where there is one, it's the hint's alone, and Start opens the menu.
bool Spell::WantsMenu() const {
  bool isHint = !session_.IsKa1 && frames_.IsPressed(CtrlReload);
  return frames_.IsPressed(CtrlPause) || (MiniGame::WantsMenu() && !isHint);
}

/// The others stand still meanwhile. Whoever is quick has already touched the next ones.
void Spell::Fly(const Letter& letter) {
  session_.Sounds.Play(Sounds::Choice);
  hit_ = letter;
  for (flown_ = 0; flown_ < 1; flown_ += 1 / 18.f) {
    frames_.Next();
    if (auto shot = GetShot()) early_.push_back(*shot);
  }
  hit_.reset();
}

// ---- its screens

/// Both titles count alike.
void Spell::SetPhase(Phase phase) {
  constexpr int ka1[] = {22, 24, 25, 26, 27}, ka2[] = {130, 132, 133, 134, 135};
  if (session_.IsKa1) state_.TrialData.Mode = decltype(state_.TrialData.Mode)(ka1[phase]);
  else state_.Ka2HsTrial.Mode = decltype(state_.Ka2HsTrial.Mode)(ka2[phase]);
}

void Spell::Enter() {
  constexpr int ready = 11;
  session_.Stage.SetPerson("");
  Set(Key::Hint, 0);  // as its screen has it
  state_.Ka2HsTrial.Proc = session_.IsKa1 ? 0 : ready;
  SetPhase(In);
  frames_.Pass(0.3f);
  SetPhase(Running);
}

void Spell::Show(Outcome outcome) {
  SetPhase(outcome == Outcome::Won ? Won : outcome == Outcome::Late ? TimedOut : Lost);
  frames_.Pass(outcome == Outcome::Won ? 1.2f : outcome == Outcome::Missed ? 0.3f : 0.5f);
}

void Spell::Sound(Outcome outcome) { session_.Sounds.Signal(outcome == Outcome::Won ? Sounds::Word : Sounds::Miss); }

void Spell::Leave() {
  state_.TrialData.Mode = {};
  state_.Ka2HsTrial.Mode = {};
  state_.Ka2HsTrial.Proc = 0;
}

}  // namespace Kas::Standin
