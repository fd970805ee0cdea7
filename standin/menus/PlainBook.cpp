#include "standin/menus/PlainBook.h"

#include <fmt/ranges.h>

#include "standin/menus/Belongings.h"

namespace Kas::Standin {

void PlainBook::Open() {
  auto& state = session_.Frames.State;
  state.PbState.Current = 0;  // the handbook's first page
  state.IsMenuOpend = true;
  menus_.Browse([this] { return GetContents(); });
  state.IsMenuOpend = false;
  state.PbState.Current = Frames::NoPage;
  if (!given_) return;
  Belongings belongings(session_);
  belongings.Give(*given_, belongings.GetCompanion());
}

/// Only what holds something.
Menus::Entries PlainBook::GetContents() {
  Entries pages;
  auto add = [&](const char* word, bool isThere, std::function<bool()> open) {
    if (isThere) pages.push_back({Menus::MakeRow(session_.GetWord(word)), std::move(open)});
  };
  auto addList = [&](const char* word, Entries (PlainBook::*get)()) {
    add(word, !(this->*get)().empty(), [this, get] {
      menus_.Browse([this, get] { return (this->*get)(); });
      return given_ != nullptr;
    });
  };
  auto stay = [](auto open) {
    return [open] {
      open();
      return false;
    };
  };
  addList("clues", &PlainBook::GetClues);
  addList("people", &PlainBook::GetPeople);
  addList("gifts", &PlainBook::GetGifts);
  add("map", session_.Script.FindNamed("table", "places"), [this] { return OpenMap(); });
  if (!session_.IsKa1) addList("skills", &PlainBook::GetSkills);  // those of the first title have their time
  addList("rules", &PlainBook::GetRules);
  add("log", !session_.Log.empty(), stay([this] { OpenLog(); }));
  add("save", true, stay([this] { menus_.Save(); }));
  add("load", true, stay([this] { menus_.Load(); }));
  addList("settings", &PlainBook::GetSettings);
  add("title", true, stay([this] { session_.Restart(); }));
  return pages;
}

// ---- pages to read

Menus::Entries PlainBook::GetClues() {
  Entries clues;
  for (auto& entry : GetEntries("clues"))
    clues.push_back({Menus::MakeRow(GetName(entry), GetText("clues", *entry.Row))});
  return clues;
}

const Line* PlainBook::AskForClue() {
  std::vector<Stage::Row> rows;
  for (auto& clue : GetClues()) rows.push_back(clue.Row);
  auto* clue = GetEntries("clues")[size_t(menus_.Ask(rows))].Row;
  session_.Stage.CloseWindow();
  return clue;
}

/// First the facts, then what the story has told, in a row each.
Menus::Entries PlainBook::GetPeople() {
  Entries people;
  for (auto& person : BookTables::GetPeople()) {
    auto pages = BookTables::GetPages(person);
    if (pages.empty()) continue;
    people.push_back({Menus::MakeRow(session_.GetName(person), fmt::format("{}", fmt::join(GetFacts(person), "\n")))});
    for (auto page : pages) {
      people.push_back({Menus::MakeRow(session_.GetName(person), std::string(page))});
      people.back().Row.WasTaken = true;
    }
  }
  return people;
}

Menus::Entries PlainBook::GetRules() {
  Entries rules;
  if (auto* table = session_.Script.FindNamed("table", "rules"))
    for (auto& rule : table->Options)
      rules.push_back({Menus::MakeRow(std::to_string(rules.size() + 1), std::string(session_.In(rule.Text)))});
  return rules;
}

void PlainBook::OpenLog() {
  auto getLog = [this] {
    Entries log;
    for (auto& [person, text] : session_.Log)
      log.push_back({Menus::MakeRow(person.empty() ? "..." : session_.GetName(person), text)});
    return log;
  };
  menus_.Browse(getLog, int(session_.Log.size()) - 1);
}

// ---- pages to act on

/// Where somebody stands before the player, one of them can be given.
Menus::Entries PlainBook::GetGifts() {
  Entries gifts;
  Belongings belongings(session_);
  bool canGive = !belongings.GetCompanion().empty();
  for (auto& entry : GetEntries("gifts")) {
    int count = belongings.GetCount(*entry.Row);
    if (count == 0) continue;
    auto name = count > 1 ? fmt::format("{} ({})", GetName(entry), count) : GetName(entry);
    gifts.push_back({Menus::MakeRow(name, GetText("gifts", *entry.Row)), [this, canGive, row = entry.Row] {
                       if (canGive) given_ = row;
                       return canGive;
                     }});
  }
  return gifts;
}

bool PlainBook::OpenMap() {
  auto getPlaces = [this] {
    Entries places;
    for (auto& entry : GetEntries("places")) {
      bool canGo = CanGoTo(*entry.Row);
      places.push_back({Menus::MakeRow(GetName(entry), GetText("places", *entry.Row)), [this, canGo, row = entry.Row] {
                          if (canGo) GoTo(*row);
                          return canGo;
                        }});
      places.back().Row.WasTaken = !canGo;
    }
    return places;
  };
  menus_.Browse(getPlaces);
  return !session_.Destination.empty();
}

Menus::Entries PlainBook::GetSkills() {
  int price = session_.IsKa1 ? 0 : 2;
  Entries skills;
  for (auto& entry : GetEntries("skills")) {
    auto mark = "worn " + entry.Row->Arguments[0];
    bool isWorn = session_.Kept.Get(mark), isFinal = isWorn && price > 0;
    auto name = GetName(entry);
    if (isWorn) name = "• " + name;
    else if (price > 0) name = fmt::format("{} ({})", name, price);
    skills.push_back(
        {Menus::MakeRow(name, GetText("skills", *entry.Row)), [&session = session_, mark, isWorn, isFinal, price] {
           if (!isFinal && Belongings(session).Pay(isWorn ? 0 : price)) session.Kept.Set(mark, !isWorn);
           return false;
         }});
  }
  return skills;
}

/// Each press makes it quieter by a fifth, and in the end as loud as it can be.
Menus::Entries PlainBook::GetSettings() {
  Entries volumes;
  for (auto kind : {Sounds::Music, Sounds::Voices, Sounds::Effects}) {
    constexpr const char* words[] = {"music", "voices", "sounds"};
    int steps = session_.Sounds.GetSteps(kind), next = steps == 0 ? int(Sounds::MostSteps) : steps - 1;
    auto text = fmt::format("{}: {} / {}", session_.GetWord(words[kind]), steps, Sounds::MostSteps);
    volumes.push_back({Menus::MakeRow(text), [&session = session_, kind, next] {
                         session.Sounds.SetSteps(kind, next);
                         session.Kept.Set(Session::GetQuietName(kind), Sounds::MostSteps - next);
                         return false;
                       }});
  }
  return volumes;
}

}  // namespace Kas::Standin
