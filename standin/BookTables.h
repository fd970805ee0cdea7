#pragma once

#include "standin/Pet.h"
#include "standin/Session.h"

namespace Kas::Standin {

/// A base for classes that read the story's tables, such as both handbooks and the galleries.
class BookTables {
 public:
  explicit BookTables(Session& session) : session_(session) {}

 protected:
  struct Entry {
    int Id;           // the row's position in its table, from 1
    const Line* Row;  // holds the name; Script::FindText finds the text about it
  };
  /// Returns a table's entries. Clues that the player hasn't found are left out; gifts that they own come first.
  std::vector<Entry> GetEntries(std::string_view table) const;
  std::string GetText(std::string_view table, const Line& row) const;
  std::string GetName(const Entry& entry) const { return std::string(session_.Localize(entry.Row->Text)); }
  static std::vector<int> GetIds(const std::vector<Entry>& entries) {
    std::vector<int> ids;
    for (auto& entry : entries) ids.push_back(entry.Id);
    return ids;
  }

  // People: the row `nao` of their table holds the facts about her, `nao-1 DAWN` a page that opens after the scene DAWN
  std::vector<std::string> GetPeople() const;
  int GetNumber(std::string_view person) const;  // from 1, as in the names of the front end's pictures; 0 for others
  std::vector<std::string_view> GetPages(const std::string& person) const;  // only the open ones
  std::vector<std::string> GetFacts(const std::string& person) const;
  std::vector<std::string> GetAnswers(const std::string& person) const;  // facts with their labels: "Gets off: Last"

  // Places: the row `landing 306,540 ren toku` gives a place's position on the map (`-` for none), and who is there
  std::optional<Point> GetPosition(const Line& place) const;
  std::vector<std::string> GetPeopleAt(const Line& place) const;  // only those whom the player has met
  int GetPeopleMask(const Line& place) const;                     // the same people, as a bit for each number
  const Line* FindCurrentPlace() const;                           // the player's place; null if it isn't in the table
  /// Whether the map can lead the player there: they are elsewhere, and the running game has a piece for the place.
  bool CanGoTo(const Line& place) const;
  void GoTo(const Line& place) const { session_.Destination = "@" + place.Arguments[0]; }

  /// Returns the log of what was said. Before each remark comes a line with its speaker's name, or an empty line if it
  /// has no speaker.
  template <class List>
  List MakeLog(float lineWidth) const {
    List list;
    for (auto& [person, text] : session_.Log) {
      if (int number = GetNumber(person)) list.BacklogList.push_back({.Kind = 1, .Color = -1, .Chara = number});
      else if (!list.BacklogList.empty()) list.BacklogList.push_back({});
      for (auto& line : BreakLines(ToUtf16(text), 1, Weight::Regular, lineWidth)) {
        list.BacklogList.push_back({});
        for (auto code : line) list.BacklogList.back().Fonts.push_back({.Code = code});
      }
    }
    return list;
  }

  static void Set(int32_t& flags, int bits, bool isSet) { flags = isSet ? flags | bits : flags & ~bits; }
  static void WriteText(Canvas& canvas, std::string_view text, float x, float y, float width, Rgb color);
  /// Draws the pet in its matchbox, which is 1200 x 520 at scale 1. This takes three draw orders, from `order` on.
  static void DrawMatchbox(const Pet& pet, Canvas& canvas, Pictures& pictures, Point corner, float scale, int order);

  Session& session_;

 private:
  bool HasPlayed(const std::string& scene) const;
};

}  // namespace Kas::Standin
