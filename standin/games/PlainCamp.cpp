#include "standin/games/PlainCamp.h"

#include <fmt/format.h>

namespace Kas::Standin {

/// Next to each row, the window shows how clean the camp is.
bool PlainCamp::Play(bool isFair) {
  bool hasBegun = false;
  auto getRow = [this](const char* word) {
    return Menus::MakeRow(session_.GetWord(word), session_.GetWord("clean", camp_.GetCleanLevel()));
  };
  auto browse = [this](Entries (PlainCamp::*list)()) {
    menus_.Browse([this, list] { return (this->*list)(); });
    return camp_.HasNews();  // closes the lists, so that the news can be told
  };
  auto work = [&] {
    if (isFair) return hasBegun = menus_.Confirm(std::string(session_.GetWord("season-fair")));
    menus_.Browse([&] { return GetTasks(hasBegun); });
    return hasBegun;
  };
  auto getAll = [&] {
    Entries all{{getRow("work"), work},
                {getRow("make"), [&] { return browse(&PlainCamp::GetCraftable); }},
                {getRow("stores"), [&] { return browse(&PlainCamp::GetStores); }},
                {getRow("book"), [this] { return menus_.OpenMenu(), false; }}};
    if (GetStores().empty()) all[2].Open = nullptr, all[2].Row.WasTaken = true;
    return all;
  };
  menus_.Browse(getAll, 0, false);
  return hasBegun;
}

// ---- who does what

/// Everybody with their strength, and where they go: whoever has none left rests, wherever they were sent. The last row
/// begins the day.
Menus::Entries PlainCamp::GetTasks(bool& hasBegun) {
  Entries tasks;
  for (auto& person : camp_.GetPeople(0)) {
    bool isTired = person.Hp == 0;
    auto& place = camp_.GetPlace(int(isTired ? Game::Survival::Spot::Camp : person.Target));
    auto text = session_.GetLabel(camp_.GetPersonName(person.Id)) + std::string(session_.Localize(place.Text));
    auto skills =
        fmt::format("{}\n{}   {}", session_.GetWord("strength", person.Hp),
                    session_.GetWord("carries", person.CollectLevel), session_.GetWord("cleans", person.CleanLevel));
    tasks.push_back({Menus::MakeRow(text, skills), [this, id = person.Id, at = int(person.Target)] {
                       menus_.Browse([this, id] { return GetPlaces(size_t(id - 1)); }, at);
                       return false;
                     }});
    if (isTired) tasks.back().Row.WasTaken = true, tasks.back().Open = nullptr;
  }
  std::string question(session_.GetWord("begin-day"));
  tasks.push_back({Menus::MakeRow(session_.GetWord("begin"), session_.GetWord("clean", camp_.GetCleanLevel())),
                   [this, question, &hasBegun] { return hasBegun = menus_.Confirm(question); }});
  return tasks;
}

Menus::Entries PlainCamp::GetPlaces(size_t person) {
  Entries places;
  for (int i = 0; i < camp_.CountPlaces(); ++i) {
    auto& place = camp_.GetPlace(i);
    auto* text = session_.Script.FindText("season-places", place);
    places.push_back(
        {Menus::MakeRow(session_.Localize(place.Text), std::string(text ? session_.Localize(text->Text) : "")),
         [this, person, i] { return camp_.Send(person, i), true; }});
  }
  return places;
}

void PlainCamp::ShowFound(const std::vector<Game::Survival::CollectItem>& found) {
  auto items = camp_.GetItems();
  menus_.Browse([&] {
    Entries all;
    for (auto& [id, count] : found) {
      auto& item = items.at(size_t(id - 1));
      all.push_back({Menus::MakeRow(fmt::format("{} +{}", item.Name, count), item.Desc), [] { return true; }});
    }
    return all;
  });
}

// ---- goods

std::string PlainCamp::GetCountedName(const Game::Survival::Item& item) const {
  return item.Count > 0 ? session_.GetNameWithCount(item.Name, item.Count) : item.Name;
}

/// Things that can't be made yet are pale, and can only be read. Later aims of the camp aren't listed yet.
Menus::Entries PlainCamp::GetCraftable() {
  Entries entries;
  for (auto& item : camp_.GetItems()) {
    bool comesLater = item.Type == Game::Survival::ItemType::Target && !item.IsClassTarget;
    if (!camp_.IsCraftable(item.Id) || comesLater) continue;
    entries.push_back({Menus::MakeRow(GetCountedName(item), item.Desc)});
    entries.back().Row.WasTaken = !item.CanCreate;
    if (!item.CanCreate) continue;
    entries.back().Open = [this, id = item.Id] {
      camp_.Make(id);
      session_.Sounds.Play(Sounds::Choice);
      return false;
    };
  }
  return entries;
}

/// Things that help nobody now can only be read about.
Menus::Entries PlainCamp::GetStores() {
  Entries stores;
  for (auto& item : camp_.GetItems()) {
    if (item.Count <= 0) continue;
    stores.push_back({Menus::MakeRow(GetCountedName(item), item.Desc)});
    if (GetPeople(item.Id).empty()) continue;
    stores.back().Open = [this, id = item.Id] {
      menus_.Browse([this, id] { return GetPeople(id); });
      return false;
    };
  }
  return stores;
}

Menus::Entries PlainCamp::GetPeople(int item) {
  Entries people;
  bool isInStock = camp_.GetItems().at(size_t(item - 1)).Count > 0;
  for (auto& person : camp_.GetPeople(item))
    if (isInStock && person.CanReceiveCurrentSelectedItem)
      people.push_back({Menus::MakeRow(camp_.GetPersonName(person.Id), session_.GetWord("strength", person.Hp)),
                        [this, item, id = person.Id] { return camp_.Give(item, id), false; }});
  return people;
}

}  // namespace Kas::Standin
