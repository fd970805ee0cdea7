#include "screens/survival/SurvivalCamp.h"

#include <fmt/format.h>

#include <algorithm>

#include "core/GameSetting.h"

namespace Kas {

using Frame = Game::UpdateFrame;
using Survival = Game::Survival;

std::optional<int> SurvivalCamp::FindMode(const Frame& frame, SurvivalPage page) {
  if (GameSetting::IsKa1) {
    auto& survival = frame.UpdateSurvival;
    size_t number = size_t(page);
    if (frame.ScriptCtr.GameMode == 0) return 0;
    return survival.Target == int(page) && number < survival.Mode.size() ? std::optional(survival.Mode[number])
                                                                         : std::nullopt;
  }
  switch (page) {
    case SurvivalPage::Home:
      return int(frame.Ka2SurvivalActionSelect.Mode);
    case SurvivalPage::Tasks:
      return int(frame.Ka2SurvivalActionSetting.Mode);
    case SurvivalPage::Making:
      return int(frame.Ka2SurvivalItemCreate.Mode);
    case SurvivalPage::Stores:
      return int(frame.Ka2SurvivalItemList.Mode);
    case SurvivalPage::Return:
      return int(frame.Ka2SurvivalCollect.Mode);
  }
  return 0;
}

// ---- the first title

static void TakeAll(SurvivalCamp& camp, const Game::UpdateSurvival& news) {
  camp.Characters = news.Characters;
  camp.Items = news.Items;
  std::erase_if(camp.Items, [](auto& item) { return item.Name == "－"; });  // an empty place in the core's list
  camp.CollectItems.clear();
  for (auto& [id, count] : news.CollectItems)
    if (auto* known = camp.FindItem(id)) camp.CollectItems.emplace_back(*known).Count = count;
  camp.ItemDiff = news.ItemDiff;
  camp.CharacterDiff = news.CharacterDiff;
  camp.CleanLevel = news.CleanLiness;
  camp.TutorialStatus = news.TutorialStatus;
  camp.IsHelpMode = news.IsHelpMode;
}

// ---- the second title, whose messages say the same with types of their own

static Survival::Item Translate(const GameKa2::Ka2Survival::Item& item) {
  return {.Id = item.Id,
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
}

/// Without names, only the figures are new.
static void TakeItems(SurvivalCamp& camp, const std::vector<GameKa2::Ka2Survival::Item>& items) {
  if (items.empty()) return;
  if (!items[0].Name.empty()) {
    camp.Items.clear();
    for (auto& item : items) camp.Items.push_back(Translate(item));
    return;
  }
  for (size_t i = 0; i < std::min(items.size(), camp.Items.size()); ++i) {
    camp.Items[i].Count = items[i].Count;
    camp.Items[i].CanCreate = items[i].CanCreate;
  }
}

static void TakeCharacters(SurvivalCamp& camp, const std::vector<GameKa2::Ka2Survival::Character>& characters) {
  if (characters.empty()) return;
  camp.Characters.clear();
  for (auto& person : characters)
    camp.Characters.push_back({.Status = Survival::Status(person.Status),
                               .CollectLevel = person.CollectLevel,
                               .CleanLevel = person.CleanLevel,
                               .Target = Survival::Spot(person.Target),
                               .Hp = person.Hp,
                               .Id = person.Id,
                               .CanReceiveCurrentSelectedItem = person.CanReceiveCurrentSelectedItem});
}

void SurvivalCamp::Take(const Frame& frame, SurvivalPage page) {
  if (GameSetting::IsKa1) return TakeAll(*this, frame.UpdateSurvival);
  switch (page) {
    case SurvivalPage::Home:
      TutorialStatus = Survival::TutorialStatus(frame.Ka2SurvivalActionSelect.TutorialStatus);
      IsHelpMode = frame.Ka2SurvivalActionSelect.IsHelpMode;
      break;
    case SurvivalPage::Tasks:
      TakeCharacters(*this, frame.Ka2SurvivalActionSetting.Characters);
      CleanLevel = frame.Ka2SurvivalActionSetting.CleanLevel;
      break;
    case SurvivalPage::Making:
      TakeItems(*this, frame.Ka2SurvivalItemCreate.Items);
      ItemDiff = frame.Ka2SurvivalItemCreate.ItemDiff;
      break;
    case SurvivalPage::Stores:
      TakeItems(*this, frame.Ka2SurvivalItemList.Items);
      TakeCharacters(*this, frame.Ka2SurvivalItemList.Characters);
      ItemDiff = frame.Ka2SurvivalItemList.ItemDiff;
      CharacterDiff = frame.Ka2SurvivalItemList.CharacterDiff;
      CleanLevel = frame.Ka2SurvivalItemList.CleanLevel;
      break;
    case SurvivalPage::Return:
      CollectItems.clear();
      for (auto& item : frame.Ka2SurvivalCollect.CollectItems)
        CollectItems.push_back({.Id = item.Id,
                                .Name = item.Name,
                                .Type = Survival::ItemType::Material,
                                .Count = item.Count,
                                .MaterialType = Survival::MaterialType(item.MaterialType)});
      break;
  }
}

// ---- things and people

template <class T>
static const T* Find(const std::vector<T>& list, int id) {
  auto found = std::find_if(list.begin(), list.end(), [id](auto& entry) { return entry.Id == id; });
  return found == list.end() ? nullptr : &*found;
}
const Survival::Item* SurvivalCamp::FindItem(int id) const { return Find(Items, id); }
const Survival::Character* SurvivalCamp::FindCharacter(int id) const { return Find(Characters, id); }

/// The number of a kind's picture, or -1.
static int GetKind(const Survival::Item& item) {
  using enum Survival::ItemType;
  using enum Survival::AmenityType;
  constexpr int target = 5, strength = 6, collecting = 7, cleaning = 8, goods = 9, hyper = 10;
  bool isKa1 = GameSetting::IsKa1;
  if (int material = int(item.MaterialType); material > 0 && (isKa1 || item.Type == Material)) return material - 1;
  if (!isKa1 && item.Type == Target) return target;
  if (!isKa1 && (item.Type == Tool || item.Type == Goods)) return goods;
  switch (item.AmenityType) {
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
  if (item.Type == Target) return target;
  if (item.Type == Goods) return goods;
  if (item.Type == Tool && item.IconType == Survival::IconType::Clean) return cleaning;
  if (item.Type == Tool && item.IconType == Survival::IconType::Collect) return collecting;
  return -1;
}

void ShowItem(Image& image, const SpriteSet& atlas, const Survival::Item& item) {
  auto sprite = atlas.FindOrNull(fmt::format("Item{}", item.Id));
  if (!sprite) sprite = atlas.FindOrNull(fmt::format("SvSozaiCategoryIcon{:03}", GetKind(item)));
  image.GetObject().SetActive(bool(sprite));
  image.Sprite = sprite;
}

}  // namespace Kas
