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

/// Replaces the list. A thing that arrives without a name keeps its previous name.
static void Replace(std::vector<Item>& items, std::vector<Item> newItems) {
  for (auto& item : newItems)
    if (auto* known = item.Name.empty() ? Find(items, item.Id) : nullptr) item.Name = known->Name;
  items = std::move(newItems);
}

// ---- title 1

void SurvivalCamp::Apply(const Game::UpdateSurvival& update) {
  constexpr const char* emptyPlace = "－";  // the name of an unused entry in the core's list
  Characters = update.Characters;
  std::vector<Item> items;
  for (auto& item : update.Items)
    if (item.Name != emptyPlace) items.push_back({item, GetKind(item)});
  Replace(Items, std::move(items));
  CollectItems.clear();
  for (auto& [id, count] : update.CollectItems)
    if (auto* known = FindItem(id)) CollectItems.emplace_back(*known).Count = count;
  ItemDiff = update.ItemDiff;
  CharacterDiff = update.CharacterDiff;
  CleanLevel = update.CleanLiness;
  TutorialStatus = update.TutorialStatus;
  IsHelpMode = update.IsHelpMode;
}

// ---- title 2, whose messages say the same with types of their own

static Item Convert(const GameKa2::Ka2Survival::Item& item) {
  Survival::Item converted{.Id = item.Id,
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
  return {converted, GetKa2Kind(converted)};
}

void SurvivalCamp::Apply(const std::vector<GameKa2::Ka2Survival::Item>& items) {
  if (items.empty()) return;
  bool hasNames = std::any_of(items.begin(), items.end(), [](auto& item) { return !item.Name.empty(); });
  if (Items.empty() || hasNames) {  // otherwise, only Count and CanCreate are new
    std::vector<Item> newItems;
    for (auto& item : items) newItems.push_back(Convert(item));
    return Replace(Items, std::move(newItems));
  }
  for (size_t i = 0; i < std::min(items.size(), Items.size()); ++i) {
    Items[i].Count = items[i].Count;
    Items[i].CanCreate = items[i].CanCreate;
  }
}

void SurvivalCamp::Apply(const std::vector<GameKa2::Ka2Survival::Character>& people) {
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

void SurvivalCamp::Apply(const std::vector<GameKa2::Ka2Survival::CollectItem>& collected) {
  CollectItems.clear();
  for (auto& item : collected) {
    Survival::Item converted{.Id = item.Id, .Name = item.Name, .Count = item.Count};
    CollectItems.push_back({converted, int(item.MaterialType) - 1});
  }
}

}  // namespace Kas
