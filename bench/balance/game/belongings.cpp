/*
 * Holds the judgement that the simulated player shares between camp and runs: what is still
 * needed, which medicine to take, which gear to wear and what deserves a place in the bags. The
 * plans at the top feed the worth of an item, and Pack and PackGear compare that worth with what
 * is already carried. Most functions only look at the inventory; Treat, TryWear and the packing
 * functions change it. Treat and Prefers read Manner::current, which must be set before they are
 * called.
 */
#include "balance/game/belongings.h"

#include <algorithm>
#include <cmath>

#include "balance/game/manner.h"
#include "balance/strength.h"
#include "basics/resources.h"
#include "characters/player_manager.h"
#include "economy/building_manager.h"
#include "inventory/item_stock.h"
#include "items/collection_bonuses.h"
#include "map/map_profile.h"
#include "map/quests/quest_requirements.h"

int64_t Gold() { return ResourceService::Require().Get(ResourceType::Gold); }

// A copy, so callers may move or remove items while they go through it.
std::vector<ItemPtr> ItemsIn(const GridList& grids) {
  std::vector<ItemPtr> items;
  for (const GridPtr& grid : grids) items.insert(items.end(), grid->Items().begin(), grid->Items().end());
  return items;
}

std::vector<ItemPtr> Stored(ItemType type) {
  return ItemsIn(InventoryManager::Require().GetInventoryList(type));
}

GridList Bags() {
  const InventoryManager& inventory = InventoryManager::Require();
  return {inventory.BagInventoryData(), inventory.PortableMedicalBagData()};
}

// Plans.

bool HasFullParty() {
  return std::ssize(PlayerManager::Require().PlayerCharacterList()) >= PlayerManager::MaxActivePartySize;
}

// The hero with the lowest recruitSortOrder among those not owned; the first in the list wins a
// tie.
const CharacterStatTemplateSO* NextHero() {
  const PlayerManager& players = PlayerManager::Require();
  const CharacterStatTemplateSO* next = nullptr;
  for (const CharacterStatTemplateSO* hero : players.sourcePlayerSOList)
    if (!players.IsOwnedTemplate(hero) && (!next || hero->recruitSortOrder < next->recruitSortOrder))
      next = hero;
  return next;
}

// Goes through the heroes in list order, not by recruitSortOrder. It gives the next level of the
// required building, even if the hero needs several.
const BuildingLevelConfig* NextHouse() {
  const PlayerManager& players = PlayerManager::Require();
  for (const CharacterStatTemplateSO* hero : players.sourcePlayerSOList)
    if (!players.HasReachedRecruitBuildingRequirement(*hero))
      return BuildingManager::Require().TryGetNextLevelConfig(hero->recruitRequiredBuildingId);
  return nullptr;
}

// Adds up the exact item in the costs of all buildings. With 5 and 3 needed and 10 in the
// warehouse the result is -2, a surplus of two.
int MissingForBuildings(const ItemData& material) {
  const BuildingManager& buildings = BuildingManager::Require();
  int needed = 0;
  for (const BuildingDefinitionSO* building : buildings.GetDefinitionsSnapshot())
    if (const BuildingLevelConfig* next = buildings.TryGetNextLevelConfig(building->buildingId))
      for (const BuildingUpgradeMaterialCost& cost : next->materialCosts)
        if (cost.item == &material) needed += cost.count;
  return needed - InventoryManager::Require().GetMaterialWarehouseItemCount(material);
}

