#pragma once

#include <deque>

#include "standin/games/Aim.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A word whose letters drift past among others. The text of `right` is the word, with the letters to be hit in [ ].
/// The text of any other piece is wrong letters, and its scene follows a wrong hit. Each title decides what the letters
/// drift on.
class Spell : public MiniGame {
 public:
  Spell(Menus& menus, const Line& line);

 protected:
  struct Letter {
    char16_t Code;
    Point Middle;
    float Scale;
    int Number;  // stays the same while others come and go
  };

  void Enter() override;
  Answer Ask() override;
  bool WantsMenu() const override;
  void Show(Outcome outcome) override;
  void PlaySound(Outcome outcome) override;
  void Leave() override;
  bool CanChangePace() const override { return true; }

  /// The position of letter `number` out of `count`, after this time in seconds.
  virtual Letter Drift(int number, int count, float seconds) const = 0;
  virtual float GetHitRadius() const = 0;                       // the radius in which a touch hits a letter of scale 1
  virtual bool IsHidden(const Letter&) const { return false; }  // whether a letter is hidden, and can't be hit

  std::vector<Letter> GetLetters(bool withHidden = false) const;  // the letters that still drift
  size_t GetFound() const { return size_t(Get(Key::Found)); }
  bool IsGiven(size_t place) const { return place < firstWanted_ || place >= firstWanted_ + wantedCount_; }
  bool IsHintOn() const { return Get(Key::Hint) != 0; }  // the next letter is lit
  bool IsFilled(size_t place) const { return IsGiven(place) || place < firstWanted_ + GetFound(); }

  std::u16string word_;
  size_t firstWanted_ = 0, wantedCount_ = 0;  // the part of the word that has to be hit
  std::u16string wrongLetters_;
  std::optional<Letter> flyingLetter_;  // on its way to the word
  float flightProgress_ = 0;            // from 0 to 1
  class Aim aim_;

 private:
  enum Phase { In, Running, TimedOut, Lost, Won };
  void SetPhase(Phase phase);
  std::optional<Point> GetShot();
  void FlyToWord(const Letter& letter);

  std::deque<Point> queuedShots_;  // places touched while the last letter was still on its way
};

}  // namespace Kas::Standin
