#include "standin/games/Spell.h"

#include <algorithm>
#include <cmath>

#include "protocol/game/TrialGames.h"

namespace Kas::Standin {

using enum Game::KaCtrl;

Spell::Spell(Menus& menus, const Line& line) : MiniGame(menus, line), aim_(session_) {
  for (auto& piece : line.Options) {
    auto text = ToUtf16(session_.Localize(piece.Text));
    if (piece.Arguments[0] != "right") {
      wrongLetters_ += text;
      continue;
    }
    size_t start = text.find(u'['), end = text.find(u']');
    if (start == text.npos || end == text.npos || end < start + 2) piece.Fail("the letters to hit must be in [ ]");
    firstWanted_ = start;
    wantedCount_ = end - start - 1;
    word_ = text.substr(0, start) + text.substr(start + 1, wantedCount_) + text.substr(end + 1);
  }
  if (word_.empty()) line.Fail("there is no word to spell");
}

std::vector<Spell::Letter> Spell::GetLetters(bool withHidden) const {
  int count = int(wantedCount_ + wrongLetters_.size());
  std::vector<Letter> letters;
  for (int i = 0; i < count; ++i) {
    auto letter = Drift(i, count, float(Get(Key::Drift)) / 180);
    bool isWanted = size_t(i) < wantedCount_;
    if ((!withHidden && IsHidden(letter)) || (isWanted && size_t(i) < GetFound())) continue;
    letter.Code = isWanted ? word_[firstWanted_ + size_t(i)] : wrongLetters_[size_t(i) - wantedCount_];
    letters.push_back(letter);
  }
  return letters;
}

MiniGame::Answer Spell::Ask() {
  // In another language, the word may have been longer.
  Set(Key::Found, std::min(Get(Key::Found), int(wantedCount_) - 1));
  for (queuedShots_.clear();;) {
    RunFrame();
    Set(Key::Drift, Get(Key::Drift) + int(std::lround(GetPace() * 3)));
    if (frames_.IsPressed(CtrlReload)) Set(Key::Hint, !Get(Key::Hint));
    if (auto shot = GetShot()) queuedShots_.push_back(*shot);
    if (queuedShots_.empty()) continue;
    auto shot = queuedShots_.front();
    queuedShots_.pop_front();
    const Letter* nearest = nullptr;
    auto letters = GetLetters();
    for (auto& letter : letters) {  // the last ones are in front
      float reach = GetHitRadius() * letter.Scale;
      if (std::hypot(letter.Middle.X - shot.X, letter.Middle.Y - shot.Y) < reach) nearest = &letter;
    }
    if (!nearest) continue;
    FlyToWord(*nearest);
    if (nearest->Code != word_[firstWanted_ + GetFound()]) return Find("");
    Set(Key::Found, int(GetFound()) + 1);
    if (GetFound() == wantedCount_) return {.Name = "word", .IsRight = true};
    session_.Sounds.PlayGameSound(Sounds::Hit);
  }
}

/// Returns the point that the player touches in this frame, if any.
std::optional<Point> Spell::GetShot() {
  aim_.Update();
  bool isShot = aim_.IsPressed() || (!session_.IsKa1 && frames_.IsPressed(CtrlTrialShootSilent));
  if (auto request = frames_.Find<Game::UpdateAnagramRequest>(); request && request->CharacterShoot) {
    isShot = true;
    aim_.TouchAt(Canvas::FromCore(request->Position));
  }
  return isShot ? std::optional(aim_.Position) : std::nullopt;
}

/// Menu and hint share a key. In title 2, which has the hint, it is the hint's alone, and Start opens the menu.
bool Spell::WantsMenu() const {
  bool isHint = !session_.IsKa1 && frames_.IsPressed(CtrlReload);
  return frames_.IsPressed(CtrlPause) || (MiniGame::WantsMenu() && !isHint);
}

/// Lets a letter fly to its place, while the others stand still. Touches on the next ones are kept for later.
void Spell::FlyToWord(const Letter& letter) {
  session_.Sounds.Play(Sounds::Choice);
  flyingLetter_ = letter;
  for (flightProgress_ = 0; flightProgress_ < 1; flightProgress_ += 1 / 18.f) {
    frames_.Next();
    if (auto shot = GetShot()) queuedShots_.push_back(*shot);
  }
  flyingLetter_.reset();
}

// ---- its screens

/// Both titles have the same phases, with different numbers.
void Spell::SetPhase(Phase phase) {
  constexpr int ka1[] = {22, 24, 25, 26, 27}, ka2[] = {130, 132, 133, 134, 135};
  if (session_.IsKa1) state_.TrialData.Mode = decltype(state_.TrialData.Mode)(ka1[phase]);
  else state_.Ka2HsTrial.Mode = decltype(state_.Ka2HsTrial.Mode)(ka2[phase]);
}

void Spell::Enter() {
  constexpr int ready = 11;
  session_.Stage.SetPerson("");
  Set(Key::Hint, 0);  // the screen also begins without a hint
  state_.Ka2HsTrial.Proc = session_.IsKa1 ? 0 : ready;
  SetPhase(In);
  frames_.Wait(0.3f);
  SetPhase(Running);
}

void Spell::Show(Outcome outcome) {
  SetPhase(outcome == Outcome::Won ? Won : outcome == Outcome::Late ? TimedOut : Lost);
  frames_.Wait(outcome == Outcome::Won ? 1.2f : outcome == Outcome::Missed ? 0.3f : 0.5f);
}

void Spell::PlaySound(Outcome outcome) {
  session_.Sounds.PlayGameSound(outcome == Outcome::Won ? Sounds::Word : Sounds::Miss);
}

void Spell::Leave() {
  state_.TrialData.Mode = {};
  state_.Ka2HsTrial.Mode = {};
  state_.Ka2HsTrial.Proc = 0;
}

}  // namespace Kas::Standin
