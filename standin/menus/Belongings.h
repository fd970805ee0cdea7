#pragma once

#include "standin/BookTables.h"

namespace Kas::Standin {

class Menus;

/// The player's possessions, kept from evening to evening: beads or tokens, gifts, friends, the finest pictures, and
/// how far they have ever come in the story. All of it except the gifts is sent to the front end with the frames.
class Belongings : BookTables {
 public:
  explicit Belongings(Session& session);

  void UpdateFrameState();  // updates what the frames send to the front end

  using BookTables::GetPeople;

  int GetCoins() const { return profile_.Get(Key::Beads); }
  bool Pay(int price);  // returns false if the player has too few

  // Gifts, by their rows in the table
  int GetCount(const Line& gift) const { return profile_.Get(Key::Gift + gift.Arguments[0]); }
  /// Gives a gift to somebody, who answers. The first one of each kind makes them closer friends. Returns false if the
  /// player breaks off the answer.
  bool Give(const Line& gift, const std::string& person);
  /// Returns the people who are with the player, and can be given something.
  std::vector<std::string> GetCompanions() const;
  /// Gives a gift to the person who is with the player. If there are several, the player chooses one.
  void GiveAway(Menus& menus, const Line& gift);
  std::string GetWish(const Line& gift) const;  // a hint about who likes it most; empty if nobody does
  /// Returns the text about a gift, who would like it, and, if the player can't give it now, when they can.
  std::string GetAdvice(const Line& gift) const;
  int GetFriendship(const std::string& person) const { return profile_.Get(Key::Friend + person); }
  /// Plays again how somebody got their first gift, their second one and so on. Does nothing if they got fewer. The
  /// table of friendships says where it happens: `sawa dyehouse`.
  void PlayEvening(const std::string& person, int number);

  // Skills, by their names. In title 1, they are thimbles, each worn on a finger of the same hand; in title 2, a
  // conductor learns them for good.
  bool HasSkill(const std::string& name) const { return profile_.Get(Key::Worn + name); }
  void SetSkill(const std::string& name, bool isOn) { profile_.Set(Key::Worn + name, isOn); }
  int GetSkillPrice() const { return session_.IsKa1 ? 0 : 2; }
  bool IsHandFull() const;

  /// Returns the name of the save that is made when the story comes to the beginning of a chapter.
  static std::string GetSaveName(const Line& chapter) {
    return "chapter " + chapter.Arguments[0] + " " + chapter.Arguments[1];
  }
  static constexpr int LastChapter = 7;  // the epilogue; higher numbers aren't part of the evening
  /// Returns the save at a chapter's beginning, or at the part that a row of its menu leads to; empty if the player
  /// can't begin there.
  std::string FindChapterSave(int chapter, int row = 0) const;
  std::string GetSaveAtChapter(const Line& chapter) const;
  bool HasReached(int chapter) const;  // or a later one
  bool HasSeenEnding() const { return profile_.Get(Key::Finished); }
  /// Returns the player's last save, of the evening or the camp; empty if there is nothing to continue.
  const std::string& GetLastPlace() const;
  const std::string& GetPlaceInEvening() const;             // the evening's save, for menus that list the camp apart
  std::string GetPartName(const std::string& place) const;  // of the part that a save leads to
  bool CanContinue() const { return !GetLastPlace().empty() || HasSaves(); }
  bool HasSaves() const { return profile_.Get(GetSavesKey(session_)); }
  /// Returns the profile's key for whether there are saves. The front end has a separate list for each language.
  static std::string GetSavesKey(const Session& session);

 private:
  Line Describe(const Line& gift) const;
  const Line* FindEnd(const std::string& person, int number) const;
  bool LeadsToEnding(const Line& chapter) const;  // whether an ending comes before the next chapter
  Line MakeThanks(const Line& gift, const std::string& person) const;
  void UpdateFirstTitle();
  void UpdateSecondTitle();
  std::vector<int32_t> GetFlags(Key::Name kind) const;  // a flag for each row, from 0 on

  class Profile& profile_;
  Game::UpdateFrame& state_;
};

}  // namespace Kas::Standin
