#include "screens/survival/SurvivalCamp.h"

#include <fmt/format.h>

#include <algorithm>

namespace Kas {

using Survival = Game::Survival;
using Item = SurvivalCamp::Item;
using enum Survival::ItemType;
using enum Survival::AmenityType;

// ---- pictures for kinds of things, by their numbers

static constexpr int target = 5, strength = 6, collecting = 7, cleaning = 8, goods = 9, hyper = 10;

static int GetKind(Survival::AmenityType amenity) {
  switch (amenity) {
    case HpRecovery:
    case ActionRecovery:
      return strength;
    case CleaningRecovery:
    case CleaningLevelUp:
      return cleaning;
    case CollectLevelUp:
      return collecting;
    case HyperMode:
      return hyper;
    case NotAmenity:
      break;
  }
  return -1;
}

static int GetKind(const Survival::Item& item) {
  using enum Survival::IconType;
  if (int material = int(item.MaterialType)) return material - 1;
  if (item.AmenityType != NotAmenity) return GetKind(item.AmenityType);
  if (item.Type == Target) return target;
  if (item.Type == Goods) return goods;
  if (item.Type == Tool && item.IconType == Clean) return cleaning;
  if (item.Type == Tool && item.IconType == Collect) return collecting;
  return -1;
}

static int GetKa2Kind(const Survival::Item& item) {
  switch (item.Type) {
    case Target:
      return target;
    case Tool:
    case Goods:
      return goods;
    case Amenity:
      return GetKind(item.AmenityType);
    case Material:
      return int(item.MaterialType) - 1;
  }
  return -1;
}

void ShowItem(Image& image, const std::string& things, const std::string& kinds, const Item& item) {
  ShowPicture(image, things, item.Id);
  if (!image.GetObject().IsActive()) ShowPicture(image, kinds, fmt::format("SvSozaiCategoryIcon{:03}", item.Kind));
}

// ---- things and people

template <class T>
static const T* Find(const std::vector<T>& list, int id) {
  auto found = std::find_if(list.begin(), list.end(), [id](auto& entry) { return entry.Id == id; });
  return found == list.end() ? nullptr : &*found;
}
const Item* SurvivalCamp::FindItem(int id) const { return Find(Items, id); }
const Survival::Character* SurvivalCamp::FindCharacter(int id) const { return Find(Characters, id); }

/// What comes without a name keeps the one that it had.
static void Replace(std::vector<Item>& items, std::vector<Item> news) {
  for (auto& item : news)
    if (auto* known = item.Name.empty() ? Find(items, item.Id) : nullptr) item.Name = known->Name;
  items = std::move(news);
}

// ---- the first title

void SurvivalCamp::Take(const Game::UpdateSurvival& news) {
  constexpr const char* emptyPlace = "－";  // in the core's list
  Characters = news.Characters;
  std::vector<Item> items;
  for (auto& item : news.Items)
    if (item.Name != emptyPlace) items.push_back({item, GetKind(item)});
  Replace(Items, std::move(items));
  CollectItems.clear();
  for (auto& [id, count] : news.CollectItems)
    if (auto* known = FindItem(id)) CollectItems.emplace_back(*known).Count = count;
  ItemDiff = news.ItemDiff;
  CharacterDiff = news.CharacterDiff;
  CleanLevel = news.CleanLiness;
  TutorialStatus = news.TutorialStatus;
  IsHelpMode = news.IsHelpMode;
}

// ---- the second title, whose messages say the same with types of their own

static Item Translate(const GameKa2::Ka2Survival::Item& item) {
  Survival::Item same{.Id = item.Id,
                      .Name = item.Name,
                      .Type = Survival::ItemType(item.Type),
                      .Count = item.Count,
                      .IsClassTarget = item.IsClassTarget,
                      .IconType = Survival::IconType(item.IconType),
                      .Target = Survival::TargetCharacter(item.Target),
                      .Desc = item.Desc,
                      .AmenityType = Survival::AmenityType(item.AmenityType),
                      .MaterialType = Survival::MaterialType(item.MaterialType),
                      .CanCreate = item.CanCreate};
  return {same, GetKa2Kind(same)};
}

void SurvivalCamp::Take(const std::vector<GameKa2::Ka2Survival::Item>& items) {
  if (items.empty()) return;
  bool hasNames = std::any_of(items.begin(), items.end(), [](auto& item) { return !item.Name.empty(); });
  if (Items.empty() || hasNames) {  // else it has only figures
    std::vector<Item> all;
    for (auto& item : items) all.push_back(Translate(item));
    return Replace(Items, std::move(all));
  }
  for (size_t i = 0; i < std::min(items.size(), Items.size()); ++i) {
    Items[i].Count = items[i].Count;
    Items[i].CanCreate = items[i].CanCreate;
  }
}

void SurvivalCamp::Take(const std::vector<GameKa2::Ka2Survival::Character>& people) {
  if (people.empty()) return;
  Characters.clear();
  for (auto& person : people)
    Characters.push_back({.Status = Survival::Status(person.Status),
                          .CollectLevel = person.CollectLevel,
                          .CleanLevel = person.CleanLevel,
                          .Target = Survival::Spot(person.Target),
                          .Hp = person.Hp,
                          .Id = person.Id,
                          .CanReceiveCurrentSelectedItem = person.CanReceiveCurrentSelectedItem});
}

void SurvivalCamp::Take(const std::vector<GameKa2::Ka2Survival::CollectItem>& found) {
  CollectItems.clear();
  for (auto& item : found) {
    Survival::Item same{.Id = item.Id, .Name = item.Name, .Count = item.Count};
    CollectItems.push_back({same, int(item.MaterialType) - 1});
  }
}

}  // namespace Kas
