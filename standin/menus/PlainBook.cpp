#include "standin/menus/PlainBook.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "protocol/game/ScriptFlags.h"
#include "standin/Saves.h"
#include "standin/menus/Belongings.h"

namespace Kas::Standin {

void PlainBook::Open() {
  auto& state = session_.Frames.State;
  state.PbState.Current = 0;  // the handbook's first page
  state.IsMenuOpend = true;
  {
    CoverScope cover(session_.Stage);
    menus_.Browse([this] { return GetContents(); });
  }
  state.IsMenuOpend = false;
  state.PbState.Current = Frames::NoPage;
  if (chosenGift_) Belongings(session_).GiveAway(menus_, *chosenGift_);
}

/// Pages without content are left out.
Menus::Entries PlainBook::GetContents() {
  Entries pages;
  auto add = [&](const char* word, bool hasContent, std::function<bool()> open) {
    if (hasContent) pages.push_back({Menus::MakeRow(session_.GetWord(word)), std::move(open)});
  };
  auto addList = [&](const char* word, Entries (PlainBook::*get)()) {
    add(word, !(this->*get)().empty(), [this, get] {
      menus_.Browse([this, get] { return (this->*get)(); });
      return chosenGift_ != nullptr;
    });
  };
  auto keepOpen = [](auto open) {
    return [open] {
      open();
      return false;
    };
  };
  addList("clues", &PlainBook::GetClues);
  addList("people", &PlainBook::GetPeople);
  addList("gifts", &PlainBook::GetGifts);
  add("map", session_.Script.FindNamed("table", "places"), [this] { return OpenMap(); });
  if (!session_.IsKa1) addList("skills", &PlainBook::GetSkills);  // title 1 has them in the briefing
  addList("rules", &PlainBook::GetRules);
  add("matchbox", session_.Script.FindNamed("table", "pet"), keepOpen([this] { OpenMatchbox(); }));
  add("log", !session_.Log.empty(), keepOpen([this] { OpenLog(); }));
  add("help", !GetHelp().empty(), keepOpen([this] { menus_.Browse([this] { return GetHelp(); }); }));
  add("save", true, keepOpen([this] { Saves(session_).Save(); }));
  add("load", true, keepOpen([this] { Saves(session_).Load(); }));
  add("hide", session_.Stage.Window.IsOpen(), [this] { return HideText(), true; });
  add("settings", true, keepOpen([this] { menus_.OpenSettings(); }));
  add("title", true, keepOpen([this] {
        if (menus_.Confirm(std::string(session_.GetWord("leave-story")))) session_.Restart();
      }));
  add("quit", true, keepOpen([this] { menus_.AskToQuit(); }));
  return pages;
}

/// Hides the text, until Menus::IsTextHidden shows it again.
void PlainBook::HideText() { session_.Frames.State.ScriptData.Status |= 1 << Game::SCDATA_STATUS_WINDOW_OFF; }

// ---- pages to read

Menus::Entries PlainBook::GetClues() {
  Entries clues;
  for (auto& entry : GetEntries("clues"))
    clues.push_back({Menus::MakeRow(GetName(entry), GetText("clues", *entry.Row))});
  return clues;
}

/// The first row is the question itself, so the window shows it at once.
const Line* PlainBook::AskForClue(std::string_view question, const Line*& next) {
  std::vector rows{Menus::MakeRow(session_.GetWord("question"), std::string(question))};
  for (auto& clue : GetClues()) rows.push_back(clue.Row);
  auto clues = GetEntries("clues");
  clues.insert(clues.begin(), {0, nullptr});
  auto chosen = size_t(menus_.Ask(rows, int(std::ranges::find(clues, next, &Entry::Row) - clues.begin())));
  session_.Stage.Window.Close();
  next = clues[(chosen + 1) % clues.size()].Row;
  return clues[chosen].Row;
}

/// Returns as much of a text as fits in a row, in whole words.
static std::u16string GetBeginning(const std::string& text) {
  constexpr float size = 40, width = 640;
  constexpr char16_t firstOfCjk = 0x2E80;
  auto firstLine = ToUtf16(text.substr(0, text.find('\n'))), beginning = firstLine;
  if (GetWidth(firstLine, size, Weight::Bold) <= width && firstLine.size() == ToUtf16(text).size()) return firstLine;
  while (GetWidth(beginning + u"...", size, Weight::Bold) > width) beginning.pop_back();
  auto next = beginning.size() < firstLine.size() ? firstLine[beginning.size()] : u' ';
  bool isInWord = next != u' ' && next < firstOfCjk;
  if (auto space = beginning.rfind(u' '); isInWord && space != beginning.npos) beginning.resize(space);
  return beginning.substr(0, beginning.find_last_not_of(u" ,.、。") + 1) + u"...";
}

static RowList::Row MakeTextRow(const std::string& label, std::string_view text) {
  return {.Text = GetBeginning(fmt::format("{}{}", label, text)), .Detail = std::string(text)};
}

/// For each person, the first row has the facts, and the others what the story has told about them. People with a voice
/// speak when their row is chosen.
Menus::Entries PlainBook::GetPeople() {
  Entries people;
  for (auto& person : BookTables::GetPeople()) {
    auto pages = BookTables::GetPages(person);
    if (pages.empty()) continue;
    pages.insert(pages.begin(), "");
    for (size_t i = 0; i < pages.size(); ++i) {
      auto row = i > 0 ? MakeTextRow("", pages[i]) : Menus::MakeRow(session_.GetName(person), DescribePerson(person));
      if (HasPicture(person)) row.Picture = person;
      people.push_back({row});
      if (!(people.back().Row.HasVoice = session_.HasVoice(person))) continue;
      people.back().Open = [&session = session_, person] { return session.PlayVoice(person), false; };
    }
  }
  return people;
}

std::string PlainBook::DescribePerson(const std::string& person) const {
  return fmt::format("{}", fmt::join(GetAnswers(person), "\n"));
}

/// A person has a picture if the story shows them, or if the table of friendships has them.
bool PlainBook::HasPicture(const std::string& person) const {
  auto& lines = session_.Script.Lines;
  return session_.Script.FindRow("friendships", person) || std::any_of(lines.begin(), lines.end(), [&](auto& line) {
           return line.Command == "show" && line.Get(0) == person;
         });
}

/// Numbers the rules as the story does. The window shows a rule with the notes on it below.
Menus::Entries PlainBook::GetRules() {
  Entries rules;
  for (auto& entry : GetEntries("rules")) {
    auto rule = GetName(entry), note = GetText("rules", *entry.Row);
    rules.push_back({MakeTextRow(fmt::format("{}. ", entry.Id), rule)});
    if (!note.empty()) rules.back().Row.Detail = fmt::format("{}\n{}", rule, note);
  }
  return rules;
}

/// Returns a row for each page of the help.
Menus::Entries PlainBook::GetHelp() const {
  Entries help;
  for (auto* row : menus_.GetRuleRows())
    for (auto& page : SpeechWindow::GetPages(session_.Localize(row->Text))) help.push_back({MakeTextRow("", page)});
  return help;
}

void PlainBook::OpenLog() {
  auto getLog = [this] {
    Entries log;
    for (auto& [person, text] : session_.Log)
      log.push_back({MakeTextRow(person.empty() ? "" : session_.GetLabel(session_.GetName(person)), text)});
    return log;
  };
  CoverScope cover(session_.Stage);
  menus_.Browse(getLog, int(session_.Log.size()) - 1);
}

// ---- pages to act on

/// If somebody is with the player, a gift can be handed over.
Menus::Entries PlainBook::GetGifts() {
  Entries gifts;
  Belongings belongings(session_);
  bool canGive = !belongings.GetCompanions().empty();
  for (auto& entry : GetEntries("gifts")) {
    int count = belongings.GetCount(*entry.Row);
    if (count == 0) continue;
    auto name = GetName(entry);
    auto row = count > 1 ? session_.GetNameWithCount(name, count) : name;
    gifts.push_back({Menus::MakeRow(row, belongings.GetAdvice(*entry.Row))});
    if (!canGive) continue;
    gifts.back().Open = [this, name, row = entry.Row] {  // gives one of them
      if (menus_.Confirm(fmt::format("{}\n{}", name, session_.GetWord("give")))) chosenGift_ = row;
      return chosenGift_ != nullptr;
    };
  }
  return gifts;
}

/// Returns the text about a place, and below it who is there, as the faces on the front end's map show.
std::string PlainBook::DescribePlace(const Line& place) const {
  auto text = GetText("places", place);
  std::vector<std::string> people;
  if (&place == FindCurrentPlace()) people.emplace_back(session_.GetWord("here"));
  for (auto& person : GetPeopleAt(place)) people.emplace_back(session_.GetName(person));
  if (!text.empty() && !people.empty()) text += '\n';
  return fmt::format("{}{}", text, fmt::join(people, "   "));
}

/// Begins where the player is.
bool PlainBook::OpenMap() {
  auto getPlaces = [this] {
    Entries places;
    for (auto& entry : GetEntries("places")) {
      bool canGo = CanGoTo(*entry.Row);
      places.push_back({Menus::MakeRow(GetName(entry), DescribePlace(*entry.Row))});
      places.back().Row.WasTaken = !canGo;
      if (canGo) places.back().Open = [this, row = entry.Row] { return GoTo(*row), true; };
    }
    return places;
  };
  CoverScope cover(session_.Stage);
  auto places = GetEntries("places");
  auto current = std::ranges::find(places, FindCurrentPlace(), &Entry::Row);
  menus_.Browse(getPlaces, current == places.end() ? 0 : int(current - places.begin()));
  return !session_.Destination.empty();
}

/// Shows the box next to the rows.
void PlainBook::OpenMatchbox() {
  Pet pet(session_.Profile);
  pet.UpdateState();
  LayerScope layer(session_.Stage, [&pet, below = session_.Stage.GetLayer()](Canvas& canvas, Pictures& pictures) {
    if (below) below(canvas, pictures);
    DrawMatchbox(pet, canvas, pictures, {72, 230}, 0.65f, Order::Shade + 1);
  });
  menus_.Browse([&] { return GetPetActions(pet); });
}

Menus::Entries PlainBook::GetPetActions(Pet& pet) {
  auto& profile = session_.Profile;
  int tokens = profile.Get(Key::Beads);
  auto* words = session_.Script.FindRow("pet", pet.GetTextId());
  std::string text(words ? session_.Localize(words->Text) : "");
  if (pet.CanEat()) text += fmt::format("\n{}", session_.GetWord("meal", tokens));
  Entries actions;
  auto add = [&](std::string_view word, std::function<void()> act) {
    actions.push_back({Menus::MakeRow(session_.GetWord(word), text), [act] { return act(), false; }});
  };
  if (pet.IsDead() || pet.GetSize() == Pet::Eggs) {
    add("pet-again", [&pet] { pet.BeginAgain(); });
    return actions;
  }
  if (pet.CanEat()) {
    add("feed", [&pet, &profile, tokens] {
      profile.Set(Key::Beads, tokens - 1);
      pet.Feed();
    });
    if (tokens == 0) {
      actions.back().Open = nullptr;
      actions.back().Row.WasTaken = true;
    }
  }
  add("tidy", [&pet] { pet.Clean(); });
  return actions;
}

Menus::Entries PlainBook::GetSkills() {
  Belongings belongings(session_);
  int price = belongings.GetSkillPrice();
  bool isHandFull = belongings.IsHandFull();
  Entries skills;
  for (auto& entry : GetEntries("skills")) {
    auto& skill = entry.Row->Arguments[0];
    bool isOn = belongings.HasSkill(skill), isFinal = isOn && price > 0;
    auto name = GetName(entry);
    if (isOn) name = session_.GetWord("worn", name);
    else if (price > 0) name = session_.GetNameWithPrice(name, price);
    skills.push_back({Menus::MakeRow(name, GetText("skills", *entry.Row))});
    if (isFinal) continue;
    if (!isOn && isHandFull) {
      auto& row = skills.back().Row;
      row.Detail += fmt::format("\n{}", session_.GetWord("hand-full"));
      row.WasTaken = true;
      continue;
    }
    skills.back().Open = [&menus = menus_, name = GetName(entry), belongings, skill, isOn, price]() mutable {
      if (price == 0 || (menus.ConfirmPurchase(name, "learn", price) && belongings.Pay(price)))
        belongings.SetSkill(skill, !isOn);
      return false;
    };
  }
  return skills;
}

}  // namespace Kas::Standin
