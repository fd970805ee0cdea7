#include "standin/games/Camp.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/Text.h"

namespace Kas::Standin {

static constexpr int resting = 0, cleaning = 1;  // places
static constexpr int maxStrength = 100, workCost = 35, nightGain = 5, restGain = 60, giftGain = 50;
static constexpr struct {
  int Collect, Clean;
} levels[] = {{3, 2}, {1, 4}, {4, 1}, {2, 3}, {3, 3}, {1, 2}};  // how well each person collects and cleans

Camp::Camp(Session& session) : session_(session) {
  for (auto* row : GetRows("people")) {
    auto& name = row->Arguments[0];
    bool isPerson = name.find('-') == name.npos && std::count(people_.begin(), people_.end(), name) == 0;
    if (isPerson && people_.size() < std::size(levels)) people_.push_back(name);
  }
  places_ = GetRows("season-places");
  for (auto* row : GetRows("season-goods")) goods_.push_back({row});
  for (auto& goods : goods_) {
    static const std::map<std::string_view, enum Use> uses {
      {"strength", Use::Strength},
      {"carry", Use::Carry},
      {"clean", Use::Clean},
      {"goal", Use::Goal}
    };
    auto from = goods.Row->Get(1);
    auto place = std::find_if(places_.begin(), places_.end(), [&](auto* row) { return row->Arguments[0] == from; });
    if (place != places_.end()) goods.Place = int(place - places_.begin());
    else goods.Parts = ReadParts(*goods.Row);
    if (auto use = uses.find(goods.Row->Get(2)); use != uses.end()) goods.Use = use->second;
  }
}

/// Reads what a thing is made of, such as `cloth+thread+2indigo`.
std::vector<std::pair<size_t, int>> Camp::ReadParts(const Line& row) const {
  std::vector<std::pair<size_t, int>> parts;
  for (auto part : SplitList(row.Get(1), '+')) {
    auto name = part.substr(std::min(part.find_first_not_of("0123456789"), part.size()));
    int count = name.size() == part.size() ? 1 : std::atoi(std::string(part).c_str());
    auto found = std::find_if(goods_.begin(), goods_.end(), [&](auto& each) { return each.Row->Get(0) == name; });
    if (found == goods_.end()) row.Fail(fmt::format("'{}' is neither a place nor a thing", name));
    parts.emplace_back(size_t(found - goods_.begin()), count);
  }
  return parts;
}

// ---- what it remembers

int Camp::Get(Key::Name prefix, std::string_view name) const {
  return session_.Progress.GetValue(prefix + std::string(name));
}
void Camp::Set(Key::Name prefix, std::string_view name, int value) {
  session_.Progress.Values[prefix + std::string(name)] = value;
}

void Camp::Begin() {
  Set(Key::CampDay, "", 1);
  Set(Key::CampClean, "", HasCleaningGoal() ? 0 : 80);
  for (auto& person : people_) Set(Key::CampStrength, person, maxStrength - 10);
}

// ---- what the front end shows

std::vector<Game::Survival::Character> Camp::GetPeople(int item) const {
  using enum Survival::Status;
  bool helps = item > 0 && size_t(item) <= goods_.size() && goods_[size_t(item - 1)].Use == Use::Strength;
  std::vector<Survival::Character> people;
  for (size_t i = 0; i < people_.size(); ++i) {
    int strength = Get(Key::CampStrength, people_[i]);
    people.push_back({.Status = strength > 85   ? Hyper
                                : strength > 55 ? Fine
                                : strength > 25 ? Normal
                                : strength > 0  ? Caution
                                                : NotAction,
                      .CollectLevel = levels[i].Collect,
                      .CleanLevel = levels[i].Clean,
                      .Target = Survival::Spot(Get(Key::CampAt, people_[i])),
                      .Hp = strength,
                      .Id = int(i + 1),
                      .CanReceiveCurrentSelectedItem = helps && strength < maxStrength});
  }
  return people;
}

/// Things that the camp has never had are secret, unless they are one of its aims.
std::vector<Game::Survival::Item> Camp::GetItems() const {
  using enum Survival::ItemType;
  std::vector<Survival::Item> items;
  for (size_t i = 0; i < goods_.size(); ++i) {
    auto& goods = goods_[i];
    bool isSecret = goods.Use != Use::Goal && !Get(Key::CampKnows, GetName(i));
    bool isStrength = goods.Use == Use::Strength;
    items.push_back({.Id = int(i + 1),
                     .Name = std::string(session_.Localize(goods.Row->Text)),
                     .Type = goods.Use == Use::Goal   ? Target
                             : isStrength             ? Amenity
                             : goods.Use == Use::None ? Material
                                                      : Tool,
                     .Count = isSecret ? -1 : Count(i),
                     .IsClassTarget = IsGoal(i),
                     .Target = Survival::TargetCharacter::One,
                     .Desc = Describe(goods),
                     .AmenityType = isStrength ? Survival::AmenityType::HpRecovery : Survival::AmenityType::NotAmenity,
                     .CanCreate = CanMake(i)});
  }
  return items;
}

/// Returns the parts that a thing needs, with how many the camp has, and the text about the thing.
std::string Camp::Describe(const Goods& goods) const {
  std::string text;
  for (auto& [part, count] : goods.Parts)
    text += fmt::format("{}{} {}/{}", text.empty() ? "" : " + ", session_.Localize(goods_[part].Row->Text), Count(part),
                        count);
  auto* more = session_.Script.FindText("season-goods", *goods.Row);
  return fmt::format("{}{}{}", text, text.empty() || !more ? "" : "\n", more ? session_.Localize(more->Text) : "");
}

// ---- what the player does

void Camp::Send(size_t person, int place) {
  if (person < people_.size() && place >= 0 && size_t(place) < places_.size()) Set(Key::CampAt, people_[person], place);
}

/// Whether a clean camp is an aim of the story. Then it doesn't get dirty again, and dirt slows nobody down.
bool Camp::HasCleaningGoal() const {
  auto ends = GetRows("season-ends");
  return std::any_of(ends.begin(), ends.end(),
                     [this](auto* end) { return end->Get(1) == GetPlace(cleaning).Arguments[0]; });
}

bool Camp::IsEnough(size_t goods) const {
  auto ends = GetRows("season-ends");
  return std::all_of(ends.begin(), ends.end(),
                     [&](auto* end) { return end->Get(1) != GetName(goods) || IsReached(*end); });
}

/// Whether a thing is an aim by now: if there are several, each only counts once there is enough of those before it.
bool Camp::IsGoal(size_t goods) const {
  if (goods_[goods].Use != Use::Goal) return false;
  for (size_t i = 0; i < goods; ++i)
    if (goods_[i].Use == Use::Goal && !IsEnough(i)) return false;
  return true;
}

bool Camp::CanMake(size_t goods) const {
  auto& parts = goods_[goods].Parts;
  return !parts.empty() && (goods_[goods].Use != Use::Goal || (IsGoal(goods) && !IsEnough(goods))) &&
         std::all_of(parts.begin(), parts.end(), [&](auto& part) { return Count(part.first) >= part.second; });
}

bool Camp::Make(int item) {
  size_t goods = size_t(item - 1);
  if (goods >= goods_.size() || !CanMake(goods)) return false;
  for (auto& [part, count] : goods_[goods].Parts) Add(Key::CampHas, GetName(part), -count);
  Add(Key::CampHas, GetName(goods), 1);
  Set(Key::CampKnows, GetName(goods), 1);
  return true;
}

int Camp::CountMade() const {
  int count = 0;
  for (size_t i = 0; i < goods_.size(); ++i)
    if (goods_[i].Use == Use::Goal) count += Count(i);
  return count;
}

bool Camp::Give(int item, int person) {
  size_t goods = size_t(item - 1), receiver = size_t(person - 1);
  if (goods >= goods_.size() || receiver >= people_.size() || goods_[goods].Use != Use::Strength || !Count(goods))
    return false;
  Add(Key::CampHas, GetName(goods), -1);
  Set(Key::CampStrength, people_[receiver],
      std::min(Get(Key::CampStrength, people_[receiver]) + giftGain, maxStrength));
  return true;
}

// ---- the day

int Camp::CountTools(enum Use use) const {
  int count = 0;
  for (size_t i = 0; i < goods_.size(); ++i) count += goods_[i].Use == use && Count(i) > 0;
  return count;
}

std::vector<Game::Survival::CollectItem> Camp::EndDay() {
  std::map<size_t, int> found;
  bool hasCleaningGoal = HasCleaningGoal();
  int cleanLevel = GetCleanLevel() - (hasCleaningGoal ? 0 : 10);
  for (size_t i = 0; i < people_.size(); ++i) {
    auto& person = people_[i];
    int strength = Get(Key::CampStrength, person), place = strength > 0 ? Get(Key::CampAt, person) : resting;
    if (place == cleaning)
      cleanLevel += hasCleaningGoal ? levels[i].Clean + 2 * CountTools(Use::Clean)
                                    : 5 * levels[i].Clean + 5 * CountTools(Use::Clean);
    if (place > cleaning) Bring(int(i), found);
    Add(Key::CampWent, GetPlace(place).Arguments[0], 1);
    Set(Key::CampStrength, person,
        std::clamp(strength + (place == resting ? restGain : nightGain - workCost), 0, maxStrength));
  }
  Set(Key::CampClean, "", std::clamp(cleanLevel, 0, 100));
  Add(Key::CampDay, "", 1);
  std::vector<Survival::CollectItem> items;
  for (auto& [goods, count] : found) {
    Add(Key::CampHas, GetName(goods), count);
    Set(Key::CampKnows, GetName(goods), 1);
    items.push_back({.Id = int(goods + 1), .Count = count});
  }
  return items;
}

/// Adds what a person brings home: as much as they can carry of the place's first goods, and one of the others in turn.
/// Each tool is found only once. In a neglected camp, people bring less.
void Camp::Bring(int person, std::map<size_t, int>& found) {
  constexpr int neglected = 50;
  std::vector<size_t> available;
  for (size_t i = 0; i < goods_.size(); ++i) {
    bool isTool = goods_[i].Use == Use::Carry || goods_[i].Use == Use::Clean;
    if (goods_[i].Place == Get(Key::CampAt, people_[size_t(person)]) && !(isTool && (Count(i) || found.contains(i))))
      available.push_back(i);
  }
  if (available.empty()) return;
  bool isTool = goods_[available[0]].Use == Use::Carry || goods_[available[0]].Use == Use::Clean;
  bool isSlow = !HasCleaningGoal() && GetCleanLevel() < neglected;
  int count = levels[person].Collect + CountTools(Use::Carry) - isSlow;
  found[available[0]] += isTool ? 1 : std::max(count, 1);
  if (available.size() > 1) ++found[available[size_t(GetDay() + person) % (available.size() - 1) + 1]];
}

const Line* Camp::GetMorning() const {
  auto rows = GetRows("season-days");
  size_t day = size_t(GetDay() - 1);
  return day < rows.size() ? rows[day] : nullptr;
}

/// Whether an end is reached. It asks for a number of things, for a number of days that people spent at a place, or,
/// for cleaning up, for a percentage.
bool Camp::IsReached(const Line& end) const {
  auto target = end.Get(1);
  if (target.empty()) return false;
  int count = target == GetPlace(cleaning).Arguments[0]
                  ? GetCleanLevel()
                  : std::max(Get(Key::CampHas, target), Get(Key::CampWent, target));
  return count >= int(end.GetNumber(2, 1));
}

bool Camp::IsNews(const Line& end) const { return IsReached(end) && !Get(Key::CampTold, end.Arguments[0]); }

bool Camp::HasNews() const {
  auto ends = GetRows("season-ends");
  return std::any_of(ends.begin(), ends.end(), [this](auto* end) { return IsNews(*end); });
}

/// If two ends were reached in one day, only the later one in the table is announced. Some end the camp.
const Line* Camp::TakeNews() {
  const Line* news = nullptr;
  for (auto* end : GetRows("season-ends")) {
    if (!IsNews(*end)) continue;
    Set(Key::CampTold, end->Arguments[0], 1);
    news = end;
  }
  if (news && news->Get(3) == "over") End();
  return news;
}

/// Returns the last end that was reached, otherwise the end that needs nothing.
const Line* Camp::GetEnding() const {
  const Line* end = nullptr;
  for (auto* row : GetRows("season-ends"))
    if (IsReached(*row) || (!end && row->Get(1).empty())) end = row;
  return end;
}

std::string_view Camp::GetRoom(const Line& end) { return end.Get(end.Get(3) == "over" ? 4 : 3); }

}  // namespace Kas::Standin
