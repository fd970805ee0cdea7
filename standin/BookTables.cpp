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
        entries, [&](auto& gift) { return session_.Profile.Get(Key::Gift + gift.Row->Arguments[0]) > 0; });
  return entries;
}

std::string BookTables::GetText(std::string_view table, const Line& row) const {
  auto* text = session_.Script.FindText(table, row);
  return text ? std::string(session_.Localize(text->Text)) : "";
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

/// In an evening that was loaded, or that the player has begun again, a scene only counts once this evening has shown
/// it. The camp comes later, and older saves don't list their scenes: there, it counts if it was ever played.
bool BookTables::HasPlayed(const std::string& scene) const {
  auto& progress = session_.Progress;
  bool isKnown = progress.GetValue(Key::KnowsScenes) && progress.Chapter <= Belongings::LastChapter;
  auto key = Key::Played + scene;
  return isKnown ? progress.GetValue(key) : session_.Profile.Get(key);
}

std::vector<std::string_view> BookTables::GetPages(const std::string& person) const {
  std::vector<std::string_view> pages;
  for (auto* row : session_.Script.GetRows("people"))  // empty if the story has no such table
    if (row->Arguments.size() > 1 && row->Arguments[0].starts_with(person + "-") && HasPlayed(row->Arguments[1]))
      pages.push_back(session_.Localize(row->Text));
  return pages;
}

std::optional<Point> BookTables::GetPosition(const Line& place) const {
  if (place.Arguments.size() < 2 || place.Arguments[1] == "-") return {};
  Point position;
  if (std::sscanf(place.Arguments[1].c_str(), "%f,%f", &position.X, &position.Y) != 2)
    place.Fail("'" + place.Arguments[1] + "' is not a position like 306,540");
  return position;
}

/// During a ride, the player is where the car is.
const Line* BookTables::FindCurrentPlace() const {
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
  if (&place == FindCurrentPlace()) return false;
  auto& line = session_.Script.Lines[session_.Progress.CurrentLine];
  auto name = (line.Command == "ride" ? "" : "@") + place.Arguments[0];  // a ride names its stops without `@`
  return std::any_of(line.Options.begin(), line.Options.end(), [&](auto& piece) {
    auto& words = piece.Arguments;
    return std::count(words.begin(), words.end(), name) > 0 && session_.Progress.IsAvailable(piece);
  });
}

std::vector<std::string> BookTables::GetPeopleAt(const Line& place) const {
  std::vector<std::string> people;
  for (size_t i = 2; i < place.Arguments.size(); ++i)
    if (auto& person = place.Arguments[i]; !GetPages(person).empty()) people.push_back(person);
  return people;
}

int BookTables::GetPeopleMask(const Line& place) const {
  int mask = 0;
  for (auto& person : GetPeopleAt(place))
    if (int number = GetNumber(person); number > 0) mask |= 1 << number;
  return mask;
}

void BookTables::WriteText(Canvas& canvas, std::string_view text, float x, float y, float width, Rgb color) {
  for (auto& line : BreakLines(ToUtf16(text), 36, Weight::Regular, width, true)) {
    canvas.Write(line, x, y, 36, Weight::Regular, color, 1, Canvas::Games);
    y += 54;
  }
}

void BookTables::DrawMatchbox(const Pet& pet, Canvas& canvas, Pictures& pictures, Point corner, float scale,
                              int order) {
  constexpr Rgb crumbColor{0xD9, 0xB0, 0x7A};
  constexpr Point crumbs[] = {{590, 360}, {632, 376}, {910, 364}, {876, 380}, {700, 376}, {792, 372}};
  auto scaleArea = [&](float x, float y, float width, float height) {
    return Area{corner.X + x * scale, corner.Y + y * scale, width * scale, height * scale};
  };
  canvas.Draw(pictures.Get("games/matchbox"), scaleArea(0, 0, 1200, 520), 1, order);
  if (!pet.IsDead())
    canvas.Draw(pictures.Get("games/pet-" + std::to_string(pet.GetSize())), scaleArea(540, 40, 480, 300), 1, order + 1);
  for (int i = 0; i < std::min(2 * pet.GetCrumbs(), int(std::size(crumbs))); ++i)
    canvas.Fill(scaleArea(crumbs[i].X, crumbs[i].Y, 14, 10), crumbColor, 1, 1, order + 2);
}

std::vector<std::string> BookTables::GetFacts(const std::string& person) const {
  std::vector<std::string> facts;
  for (auto* row : session_.Script.GetRows("people"))
    if (row->Arguments[0] == person)
      for (auto fact : Split(session_.Localize(row->Text), ';')) facts.emplace_back(Trim(fact));
  return facts;
}

/// Only title 2 labels its facts.
std::vector<std::string> BookTables::GetAnswers(const std::string& person) const {
  auto facts = GetFacts(person);
  for (size_t i = 0; i < facts.size() && !session_.IsKa1; ++i)
    facts[i] = session_.GetLabel(session_.GetWord(fmt::format("fact-{}", i))) + facts[i];
  return facts;
}

}  // namespace Kas::Standin