// Whether the warehouse and `carried` together lack something of the building level that the item supplies.
static bool IsMissingFor(const BuildingLevelConfig* level, const ItemData& item,
                         const std::vector<ItemPtr>& carried = {}) {
  // A null level needs nothing, so callers can pass on what NextHouse or TryGetNextLevelConfig
  // returned.
  if (!level || (item.itemType != ItemType::BuildingMaterial && item.itemType != ItemType::Material))
    return false;
  const InventoryManager& inventory = InventoryManager::Require();
  // An item that the level names is decided here by its count, and the general requirements below
  // aren't looked at. If it costs 4, with 2 in the warehouse and 1 carried, 3 < 4 and one is
  // missing.
  for (const BuildingUpgradeMaterialCost& cost : level->materialCosts)
    if (cost.item == &item)
      return inventory.GetMaterialWarehouseItemCount(item) +
                 std::ranges::count(carried, &item, &ItemRuntime::Data) <
             cost.count;
  const auto supplies = [](const ItemData* data, MaterialKind kind) {
    const auto* raw = dynamic_cast<const MaterialItemData*>(data);
    return raw ? raw->GetContribution(kind) : 0;
  };
  // Requirements by kind can be met by different items, so their contributions are summed. If 20
  // are wanted, with 12 in the warehouse and 5 carried, 17 < 20 and the item helps, provided that
  // it supplies this kind at all.
  return std::ranges::any_of(level->materialRequirements, [&](const BuildingMaterialRequirement& wanted) {
    if (supplies(&item, wanted.materialKind) == 0) return false;
    int owned = inventory.GetWarehouseMaterialAmount(wanted.materialKind);
    for (const ItemPtr& other : carried) owned += supplies(other->Data(), wanted.materialKind);
    return owned < wanted.requiredAmount;
  });
}

bool IsMissingForHouse(const ItemData& item) { return IsMissingFor(NextHouse(), item); }

QuestDefinitionList OpenQuests(const MapProfile* map) {
  QuestDefinitionList quests = map ? map->questDefinitions : Definitions::All<MapQuestDefinitionSO>();
  // A map can name one more quest outside its list.
  if (map && map->questDefinition) quests.push_back(map->questDefinition);
  std::erase_if(quests, [](const MapQuestDefinitionSO* quest) {
    return quest->ProgressState() != MapQuestProgressState::Accepted;
  });
  return quests;
}

// `items` is a copy, so the caller's list stays whole. For three items out of prices 5, 9, 2 and 7
// it returns those of 2, 5 and 7.
std::vector<ItemPtr> PaymentFor(const MapQuestDefinitionSO& quest, std::vector<ItemPtr> items) {
  std::erase_if(items,
                [&](const ItemPtr& item) { return !QuestRequirements::Accepts(quest.requirement, *item); });
  std::ranges::stable_sort(items, {}, [](const ItemPtr& item) { return item->Data()->price; });
  // The minimum keeps resize from growing the list with null pointers when there are too few.
  items.resize(std::min(items.size(), size_t(quest.requirement.ItemCount())));
  return items;
}

// Medicine.

float EffectOf(const ItemRuntime& item, ConsumableEffectType type) {
  if (item.Data()->itemType != ItemType::Consumable) return 0;
  float sum = 0;
  // An item can have several entries of one type, which add up.
  if (const auto* consumable = dynamic_cast<const ConsumableItemData*>(item.Data()))
    for (const ConsumableEffectEntry& effect : consumable->effects)
      if (effect.effectType == type) sum += effect.value;
  return sum;
}

bool IsMedicine(const ItemRuntime& item) {
  using enum ConsumableEffectType;
  return EffectOf(item, Heal) + EffectOf(item, RestoreMana) + EffectOf(item, RecoverFromSeriousInjury) > 0;
}

float StockOf(ConsumableEffectType type) {
  float sum = 0;
  for (const ItemPtr& item : Stored(ItemType::Consumable)) sum += EffectOf(*item, type);
  return sum;
}

// Uses the strongest item whose effect is at most `limit`.
static bool UseMedicine(CharacterRuntime& hero, const GridList& grids, ConsumableEffectType type,
                        float limit) {
  // The comparison starts from 0, so an item without this effect isn't chosen. With a limit of 50
  // and effects of 20, 45 and 80, the one of 45 is used.
  ItemPtr best;
  for (const ItemPtr& item : ItemsIn(grids))
    if (const float effect = EffectOf(*item, type);
        effect <= limit && effect > (best ? EffectOf(*best, type) : 0))
      best = item;
  std::string reason;
  // False both when nothing suits and when the inventory refuses the item. Treat relies on this to
  // stop.
  return best && InventoryManager::Require().TryUseConsumable(best, &hero, reason);
}

