#pragma once

#include "standin/Pet.h"
#include "standin/Session.h"

namespace Kas::Standin {

/// What both handbooks read from the story's tables.
class BookTables {
 public:
  explicit BookTables(Session& session) : session_(session) {}

 protected:
  struct Entry {
    int Id;           // its place in the table, from 1
    const Line* Row;  // its text stands in the row "NAME."
  };
  /// What a table lists; of the clues only what was gained, of gifts first those that the player has.
  std::vector<Entry> GetEntries(std::string_view table) const;
  std::string GetText(std::string_view table, const Line& row) const;
  std::string GetName(const Entry& entry) const { return std::string(session_.In(entry.Row->Text)); }
  static std::vector<int> GetIds(const std::vector<Entry>& entries) {
    std::vector<int> ids;
    for (auto& entry : entries) ids.push_back(entry.Id);
    return ids;
  }

  // People: "nao" are the facts about her, "nao-1 DAWN" is a page that opens after this scene
  std::vector<std::string> GetPeople() const;
  int GetNumber(std::string_view person) const;  // as the front end's pictures count them; 0 for others
  std::vector<std::string_view> GetPages(const std::string& person) const;  // that are open
  std::vector<std::string> GetFacts(const std::string& person) const;
  std::vector<std::string> GetAnswers(const std::string& person) const;  // with what they answer: "Gets off: Last"

  // Places: "landing 306,540 ren toku" is where it lies on the map, or "-", and who is there
  std::optional<Place> GetPosition(const Line& place) const;
  std::vector<std::string> GetPeopleAt(const Line& place) const;  // that were met
  int GetNumbersAt(const Line& place) const;                      // a bit for each of them
  const Line* FindHere() const;                                   // where the player is; none where no place is
  bool CanGoTo(const Line& place) const;  // and isn't there: the game that runs has a piece for it, "@landing"
  void GoTo(const Line& place) const { session_.Destination = "@" + place.Arguments[0]; }

  /// What was said, each remark below its person's name. What nobody says stands apart.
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
  /// 1200 x 520 at its full size, on three orders.
  static void DrawMatchbox(const Pet& pet, Canvas& canvas, Pictures& pictures, Place corner, float scale, int order);

  Session& session_;

 private:
  bool HasPlayed(const std::string& scene) const;
};

}  // namespace Kas::Standin
