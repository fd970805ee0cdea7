#include "standin/BookTables.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdio>

#include "engine/Text.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

std::vector<BookTables::Entry> BookTables::GetEntries(std::string_view table) const {
  std::vector<Entry> entries;
  int number = 0;
  for (auto* row : session_.Script.GetRows(table)) {
    ++number;
    bool isGained = table != "clues" || session_.Progress.GetValue(row->Arguments[0]);
    if (isGained) entries.push_back({number, row});
  }
  if (table == "gifts")
    std::ranges::stable_partition(
        entries, [&](auto& gift) { return session_.Kept.Get(Key::Gift + gift.Row->Arguments[0]) > 0; });
  return entries;
}

std::string BookTables::GetText(std::string_view table, const Line& row) const {
  auto* text = session_.Script.FindText(table, row);
  return text ? std::string(session_.In(text->Text)) : "";
}

std::vector<std::string> BookTables::GetPeople() const {
  std::vector<std::string> people;
  auto* rows = session_.Script.FindNamed("table", "people");
  if (!rows) return people;
  for (auto& row : rows->Options)
    if (row.Arguments.size() == 1 && std::find(people.begin(), people.end(), row.Arguments[0]) == people.end())
      people.push_back(row.Arguments[0]);
  return people;
}

int BookTables::GetNumber(std::string_view person) const {
  auto people = GetPeople();
  auto found = std::find(people.begin(), people.end(), person);
  return found == people.end() ? 0 : int(found - people.begin()) + 1;
}

/// An evening that is loaded, or begins anew, knows no more than it has told. What is played beside it comes later, and
/// older saves don't say which scenes were played.
bool BookTables::HasPlayed(const std::string& scene) const {
  auto& progress = session_.Progress;
  bool isKnown = progress.GetValue(Key::KnowsScenes) && progress.Chapter <= Belongings::LastChapter;
  auto mark = Key::Played + scene;
  return isKnown ? progress.GetValue(mark) : session_.Kept.Get(mark);
}

std::vector<std::string_view> BookTables::GetPages(const std::string& person) const {
  std::vector<std::string_view> pages;
  for (auto* row : session_.Script.GetRows("people"))  // a story may do without
    if (row->Arguments.size() > 1 && row->Arguments[0].starts_with(person + "-") && HasPlayed(row->Arguments[1]))
      pages.push_back(session_.In(row->Text));
  return pages;
}

std::optional<Place> BookTables::GetPosition(const Line& place) const {
  if (place.Arguments.size() < 2 || place.Arguments[1] == "-") return {};
  Place position;
  if (std::sscanf(place.Arguments[1].c_str(), "%f,%f", &position.X, &position.Y) != 2)
    place.Refuse("'" + place.Arguments[1] + "' is no place such as 306,540");
  return position;
}

/// Whoever rides is where the car is.
const Line* BookTables::FindHere() const {
  auto places = GetEntries("places");
  auto& room = session_.Stage.GetRoom();
  int stop = session_.Progress.GetValue(Key::RideStop);
  auto isHere = [&](auto& place) {
    return stop > 0 ? place.Id == stop : room.find(place.Row->Arguments[0]) != room.npos;
  };
  auto found = std::find_if(places.begin(), places.end(), isHere);
  return found == places.end() ? nullptr : found->Row;
}

bool BookTables::CanGoTo(const Line& place) const {
  if (&place == FindHere()) return false;
  auto& line = session_.Script.Lines[session_.Progress.At];
  auto name = (line.Command == "ride" ? "" : "@") + place.Arguments[0];  // whoever rides can go to all stops
  return std::any_of(line.Options.begin(), line.Options.end(), [&](auto& piece) {
    auto& words = piece.Arguments;
    return std::count(words.begin(), words.end(), name) > 0 && session_.Progress.Offers(piece);
  });
}

std::vector<std::string> BookTables::GetPeopleAt(const Line& place) const {
  std::vector<std::string> people;
  for (size_t i = 2; i < place.Arguments.size(); ++i)
    if (auto& person = place.Arguments[i]; !GetPages(person).empty()) people.push_back(person);
  return people;
}

int BookTables::GetNumbersAt(const Line& place) const {
  int numbers = 0;
  for (auto& person : GetPeopleAt(place))
    if (int number = GetNumber(person); number > 0) numbers |= 1 << number;
  return numbers;
}

void BookTables::WriteText(Canvas& canvas, std::string_view text, float x, float y, float width, Rgb color) {
  for (auto& line : BreakLines(ToUtf16(text), 36, Weight::Regular, width, true)) {
    canvas.Write(line, x, y, 36, Weight::Regular, color, 1, Canvas::Games);
    y += 54;
  }
}

void BookTables::DrawMatchbox(const Pet& pet, Canvas& canvas, Pictures& pictures, Place corner, float scale,
                              int order) {
  constexpr Rgb crumb{0xD9, 0xB0, 0x7A};
  constexpr Place crumbs[] = {{590, 360}, {632, 376}, {910, 364}, {876, 380}, {700, 376}, {792, 372}};
  auto place = [&](float x, float y, float width, float height) {
    return Area{corner.X + x * scale, corner.Y + y * scale, width * scale, height * scale};
  };
  canvas.Draw(pictures.Get("games/matchbox"), place(0, 0, 1200, 520), 1, order);
  if (!pet.IsDead())
    canvas.Draw(pictures.Get("games/pet-" + std::to_string(pet.GetSize())), place(540, 40, 480, 300), 1, order + 1);
  for (int i = 0; i < std::min(2 * pet.GetCrumbs(), int(std::size(crumbs))); ++i)
    canvas.Fill(place(crumbs[i].X, crumbs[i].Y, 14, 10), crumb, 1, 1, order + 2);
}

std::vector<std::string> BookTables::GetFacts(const std::string& person) const {
  std::vector<std::string> facts;
  for (auto* row : session_.Script.GetRows("people"))
    if (row->Arguments[0] == person)
      for (auto fact : Split(session_.In(row->Text), ';')) facts.emplace_back(Trim(fact));
  return facts;
}

/// The second title's facts answer questions.
std::vector<std::string> BookTables::GetAnswers(const std::string& person) const {
  auto facts = GetFacts(person);
  for (size_t i = 0; i < facts.size() && !session_.IsKa1; ++i)
    facts[i] = session_.GetLabel(session_.GetWord(fmt::format("fact-{}", i))) + facts[i];
  return facts;
}

}  // namespace Kas::Standin