int Treat(const CharacterList& party, const GridList& grids) {
  using enum ConsumableEffectType;
  constexpr float EnoughMana = 0.25f;
  // Multiples of what is missing: for a wound of 100, items that heal up to 125 are accepted at
  // first, and up to 100000 when health is low enough for any waste.
  constexpr float AcceptedWaste = 1.25f, AnyWaste = 1000;
  const auto treatOnce = [&](const CharacterPtr& hero) {
    const CharacterStats& stats = hero->Stats();
    // The fallen get only what revives them, of any strength. Healing waits for a later round,
    // when they are alive.
    if (!hero->IsAlive()) return UseMedicine(*hero, grids, RecoverFromSeriousInjury, INFINITY);
    const float health = Health({hero}), wound = stats.maxHealth.GetValue() - stats.currentHealth;
    if (health < Manner::current->healsBelow && UseMedicine(*hero, grids, Heal, AcceptedWaste * wound))
      return true;
    if (health < Manner::current->healsAtAnyWaste && UseMedicine(*hero, grids, Heal, AnyWaste * wound))
      return true;
    // The limit is measured by full mana, not by what is missing: a hero with 200 is treated below
    // 50, with items of up to 250.
    return stats.currentMana < EnoughMana * stats.maxMana.GetValue() &&
           UseMedicine(*hero, grids, RestoreMana, AcceptedWaste * stats.maxMana.GetValue());
  };
  CharacterList patients = party;
  for (int used = 0;; ++used) {
    // Sorted again after each unit, so that the next one goes to whoever is worst off now. none_of
    // stops at the first hero who takes something, and the loop ends when a whole pass uses
    // nothing.
    std::ranges::stable_sort(patients, {}, [](const CharacterPtr& hero) { return Health({hero}); });
    if (std::ranges::none_of(patients, treatOnce)) return used;
  }
}

// Gear.

bool Prefers(CharacterRuntime& hero, const EquipItemPtr& piece) {
  if (!Manner::current->wearsTheDearest) return IsBetter(hero, piece);
  // An empty place takes a piece of any price.
  const EquipItemPtr worn = WornInPlaceOf(hero, *piece);
  return !worn || piece->Data()->price > worn->Data()->price;
}

bool WouldWear(CharacterRuntime& hero, const ItemPtr& item) {
  const auto piece = std::dynamic_pointer_cast<EquipItemRuntime>(item);
  // Anything but equipment fails the cast and isn't wanted.
  return piece && GetEffectiveRequiredLevel(*piece) <= hero.Level() && Prefers(hero, piece);
}

// The item must be equipment, as WouldWear checks, since the cast here doesn't. It must also lie
// in a grid.
bool TryWear(CharacterRuntime& hero, const ItemPtr& item, bool (*stow)(const ItemPtr&), ItemPtr& takenOff) {
  const auto piece = std::static_pointer_cast<EquipItemRuntime>(item);
  const EquipItemPtr worn = WornInPlaceOf(hero, *piece);
  // Taken out first, so that its cells are free for the worn piece. If that still finds no space,
  // the item is stowed again and the hero keeps what they wear, because AddEquipment hasn't run
  // yet.
  item->Grid()->RemoveItemData(item);
  if (worn && !stow(worn)) {
    stow(item);
    return false;
  }
  hero.AddEquipment(piece);
  // Null when the place was empty.
  takenOff = worn;
  return true;
}

// The bags.

static constexpr float Essential = 1e5f, Wanted = 400, Useful = 60;

