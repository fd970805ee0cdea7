#pragma once

#include <deque>

#include "standin/games/Aim.h"
#include "standin/games/MiniGame.h"

namespace Kas::Standin {

/// A word whose letters drift past among others: "right", with the word; what is to be hit stands in [ ]. The words of
/// another piece are letters that answer with its scene. What they drift on, each title decides.
class Spell : public MiniGame {
 public:
  Spell(Menus& menus, const Line& line);

 protected:
  struct Letter {
    char16_t Code;
    Place Middle;
    float Scale;
    int Number;  // stays the same while others come and go
  };

  void Enter() override;
  Answer Ask() override;
  bool WantsMenu() const override;
  void Show(Outcome outcome) override;
  void Sound(Outcome outcome) override;
  void Leave() override;
  bool Flows() const override { return true; }

  /// The place of one of so many letters, after this time in seconds.
  virtual Letter Drift(int number, int count, float seconds) const = 0;
  virtual float GetReach() const = 0;                           // of a letter, at its scale
  virtual bool IsHidden(const Letter&) const { return false; }  // and can't be hit

  std::vector<Letter> GetLetters(bool withHidden = false) const;  // that drift there
  size_t GetFound() const { return size_t(Get(Key::Found)); }
  bool IsGiven(size_t place) const { return place < first_ || place >= first_ + wanted_; }
  bool IsHintOn() const { return Get(Key::Hint) != 0; }  // the next letter is lit
  bool IsThere(size_t place) const { return IsGiven(place) || place < first_ + GetFound(); }

  std::u16string word_;
  size_t first_ = 0, wanted_ = 0;  // what is to be hit
  std::u16string others_;
  std::optional<Letter> hit_;  // on its way to the word
  float flown_ = 0;            // from 0 to 1
  class Aim aim_;

 private:
  enum Phase { In, Running, TimedOut, Lost, Won };
  void SetPhase(Phase phase);
  std::optional<Place> GetShot();
  void Fly(const Letter& letter);

  std::deque<Place> early_;  // touched while the last letter was still on its way
};

}  // namespace Kas::Standin
