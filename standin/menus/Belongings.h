#pragma once

#include "standin/BookTables.h"

namespace Kas::Standin {

class Menus;

/// What the player keeps from evening to evening: beads or tokens, gifts, friends, the finest pictures, and how far the
/// story was ever played. The front end reads all of it from the frames.
class Belongings : BookTables {
 public:
  explicit Belongings(Session& session);

  void Tell();  // in the frames to come

  using BookTables::GetPeople;

  int GetCoins() const { return kept_.Get(Key::Beads); }
  bool Pay(int price);  // false when there are too few

  // Gifts, by their places in the table
  int GetCount(const Line& gift) const { return kept_.Get(Key::Gift + gift.Arguments[0]); }
  /// Somebody gets a gift, and says something to it. The first one of each kind brings them closer. False when the
  /// player didn't hear them out.
  bool Give(const Line& gift, const std::string& person);
  /// Who stands before the player, and can be given something.
  std::vector<std::string> GetCompanions() const;
  /// They get it. Where several stand there, the player says who.
  void GiveAway(Menus& menus, const Line& gift);
  std::string GetWish(const Line& gift) const;  // tells who would like it; empty where nobody does more than others
  /// What is to say of a gift, who would like it, and when whoever has it can give it if that isn't now.
  std::string GetAdvice(const Line& gift) const;
  int GetFriendship(const std::string& person) const { return kept_.Get(Key::Friend + person); }
  /// How it was when somebody got their first gift, their second and so on. Nothing where there were fewer. The table
  /// of friendships knows where that person is met: "sawa dyehouse".
  void PlayEvening(const std::string& person, int number);

  // Skills, by their names: thimbles, each on its own finger of one hand, or what a conductor has learnt for good
  bool HasSkill(const std::string& name) const { return kept_.Get(Key::Worn + name); }
  void SetSkill(const std::string& name, bool isOn) { kept_.Set(Key::Worn + name, isOn); }
  int GetSkillPrice() const { return session_.IsKa1 ? 0 : 2; }
  bool IsHandFull() const;

  /// Beginnings of chapters, as they were when the story came there.
  static std::string GetSaveName(const Line& chapter) {
    return "chapter " + chapter.Arguments[0] + " " + chapter.Arguments[1];
  }
  static constexpr int LastChapter = 7;  // the epilogue; what has a higher number stands beside the evening
  /// A chapter's beginning, or the part of it to which a row of its menu leads; empty where the player has never been.
  std::string FindChapter(int chapter, int row = 0) const;
  std::string GetBeginning(const Line& chapter) const;
  bool HasReached(int chapter) const;  // or a later one
  bool HasSeenEnding() const { return kept_.Get(Key::Finished); }
  /// Where the player was last, in the evening or beside it; empty where there is nothing to continue.
  const std::string& GetLastPlace() const;
  const std::string& GetPlaceInEvening() const;  // for menus in which what lies beside it has an entry of its own
  std::string GetNameOf(const std::string& place) const;  // as the player knows it
  bool CanContinue() const { return !GetLastPlace().empty() || HasSaves(); }
  bool HasSaves() const { return kept_.Get(GetSavesName(session_)); }
  /// By which it is kept whether there are saves: the front end has a list for each language.
  static std::string GetSavesName(const Session& session);

 private:
  Line Describe(const Line& gift) const;
  const Line* FindEnd(const std::string& person, int number) const;
  bool LeadsToEnding(const Line& chapter) const;  // and to nothing else
  Line MakeThanks(const Line& gift, const std::string& person) const;
  void TellFirst();
  void TellSecond();
  std::vector<int32_t> GetFlags(Key::Name kind) const;  // of rows from 0 on

  class Kept& kept_;
  Game::UpdateFrame& state_;
};

}  // namespace Kas::Standin
