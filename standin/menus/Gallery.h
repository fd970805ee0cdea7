#pragma once

#include "standin/menus/Belongings.h"

namespace Kas::Standin {

/// A table of what can be looked at again. "vat 2 5" is film 2, or music 2: it opens once it was played in the story,
/// or for 5 beads or tokens. "hum Humming landing ren" is a scene, where it was, and who was there.
class Gallery : BookTables {
 public:
  enum Flag { Locked, ForSale, New, Seen };  // as the front end counts them, in both titles

  Gallery(Session& session, Belongings& belongings, std::string table);

  size_t GetCount() const { return rows_.size(); }
  const Line& GetRow(size_t place) const { return *rows_.at(place).Row; }
  std::string GetName(size_t place) const { return std::string(session_.In(GetRow(place).Text)); }
  std::string GetText(size_t place) const { return BookTables::GetText(table_, GetRow(place)); }
  std::string GetRoom(size_t place) const;  // the first picture of an evening; none of others
  int GetPrice(size_t place) const;         // 0: it can't be bought
  Flag GetFlag(size_t place) const;

  bool Buy(size_t place);  // false when there is too little to pay with
  /// Plays it to its end: a scene or a film. Then the music is what it was. Music itself goes on.
  void Play(size_t place);
  void MarkSeen(size_t place) { Mark(Key::Seen, place); }

 private:
  std::vector<Line> GetScene(const Line& row) const;
  std::string GetKey(Key::Name mark, size_t place) const;
  int Get(Key::Name mark, size_t place) const;
  void Mark(Key::Name mark, size_t place);

  Belongings& belongings_;
  const std::string table_;
  std::vector<Entry> rows_;
};

}  // namespace Kas::Standin
