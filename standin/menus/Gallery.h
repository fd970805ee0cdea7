#pragma once

#include "standin/menus/Belongings.h"

namespace Kas::Standin {

/// A gallery of what the player can see or hear again, from a table of the story. The row `vat 2 5` is movie 2, or
/// music 2: it opens once the story has played it, or for 5 beads or tokens. The row `hum Humming landing ren` is a
/// scene, where it was, and who was there.
class Gallery : BookTables {
 public:
  enum Flag { Locked, ForSale, New, Seen };  // as the front end numbers them, in both titles

  Gallery(Session& session, Belongings& belongings, std::string table);

  size_t GetCount() const { return rows_.size(); }
  const Line& GetRow(size_t place) const { return *rows_.at(place).Row; }
  std::string GetName(size_t place) const { return std::string(session_.Localize(GetRow(place).Text)); }
  std::string GetText(size_t place) const { return BookTables::GetText(table_, GetRow(place)); }
  std::string GetRoom(size_t place) const;  // an evening's first picture; otherwise empty
  int GetPrice(size_t place) const;         // 0 if it can't be bought
  Flag GetFlag(size_t place) const;

  bool Buy(size_t place);  // returns false if the player has too little
  /// Plays a scene or a movie to its end, and restores the music. Music itself continues.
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
