#include "standin/menus/Belongings.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Text.h"
#include "protocol/game/ScriptFlags.h"
#include "standin/Menus.h"
#include "standin/Saves.h"

namespace Kas::Standin {

Belongings::Belongings(Session& session) : BookTables(session), kept_(session.Kept), state_(session.Frames.State) {}

bool Belongings::Pay(int price) {
  if (GetCoins() < price) return false;
  kept_.Set(Key::Beads, GetCoins() - price);
  return true;
}

// ---- gifts and friends

/// Under which it is kept how many gifts they had got with this one.
static std::string GetGivenKey(const std::string& person, const Line& gift) {
  return fmt::format("{}{} {}", Key::Gave, person, gift.Arguments[0]);
}

/// Nobody needs a second one of a kind: it stays with the player, who may have somebody else for it.
bool Belongings::Give(const Line& gift, const std::string& person) {
  auto& name = gift.Arguments[0];
  auto given = GetGivenKey(person, gift);
  if (kept_.Get(given)) {
    Line answer{.Command = "say"};
    answer.Text.fill(session_.GetWord("has-gift", session_.GetName(person)));
    return session_.PlayLines({answer});
  }
  int friendship = GetFriendship(person) + 1;
  kept_.Set(given, friendship);
  kept_.Set(Key::Friend + person, friendship);
  kept_.Set(Key::Gift + name, std::max(GetCount(gift) - 1, 0));
  Tell();
  session_.Sounds.Signal(Sounds::Gift);
  std::vector<Line> answer{MakeThanks(gift, person)};
  if (!session_.Stage.GetPerson().empty())  // else they stand in the room itself
    answer.insert(answer.begin(), {.Command = "show", .Arguments = {person}});
  return session_.PlayLines(answer);
}

/// A picture's name tells who is in it, and perhaps a mood: "toku-ren", "sawa-hiding". Where it's the player alone,
/// whom she speaks with counts; in a room in 3D, who is speaking.
std::vector<std::string> Belongings::GetCompanions() const {
  auto people = GetPeople();
  auto& stage = session_.Stage;
  std::vector<std::string> companions;
  auto& line = session_.Script.Lines[session_.Progress.At];
  std::string speaking(line.Command == "say" && stage.World.HasPerson(line.Get(0)) ? line.Get(0) : "");
  for (auto* picture : {&stage.GetPerson(), &stage.GetFormerPerson(), &std::as_const(speaking)}) {
    if (!companions.empty()) break;
    for (auto name : Split(*picture, '-')) {
      bool isPlayer = !people.empty() && name == people[0];
      if (!isPlayer && session_.Script.FindRow("thanks", name)) companions.emplace_back(name);
    }
  }
  return companions;
}

void Belongings::GiveAway(Menus& menus, const Line& gift) {
  auto people = GetCompanions();
  std::vector<RowList::Row> rows;
  for (auto& person : people) rows.push_back(Menus::MakeRow(session_.GetWord("give-to", session_.GetName(person))));
  int chosen = rows.size() > 1 ? menus.AskOpened(rows) : 0;
  bool isGiven = chosen >= 0 && size_t(chosen) < people.size();
  if (isGiven && !Give(gift, people[size_t(chosen)])) menus.OpenMenu();  // whoever breaks them off has asked for it
}

/// Nobody is named before the player has met them, nor once they have it.
std::string Belongings::GetWish(const Line& gift) const {
  std::string person(gift.Get(1));
  if (person.empty() || kept_.Get(GetGivenKey(person, gift))) return "";
  if (GetPages(person).empty()) return std::string(session_.GetWord("wish-unknown"));
  return session_.GetWord("wish", session_.GetName(person));
}

std::string Belongings::GetAdvice(const Line& gift) const {
  auto text = GetText("gifts", gift);
  if (auto wish = GetWish(gift); !wish.empty()) text += "\n" + wish;
  if (GetCount(gift) > 0 && GetCompanions().empty()) text += "\n" + std::string(session_.GetWord("give-later"));
  return text;
}

/// Not everybody says the same each time ("lund-2" is said to the second gift, and to the fifth). What is dearest to
/// somebody has words of its own: "flute+" in the table of thanks, "wool+" in that of gifts.
Line Belongings::MakeThanks(const Line& gift, const std::string& person) const {
  const Line* words = nullptr;
  if (gift.Get(1) == person)
    for (auto* table : {"thanks", "gifts"})
      if (!words) words = session_.Script.FindRow(table, gift.Arguments[0] + "+");
  int given = kept_.Get(GetGivenKey(person, gift));
  if (!words) words = session_.Script.FindRow("thanks", fmt::format("{}-{}", person, (given - 1) % 3 + 1));
  if (!words) words = session_.Script.FindRow("thanks", person);
  return {.Command = "say", .Arguments = {person}, .Text = words ? words->Text : Words()};
}

/// The gift lies beside the person, as the drum and the machine show it.
void Belongings::PlayEvening(const std::string& person, int number) {
  auto& script = session_.Script;
  auto gifts = GetEntries("gifts");
  auto gift = std::find_if(gifts.begin(), gifts.end(),
                           [&](auto& each) { return kept_.Get(GetGivenKey(person, *each.Row)) == number; });
  auto* place = script.FindRow("friendships", person);
  if (gift == gifts.end() || !place) return;
  std::vector<Line> lines{{.Command = "room", .Arguments = {std::string(place->Get(1))}},
                          {.Command = "show", .Arguments = {person}}};
  lines.push_back(Describe(*gift->Row));
  lines.push_back(MakeThanks(*gift->Row, person));
  if (auto* end = FindEnd(person, number)) lines.push_back({.Command = "say", .Text = end->Text});
  auto picture = fmt::format("games/gift-{}", gift->Id);
  LayerScope layer(session_.Stage, [&picture](Canvas& canvas, Pictures& pictures) {
    canvas.Draw(pictures.Get("games/given"), {1212, 204, 0, 0}, 1, Stage::LayerOrder);
    canvas.Draw(pictures.Get(picture), {1240, 252, 280, 336}, 1, Stage::LayerOrder + 1);
  });
  session_.PlayLines(lines);
}

/// Each evening with somebody ends in words of its own; beyond the last of them they begin again.
const Line* Belongings::FindEnd(const std::string& person, int number) const {
  auto find = [&](int each) {
    return session_.Script.FindRow("friendships", each == 1 ? person + "." : fmt::format("{}-{}.", person, each));
  };
  int count = 1;
  while (find(count + 1)) ++count;
  return find((std::max(number, 1) - 1) % count + 1);
}

/// Its name, and what is to say of it.
Line Belongings::Describe(const Line& gift) const {
  constexpr const char* stops[] = {"。", "。", ". "};  // as the languages are counted
  Line line{.Command = "say", .Text = gift.Text};
  auto* text = session_.Script.FindText("gifts", gift);
  for (size_t i = 0; text && i < line.Text.size(); ++i) line.Text[i] += stops[i] + text->Text[i];
  return line;
}

bool Belongings::IsHandFull() const {
  constexpr int fingers = 5;
  auto skills = GetEntries("skills");
  auto isOn = [this](auto& skill) { return HasSkill(skill.Row->Arguments[0]); };
  return session_.IsKa1 && std::count_if(skills.begin(), skills.end(), isOn) >= fingers;
}

// ---- the way through the story

std::string Belongings::FindChapter(int chapter, int row) const {
  const Line* first = nullptr;
  for (auto& line : session_.Script.Lines) {
    bool isMeant = line.Command == "chapter" && int(line.GetNumber(0, 0)) == chapter &&
                   (row == 0 || int(line.GetNumber(2, 0)) == row);
    if (!isMeant) continue;
    if (auto& save = kept_.GetSave(GetSaveName(line)); !save.empty()) return save;
    if (!first) first = &line;
  }
  return first ? GetBeginning(*first) : "";
}

/// Who knows an ending can begin everywhere, except at another ending.
std::string Belongings::GetBeginning(const Line& chapter) const {
  auto& save = kept_.GetSave(GetSaveName(chapter));
  if (!save.empty() || !HasSeenEnding() || LeadsToEnding(chapter)) return save;
  struct Progress progress;
  progress.At = size_t(&chapter - session_.Script.Lines.data());
  return progress.Write(session_.Script);
}

bool Belongings::LeadsToEnding(const Line& chapter) const {
  auto& lines = session_.Script.Lines;
  for (auto* line = &chapter + 1; line != lines.data() + lines.size() && line->Command != "chapter"; ++line)
    if (line->Command == "card") return true;
  return false;
}

bool Belongings::HasReached(int chapter) const {
  auto& lines = session_.Script.Lines;
  return std::any_of(lines.begin(), lines.end(), [&](auto& line) {
    return line.Command == "chapter" && line.GetNumber(0, 0) >= float(chapter) &&
           line.GetNumber(0, 0) <= float(LastChapter) && !kept_.GetSave(GetSaveName(line)).empty();
  });
}

const std::string& Belongings::GetLastPlace() const {
  auto& evening = GetPlaceInEvening();
  auto& beside = kept_.GetSave(Saves::Side);
  bool wasBeside = evening.empty() || kept_.Get(Key::WasBeside);
  return wasBeside && !beside.empty() ? beside : evening;
}

const std::string& Belongings::GetPlaceInEvening() const { return kept_.GetNewestSave(); }

std::string Belongings::GetNameOf(const std::string& place) const {
  auto progress = Progress::Read(session_.Script, place);
  auto* row = progress ? session_.Script.FindRow("chapters", std::to_string(progress->Part)) : nullptr;
  if (!row) return "";
  int day = progress->GetValue(Key::CampDay);
  std::string name(session_.In(row->Text));
  return day > 0 ? fmt::format("{}　{}", name, session_.GetWord("season-day", day)) : name;
}

std::string Belongings::GetSavesName(const Session& session) { return Key::Saved + std::to_string(session.Language); }

// ---- as the front end reads it

void Belongings::Tell() { session_.IsKa1 ? TellFirst() : TellSecond(); }

std::vector<int32_t> Belongings::GetFlags(Key::Name kind) const {
  constexpr int most = 80;
  std::vector<int32_t> flags;
  for (int row = 0; row < most; ++row) flags.push_back(kept_.Get(kind + std::to_string(row)));
  return flags;
}

void Belongings::TellFirst() {
  constexpr int chapters = 7;
  auto& script = state_.ScriptData;
  script.WakData[Game::SCDATA_WAK_GRUMBO_MEDAL] = GetCoins();
  script.ProfLevel.assign(15, 0);
  // The list of friendships begins with the first person who isn't the player.
  auto people = GetPeople();
  for (size_t i = 1; i < people.size() && i < script.ProfLevel.size(); ++i)
    script.ProfLevel[i] = GetFriendship(people[i]);
  script.FriendshipGalleryFlag = GetFlags(Key::SeenFriendship);
  script.SuperArtGalleryFlag = GetFlags(Key::Finest);
  auto& cleared = state_.SavedataGame.ChapterSelectFlag;
  cleared = HasSeenEnding() ? 1 << (chapters - 1) : 0;
  for (int chapter = 0; chapter < chapters; ++chapter) cleared |= HasReached(chapter + 1) << chapter;
  state_.UpdateSequence.LotterboxFlag =  // also for who has just spent the last one there
      session_.Script.FindNamed("open", "drum") &&
      (GetCoins() > 0 || kept_.Get(Key::KnowsDrum) || kept_.Get(Key::Best + std::string("debate")) > 0);
}

void Belongings::TellSecond() {
  constexpr int chapters = 8, parts = 3, allSeen = 1 << 24;
  auto& data = state_.Ka2Savedata;
  data.PomelifData.GrumboMedal = GetCoins();
  // Everybody whom the player has met is known, which is the first level. While nobody is, most of the notebook is
  // shut: whoever plays knows themselves, where the story has anything for it.
  auto people = GetPeople();
  auto& levels = data.Ka2AdventureData.ProfLevel;
  levels.assign(std::max<size_t>(people.size(), 16), 0);
  for (auto* table : {"people", "gifts", "rules", "pet"})
    if (session_.Script.FindNamed("table", table)) levels[0] = 1;
  for (size_t i = 0; i < people.size(); ++i)
    if (!GetPages(people[i]).empty()) levels[i] = 1 + GetFriendship(people[i]);
  state_.Ka2ScriptData.FriendshipGalleryFlag = GetFlags(Key::SeenFriendship);
  state_.Ka2ScriptData.SuperArtGalleryFlag = GetFlags(Key::Finest);
  data.ScrData.resize(1);
  data.ScrData[0].Status = CanContinue() ? 1 << Game::SCDATA_STATUS_CONTINUE : 0;
  data.Ka2BookmarkData.NovelContinue = kept_.Get(Key::Bookmark) > 0;
  auto& open = state_.Ka2SystemData.Game.ChapterSelectFlag;
  open = HasSeenEnding() ? allSeen : 0;
  for (int i = 0; i < chapters * parts; ++i) open |= !FindChapter(i / parts, i % parts).empty() << i;
}

}  // namespace Kas::Standin