// In gold for each cell: the price, or more for what the player needs.
static float WorthOfCell(const ItemPtr& item, const QuestDefinitionList& quests) {
  const ItemData& what = *item->Data();
  // A price of 120 on 2 by 3 cells is 20 a cell, so small dear things win over bulky ones.
  const float price = float(ItemStock::Value(*item)) / float(what.width * what.height);
  // Above what the other cases give at ordinary prices, so that quest items are the last to be
  // left behind.
  if (what.itemType == ItemType::QuestItem) return Essential;
  std::vector<ItemPtr> others = ItemsIn(Bags());
  // The item may be in the bags already. Counted among the others, it would seem to meet its own
  // need and lose its worth.
  std::erase(others, item);
  // The first case that applies decides, from here down. An item for a quest that bags and
  // warehouse can't yet pay comes first, at 800 plus its price.
  for (const MapQuestDefinitionSO* quest : quests)
    if (QuestRequirements::Accepts(quest->requirement, *item) &&
        std::ssize(PaymentFor(*quest, others)) + std::ssize(PaymentFor(*quest, Stored(what.itemType))) <
            quest->requirement.ItemCount())
      return 2 * Wanted + price;
  if (IsMissingFor(NextHouse(), what, others)) return Wanted + price;
  // Other buildings count only once the party is full, since until then the gold goes to heroes.
  const BuildingManager& buildings = BuildingManager::Require();
  for (const BuildingDefinitionSO* building : buildings.GetDefinitionsSnapshot())
    if (HasFullParty() && IsMissingFor(buildings.TryGetNextLevelConfig(building->buildingId), what, others))
      return Useful + 2 * price;
  if (IsMedicine(*item)) return 3 * price;
  const bool improves =
      AsCollectible(&what) || what.itemType == ItemType::Charm || what.itemType == ItemType::Reagent;
  return improves ? 2 * price : price;
}

// Medicine tries its own bag first, to leave the main bag for the rest.
static bool Store(const ItemPtr& item) {
  InventoryManager& inventory = InventoryManager::Require();
  if ((IsMedicine(*item) && inventory.TryStoreInPortableMedicalBag(item)) || inventory.TryStoreInBag(item))
    return true;
  InventoryGridData& bag = *inventory.BagInventoryData();
  // The last attempt is for an item that fits only when turned, hence height and width swapped and
  // the rotation flipped.
  const auto turned = bag.FindSpace(item->Height(), item->Width());
  return turned && InventoryGridData::TryMove({{item, &bag, turned->x, turned->y, !item->Rotated()}});
}

bool IsInBag(const ItemPtr& item) {
  // The medical bag doesn't count.
  return item->Grid() == InventoryManager::Require().BagInventoryData().get();
}

// Leaves behind items that are together worth less than `item` at `worth` a cell.
static void MakeSpaceAndStore(const ItemPtr& item, float worth) {
  const auto cells = [](const ItemPtr& thing) { return float(thing->Width() * thing->Height()); };
  InventoryGridData& bag = *InventoryManager::Require().BagInventoryData();
  const QuestDefinitionList quests = OpenQuests();
  std::vector<std::pair<float, ItemPtr>> carried;
  // All worths are taken before anything is removed, while the bags are still as the player sees
  // them.
  for (const ItemPtr& other : bag.Items()) carried.emplace_back(WorthOfCell(other, quests), other);
  std::ranges::stable_sort(carried, {}, [](const auto& entry) { return entry.first; });

  // An item of 4 cells at 50 may displace less than 200. Things worth 60 and then 100 leave 40, so
  // a third has to be worth less than 40 in total, and also less than 50 a cell.
  float budget = worth * cells(item);
  std::vector<ItemPtr> putAside;
  for (const auto& [otherWorth, other] : carried) {
    budget -= otherWorth * cells(other);
    if (budget <= 0 || otherWorth >= worth) break;
    bag.RemoveItemData(other);
    // In front, so that the dearest is the first to go back.
    putAside.insert(putAside.begin(), other);
    if (Store(item)) break;
  }
  // Runs after success and failure alike. What was put aside returns if there is still space; the
  // rest is left behind.
  std::ranges::for_each(putAside, Store);
}

void Pack(const ItemPtr& item) {
  if (!Store(item)) MakeSpaceAndStore(item, WorthOfCell(item, OpenQuests()));
}

bool PackGear(const ItemPtr& item) {
  // Wanted is added so that gear can push out ordinary goods. Quests are left out of its worth.
  if (!IsInBag(item) && !Store(item)) MakeSpaceAndStore(item, Wanted + WorthOfCell(item, {}));
  return IsInBag(item);
}
