#include "standin/menus/Gallery.h"

#include <fmt/format.h>

#include <algorithm>

#include "standin/games/MiniGame.h"

namespace Kas::Standin {

Gallery::Gallery(Session& session, Belongings& belongings, std::string table)
    : BookTables(session), belongings_(belongings), table_(std::move(table)), rows_(GetEntries(table_)) {}

/// The front end also sells the finest pictures, and knows them by their positions in the table.
std::string Gallery::GetKey(Key::Name mark, size_t place) const {
  if (table_ == "finest") return Key::Finest + std::to_string(place);
  return fmt::format("{}{} {}", mark, table_, GetRow(place).Arguments[0]);
}
int Gallery::Get(Key::Name mark, size_t place) const { return session_.Profile.Get(GetKey(mark, place)); }
void Gallery::Mark(Key::Name mark, size_t place) { session_.Profile.Set(GetKey(mark, place), 1); }

/// Evenings have no price: their column holds the room.
int Gallery::GetPrice(size_t place) const { return table_ == "evenings" ? 0 : int(GetRow(place).GetNumber(2, 0)); }

Gallery::Flag Gallery::GetFlag(size_t place) const {
  auto source = GetRow(place).Get(1);
  auto played = table_ == "films" ? Key::PlayedMovie : table_ == "music" ? Key::PlayedMusic : Key::Played;
  bool isOpen = Get(Key::Bought, place) || session_.Profile.Get(played + std::string(source));
  if (!isOpen) return GetPrice(place) > 0 ? ForSale : Locked;
  return Get(Key::Seen, place) ? Seen : New;
}

bool Gallery::Buy(size_t place) {
  if (!belongings_.Pay(GetPrice(place))) return false;
  Mark(Key::Bought, place);
  belongings_.UpdateFrameState();
  return true;
}

void Gallery::Play(size_t place) {
  MarkSeen(place);
  auto& row = GetRow(place);
  if (table_ == "music") return session_.Sounds.SetMusic(std::string(row.Get(1)), false);
  auto music = session_.Sounds.GetMusic();
  if (table_ == "films") session_.PlayMovie(int(row.GetNumber(1, 0)));
  else session_.PlayLines(GetScene(row));
  session_.Sounds.SetMusic(music);  // a movie stops the music, and an evening plays its own
}

static bool IsRoomIn3D(const Line& line) {
  return line.Command == "room" && line.Get(0).find('/') != std::string_view::npos;
}

std::string Gallery::GetRoom(size_t place) const {
  if (table_ != "evenings") return "";
  for (auto& line : GetScene(GetRow(place)))
    if (line.Command == "room" && !IsRoomIn3D(line)) return std::string(line.Get(0));
  return "";
}

/// Returns a scene's lines up to the first line that leads elsewhere, without games and the 3D rooms for them.
std::vector<Line> Gallery::GetScene(const Line& row) const {
  constexpr std::string_view endCommands[] = {"scene", "go",     "call",   "back",   "end",
                                              "if",    "unless", "choose", "topics", "card"};
  std::vector<Line> lines;
  for (size_t i = 2; i < row.Arguments.size() && i < 4; ++i)
    lines.push_back(
        {.File = row.File, .Number = row.Number, .Command = i == 2 ? "room" : "show", .Arguments = {row.Arguments[i]}});
  auto& all = session_.Script.Lines;
  for (auto line = all.begin() + long(session_.Script.Find(row.Get(1), row)) + 1; line != all.end(); ++line) {
    if (std::find(std::begin(endCommands), std::end(endCommands), line->Command) != std::end(endCommands)) break;
    if (!MiniGame::Exists(line->Command)) lines.push_back(*line);
    else
      while (!lines.empty() && IsRoomIn3D(lines.back())) lines.pop_back();
  }
  return lines;
}

}  // namespace Kas::Standin
