#include "standin/menus/Belongings.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Text.h"
#include "protocol/game/ScriptFlags.h"
#include "standin/Menus.h"
#include "standin/Saves.h"

namespace Kas::Standin {

Belongings::Belongings(Session& session)
    : BookTables(session), profile_(session.Profile), state_(session.Frames.State) {}

bool Belongings::Pay(int price) {
  if (GetCoins() < price) return false;
  profile_.Set(Key::Beads, GetCoins() - price);
  return true;
}

// ---- gifts and friends

/// Returns the profile's key for a gift that somebody got. Its value is how many they had then, with this one.
static std::string GetGivenKey(const std::string& person, const Line& gift) {
  return fmt::format("{}{} {}", Key::Gave, person, gift.Arguments[0]);
}

/// Nobody takes the same gift twice: it stays with the player, who may have somebody else for it.
bool Belongings::Give(const Line& gift, const std::string& person) {
  auto& name = gift.Arguments[0];
  auto key = GetGivenKey(person, gift);
  if (profile_.Get(key)) {
    Line answer{.Command = "say"};
    answer.Text.fill(session_.GetWord("has-gift", session_.GetName(person)));
    return session_.PlayLines({answer});
  }
  int friendship = GetFriendship(person) + 1;
  profile_.Set(key, friendship);
  profile_.Set(Key::Friend + person, friendship);
  profile_.Set(Key::Gift + name, std::max(GetCount(gift) - 1, 0));
  UpdateFrameState();
  session_.Sounds.PlayGameSound(Sounds::Gift);
  std::vector<Line> answer{MakeThanks(gift, person)};
  if (!session_.Stage.GetPerson().empty())  // otherwise, they are already in the 3D room
    answer.insert(answer.begin(), {.Command = "show", .Arguments = {person}});
  return session_.PlayLines(answer);
}

/// A picture's name says who is in it, and perhaps a mood: `toku-ren`, `sawa-hiding`. If it shows only the player, the
/// person shown before counts; in a 3D room, the speaker.
std::vector<std::string> Belongings::GetCompanions() const {
  auto people = GetPeople();
  auto& stage = session_.Stage;
  std::vector<std::string> companions;
  auto& line = session_.Script.Lines[session_.Progress.CurrentLine];
  std::string speaker(line.Command == "say" && stage.World.HasPerson(line.Get(0)) ? line.Get(0) : "");
  for (auto* picture : {&stage.GetPerson(), &stage.GetFormerPerson(), &std::as_const(speaker)}) {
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
  int chosen = rows.size() > 1 ? menus.AskClosable(rows) : 0;
  bool isGiven = chosen >= 0 && size_t(chosen) < people.size();
  if (isGiven && !Give(gift, people[size_t(chosen)])) menus.OpenMenu();  // a player who breaks off wants the menu
}

/// Doesn't name people whom the player hasn't met. Returns an empty string if the person already has the gift.
std::string Belongings::GetWish(const Line& gift) const {
  std::string person(gift.Get(1));
  if (person.empty() || profile_.Get(GetGivenKey(person, gift))) return "";
  if (GetPages(person).empty()) return std::string(session_.GetWord("wish-unknown"));
  return session_.GetWord("wish", session_.GetName(person));
}

std::string Belongings::GetAdvice(const Line& gift) const {
  auto text = GetText("gifts", gift);
  if (auto wish = GetWish(gift); !wish.empty()) text += "\n" + wish;
  if (GetCount(gift) > 0 && GetCompanions().empty()) text += "\n" + std::string(session_.GetWord("give-later"));
  return text;
}

/// Returns what a person says about a gift. Three texts can take turns: `lund-2` is for the second gift, and the fifth.
/// A person's favourite gift has a text of its own: `flute+` in the table of thanks, `wool+` in that of gifts.
Line Belongings::MakeThanks(const Line& gift, const std::string& person) const {
  const Line* words = nullptr;
  if (gift.Get(1) == person)
    for (auto* table : {"thanks", "gifts"})
      if (!words) words = session_.Script.FindRow(table, gift.Arguments[0] + "+");
  int number = profile_.Get(GetGivenKey(person, gift));
  if (!words) words = session_.Script.FindRow("thanks", fmt::format("{}-{}", person, (number - 1) % 3 + 1));
  if (!words) words = session_.Script.FindRow("thanks", person);
  return {.Command = "say", .Arguments = {person}, .Text = words ? words->Text : LocalizedText()};
}

/// The gift is shown next to the person, as at the drum and the machine.
void Belongings::PlayEvening(const std::string& person, int number) {
  auto& script = session_.Script;
  auto gifts = GetEntries("gifts");
  auto gift = std::find_if(gifts.begin(), gifts.end(),
                           [&](auto& each) { return profile_.Get(GetGivenKey(person, *each.Row)) == number; });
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

/// Returns the last words of an evening with somebody. If there are more evenings than such texts, these begin again.
const Line* Belongings::FindEnd(const std::string& person, int number) const {
  auto find = [&](int evening) {
    return session_.Script.FindRow("friendships", evening == 1 ? person + "." : fmt::format("{}-{}.", person, evening));
  };
  int count = 1;
  while (find(count + 1)) ++count;
  return find((std::max(number, 1) - 1) % count + 1);
}

/// Returns a line that says a gift's name and the text about it.
Line Belongings::Describe(const Line& gift) const {
  constexpr const char* stops[] = {"。", "。", ". "};  // in the order of the languages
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

std::string Belongings::FindChapterSave(int chapter, int row) const {
  const Line* first = nullptr;
  for (auto& line : session_.Script.Lines) {
    bool matches = line.Command == "chapter" && int(line.GetNumber(0, 0)) == chapter &&
                   (row == 0 || int(line.GetNumber(2, 0)) == row);
    if (!matches) continue;
    if (auto& save = profile_.GetSave(GetSaveName(line)); !save.empty()) return save;
    if (!first) first = &line;
  }
  return first ? GetSaveAtChapter(*first) : "";
}

/// After a first ending, the player can begin at every chapter, except at another ending.
std::string Belongings::GetSaveAtChapter(const Line& chapter) const {
  auto& save = profile_.GetSave(GetSaveName(chapter));
  if (!save.empty() || !HasSeenEnding() || LeadsToEnding(chapter)) return save;
  struct Progress progress;
  progress.CurrentLine = size_t(&chapter - session_.Script.Lines.data());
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
           line.GetNumber(0, 0) <= float(LastChapter) && !profile_.GetSave(GetSaveName(line)).empty();
  });
}

const std::string& Belongings::GetLastPlace() const {
  auto& evening = GetPlaceInEvening();
  auto& camp = profile_.GetSave(Saves::CampSave);
  bool wasInCamp = evening.empty() || profile_.Get(Key::WasInCamp);
  return wasInCamp && !camp.empty() ? camp : evening;
}

const std::string& Belongings::GetPlaceInEvening() const { return profile_.GetNewestSave(); }

std::string Belongings::GetPartName(const std::string& place) const {
  auto progress = Progress::Read(session_.Script, place);
  auto* row = progress ? session_.Script.FindRow("chapters", std::to_string(progress->Part)) : nullptr;
  if (!row) return "";
  int day = progress->GetValue(Key::CampDay);
  std::string name(session_.Localize(row->Text));
  return day > 0 ? fmt::format("{}　{}", name, session_.GetWord("season-day", day)) : name;
}

std::string Belongings::GetSavesKey(const Session& session) { return Key::Saved + std::to_string(session.Language); }

// ---- as the front end reads it

void Belongings::UpdateFrameState() { session_.IsKa1 ? UpdateFirstTitle() : UpdateSecondTitle(); }

std::vector<int32_t> Belongings::GetFlags(Key::Name kind) const {
  constexpr int rowCount = 80;
  std::vector<int32_t> flags;
  for (int row = 0; row < rowCount; ++row) flags.push_back(profile_.Get(kind + std::to_string(row)));
  return flags;
}

void Belongings::UpdateFirstTitle() {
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
  state_.UpdateSequence.LotterboxFlag =  // it stays open when the last bead is spent there
      session_.Script.FindNamed("open", "drum") &&
      (GetCoins() > 0 || profile_.Get(Key::KnowsDrum) || profile_.Get(Key::Best + std::string("debate")) > 0);
}

void Belongings::UpdateSecondTitle() {
  constexpr int chapters = 8, parts = 3, allSeen = 1 << 24;
  auto& data = state_.Ka2Savedata;
  data.PomelifData.GrumboMedal = GetCoins();
  // Level 1 is a person whom the player has met. The front end disables most of the notebook while nobody is known, so
  // the player's own level is 1 if the story has anything for the notebook.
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
  data.Ka2BookmarkData.NovelContinue = profile_.Get(Key::Bookmark) > 0;
  auto& open = state_.Ka2SystemData.Game.ChapterSelectFlag;
  open = HasSeenEnding() ? allSeen : 0;
  for (int i = 0; i < chapters * parts; ++i) open |= !FindChapterSave(i / parts, i % parts).empty() << i;
}

}  // namespace Kas::Standin
